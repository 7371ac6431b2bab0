#include "Benches/Solution.h"
#include "Levels/4-StormOnLoan/Level_15_MG2.h"

#include <algorithm>
#include <cmath>

namespace {

using namespace LongCut;

int GetLane(float x)
{
    return int(std::lround(x / LaneWidth));
}

// How far it is to the next flotsam in this lane.
float GetClearWay(const Race& race, int lane)
{
    for (const SObstacle& piece : race.GetRiver().GetDebris())
    {
        if (GetLane(piece.Position.x) == lane)
        {
            return race.GetBoat().Eye.y - piece.Position.y;
        }
    }
    return 10 * Stretch;
}

// She leaves the middle lane when the next flotsam is in it, and is back when it is clear for longer than her own.
int ChooseLane(const Race& race)
{
    const int lane = GetLane(race.GetBoat().Eye.x);
    const float middle = GetClearWay(race, 0), left = GetClearWay(race, Left), right = GetClearWay(race, Right);
    if (lane != 0)
    {
        return middle > (lane == Left ? left : right) ? 0 : lane;
    }
    if (middle >= std::min(left, right))
    {
        return 0;
    }
    return left > right ? Left : Right;
}

bool TryToCross(CHand& hand, const Race& race)
{
    hand.Click(L"T_MG_Start");
    hand.WaitFor(
        [&] {
            const int way = ChooseLane(race) - GetLane(race.GetBoat().Eye.x);
            if (way != 0 && !race.IsChangingLane(Left) && !race.IsChangingLane(Right))
            {
                hand.Click({float(way) * 200, 100});
            }
            return !race.IsStarted() || race.GetElapsed() > Race::Duration - 1;
        },
        Race::Duration);
    const bool isAfloat = race.IsStarted();
    hand.Wait(1.6f); // the last second, or the fade of a crash
    return isAfloat;
}

// A window that has to be answered on the way can cost her a try.
const Solution Lookout(L"Back_15_MG2.xml", [](CHand& hand) {
    const Race& race = dynamic_cast<CLevel_15_MG2&>(hand.Scene()).GetRace();
    for (int tries = 5; tries > 0 && !TryToCross(hand, race);)
    {
        tries--;
    }
});

}
