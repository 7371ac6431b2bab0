#include "Regions/5-FarLight/Region_38_4.h"

#include <cmath>
#include <utility>

namespace {

const SceneClass<CRegion_38_4> Joins{L"Back_38_Hog_reg_4.xml"};

constexpr float Hour = 30; // degrees: both hands stop at the hours
constexpr int ShortHand = 0, LongHand = 1;

float TurnToNearestHour(float angle)
{
    return std::round(angle / Hour) * Hour - angle;
}

}

// The short hand counts as upright at its stop 30 too.
const CRegion_38_4::Rule CRegion_38_4::Clock{
    .Anchor = L"S_Ciferblat_01_podcausticu",
    .Value = L"start_H38R4_MG",
    .Parts = {{{L"S_H38Strelka2", L"T_H38Strelka2", 240, 40}, {L"S_H38Strelka1", L"T_H38Strelka1", -150, 10}}},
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
    PlaySound(L"B38Hog_Berem_strelku");
}

void CRegion_38_4::Released(int hand)
{
    PlaySound(L"B38Hog_Otpuskaem_strelku");
    const float by = TurnToNearestHour(GetAngle(hand));
    const auto hoursBeforeTwelve = [&](int which) {
        return std::lround((GetAngle(which) + (which == hand ? by : 0)) / Hour) % 12;
    };
    Turn(hand, by);
    const long hour = hoursBeforeTwelve(ShortHand);
    const bool isShortOneNext = hand == LongHand && hour == std::lround(Clock.Parts[ShortHand].Scrambled / Hour);
    if (hoursBeforeTwelve(LongHand) == 0 && !isShortOneNext)
    {
        AnswerHour(hour);
    }
}

// His cards show four, two, ten and eight o'clock.
void CRegion_38_4::AnswerHour(long beforeTwelve)
{
    const bool wins = beforeTwelve <= 1;
    if (!wins)
    {
        const bool isOnCard = beforeTwelve % 2 == 0 && beforeTwelve != 6;
        Comment(*this, isOnCard ? L"card" : L"wrong");
    }
}
