/*
 * Checks CEffectObject, the base of effects that own models, through a small effect with two of
 * them, and then the helper tools and the factory's type names. The fixture writes a file with
 * both models and records draws from the start, so the draws of successive Render calls gather in
 * one list. The tests follow placement, alpha and the scene's matrix from the object down to the
 * recorded draws, and try loads that must fail.
 */
#include "Objects/source/EffectObject.h"

#include "Engine/Tavo/TestEngine.h"
#include "Objects/source/EffectTools.h"
#include "Objects/source/MaxAnim.h"
#include "Objects/source/ObjectTypes.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Objects/FabrikObject.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

using kvtgame::CStaticObject3D;
using kvtmath::Vec3;

namespace {

// A plate that stands where its first model stood, with a mirrored second model.
struct Plate : CEffectObject
{
    using CEffectObject::Load;
    // The first model is required and found through the properties, which may name a file of their
    // own. The second is optional and looked up only in the file passed in.
    int32_t Load(const TiXmlElement* properties, const std::wstring& file, unsigned flags) override
    {
        CStaticObject3D* model = AddModel(properties, file, flags);
        if (!model)
        {
            return KVT_FAIL;
        }
        if (CStaticObject3D* dish = AddModel(file, L"S_Dish", flags))
        {
            // The mirrored scale is saved as the model's home, because LoadTransformForMesh goes
            // back to the home state and would otherwise undo the mirroring.
            dish->SetScaleX(-1);
            dish->SaveHome();
        }
        // The object first takes over the model's place and then saves it as its own home. In the
        // other order LoadTransformForMesh would not bring it back to 100.
        TakePlacement(*model);
        SaveHome();
        return 0;
    }
    int Render() override
    {
        for (const auto& model : Models)
        {
            model->Render();
        }
        return 0;
    }
    std::vector<std::wstring> GetModelsNames() const override { return ModelNames(); }
};

class EffectObject : public testing::Test
{
protected:
    // The body runs after all members are built, so Draws exists when the render system is told to
    // record into it.
    EffectObject()
    {
        Engine.Write(L"Data\\Room.KVTM", R"(<Models>
            <Model Name="S_Plate" X="100" Width="20" Height="20"/>
            <Model Name="S_Dish" X="10" Width="2" Height="2"/></Models>)");
        CGlobalRenderSystemGetInstance2()->Record(&Draws);
    }
    // The default file is never written, so a model is found only if the properties name a file
    // that exists.
    int32_t Load(const char* properties, const wchar_t* file = L"Gone.KVTM")
    {
        TiXmlDocument document;
        document.Parse(properties);
        return Effect.Load(document.RootElement(), file, 0);
    }

    CTestEngine Engine{L"EffectObject"};
    std::vector<kvtcore::SDraw> Draws;
    Plate Effect;
};

}

TEST_F(EffectObject, ModelsFollowTheirObject)
{
    ASSERT_EQ(Load("<Properties NameModel='S_Plate' NameFile='Room.KVTM'/>"), 0);
    EXPECT_EQ(Effect.GetPosition3D(), (Vec3{100, 0, 0}));
    EXPECT_EQ(Effect.GetModelsNames(), (std::vector<std::wstring>{L"S_Plate"})); // there is no dish in Gone.KVTM
    Engine.Log().Clear();

    Effect.AddPositionX3D(5);
    Effect.SetAlpha(0.5f);
    Effect.SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    Effect.Render();
    Effect.LoadTransformForMesh();
    Effect.Render();
    ASSERT_EQ(Draws.size(), 2u);
    // The object's own place comes first and the scene's matrix after it: (100 + 5) * 2 = 210.
    EXPECT_EQ(Draws[0].World.m[12], 210);
    EXPECT_EQ(Draws[0].Alpha, 0.5f);
    // Going home drops both the step of 5 and the doubling by the scene.
    EXPECT_EQ(Draws[1].World.m[12], 100);
    EXPECT_EQ(Effect.GetAABBox(kvtgame::ESpace::View), (kvtmath::AABBox3{{90, 0, -10}, {110, 0, 10}}));
    // The plate reaches from 90 to 110, so a rectangle that begins at 105 covers only its corner,
    // and that is enough.
    EXPECT_TRUE(Effect.InRect({105, 5, 200, 200}));
    EXPECT_FALSE(Effect.InRect({-10, -10, 10, 10}));
}

TEST_F(EffectObject, TheStartOfASceneLeavesModelsAsTheLoaderSetThem)
{
    ASSERT_EQ(Load("<Properties NameModel='S_Plate'/>", L"Room.KVTM"), 0);
    Effect.LoadTransformForMesh();
    Effect.SetRender2D(true);
    Effect.AddPositionX3D(0.25f);
    // Must be in place before Render, as it changes the texture coordinates of what is drawn: 1 *
    // 2 + 0.5 = 2.5 for the second vertex.
    const TextureShift shift(0, 0.5f, 0, 2, 1);
    Effect.Render();
    ASSERT_EQ(Draws.size(), 2u);
    EXPECT_EQ(Draws[0].Vertices[0].Place.x, 90.25f); // a drift does not jump by whole pixels
    EXPECT_EQ(Draws[0].Vertices[1].U, 2.5f);
    // The dish stands at 10 in its file and takes only the object's step of 0.25, not its place at
    // 100.
    EXPECT_EQ(Draws[1].World.m[12], 10.25f);
    EXPECT_EQ(Draws[1].World.m[0], -1);
}

TEST_F(EffectObject, WithoutItsModelTheLoaderFails)
{
    // Three ways to have no first model: no name given, a name the file does not hold, and no
    // properties at all.
    EXPECT_EQ(Load("<Properties/>"), KVT_FAIL);
    EXPECT_EQ(Load("<Properties NameModel='S_Gone' FileModel='Room.KVTM'/>"), KVT_FAIL);
    EXPECT_EQ(Effect.Load(nullptr, L"Room.KVTM", 0), KVT_FAIL);
    EXPECT_EQ(Effect.UnLoad(0x10000), 1);
    Engine.Log().Clear();
}

TEST_F(EffectObject, ToolsKeepToTheirLimits)
{
    TiXmlDocument document;
    document.Parse("<P Low='3' High='1'/>");
    RangeValue range;
    range.Read(document.RootElement(), "Low", "High");
    // With the limits the wrong way round there is nothing to draw from, and the lower one is the
    // answer.
    EXPECT_EQ(range.Draw(), 3);

    // Alpha is held between 0 and 1 before it goes into the top byte: 2 gives FF and -1 gives 00,
    // while the colour stays.
    EXPECT_EQ(WithAlpha(0xFF102030, 2), 0xFF102030);
    EXPECT_EQ(WithAlpha(0xFF102030, -1), 0x00102030);

    std::vector<kvtcore::SVertex> quad;
    // Two triangles around (10, 1, 20): half of 4 and of 2 lead to x from 8 to 12 and z from 19 to
    // 21. Larger z is further up, while V grows downwards.
    AddQuad(quad, {10, 1, 20}, 4, 2, 0, 0xFFFFFFFF);
    ASSERT_EQ(quad.size(), 6u);
    EXPECT_EQ(quad[0].Place, (Vec3{8, 1, 21})); // upper left
    EXPECT_EQ(quad[0].V, 0);
    EXPECT_EQ(quad[2].Place, (Vec3{12, 1, 19}));
    EXPECT_EQ(quad[2].U, 1);
}

TEST_F(EffectObject, TypesJoinByTheirExactWords)
{
    kvtgame::CFabrikObject<kvtgame::CBaseObject> factory;
    RegisterObjectTypes(factory);
    EXPECT_TRUE(dynamic_cast<CMaxAnim*>(factory.CreateObject(L"MAX_ANIM").get()));
    EXPECT_TRUE(factory.CreateObject(L"PARTICLE_EFFECT"));
    EXPECT_TRUE(factory.CreateObject(L"VIDEO_OBJ"));
    // Case counts, and an unknown type gives a null pointer instead of an error. The next name
    // fails because the factory has it as MODEL_ANIMATOIN_LIST.
    EXPECT_FALSE(factory.CreateObject(L"Max_Anim"));
    EXPECT_FALSE(factory.CreateObject(L"MODEL_ANIMATION_LIST"));
}
