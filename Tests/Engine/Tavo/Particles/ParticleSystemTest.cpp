/*
 * Checks that a particle system glints over a mesh of a level file, can be switched on and off,
 * moves with the scene and dies out once its emitter is deleted. The constructor writes the
 * picture, the effect and the level before a test loads them by name. Run then lets time pass,
 * while Shows draws the present state and takes a pixel that is not black for a glint.
 */
#include "Tavo/Particles/ParticleSystem.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

using kvtgame::CParticleSystem;

namespace {

class ParticleSystemTest : public testing::Test
{
protected:
    ParticleSystemTest()
    {
        Engine.WritePicture(L"Data\\Particles\\dot.png", 4, 4, 0xFFFFFFFF);
        // The file keeps the effect silent until it is switched on. 400 x 0.5 = 200 particles that
        // do not shrink cover the small box densely enough to be probed at single pixels.
        Engine.Write(L"Data\\Particles\\glint.xml",
                     R"(<Effect Start="0"><Emiter Texture="dot.png" Rate="400" Life="0.5" Size="30" SizeEnd="30"
                        ColorEnd="#FFFFFFFF"/></Effect>)");
        Engine.Write(L"Data\\Level\\Back.KVTT",
                     R"(<Meshes><Mesh Name="T_Box" X="200" Z="100" Width="60" Height="40"/></Meshes>)");
    }

    void Run(float seconds)
    {
        Engine.Run(seconds, [&] { System.Update(CTestEngine::FrameTime, nullptr); });
    }
    bool Shows(float x, float z)
    {
        return Engine.Draw([&] { System.Render(); }).At(x, z) != 0xFF000000;
    }

    CTestEngine Engine{L"ParticleSystem", CTestEngine::WithWindow{}};
    CParticleSystem System;
};

TEST_F(ParticleSystemTest, GlintsOverAMeshWhileItsEmiterIsOn)
{
    kvtgame::CTriangleObject3D mesh;
    ASSERT_TRUE(mesh.LoadModel(L"Data\\Level\\Back.KVTT", L"T_Box", 0));
    const int id = System.AddEmiter(L"glint", mesh);
    ASSERT_GE(id, 0);
    Run(0.4f);
    EXPECT_FALSE(Shows(200, 100));

    System.SetEmiterState(id, true);
    Run(0.4f);
    // The box spans x 170 to 230 and z 80 to 120; these points lie near two opposite corners.
    EXPECT_TRUE(Shows(175, 115) && Shows(225, 85)); // all over the mesh
    // Particles centred on the box reach 15 units beyond it, to x 245 and z 135, so these points
    // must stay dark.
    EXPECT_FALSE(Shows(200, 140) || Shows(250, 100) || Shows(0, 0));

    // No time passes before the next look: the particles already alive move too, from x 200 to
    // -100.
    System.SetWorldMatrix3D(kvtmath::TranslationMatrix4x4({-300, 0, 0})); // the scene moves
    EXPECT_TRUE(Shows(-100, 100));

    System.DelEmiter(id);
    Run(0.1f);
    EXPECT_TRUE(Shows(-100, 100)); // the living end by themselves
    Run(0.5f);
    EXPECT_FALSE(Shows(-100, 100));
    System.SetEmiterState(id, true); // gone: nothing happens
    Run(0.2f);
    EXPECT_FALSE(Shows(-100, 100));
}

TEST_F(ParticleSystemTest, IsAnObjectOfAScene)
{
    TiXmlDocument document;
    document.Parse(R"(<Properties Path="Data\Particles\glint" NameTriangle="T_Box"/>)");
    ASSERT_GE(System.Load(document.RootElement(), L"Data\\Level\\Back.KVTM", 0), 0);
    // Nobody calls SetEmiterState here, although the effect file says Start="0": a system loaded
    // as a scene object glints by itself.
    Run(0.4f);
    EXPECT_TRUE(Shows(200, 100));

    document.Clear();
    document.Parse(R"(<Properties Path="Data\Particles\glint" NameTriangle="T_Other"/>)");
    EXPECT_LT(System.Load(document.RootElement(), L"Data\\Level\\Back.KVTM", 0), 0);
    EXPECT_EQ(-1, System.AddEmiter(L"missing", {}));
    // One bad mesh name and one missing effect file, after a load that worked.
    EXPECT_EQ(2, Engine.Log().CountProblems());
    Engine.Log().Clear();
}

}
