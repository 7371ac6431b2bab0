/*
 * Writes small files of models, hit meshes and point sets, loads their entries by name through the
 * render system and checks the geometry that comes out. The engine has to exist and the files have
 * to be written before the render system is asked for them. Two tests cover damaged and missing
 * entries, where the result is negative or empty and the log must not fill with repetitions.
 */
#include "Engine/Tavo/TestEngine.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Render/HitMesh.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/MeshPoint.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

using namespace kvtcore;
using kvtmath::Vec3;

namespace {

TEST(Containers, GiveModelsTheirPlaceSizeAndNet)
{
    CTestEngine engine(L"Containers");
    engine.Write(L"Data\\Level\\Back.KVTM", R"(<Models>
        <Model Name="Spade" Picture="spade.png" X="120" Y="5" Z="-210" Width="80" Height="40" DX="-10" Part="0 0 0.5 1"/>
        <Model Name="Flag" Color="#80112233" Cells="4 2" Width="40" Height="20"/>
        <Model Name="Free" Vertices="-50 0 40 0 0  50 0 40 1 0  0 7 -40 0.5 1" Triangles="0 1 2" Source="7 8 9"/>
    </Models>)");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();

    CMesh spade;
    // The file was written as Back.KVTM in Data\Level and is found by its bare name in other
    // capitals. Names of models are stricter, as the check of "flag" below shows.
    ASSERT_EQ(render.LoadMesh(L"back.kvtm", spade, L"Spade", 9), 0);
    EXPECT_EQ(kvtmath::Transform({}, spade.GetTransform()), Vec3(120, 5, -210));
    // A width of 80 runs from -40 to 40 and DX moves it by -10; the height lies along z. X, Y and
    // Z stay in the transform and do not enter the vertices.
    EXPECT_EQ(spade.GetBox(), (kvtmath::AABBox3{{-50, 0, -20}, {30, 0, 20}}));
    const SVertex upperLeft = spade.GetVertices()[0], lowerRight = spade.GetVertices()[3];
    EXPECT_EQ(upperLeft.Place, Vec3(-50, 0, 20));
    EXPECT_EQ(lowerRight.Place, Vec3(30, 0, -20));
    EXPECT_EQ(upperLeft.V, 0);
    // Part ends at 0.5 across the picture, so the right edge stops in its middle.
    EXPECT_EQ(lowerRight.U, 0.5f);
    EXPECT_EQ(spade.GetTexture().GetName(), L"spade.png");

    CMesh flag, copy;
    ASSERT_EQ(render.LoadMesh(L"Back.KVTM", flag, L"Flag", 9), 0);
    // Four by two cells share 5 x 3 corners. Each cell is two triangles, which makes six indices.
    EXPECT_EQ(flag.GetVertices().size(), 15u);
    EXPECT_EQ(flag.GetTriangles().size(), 4u * 2 * 6);
    EXPECT_EQ(flag.GetVertices()[0].Color, 0x80112233);
    flag.EditVertices()[0].Place.x = 1;
    // Whether or not the assignment shares the vertices, editing the copy must leave the original
    // at 1.
    copy = flag;
    copy.EditVertices()[0].Place.x = 2;
    EXPECT_EQ(flag.GetVertices()[0].Place.x, 1);

    CMesh free;
    ASSERT_EQ(render.LoadMesh(L"Back.KVTM", free, L"Free", 9), 0);
    // Each vertex is five numbers, a place and its U and V. The greatest x and z come from the
    // second vertex and the greatest y from the third.
    EXPECT_EQ(free.GetBox().max, Vec3(50, 7, 40));
    EXPECT_EQ(free.GetSourceVertices()[2], 9);

    EXPECT_EQ(render.GetModelCount(L"Back.KVTM"), 3);
    EXPECT_TRUE(render.HasModel(L"Back.KVTM", L"Flag"));
    EXPECT_FALSE(render.HasModel(L"Back.KVTM", L"flag"));
    EXPECT_EQ(engine.Log().CountProblems(), 0);
}

TEST(Containers, GiveHitMeshesAndPoints)
{
    CTestEngine engine(L"Containers");
    engine.Write(L"Back.KVTT", R"(<Meshes>
        <Mesh Name="Outline" X="-235" Y="1" Points="-65 55, 55 75, 65 -65, -55 -75"/>
        <Mesh Name="Place" Z="215" Angle="90" Width="60" Height="50"/>
    </Meshes>)");
    engine.Write(L"Back.KVTP", R"(<Points><Set Name="Bird" X="10" List="-400 0 100  -200 5 160"/></Points>)");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();

    CHitMesh outline, first;
    ASSERT_EQ(render.LoadHitMesh(L"Back.KVTT", outline, L"Outline"), 0);
    // The four points become two triangles with three corners each. The corners keep to the mesh's
    // own space: neither X nor Y of the entry is in them.
    EXPECT_EQ(outline.GetCorners().size(), 6u);
    EXPECT_EQ(outline.GetCorners()[5], Vec3(-55, 0, -75));
    EXPECT_EQ(render.LoadHitMesh(L"Back.KVTT", first, L""), 0);
    EXPECT_EQ(first.GetBox(), outline.GetBox());
    kvtmath::Mat4 place;
    ASSERT_EQ(render.LoadModelTransform(place, L"Back.KVTT", L"Place"), 0);
    EXPECT_EQ(place.m[14], 215);
    // A positive angle turns against the clock as seen on the screen: 10 units up become 10 units
    // to the left, about z 215. The distance leaves room for the rounding of sine and cosine.
    EXPECT_LT(kvtmath::Distance2D(Transform(Vec3(0, 0, 10), place), Vec3(-10, 0, 215)), 0.001f) << "its top is left";

    CMeshPoint bird;
    ASSERT_EQ(render.LoadMeshPoint(L"Back.KVTP", bird, L"Bird"), 0);
    EXPECT_EQ(bird.GetCountPoint(), 2);
    EXPECT_EQ(bird.GetPoint(1), Vec3(-200, 5, 160));
    // Two points have the indices 0 and 1; one past the end gives a zero vector.
    EXPECT_EQ(bird.GetPoint(2), Vec3());
    EXPECT_EQ(bird.GetTransform().m[12], 10);
}

TEST(Containers, DamagedEntriesCostOnlyThemselves)
{
    CTestEngine engine(L"Containers");
    engine.Write(L"Bad.KVTM", R"(<Models>
        <Model Name="Index" Vertices="0 0 0 0 0  1 0 0 0 0  0 0 1 0 0" Triangles="0 1 3"/>
        <Model Name="Short" Vertices="0 0 0 0" Triangles="0 0 0"/>
        <Model Name="Net" Cells="1000 1000" Width="5" Height="5"/>
        <Model Name="Far" X="1e30" Width="5" Height="5"/>
        <Mesh Name="Line" Points="1 2 3 4"/>
        <Mesh Name="Odd" Points="1 2 3 4 5"/>
        <Set Name="Two" List="1 2"/>
        <Model Name="Good" Width="5" Height="5"/>
    </Models>)");
    engine.Write(L"Cut.KVTM", "<Models><Model Name=\"A\" Wid");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();
    // Seven entries are refused for one reason each: an index of 3 with three vertices, a vertex
    // of four numbers, a net of a million cells, a place at 1e30, two points where a surface needs
    // more, an odd count of coordinates, and a point that lacks its third number. The last entry
    // must survive them.
    EXPECT_EQ(render.GetModelCount(L"Bad.KVTM"), 1);
    EXPECT_TRUE(render.HasModel(L"Bad.KVTM", L"Good"));
    EXPECT_EQ(engine.Log().CountProblems(), 7);

    engine.Log().Clear();
    CMesh mesh;
    // The file breaks off inside an attribute. The failure is remembered, so three attempts leave
    // one problem.
    for (int i = 0; i < 3; ++i)
    {
        EXPECT_LT(render.LoadMesh(L"Cut.KVTM", mesh, L"A", 9), 0);
    }
    EXPECT_EQ(engine.Log().CountProblems(), 1);
}

TEST(Containers, MissingNamesAreLoggedOnceAndDrawNothing)
{
    CTestEngine engine(L"Containers");
    engine.Write(L"Back.KVTM", R"(<Models><Model Name="A" Width="5" Height="5"/></Models>)");
    CRenderSystem& render = *CGlobalRenderSystemGetInstance2();
    std::vector<SDraw> draws;
    // This engine has no window; the record shows whether anything would have been drawn.
    render.Record(&draws);
    EXPECT_EQ(render.GetModelCount(L"None.KVTM"), 0);
    EXPECT_FALSE(render.HasModel(L"Back.KVTM", L"B"));
    EXPECT_EQ(engine.Log().CountProblems(), 0); // asking is no failure

    CMesh mesh;
    for (int i = 0; i < 3; ++i)
    {
        EXPECT_LT(render.LoadMesh(L"Back.KVTM", mesh, L"B", 9), 0);
        EXPECT_LT(render.LoadMesh(L"None.KVTM", mesh, L"A", 9), 0);
        // Both loads failed, so the mesh is still empty and drawing it must leave no record.
        render.DrawMesh(mesh);
    }
    // Six failed loads, but two different missing names.
    EXPECT_EQ(engine.Log().GetEntries().size(), 2u);
    EXPECT_TRUE(draws.empty());
}

}
