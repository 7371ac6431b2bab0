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

const Solution Lookout(L"Back_15_MG2.xml", [](CHand& hand) {
    const Race& race = dynamic_cast<CLevel_15_MG2&>(hand.Scene()).GetRace();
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
    hand.Wait(1.5f); // the last second
});

}
