#include "Regions/3-HideAndSeek/Region_9_1.h"

#include "Logic/Logic.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_9_1> Joins{L"Back_9_reg_1.xml"};

constexpr auto ChartIsOpen = L"B9KartaSMetkoOpen"; // of the category "mouse"

constexpr int StartSteps[] = {1, 2, 1}; // thirds of a circle that each piece has been turned
constexpr float TurnRate = 2;           // in a second
constexpr GlowRule Glow{4, 4, 0.4f};

}

CRegion_9_1::CRegion_9_1()
    : CRegionPuzzle({{L"Reg_2"}}, {.Active = L"active_minigame_b9_mg_reg_1",
                                   .WinLists = {L"a_complite_minigame_b9_mg_reg_1", L"a_final_minigame_b9_mg_reg_1"},
                                   .WinsAfterSkip = true}) // the script lays the whole chart over the pieces
{}

void CRegion_9_1::Start()
{
    int number = 0;
    for (SDisc& disc : Discs)
    {
        const StepTurn turn{.Step = StartSteps[number], .Steps = 3};
        number++;
        disc = {{{Model(*this, L"S_Krutilka_%.2d", number)}, Mesh(*this, L"TM_Krutilka_%.2d", number)}, turn, {}};
        disc.SetAngleAxisY(turn.Angle());
    }
}

void CRegion_9_1::Reset()
{
    if (!std::ranges::equal(Discs, StartSteps, {}, [](const SDisc& disc) { return disc.Turn.Step; }))
    {
        Play(L"B9_Reset");
    }
    Start();
}

bool CRegion_9_1::IsActive() const
{
    return CRegionPuzzle::IsActive() && CurrentLogic().GetLogicValue(L"mouse", ChartIsOpen) == ZoneActive;
}

bool CRegion_9_1::Move(float dt)
{
    bool turns = false;
    for (SDisc& disc : Discs)
    {
        if (!disc.Turning.Running())
        {
            continue;
        }
        if (disc.Turning.Step(dt))
        {
            disc.Turn.Turn();
        }
        disc.SetAngleAxisY(disc.Turn.Angle(disc.Turning.Running() ? disc.Turning.T() : 0));
        turns |= disc.Turning.Running();
    }
    return turns;
}

bool CRegion_9_1::IsSolved() const
{
    return std::ranges::all_of(Discs, [](const SDisc& disc) { return disc.Turn.Step == 0; });
}

void CRegion_9_1::Step(float dt, const Pointer& pointer)
{
    if (const int disc = PressLit(Discs, pointer, dt, Glow, L"cur_click"); disc != kvt::None)
    {
        Play(L"B9_Povorachivaem_disk");
        Discs[disc].Turning.Start(TurnRate);
    }
}

void CRegion_9_1::DrawPieces(const Anchor&)
{
    for (const SDisc& disc : Discs)
    {
        disc.Render();
    }
}
