#include "Levels/4-StormOnLoan/Level_31_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Objects/source/ROLuchi.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_31_MG> Joins{L"Back_31_MG.xml"};

constexpr auto Active = L"active_minigame_b31_mg", Paused = L"pause_MG_B31";
constexpr auto Anchor = L"Back_1";
constexpr const wchar_t* BeamNames[] = {L"A_LuchSmall%d", L"A_LuchMedium%d", L"A_LuchLong%d", L"A_LuchLongest%d"};
constexpr Vec3 Flame{6, 0, 82};
constexpr GlowRule Glow{2, 2, 0.4f};

}

int CLevel_31_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetPuzzle(); }}});
}

void CLevel_31_MG::Start()
{
    TapCamera(*this);
    LoadPieces();
    SetCustomRender(Anchor, 1);
}

void CLevel_31_MG::ResetPuzzle()
{
    Play(L"B31MG_Reset");
    LoadPieces();
}

void CLevel_31_MG::LoadPieces()
{
    Rings = LensRings(Flame);
    TakenDisc = None;
    Skipping = {};
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Discs[i] = {{{Model(*this, L"S_Krug%d", i + 1)}, Mesh(*this, L"TM_B31Krug%d", i + 1)}, {}};
        for (int lens = 1; lens <= LensRings::CountLenses(i); lens++) // their names count the discs from outside
        {
            Discs[i].Lenses.push_back(
                Effect<CROLuchi>(*this, L"A_ZasvetDisk%dLinzi%d", LensRings::RingCount - i, lens));
        }
        TurnDisc(i, Rings.GetAngle(i));
    }
    for (int i = 0; i < std::ssize(Beams); i++)
    {
        std::ranges::transform(BeamNames, Beams[i].begin(),
                               [&](const wchar_t* name) { return Effect<CROLuchi>(*this, name, i + 1); });
    }
}

// The script runs the win list when the discs have turned.
void CLevel_31_MG::Skip()
{
    TakenDisc = None;
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Discs[i].SkipFrom = Rings.GetAngle(i);
        Discs[i].SkipTo = Rings.GetAngle(i) + Rings.GetWayTo(i, 0);
    }
    Skipping.Start({}, {}, 1);
}

void CLevel_31_MG::UpdateLogic(float dt, Cursor cursor)
{
    for (CROLuchi* light : GetShownLights())
    {
        light->Update(dt, nullptr);
    }
    if (Skipping.Running())
    {
        AnimateSkip(dt);
    }
    else
    {
        const Pointer pointer(*this,
                              FindValue(Active) == ZoneActive && FindValue(Paused) != ZoneActive ? cursor : nullptr);
        TakenDisc == None ? UpdateHover(dt, pointer) : UpdateDrag(pointer);
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_31_MG::UpdateHover(float dt, const Pointer& pointer)
{
    int hovered = None;
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        const bool isOver = Discs[i].Object && pointer.Over(Discs[i].HitMesh);
        StepGlow(Discs[i].OverlayAmount, isOver, dt, Glow, pointer.Finger);
        hovered = isOver ? i : hovered;
    }
    if (hovered != None && pointer.OfferPress(L"cur_vzat"))
    {
        Play(L"B31MG_Berem_disk");
        TakenDisc = hovered;
        Drag.Begin(Flame, pointer.At);
    }
}

void CLevel_31_MG::UpdateDrag(const Pointer& pointer)
{
    if (pointer.Down)
    {
        TurnDisc(TakenDisc, Rings.GetAngle(TakenDisc) + Drag.Delta(Flame, pointer.At));
    }
    if (pointer.DragEnds)
    {
        Play(L"B31MG_Otpuskaem_disk");
        TakenDisc = None;
        CheckWin();
    }
}

void CLevel_31_MG::TurnDisc(int disc, float angle)
{
    Rings.SetAngle(disc, angle);
    Discs[disc].SetAngleAxisY(angle);
    for (CROLuchi* lens : Discs[disc].Lenses)
    {
        SPiece{lens ? lens->GetModel() : nullptr}.SetAngleAxisY(angle);
    }
}

void CLevel_31_MG::CheckWin()
{
    if (!Rings.IsSolved())
    {
        return;
    }
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        TurnDisc(i, Rings.GetAngle(i) + Rings.GetWayTo(i, 0));
    }
    RunAction(L"a_complite_minigame_b31_mg");
    RunAction(L"a_final_minigame_b31_mg");
}

// The glints stay where they were, until the solved picture covers them.
void CLevel_31_MG::AnimateSkip(float dt)
{
    Skipping.Step(dt);
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Rings.SetAngle(i, std::lerp(Discs[i].SkipFrom, Discs[i].SkipTo, Skipping.T()));
        Discs[i].SetAngleAxisY(Rings.GetAngle(i));
    }
}

std::vector<CROLuchi*> CLevel_31_MG::GetShownLights() const
{
    std::vector<CROLuchi*> lights;
    for (int i = 0; i < std::ssize(Beams); i++)
    {
        lights.push_back(Beams[i][Rings.GetBeamEnd(i)]);
    }
    for (const Disc& disc : Discs)
    {
        lights.insert(lights.end(), disc.Lenses.begin(), disc.Lenses.end());
    }
    std::erase(lights, nullptr);
    return lights;
}

void CLevel_31_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return;
    }
    for (const Disc& disc : Discs | std::views::reverse)
    {
        disc.Render();
    }
    for (CROLuchi* light : GetShownLights())
    {
        light->Render();
    }
}
