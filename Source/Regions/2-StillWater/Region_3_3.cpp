/*
 * Lets a click turn one of three rings of pictures and leaves the rings' positions, motion and
 * drawing to Frames. Step picks the ring under the pointer and starts a turn; Move carries the
 * turn on and answers whether one still runs. Clicks made before the puzzle is active draw on
 * Tries, which Start resets.
 */
#include "Regions/2-StillWater/Region_3_3.h"

namespace {

const SceneClass<CRegion_3_3> Joins{L"Back_3_reg_3.xml"};

constexpr SymbolRings::Rule Keepers{.Pictures = L"O_Kadr%d_%.2d",
                                    .Meshes = L"TM_B3R3Povernut_%.2d",
                                    .Start = {0, 0, 0},
                                    .Target = {6, 4, 10},
                                    .Seconds = 0.1f,
                                    .OddAfter = 0};
constexpr std::array GirlPoints{6, 4, 2}; // at the clock; but she looks elsewhere

}

CRegion_3_3::CRegion_3_3()
    : CRegionPuzzle({{L"Back_3_reg_3"}}, {.Active = L"active_mg_B3R3",
                                          .TriedEarly = true,
                                          .ResetSound = L"B3_Reset",
                                          .SkipSound = L"B3_Skip",
                                          .WinLists = {L"a_win_minigame_B3R3"},
                                          .WinsAfterSkip = true}),
      Frames(Keepers)
{}

void CRegion_3_3::Start()
{
    Frames.BuildRings(*this);
    Tries = {};
}

bool CRegion_3_3::Move(float dt)
{
    // The turn is stepped first, so the rings are compared only in a frame where Step answers
    // true. 6, 4, 2 differs from the target 6, 4, 10 in the third ring alone.
    if (Frames.Step(dt) && Frames.Shows(GirlPoints))
    {
        RunAction(L"a_girl_points_B3R3");
    }
    return Frames.IsTurning();
}

void CRegion_3_3::Step(float, const Pointer& pointer)
{
    const int frame = Frames.Pick(pointer);
    if (frame == kvt::None)
    {
        return;
    }
    if (IsActive())
    {
        pointer.Look(L"cur_turn"); // a hand would cover their eyes
    }
    if (!pointer.Pressed && !pointer.Cancelled)
    {
        return;
    }
    // A refused try runs its action and returns before the sound and the turn.
    if (!Tries.Take(IsActive()))
    {
        RunAction(L"a_ne_znayu_kod_B3R3");
        return;
    }
    PlaySound(L"B3_Vraschaem_simvoly");
    Frames.Turn(frame, pointer.Pressed ? 1 : -1);
}

void CRegion_3_3::DrawPieces(const Anchor&)
{
    for (int frame = 0; frame < SymbolRings::Count; frame++)
    {
        Frames.Render(frame);
    }
}
