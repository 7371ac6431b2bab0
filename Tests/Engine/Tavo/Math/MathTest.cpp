/*
 * Checks the conventions of the vectors, matrices and boxes with numbers that can be followed by
 * hand. On the screen x points right and z up, turns go around y, and points are rows multiplied
 * from the left. The results for empty or impossible input are fixed here too.
 */
#include "Tavo/Math/Math.h"

#include "Tavo/Math/Angles.h"

#include <gtest/gtest.h>

using namespace kvtmath;

namespace {

void ExpectNear(const Vec3& a, const Vec3& b)
{
    EXPECT_NEAR(a.x, b.x, 1e-4f);
    EXPECT_NEAR(a.y, b.y, 1e-4f);
    EXPECT_NEAR(a.z, b.z, 1e-4f);
}

TEST(Math, APositiveTurnIsCounterClockwiseOnTheScreen)
{
    ExpectNear(Transform({1, 5, 0}, RotationYMatrix4x4(QuarterTurn)), {0, 5, 1});
    ExpectNear(Transform({0, 5, 1}, RotationYMatrix4x4(QuarterTurn)), {-1, 5, 0});
    // Only x and z count for the angle; the 9 in y changes nothing.
    EXPECT_NEAR(SignedAngle2D({1, 0, 0}, {0, 9, 2}), QuarterTurn, 1e-6f);
    EXPECT_NEAR(SignedAngle2D({0, 0, 1}, {3, 0, 0}), -QuarterTurn, 1e-6f);
}

TEST(Math, AProductAppliesTheLeftMatrixFirst)
{
    const Mat4 m = ScaleMatrix4x4({2, 1, 3}) * RotationYMatrix4x4(QuarterTurn) * TranslationMatrix4x4({10, 20, 30});
    // Scaling gives (2, 1, 3), the quarter turn (-3, 1, 2) and the move (7, 21, 32).
    ExpectNear(Transform({1, 1, 1}, m), {7, 21, 32});
}

TEST(Math, InverseLeadsBack)
{
    const Mat4 m = ScaleMatrix4x4({-2, 0.01f, 3}) * RotationYMatrix4x4(0.7f) * TranslationMatrix4x4({100, 2, -300});
    ExpectNear(Transform(Transform({4, 5, 6}, m), InverseMatrix4x4(m)), {4, 5, 6});

    Mat4 perspective{{0, 2, 0, 0, 1, 0, 0, 0, 0, 0, 1.5f, 1, 0, 0, -3, 0}}; // needs its rows exchanged
    const Mat4 one = perspective * InverseMatrix4x4(perspective);
    for (int i = 0; i < 16; ++i)
    {
        EXPECT_NEAR(one.m[i], Mat4{}.m[i], 1e-6f) << i;
    }
    // A matrix that flattens y has no inverse; the answer is the identity.
    EXPECT_EQ(InverseMatrix4x4(ScaleMatrix4x4({1, 0, 1})), Mat4{});
}

TEST(Math, AnEmptyBoxIsReplaced)
{
    const AABBox3 box{{1, 2, 3}, {4, 5, 6}};
    // A default box is empty. It does not count as a point at the origin, which would pull the
    // result there.
    EXPECT_EQ(Join({}, box), box);
    EXPECT_EQ(Join(box, {}), box);
    EXPECT_EQ(Join(box, {{0, 3, 0}, {2, 9, 5}}), (AABBox3{{0, 2, 0}, {4, 9, 6}}));
    EXPECT_EQ(TransformAABBox3(box, ScaleMatrix4x4({-1, 1, 1})), (AABBox3{{-1, 2, 3}, {-4, 5, 6}}));
}

TEST(Math, SmallHelpers)
{
    // A vector without length stays zero instead of being divided by 0.
    EXPECT_EQ(Normalize({}), Vec3());
    ExpectNear(Normalize({0, 3, 4}), {0, 0.6f, 0.8f});
    EXPECT_EQ(Distance2D({0, 100, 0}, {3, 0, 4}), 5);
    EXPECT_EQ(Cross({0, 1, 0}, {0, 0, 1}), Vec3(1, 0, 0));
    EXPECT_EQ(Dot({1, 2, 3}, {4, 5, 6}), 32);
    EXPECT_EQ(Lerp({0, 2, 4}, {8, 2, 0}, 0.25f), Vec3(2, 2, 3));
    EXPECT_EQ(ReadVec3Attributes(nullptr), Vec3());
}

}
