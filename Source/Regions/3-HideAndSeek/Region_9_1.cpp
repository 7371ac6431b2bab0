#include "Regions/3-HideAndSeek/Region_9_1.h"

#include "Levels/SceneKit/Hurry.h"
#include "Logic/Logic.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_9_1> Joins{L"Back_9_reg_1.xml"};

constexpr auto Active = L"active_minigame_b9_mg_reg_1";
constexpr auto ChartIsOpen = L"B9KartaSMetkoOpen"; // of the category "mouse"

constexpr StepTurn StartTurn{.Step = 1, .Steps = 3};
constexpr float TurnRate = 2; // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

CRegion_9_1::CRegion_9_1() : CRegionPuzzle({{L"Reg_2"}}) {}

void CRegion_9_1::Start()
{
    int number = 0;
    for (SDisc& disc : Discs)
    {
        number++;
        disc.Object = Model(*this, L"S_Krutilka_%.2d", number);
        disc.HitMesh = Mesh(*this, L"TM_Krutilka_%.2d", number);
    }
    ResetDiscs();
    Won = false;
}

// The discs stay as they are: the script lays the whole chart over them.
void CRegion_9_1::Skip()
{
    if (Won)
    {
        return;
    }
    if (TurningDisc)
    {
        EndTurn();
    }
    Win();
}

void CRegion_9_1::Reset()
{
    if (Won)
    {
        return;
    }
    if (!AllStandAt(StartTurn.Step))
    {
        Play(L"B9_Reset");
    }
    ResetDiscs();
}

void CRegion_9_1::ResetDiscs()
{
    TurningDisc = nullptr;
    for (SDisc& disc : Discs)
    {
        disc.Turn = StartTurn;
        disc.OverlayAmount = 0;
        disc.SetAngleAxisY(disc.Turn.Angle());
    }
}

void CRegion_9_1::Step(float dt, const Pointer& pointer)
{
    if (Won || FindValue(Active) != ZoneActive)
    {
        return;
    }
    if (TurningDisc)
    {
        UpdateTurn(Hurry(dt, pointer));
    }
    if (!TurningDisc && !Won && CurrentLogic().GetLogicValue(L"mouse", ChartIsOpen) == ZoneActive)
    {
        UpdateDiscs(dt, pointer);
    }
}

void CRegion_9_1::UpdateDiscs(float dt, const Pointer& pointer)
{
    for (SDisc& disc : Discs)
    {
        const bool hovered = pointer.Over(disc.HitMesh);
        StepGlow(disc.OverlayAmount, hovered, dt, Glow, pointer.Finger);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            Play(L"B9_Povorachivaem_disk");
            TurningDisc = &disc;
            Turning.Start({}, {}, TurnRate);
        }
    }
}

void CRegion_9_1::UpdateTurn(float dt)
{
    if (!Turning.Step(dt))
    {
        return TurningDisc->SetAngleAxisY(TurningDisc->Turn.Angle(Turning.T()));
    }
    EndTurn();
    if (AllStandAt(0))
    {
        Win();
    }
}

void CRegion_9_1::EndTurn()
{
    SDisc& disc = *std::exchange(TurningDisc, nullptr);
    disc.Turn.Turn();
    disc.SetAngleAxisY(disc.Turn.Angle());
}

bool CRegion_9_1::AllStandAt(int step) const
{
    return std::ranges::all_of(Discs, [&](const SDisc& disc) { return disc.Turn.Step == step; });
}

void CRegion_9_1::Win()
{
    Won = true;
    RunAction(L"a_complite_minigame_b9_mg_reg_1");
    RunAction(L"a_final_minigame_b9_mg_reg_1");
}

void CRegion_9_1::DrawPieces(const Anchor&)
{
    for (const SDisc& disc : Discs)
    {
        disc.Render();
    }
}
