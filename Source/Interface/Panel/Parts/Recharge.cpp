#include "Interface/Panel/Parts/Recharge.h"

#include "Players/InfoPlayer.h"

#include <algorithm>

void CRecharge::SetLength(float length)
{
    Length = std::max(length, 1.0f); // it comes from a file, and times are divided by it
}

void CRecharge::Rescale(float length)
{
    const float filled = GetTime() / Length;
    SetLength(length);
    SetTime(filled * Length);
}

float CRecharge::GetTime() const
{
    return TempPlayer.HintTimer[Timer];
}

void CRecharge::SetTime(float time)
{
    TempPlayer.HintTimer[Timer] = time;
}

// A ready timer rests a second beyond its length, further than any frame can carry one that is still charging.
bool CRecharge::Park()
{
    const bool fresh = GetTime() < Length + 0.5f;
    SetTime(Length + 1);
    return fresh;
}

float CRecharge::GetMissing() const
{
    constexpr float wayOfTheBar = 0.95f; // the last bit comes with the button
    return 1 - std::min(GetTime() / Length, 1.0f) * wayOfTheBar;
}
