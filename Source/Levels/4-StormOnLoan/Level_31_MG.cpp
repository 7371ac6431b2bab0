#include "Levels/4-StormOnLoan/Level_31_MG.h"

#include "Objects/source/ROLuchi.h"

#include <algorithm>
#include <cmath>
#include <ranges>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_31_MG> Joins{L"Back_31_MG.xml"};

constexpr const wchar_t* BeamNames[] = {L"A_LuchSmall%d", L"A_LuchMedium%d", L"A_LuchLong%d", L"A_LuchLongest%d"};
constexpr Vec3 Flame{6, 0, 82};
constexpr GlowRule Glow{2, 2, 0.4f};

}

CLevel_31_MG::CLevel_31_MG()
    : CLevelPuzzle({{L"Back_1"}}, {.Active = L"active_minigame_b31_mg",
                                   .ResetSound = L"B31MG_Reset",
                                   .WinLists = {L"a_complite_minigame_b31_mg", L"a_final_minigame_b31_mg"}})
{}

void CLevel_31_MG::Start()
{
    Rings = LensRings(Flame);
    Hand.Reset();
    Skipping = {};
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Discs[i] = {{{Model(*this, L"S_Krug%d", i + 1)}, Mesh(*this, L"TM_B31Krug%d", i + 1)}, {}};
        for (int lens = 1; lens <= LensRings::CountLenses(i); lens++) // their names count the discs from outside
        {
            Discs[i].Lenses.push_back(
                Effect<CROLuchi>(*this, L"A_ZasvetDisk%dLinzi%d", LensRings::RingCount - i, lens));
        }
    }
    ShowDiscs();
    for (int i = 0; i < std::ssize(Beams); i++)
    {
        std::ranges::transform(BeamNames, Beams[i].begin(),
                               [&](const wchar_t* name) { return Effect<CROLuchi>(*this, name, i + 1); });
    }
}

bool CLevel_31_MG::IsActive() const
{
    return CLevelPuzzle::IsActive() && !IsOpen(L"pause_MG_B31");
}

// The script runs the win list when the discs have turned.
void CLevel_31_MG::Skip()
{
    Hand.Reset();
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Discs[i].SkipFrom = Rings.GetAngle(i);
        Discs[i].SkipTo = Rings.GetAngle(i) + Rings.GetWayTo(i, 0);
    }
    Skipping.Start(1);
}

// The glints stay where they were, until the solved picture covers them.
bool CLevel_31_MG::Move(float dt)
{
    if (!Skipping.Running())
    {
        return false;
    }
    Skipping.Step(dt);
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Rings.SetAngle(i, std::lerp(Discs[i].SkipFrom, Discs[i].SkipTo, Skipping.T()));
        Discs[i].SetAngleAxisY(Rings.GetAngle(i));
    }
    return Skipping.Running();
}

void CLevel_31_MG::OnWin()
{
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Rings.SetAngle(i, Rings.GetAngle(i) + Rings.GetWayTo(i, 0));
    }
    ShowDiscs();
}

void CLevel_31_MG::Step(float, const Pointer& pointer)
{
    const int under = PickFirst(Discs, pointer, [this](int disc) { return Discs[disc].Object != nullptr; });
    const TurnEvent event = Hand.Step(pointer, under, Flame);
    if (event == TurnEvent::Taken)
    {
        PlaySound(L"B31MG_Berem_disk");
    }
    else if (event == TurnEvent::Turned)
    {
        Rings.SetAngle(Hand.Piece(), Rings.GetAngle(Hand.Piece()) + Hand.Turn());
        ShowDiscs();
    }
    else if (event == TurnEvent::LetGo)
    {
        PlaySound(L"B31MG_Otpuskaem_disk");
    }
}

void CLevel_31_MG::ShowDiscs()
{
    for (int i = 0; i < std::ssize(Discs); i++)
    {
        Discs[i].SetAngleAxisY(Rings.GetAngle(i));
        for (CROLuchi* lens : Discs[i].Lenses)
        {
            SPiece{lens ? lens->GetModel() : nullptr}.SetAngleAxisY(Rings.GetAngle(i));
        }
    }
}

void CLevel_31_MG::StepAlways(float dt)
{
    LightOnly(Discs, Hand.Piece(), dt, Glow);
    for (CROLuchi* light : GetShownLights())
    {
        light->Update(dt, nullptr);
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

void CLevel_31_MG::DrawPieces(const Anchor&)
{
    for (const Disc& disc : Discs | std::views::reverse)
    {
        disc.Render();
    }
    for (CROLuchi* light : GetShownLights())
    {
        light->Render();
    }
}
