/*
 * Loads models, meshes and sets of points from small containers and checks where they stand, how
 * they are drawn and which places they cover. The fixture writes one container of each kind and
 * has the render system record draw calls in Draws. Drawing tests call a Render method and compare
 * the records in order. The other tests ask the objects directly for points, hits and boxes, under
 * scales, turns and the matrix of a parent.
 */
#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/PointObject3D.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

using namespace kvtgame;
using kvtcore::EDraw;
using kvtmath::QuarterTurn;

namespace {

class Models : public testing::Test
{
protected:
    Models()
    {
        Engine.Write(L"Data\\Level\\Room.KVTM", R"(<Models>
            <Model Name="S_Box" Color="#FF204060" X="100" Y="3" Z="50" Width="20" Height="10"/>
            <Model Name="S_Odd" Color="#FF204060" X="0.3" Width="5" Height="5"/></Models>)");
        Engine.Write(L"Data\\Level\\Room.KVTT", R"(<Meshes>
            <Mesh Name="T_Place" X="100" Y="4" Width="40" Height="20"/>
            <Mesh Name="T_Hill" Points="0 0 0 10 10 10 10 0"/></Meshes>)");
        // The list holds two points of three numbers each, (1, 0, 2) and (3, 4, 5), and X moves
        // the whole set by 10.
        Engine.Write(L"Data\\Level\\Room.KVTP", R"(<Points><Set Name="P_Way" X="10" List="1 0 2  3 4 5"/></Points>)");
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }

    CTestEngine Engine{L"Models"};
    std::vector<kvtcore::SDraw> Draws;
};

}

TEST_F(Models, StandsWhereItsContainerSaysAndIsDrawnWhereItWasMoved)
{
    CStaticObject3D box;
    ASSERT_TRUE(box.LoadModel(L"Room.KVTM", L"S_Box", 1));
    EXPECT_EQ(box.GetPosition3D(), (Vec3{100, 3, 50}));
    EXPECT_EQ(box.GetSavePos(), (Vec3{100, 3, 50}));
    // The size is spread around the place: 100 - 10 to 100 + 10 in x, 50 - 5 to 50 + 5 in z.
    EXPECT_EQ(box.GetAABBox(kvtgame::ESpace::View), (AABBox3{{90, 3, 45}, {110, 3, 55}}));

    box.Render();
    box.AddPositionX3D(5);
    box.SetAlpha(0.5f);
    box.Render();
    box.RenderShadow(2, -2, 0.3f);
    box.RenderAsOverlay(7);
    ASSERT_EQ(Draws.size(), 4u);
    EXPECT_EQ(Draws[0].World.m[12], 100);
    EXPECT_EQ(Draws[1].World.m[12], 105);
    EXPECT_EQ(Draws[1].Alpha, 0.5f);
    EXPECT_EQ(Draws[2].Kind, EDraw::Shadow);
    // The shadow starts from where the model was moved to: 105 + 2 = 107 and 50 - 2 = 48. Its
    // alpha of 0.3 replaces the 0.5 of the model, and the overlay below does not take the 0.5
    // either.
    EXPECT_EQ(Draws[2].World.m[12], 107);
    EXPECT_EQ(Draws[2].World.m[14], 48);
    EXPECT_EQ(Draws[2].Alpha, 0.3f);
    EXPECT_EQ(Draws[3].Kind, EDraw::Overlay);
    EXPECT_EQ(Draws[3].Alpha, 1);
}

TEST_F(Models, AtRestStandsOnWholePixels)
{
    CStaticObject3D odd;
    ASSERT_TRUE(odd.LoadModel(L"Room.KVTM", L"S_Odd", 1)); // its left edge at -2.2
    odd.Render();
    odd.SetRender2D(true);
    odd.Render();
    odd.SetScaleX(2);
    odd.Render();
    ASSERT_EQ(Draws.size(), 3u);
    EXPECT_FLOAT_EQ(Draws[0].World.m[12], 0.3f);
    // The left edge goes from -2.2 to the whole pixel -2, which moves the place by 0.2 from 0.3 to
    // 0.5. A scaled model is not at rest and keeps its exact place.
    EXPECT_NEAR(Draws[1].World.m[12], 0.5f, 1e-3);
    EXPECT_FLOAT_EQ(Draws[2].World.m[12], 0.3f);
}

TEST_F(Models, NewPivotLeavesThePictureUnderItsParentAndStaysAfterAReturnHome)
{
    CStaticObject3D box;
    box.LoadModel(L"Room.KVTM", L"S_Box", 1);
    box.SetNewOpornPoint3D({60, 3, 50});
    box.LoadTransformForMesh();
    // The place is now counted from the pivot: 100 - 60 = 40, 3 - 3 = 0 and 50 - 50 = 0. The
    // return home must not bring back the old 100, so the saved home has to change along with the
    // place.
    EXPECT_EQ(box.GetPosition3D(), (Vec3{40, 0, 0}));
    EXPECT_EQ(box.GetSavePos(), (Vec3{40, 0, 0}));
}

TEST_F(Models, WhatCannotBeLoadedDoesNoHarm)
{
    CStaticObject3D model;
    CTriangleObject3D mesh;
    CPointObject3D points;
    model.LoadModel(L"Room.KVTM", L"S_Box", 1);
    mesh.LoadModel(L"Room.KVTT", L"T_Place", 1);
    points.LoadModel(L"Room.KVTP", L"P_Way", 1);
    // Each object was loaded well before, so a failed load has to empty it and not leave the
    // former content behind.
    EXPECT_FALSE(model.LoadModel(L"Room.KVTM", L"S_Gone", 1));
    EXPECT_FALSE(mesh.LoadModel(L"Gone.KVTT", L"T_Place", 1));
    EXPECT_FALSE(points.LoadModel(L"Room.KVTP", L"P_Gone", 1));
    Engine.Log().Clear();

    model.Render();
    model.RenderAsOverlay(1);
    mesh.CreateRegion();
    EXPECT_TRUE(Draws.empty());
    EXPECT_EQ(model.GetPosition3D(), Vec3{});
    EXPECT_FALSE(mesh.PickOrthoPointY({}));
    // Without a region there is nothing to choose from, and the answer is the origin.
    EXPECT_EQ(mesh.RandomPoint(), Vec3{});
    EXPECT_EQ(points.GetCountPoint(), 0);
    EXPECT_EQ(points.GetPoint(0), Vec3{});
}

TEST_F(Models, PicksWhatLiesUnderThePoint)
{
    CTriangleObject3D mesh;
    ASSERT_TRUE(mesh.LoadModel(L"Room.KVTT", L"T_Place", 1));
    float y = -10000;
    // The mesh reaches from 80 to 120 in x and from -10 to 10 in z, so 15 lies outside. A miss
    // leaves y as it was.
    EXPECT_FALSE(mesh.PickOrthoPointY({100, 0, 15}, y));
    EXPECT_EQ(y, -10000);
    // The pick goes straight along y, so the 500 does not matter; y becomes the height of the
    // mesh.
    EXPECT_TRUE(mesh.PickOrthoPointY({100, 500, 0}, y)); // on the line between its triangles
    EXPECT_EQ(y, 4);

    mesh.SetAngleAxisY(QuarterTurn);
    // After the quarter turn the long side lies along z, from -20 to 20, and 15 is inside.
    EXPECT_TRUE(mesh.PickOrthoPointY({100, 0, 15}));
    mesh.SetScaleX(-1); // mirrored: seen from its other face
    EXPECT_TRUE(mesh.PickOrthoPointY({100, 0, 15}));
    mesh.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    // The parent doubles the places too: the mesh now covers 180 to 220 in x and -40 to 40 in z.
    EXPECT_FALSE(mesh.PickOrthoPointY({100, 0, 15}));
    EXPECT_TRUE(mesh.PickOrthoPointY({200, 0, 30}));
    mesh.SetScaleX(0);
    // Scaled to nothing in x, the mesh has no area that could be hit.
    EXPECT_FALSE(mesh.PickOrthoPointY({200, 0, 0}));
}

TEST_F(Models, RandomPointsCoverTheMeshEvenly)
{
    CTriangleObject3D mesh;
    ASSERT_TRUE(mesh.LoadModel(L"Room.KVTT", L"T_Place", 1));
    mesh.SetScale({2, 1, 1});
    // The region is made after the scaling, so the points have to fill the wider mesh, from 20 to
    // 180 in x.
    mesh.CreateRegion();
    int left = 0;
    for (int i = 0; i < 1000; ++i)
    {
        const Vec3 point = mesh.RandomPoint();
        ASSERT_TRUE(mesh.PickOrthoPointY(point)) << point.x << " " << point.z;
        left += point.x < 100;
    }
    // Half of the mesh lies left of 100. The spread of such a count is about 16, so 60 leaves
    // enough room for chance.
    EXPECT_NEAR(left, 500, 60);
}

TEST_F(Models, PointsFollowTheSetAndItsParent)
{
    CPointObject3D points;
    ASSERT_TRUE(points.LoadModel(L"Room.KVTP", L"P_Way", 1));
    points.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    // The set moves the point first and the parent scales it after that: (1 + 10) * 2 = 22 and 2 *
    // 2 = 4. With false the point comes as it stands in the list.
    EXPECT_EQ(points.GetPoint(0), (Vec3{22, 0, 4}));
    EXPECT_EQ(points.GetPoint(0, false), (Vec3{1, 0, 2}));
    EXPECT_EQ(points.GetListPoint().at(1), (Vec3{26, 4, 10}));
    // An index beyond either end gives the origin and no failure.
    EXPECT_EQ(points.GetPoint(2), Vec3{});
    EXPECT_EQ(points.GetPoint(-1), Vec3{});
}
