#include "Regions/5-FarLight/Region_42_1.h"

namespace {

const SceneClass<CRegion_42_1> Joins{L"Back_42_Hog_reg_1.xml"};

// All fish swim and the gull is in the air, but the wave is broken: one fish can fly, and the gull dives.
const std::vector Proper{4, 4, 0};

}

const CRegion_42_1::Rule& CRegion_42_1::GetClockwork()
{
    static const Rule clockwork{.Key = L"Back_42_Hog_reg_1",
                                .Models = L"S_Key%.2d",
                                .Meshes = L"T_H42Key%.2d",
                                .Steps = 8,
                                .Glow = {2, 3, 0.55f},
                                .TurnSound = L"B42Hog_Vraschaem_disk",
                                .SkipSound = L"B42Hog_Diski_skip",
                                .ResetSound = L"B42Hog_Diski_reset",
                                .SolvedSound = nullptr,
                                .Shadows = true,
                                .Pieces = {{1, {0}}, {3, {0}}, {2, {0}}},
                                .Parts = {{L"H42Key01", L"a_put_item_H42Key01_Back_42_Hog_reg_1", 0},
                                          {L"H42Key02", L"a_put_item_H42Key02_Back_42_Hog_reg_1", 1}}};
    return clockwork;
}

CRegion_42_1::CRegion_42_1() : CRegionTurnPieces({L"S_H42R1"}, GetClockwork()) {}

void CRegion_42_1::Start()
{
    CRegionTurnPieces::Start();
    ShowPieces();
    if (FindValue(L"H42Shell") == ZoneActive)
    {
        HidePiece(0);
    }
    TakeClicks(true);
}

bool CRegion_42_1::Move(float dt)
{
    const std::vector before = GetSteps();
    const bool moves = CRegionTurnPieces::Move(dt);
    if (before != Proper && GetSteps() == Proper && IsActive())
    {
        RunAction(L"a_wrong_minigame_Back_42_Hog_reg_1");
    }
    return moves;
}
