#include "Regions/5-FarLight/Region_38_4.h"

#include <algorithm>
#include <cmath>

namespace {

const SceneClass<CRegion_38_4> Joins{L"Back_38_Hog_reg_4.xml"};

// Degrees, of the short hand and of the long one. Of two stops that are equally near, the earlier is taken.
constexpr float Stops[2][12] = {{53, 30, 0, 320, 290, 260, 228, 197, 170, 140, 105, 80},
                                {310, 285, 255, 220, 185, 155, 125, 95, 65, 35, 0, 330}};

float TurnToNearestStop(int hand, float angle)
{
    const auto turnTo = [angle](float stop) { return std::remainder(stop - angle, 360.f); };
    return turnTo(std::ranges::min(Stops[hand], {}, [&](float stop) { return std::abs(turnTo(stop)); }));
}

}

// The short hand counts as upright at its stop 30 too.
const CRegion_38_4::Rule CRegion_38_4::Clock{
    .Anchor = L"S_Ciferblat_01_podcausticu",
    .Value = L"start_H38R4_MG",
    .Parts = {{{L"S_H38Strelka2", L"T_H38Strelka2", 228, 40}, {L"S_H38Strelka1", L"T_H38Strelka1", -140, 10}}},
    .Glow = {0, 0, 0},
    .Win = L"a_win_H38R4_MG",
    .ResetSound = L"B38Hog_Reset",
    .SkipSound = L"B38Hog_Skip"};

void CRegion_38_4::Start()
{
    CRegionDial::Start();
    if (std::exchange(SeenBefore, true) && IsActive())
    {
        Reset();
    }
}

void CRegion_38_4::Grabbed()
{
    Play(L"B38Hog_Berem_strelku");
}

void CRegion_38_4::Released(int hand)
{
    Play(L"B38Hog_Otpuskaem_strelku");
    Turn(hand, TurnToNearestStop(hand, GetAngle(hand)));
}
