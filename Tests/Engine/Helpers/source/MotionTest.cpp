/*
 * Checks Flight, which moves a point between two places as time is fed to it, and Approach, which
 * moves a number by a bounded step. A flight is started, stepped and then asked for its place.
 * Starting it again begins anew, so one object serves several cases.
 */
#include "Helpers/source/Motion.h"

#include <gtest/gtest.h>

using kvtmath::Vec3;

TEST(Motion, FlightArrivesExactlyAndSaysWhatIsLeft)
{
    Flight flight;
    flight.Start({1, 0, 0}, {0.1f, 0.2f, 0.3f}, 2);
    EXPECT_TRUE(flight.Running());
    // The last argument of Start is a rate: 0.25 seconds at 2 make 0.5 of the way.
    EXPECT_FALSE(flight.Step(0.25f));
    EXPECT_EQ(flight.T(), 0.5f);
    EXPECT_TRUE(flight.Step(0.375f));
    EXPECT_EQ(flight.Place(), (Vec3{0.1f, 0.2f, 0.3f}));
    // Progress would have come to 0.5 + 0.375 * 2 = 1.25; the quarter too much is 0.125 seconds at
    // that rate.
    EXPECT_EQ(flight.Over(), 0.125f);
    EXPECT_FALSE(flight.Running());
    EXPECT_FALSE(flight.Step(1)); // arrives only once
}

TEST(Motion, SpeedCountsWhatIsSeen)
{
    Flight flight;
    // Height does not count in the distance: 30 and 40 make 50, which takes half a second at speed
    // 100.
    flight.StartSpeed({0, 0, 0}, {30, 900, 40}, 100);
    EXPECT_FALSE(flight.Step(0.49f));
    EXPECT_TRUE(flight.Step(0.02f));

    flight.StartSpeed({5, 0, 5}, {5, 1, 5}, 100); // no way to go
    EXPECT_TRUE(flight.Running());
    EXPECT_TRUE(flight.Step(0));
}

TEST(Motion, PathsDifferOnTheWay)
{
    const Vec3 from{}, to{10, 0, 0};
    Flight flight;
    flight.Start(from, to, 1, Path::Straight, 1.5f);
    flight.Step(0.5f);
    EXPECT_EQ(flight.Place(), (Vec3{5, 0, 3.75f}));

    flight.Start(from, to, 1, Path::Eased);
    flight.Step(0.25f);
    EXPECT_NEAR(flight.Place().x, 1.4645f, 1e-3);

    flight.Start(from, to, 1, Path::Arc);
    flight.Step(0.5f);
    EXPECT_NEAR(flight.Place().x, 7.75f, 1e-4);
    EXPECT_NEAR(flight.Place().z, 2.75f, 1e-4);
}

TEST(Motion, ApproachStopsAtTheTarget)
{
    float value = 0;
    Approach(value, 1, 0.75f);
    EXPECT_EQ(value, 0.75f);
    Approach(value, 1, 0.75f);
    EXPECT_EQ(value, 1);
    Approach(value, -0.5f, 1);
    Approach(value, -0.5f, 1);
    EXPECT_EQ(value, -0.5f);
}
