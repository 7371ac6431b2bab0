/*
 * Checks how an object's place, turn, scale and parent matrix are combined, and that they can be
 * read back and restored. Two small types stand in for real objects: Piece has a fixed box, and
 * Parent hands its matrix on to a Piece inside it. No engine is needed, since only numbers are
 * compared.
 */
#include "Tavo/Objects/BaseGeometryObject.h"

#include "Tavo/Math/Angles.h"

#include <cmath>
#include <gtest/gtest.h>

using kvtmath::QuarterTurn;

using namespace kvtgame;

namespace {

struct Piece : CBaseGeometryObject // from -10 to 10 in x, -5 to 5 in z
{
    using CBaseGeometryObject::SaveHome;
    AABBox3 GetAABBoxPr() const override { return {{-10, 0, -5}, {10, 0, 5}}; }
};

struct Parent : Piece
{
    Piece Child;
    void UpdateTempMatrix() override
    {
        // The own matrix has to be renewed first, or the child would get the one from before the
        // change.
        Piece::UpdateTempMatrix();
        Child.SetWorldMatrix3D(GetTempMatrix3D());
    }
};

void ExpectNear(const Vec3& a, const Vec3& b)
{
    EXPECT_NEAR(a.x, b.x, 1e-4);
    EXPECT_NEAR(a.y, b.y, 1e-4);
    EXPECT_NEAR(a.z, b.z, 1e-4);
}

}

TEST(Placement, PlacesAndAnglesComeBackExactly)
{
    Piece piece;
    piece.SetScale({0.37f, 1, 2.1f});
    piece.SetAngleAxisY(0.1f);
    piece.SetPosition3D({0.1f, 0.2f, 0.3f});
    piece.RotateAxisY(0.2f);
    piece.SetWorldMatrix3D(kvtmath::RotationYMatrix4x4(1));

    // Compared without tolerance, so the values have to be kept as they were set; taken back out
    // of the matrix they would carry rounding errors.
    EXPECT_EQ(piece.GetPosition3D(), (Vec3{0.1f, 0.2f, 0.3f}));
    EXPECT_EQ(piece.GetAngleAxisY(), 0.1f + 0.2f);
    EXPECT_EQ(piece.GetScale(), (Vec3{0.37f, 1, 2.1f}));
}

TEST(Placement, ScalesThenTurnsThenMovesThenFollowsTheParent)
{
    Piece piece;
    piece.SetPosition3D({100, 0, 0});
    piece.SetAngleAxisY(QuarterTurn); // counter-clockwise: right becomes up
    piece.SetScaleX(2);
    piece.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({3, 1, 3}));

    // 10 is scaled to 20, turned to point up, moved to (100, 0, 20) and then tripled by the
    // parent.
    ExpectNear(Transform({10, 0, 0}, piece.GetTempMatrix3D()), {300, 0, 60});
    const AABBox3 box = piece.GetAABBox(kvtgame::ESpace::View);
    // The turned box is 5 wide to either side in x and 20 in z. Tripled around 300 this gives 300
    // - 15 and -60.
    ExpectNear(box.min, {285, 0, -60});
    ExpectNear(box.max, {315, 0, 60});
}

TEST(Placement, ChildrenFollowEverySetter)
{
    Parent parent;
    parent.Child.SetPosition3D({10, 0, 0});
    parent.AddPositionX3D(5);
    parent.RotateAxisY(QuarterTurn);
    // The child's 10 to the right becomes 10 upwards by the turn, and the parent's 5 is added. No
    // update is called by hand: each setter has to pass the change on.
    ExpectNear(Transform({}, parent.Child.GetTempMatrix3D()), {5, 0, 10});
}

TEST(Placement, LastKindOfTurnHolds)
{
    Piece piece;
    piece.SetAngleAxisY(0.5f);
    ExpectNear(piece.GetDirection3D(), {-std::sin(0.5f), 0, std::cos(0.5f)});

    piece.SetDirection3D({-3, 0, 0}); // not normalised
    // Looking to the left is a quarter turn from looking up, so right becomes up. The length of 3
    // must not scale anything.
    ExpectNear(Transform({1, 0, 0}, piece.GetTempMatrix3D()), {0, 0, 1});

    // A direction without length, one with NAN and an up without length are all ignored, and the
    // last good turn stays.
    piece.SetDirection3D({});
    piece.SetDirection3D({NAN, 0, 1});
    piece.SetUp3D({});
    ExpectNear(piece.GetDirection3D(), {-1, 0, 0});
    ExpectNear(Transform({1, 0, 0}, piece.GetTempMatrix3D()), {0, 0, 1});
}

TEST(Placement, HomeComesBackAfterAnything)
{
    Piece piece;
    piece.SetPosition3D({7, 8, 9});
    piece.SetAngleAxisY(0.25f);
    piece.SaveHome();
    const Mat4 home = piece.GetTempMatrix3D();

    piece.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    piece.SetLocationMatrix3D(kvtmath::TranslationMatrix4x4({1, 1, 1}));
    piece.SetScale({0, 0, 0});
    piece.SavePos();
    piece.SetAlpha(0.5f);
    // Place, turn, scale, both matrices and the saved place go back to what SaveHome kept. Alpha
    // is no part of the home and stays at 0.5.
    piece.LoadTransformForMesh();

    EXPECT_EQ(piece.GetTempMatrix3D(), home);
    EXPECT_EQ(piece.GetSavePos(), (Vec3{7, 8, 9}));
    EXPECT_EQ(piece.GetAngleAxisY(), 0.25f);
    EXPECT_EQ(piece.GetAlpha(), 0.5f);
}

TEST(Placement, RectangleMeetsTheTurnedBox)
{
    Piece piece;
    // The piece ends at 5 in z and the rectangle begins at 8. Turned, the piece reaches up to 10
    // and they overlap.
    EXPECT_FALSE(piece.InRect({-2, 8, 2, 20}));
    piece.SetAngleAxisY(QuarterTurn);
    EXPECT_TRUE(piece.InRect({-2, 8, 2, 20}));
    // The same rectangle with its corners exchanged; their order does not matter.
    EXPECT_TRUE(piece.InRect({2, 20, -2, 8}));
}
