#include "Levels/5-FarLight/Level_38_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::None;
using kvtmath::FullTurn;

namespace {

const SceneClass<CLevel_38_MG> Joins{L"Back_38_MG.xml"};

constexpr auto Id = L"B38_MG";
constexpr auto Active = L"start_b38_mg";
constexpr auto Anchor = L"S_DemonlBliki";

constexpr float ViewHeight = 800;
constexpr float HomingRate = 2; // in a second
constexpr GlowRule Glow{2, 2, 0.7f};

struct SCircleParts
{
    std::vector<const wchar_t*> Fittings, WedgeIn, WedgeOut;
};

const SCircleParts Parts[RatchetRings::Count] = {
    {{L"S_ZamokBox"},
     {L"S_PruzhiniStart", L"S_ShadowPruzhiniStart", L"S_Zamok"},
     {L"S_PruzhiniFinish", L"S_ShadowPruzhiniFinish", L"S_ZamokFinish"}},
    {{L"S_Viemka", L"S_Bortik", L"S_ZamokBox2"},
     {L"S_PruzhiniStart2", L"S_ShadowPruzhiniStart2", L"S_Zamok2"},
     {L"S_PruzhiniFinish2", L"S_Zamok2Finish"}},
    {{L"S_Viemka2", L"S_Bortik2"}, {}, {}},
};

std::vector<SPiece> FindPieces(const CBaseBack& scene, const std::vector<const wchar_t*>& names)
{
    std::vector<SPiece> pieces;
    for (const wchar_t* name : names)
    {
        pieces.push_back({Model(scene, name)});
    }
    return pieces;
}

}

// The hit mesh is a ring, which looks the same at every angle.
void CLevel_38_MG::SCircle::SetAngle(float angle) const
{
    SetAngleAxisY(angle);
    for (const auto* pieces : {&Fittings, &WedgeIn, &WedgeOut})
    {
        std::ranges::for_each(*pieces, [angle](const SPiece& piece) { piece.SetAngleAxisY(angle); });
    }
}

void CLevel_38_MG::SCircle::Render(bool engaged) const
{
    SOverlayPiece::Render();
    std::ranges::for_each(Fittings, &SPiece::Render);
    std::ranges::for_each(engaged ? WedgeIn : WedgeOut, &SPiece::Render);
}

int CLevel_38_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

void CLevel_38_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildCircles();
    SetStartAngles();
    SetCustomRender(Anchor, 1);
}

// The drawing counts the boss as circle 1. All parts are entries of the scene, and so follow its zoom.
void CLevel_38_MG::BuildCircles()
{
    Boss = {Model(*this, L"S_Circle_01")};
    for (int i = 0; i < RatchetRings::Count; i++)
    {
        Circles[i] = {{{Model(*this, L"S_Circle_%.2d", i + 2)}, Mesh(*this, L"TM_B38MGB38_Circle_%.2d", i + 2)},
                      FindPieces(*this, Parts[i].Fittings),
                      FindPieces(*this, Parts[i].WedgeIn),
                      FindPieces(*this, Parts[i].WedgeOut)};
    }
}

void CLevel_38_MG::SetStartAngles()
{
    Rings = {};
    Homing = {};
    Hovered = Held = None;
    Over = Skipped = false;
    ShowAngles();
}

// The script runs the win list when the rings are home.
void CLevel_38_MG::Skip()
{
    if (!Over)
    {
        Play(L"B38MG_Skip");
        Skipped = true;
        Complete(Id);
        BeginHoming();
    }
}

void CLevel_38_MG::Reset()
{
    if (!Over)
    {
        Play(L"B38MG_Reset");
        SetStartAngles();
    }
}

void CLevel_38_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (Homing.Running())
    {
        UpdateHoming(dt);
    }
    else if (const Pointer pointer(*this, cursor); pointer && !Over && FindValue(Active) == ZoneActive)
    {
        Held == None ? UpdateHover(pointer) : UpdateDrag(pointer);
    }
    LightOnly(Circles, Hovered, dt, Glow);
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_38_MG::UpdateHover(const Pointer& pointer)
{
    Hovered = PickFirst(Circles, pointer);
    if (Hovered != None && pointer.OfferPress(L"cur_vzat"))
    {
        Play(L"B38MG_Berem_krug");
        Held = Hovered;
        Drag.Begin(Circles[Held].HitMesh->GetPosition3D(), pointer.At);
    }
}

void CLevel_38_MG::UpdateDrag(const Pointer& pointer)
{
    if (pointer.DragEnds)
    {
        Play(L"B38MG_Otpuskaem_krug");
        Held = None;
        if (Rings.IsNearHome())
        {
            BeginHoming();
        }
        return;
    }
    pointer.Look(L"cur_vzat");
    if (Rings.Turn(Held, Drag.Delta(Circles[Held].HitMesh->GetPosition3D(), pointer.At)))
    {
        Play(L"B38MG_Klinyshek_vstavlyaetsya_ili_vozvraschaetsya");
    }
    ShowAngles();
}

void CLevel_38_MG::BeginHoming()
{
    Over = true;
    Hovered = Held = None;
    Homing.Start({}, {}, HomingRate);
}

void CLevel_38_MG::UpdateHoming(float dt)
{
    const bool arrives = Homing.Step(dt);
    ShowAngles();
    if (arrives && !Skipped)
    {
        Complete(Id);
        RunAction(L"a_win_b38_mg");
    }
}

// Each ring goes home the shorter way round.
void CLevel_38_MG::ShowAngles() const
{
    for (int i = 0; i < RatchetRings::Count; i++)
    {
        Circles[i].SetAngle(std::remainder(Rings.GetAngle(i), FullTurn) * (1 - Homing.T()));
    }
}

void CLevel_38_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return;
    }
    for (int i = RatchetRings::Count - 1; i >= 0; i--) // a wedge reaches over the ring outside its own
    {
        const bool hasWedge = i < RatchetRings::Count - 1;
        Circles[i].Render(hasWedge && Rings.IsEngaged(i));
    }
    Boss.Render();
}
