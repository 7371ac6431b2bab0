#include "Regions/4-StormOnLoan/CatchWheels.h"

#include <gtest/gtest.h>

#include <cmath>
#include <random>

using kvtmath::Degree;

namespace {

// Turns the disc this way, by single degrees, until a wheel is at home.
bool BringHome(CatchWheels& wheels, int wheel, float way)
{
    for (int turned = 0; turned < 720; turned++)
    {
        if (std::abs(std::remainder(wheels.GetAngle(wheel), kvtmath::FullTurn)) < 1.5f * Degree)
        {
            return true;
        }
        wheels.Turn(way * Degree);
    }
    return false;
}

TEST(CatchWheels, FromWhereverTheyStandThreeTurnsToAndFroBringThemHomeWhicheverWayTheFirstGoes)
{
    std::mt19937 chance(34);
    std::uniform_real_distribution<float> turn(-400 * Degree, 400 * Degree);
    CatchWheels played;
    for (int round = 0; round < 500; round++)
    {
        for (const float way : {1.f, -1.f})
        {
            CatchWheels wheels = played;
            wheels.Turn(way * kvtmath::FullTurn); // now each has taken the next one along
            EXPECT_TRUE(BringHome(wheels, 2, way) && BringHome(wheels, 1, -way) && BringHome(wheels, 0, way));
            EXPECT_TRUE(wheels.AreHome()) << round;
        }
        played.Turn(turn(chance));
    }
}

TEST(CatchWheels, AtTheStartTurningToAndFroOnceIsNotEnough)
{
    for (const float way : {1.f, -1.f})
    {
        CatchWheels there;
        for (int turned = 0; turned < 720; turned++)
        {
            there.Turn(way * Degree);
            CatchWheels back = there;
            for (int returned = 0; returned < 720; returned++)
            {
                ASSERT_FALSE(back.AreHome()) << way * turned << " and back by " << returned;
                back.Turn(-way * Degree);
            }
        }
    }
}

}
