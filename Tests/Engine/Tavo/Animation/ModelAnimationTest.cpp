/*
 * Plays animations that show one model after another and checks which model is drawn, and where.
 * The fixture writes an animation list and a model file, registers the list with the manager and
 * loads "Stretch" from it. The tests then move time with Update and look at the single draw of
 * Render. An animation can be loaded only after the list that names it has been registered.
 */
#include "Tavo/Animation/ModelAnimation3D.h"
#include "Tavo/Animation/ModelAnimationManager.h"

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

namespace {

// Values that IsState returns.
constexpr int Plays = 0, Finished = 2;

class ModelAnimationTest : public testing::Test
{
protected:
    ModelAnimationTest()
    {
        // "Stretch" runs through A_Cat_01 to A_Cat_04 at ten models a second, 0.4 s in all. "Gone"
        // names a model file that does not exist.
        Engine.Write(
            L"Data\\Animation\\Cat.xml",
            R"(<Animations><Animation Name="Stretch" FileModel="Cat.KVTM" Model="A_Cat_%.2d" Count="4" Speed="10"/>
                                    <Animation Name="Gone" FileModel="Missing.KVTM" Model="A_%d" Count="3"/></Animations>)");
        // Only the third model stands elsewhere, 8 units to the right, so that the tests can see
        // whether its distance from the first is kept.
        Engine.Write(L"Data\\Level\\Cat.KVTM", R"(<Models>
            <Model Name="A_Cat_01" Color="#FFFFFFFF" X="100" Z="50" Width="10" Height="10"/>
            <Model Name="A_Cat_02" Color="#FFFFFFFF" X="100" Z="50" Width="10" Height="10"/>
            <Model Name="A_Cat_03" Color="#FFFFFFFF" X="108" Z="50" Width="10" Height="10"/>
            <Model Name="A_Cat_04" Color="#FFFFFFFF" X="100" Z="50" Width="10" Height="10"/></Models>)");
        Manager.Register(L"Data\\Animation\\Cat.xml");
        Animation.LoadAnimation(L"Stretch", 0);
    }

    // Anything but exactly one draw gives an empty SDraw, whose model name matches none of the
    // expected ones.
    kvtcore::SDraw Draw()
    {
        const std::vector<kvtcore::SDraw> draws = GetDraws([this] { Animation.Render(); });
        return draws.size() == 1 ? draws[0] : kvtcore::SDraw{};
    }

    // Engine is declared first, so it exists before the manager and the animation and outlives
    // both.
    CTestEngine Engine{L"Animation"};
    kvtgame::CModelAnimationManager Manager;
    kvtgame::CModelAnimation3D Animation;
};

TEST_F(ModelAnimationTest, ShowsItsModelsOnceOrForEver)
{
    EXPECT_EQ(Finished, Animation.IsState());
    EXPECT_EQ(L"A_Cat_01", Draw().Model);

    Animation.Play();
    // 0.25 s * 10 = 2.5, so the third model shows. Another 0.2 s leads to 4.5, past the end, where
    // the last model stays.
    Animation.Update(0.25f, nullptr);
    EXPECT_EQ(L"A_Cat_03", Draw().Model);
    EXPECT_EQ(Plays, Animation.IsState());
    Animation.Update(0.2f, nullptr);
    EXPECT_EQ(L"A_Cat_04", Draw().Model);
    EXPECT_EQ(Finished, Animation.IsState());

    Animation.PlayLoop();
    // The loop starts again from the first model: 5.5 less one round of 4 is 1.5, the second
    // model.
    Animation.Update(0.55f, nullptr);
    EXPECT_EQ(L"A_Cat_02", Draw().Model);
    Animation.Stop(0);
    Animation.Update(0.1f, nullptr);
    EXPECT_EQ(L"A_Cat_02", Draw().Model);
}

TEST_F(ModelAnimationTest, ModelsKeepTheirPlacesBesideTheFirst)
{
    EXPECT_EQ((kvtmath::Vec3{100, 0, 50}), Animation.GetPosition3D());
    Animation.SetPosition3D({-20, 0, 0});
    EXPECT_EQ(-20, Draw().World.m[12]);
    Animation.Play();
    Animation.Update(0.25f, nullptr);
    // The third model keeps its 8 units beside the first: -20 + 8 = -12. LoadTransformForMesh then
    // brings back the place from the file, 108.
    EXPECT_EQ(-12, Draw().World.m[12]);
    Animation.LoadTransformForMesh();
    EXPECT_EQ(108, Draw().World.m[12]);
}

TEST_F(ModelAnimationTest, KnowsOnlyWhatIsRegistered)
{
    // Another spelling of a registered path is no error and adds nothing to the log; the three
    // failing calls below make up the three problems.
    EXPECT_GE(Manager.Register(L"data/animation/cat.xml"), 0);
    EXPECT_LT(Manager.Register(L"Data\\Animation\\Dog.xml"), 0);
    EXPECT_FALSE(Animation.LoadAnimation(L"Bark", 0));
    EXPECT_FALSE(Animation.LoadAnimation(L"Gone", 0));
    // Playing after a failed load has to do nothing harmful and end in the finished state.
    Animation.Play();
    Animation.Update(1, nullptr);
    Animation.Render();
    EXPECT_EQ(Finished, Animation.IsState());
    EXPECT_EQ(3, Engine.Log().CountProblems());
    Engine.Log().Clear();
}

}
