#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Tavo/Core/Random.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

struct BackModes : testing::Test
{
    SceneBench<CBaseBack> Scene{L"Back_1.xml", R"(
        <Objects><Object NameModel="S_Fon"/><Object NameModel="S_Bell" TriangleModel="TC_Bell"/></Objects>
        <Logic><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/></Logic>)"};

    void SetUp() override
    {
        Scene.Open(L"click", L"Bell");
        Scene.Start();
    }
    CSceneQueue& Queue() { return Scene->GetQueue(); }
    void MoveCamera(const wchar_t* word, const wchar_t* object, float zoom = 2, float speed = 1)
    {
        Queue().AddTrip(word, object, {.Zoom = zoom, .Speed = speed});
    }
    bool CanClick()
    {
        const int before = Scene.Ran(L"mc_click_Bell");
        Scene.Click(L"TC_Bell");
        return Scene.Ran(L"mc_click_Bell") > before;
    }
};

}

// Whatever scripts start, in whatever order, and however early it is left: the player can go on.
TEST_F(BackModes, NothingBlocksTheSceneForGood)
{
    const std::vector<std::function<void()>> steps = {
        [&] { Queue().AddDarkness(true); },
        [&] { Queue().AddDarkness(false); },
        [&] { Queue().AddWait(kvt::RandomUnit() - 0.1f, L""); },
        [&] { Queue().AddWait(kvt::RandomUnit(), L"a_rings"); },
        [&] { MoveCamera(L"start", L"S_Bell", float(kvt::PickRandom(5)) - 1, float(kvt::PickRandom(4)) - 1); },
        [&] { MoveCamera(L"start", L"S_Missing"); },
        [&] { MoveCamera(L"backward", L"TC_Bell"); },
        [&] { MoveCamera(L"end", L""); },
        [&] { MoveCamera(L"typo", L"S_Bell"); },
        [&] { MoveCamera(L"transition", L"S_Bell"); },
        [&] { Queue().AddLook({1}); },
        [&] { Inside(*Scene).AddPredmet(L"B1Sovok", kvt::PickRandom(2), 0); },
        [&] { Scene->ShowHintText(L"Hint"); },
        [&] { Inside(*Scene).Fades()->StartAlphaFade(0, EFade(kvt::PickRandom(2)), float(kvt::PickRandom(2))); },
        [&] { Inside(*Scene).OnPause(), Scene.Step(0.1f), Inside(*Scene).OnUnPause(); },
        [&] { Queue().EndFront(); },
        [&] { Inside(*Scene).CloseOverlays(); },
        [&] { Scene.Leave(), Scene.Start(); },
        [&] { Scene.Step(float(kvt::PickRandom(20)) / 10); },
    };
    for (int round = 0; round < 60; ++round)
    {
        std::string order;
        for (int i = 0; i < 12; ++i)
        {
            const int step = kvt::PickRandom(int(steps.size()));
            order.append(1, ' ').append(std::to_string(step));
            steps[size_t(step)]();
        }
        Scene.Step(30);
        ASSERT_TRUE(CanClick()) << "after" << order << ", mode " << Scene->GetBlockingMode();
    }
}

TEST_F(BackModes, WaitsRunOneAfterTheOtherAndNothingIsPickedMeanwhile)
{
    Queue().AddWait(0.5f, L"a_first");
    Queue().AddWait(0.5f, L"a_second");
    EXPECT_FALSE(CanClick());
    Scene.Step(0.5f);
    EXPECT_EQ(Scene.Ran(L"a_first"), 1);
    EXPECT_EQ(Scene.Ran(L"a_second"), 0);
    Scene.Step(0.6f);
    EXPECT_EQ(Scene.Ran(L"a_second"), 1);
    EXPECT_TRUE(CanClick());
}

TEST_F(BackModes, WhatWaitsHappensWhenThePlayerLeavesEarly)
{
    Queue().AddWait(60, L"a_first");
    Queue().AddDarkness(true);
    Queue().AddWait(60, L"a_second");
    Inside(*Scene).CloseOverlays();
    EXPECT_EQ(Scene.Ran(L"a_first"), 1);
    EXPECT_EQ(Scene.Ran(L"a_second"), 1);
    EXPECT_TRUE(Scene->IsIdle());
}

TEST_F(BackModes, NothingStaysDarkOrZoomedAfterAnEarlyEnd)
{
    Queue().AddDarkness(true);
    Queue().AddDarkness(false);
    Scene.Step(0.1f);
    Inside(*Scene).CloseOverlays();
    MoveCamera(L"transition", L"S_Bell");
    Scene.Step(0.1f);
    Inside(*Scene).CloseOverlays();
    Scene.Step(1);
    Queue().AddDarkness(true);
    EXPECT_FALSE(Scene->CanInteract()) << "it was still dark: nothing changes";
    EXPECT_EQ(Scene->GetCamera().GetMatrix(), kvtmath::Mat4());
}

TEST_F(BackModes, TheCameraGoesToAnObjectAndBack)
{
    const kvtmath::Mat4 rest = Scene->GetCamera().GetMatrix();
    MoveCamera(L"start", L"S_Bell");
    Queue().AddWait(0.2f, L"");
    MoveCamera(L"end", L"");
    Scene.Step(0.6f);
    EXPECT_EQ(Scene->GetCamera().GetMatrix().m[0], 2);
    EXPECT_EQ(Scene->GetCamera().GetMatrix().m[10], 2);
    // What lies under the pointer is found in the zoomed picture too.
    const kvtmath::Vec3 bell = Scene->GetObjectByName(L"S_Bell")->GetPosition3D();
    Scene.Engine().Move(Scene.Hand().OnScreen(L"TC_Bell"));
    EXPECT_NEAR(Scene->ScenePoint(Scene.Engine().Cursor()).x, bell.x, 0.1f);
    Scene.Step(1.3f);
    EXPECT_EQ(Scene->GetCamera().GetMatrix(), rest);
    EXPECT_TRUE(Scene->IsIdle());
}

TEST_F(BackModes, WhatOpensElsewhereAppearsWhenTheCameraIsThere)
{
    const kvtgame::CBaseGeometryObject& bell = *Scene->GetObjectByName(L"S_Bell");
    Queue().AddWait(0.5f, L"");
    Scene->SetObjectVisible(L"S_Bell", 1, L"camera");
    Scene.Step(0.8f); // on its way
    EXPECT_EQ(bell.GetAlpha(), 0);
    Scene.Step(1);
    EXPECT_EQ(bell.GetAlpha(), 1);
    EXPECT_EQ(Scene->GetCamera().GetMatrix().m[0], 2);
    Scene.Step(1.5f);
    EXPECT_TRUE(CanClick());

    Scene->SetObjectVisible(L"S_Bell", 1, L"camera");
    Inside(*Scene).CloseOverlays(); // nobody waits for it
    EXPECT_EQ(bell.GetAlpha(), 1);
}

TEST(BackCamera, TakesAlongWhatTheSceneDoesNotHoldBack)
{
    SceneBench<CBaseBack> scene{L"Back_1.xml", R"(<Objects><Object NameModel="S_Fon"/>
        <Object NameModel="S_Frame" TriangleModel="TC_Frame" FollowCamera="0"/>
        <Object NameModel="S_Pane" TriangleModel="TC_Pane" KeepMatrices="1"/>
        <Object NameModel="S_Moon" TriangleModel="TC_Moon" KeepModelMatrix="1"/></Objects>)"};
    scene.Start();
    scene->GetQueue().AddTrip(L"start", L"S_Fon", {.Zoom = 2});
    scene.Step(0.6f);
    for (const auto& [name, zoom] : {std::pair{L"S_Fon", 2}, {L"S_Frame", 1}, {L"S_Pane", 1}, {L"S_Moon", 1}})
    {
        EXPECT_EQ(scene->GetObjectByName(name)->GetWorldMatrix3D().m[0], zoom) << kvt::ToUtf8(name);
    }
    for (const auto& [name, zoom] : {std::pair{L"TC_Frame", 1}, {L"TC_Pane", 1}, {L"TC_Moon", 2}})
    {
        EXPECT_EQ(scene->GetTriangleObject(name)->GetWorldMatrix3D().m[0], zoom) << kvt::ToUtf8(name);
    }
}

TEST(CameraTravel, KeepsWithinThePictureAndItsTime)
{
    CCameraTravel travel;
    ASSERT_TRUE(travel.Start({.Point = {600, 50, 400}, .Zoom = 1}));
    EXPECT_FALSE(travel.Start({}));
    travel.Update(0.2f);
    EXPECT_EQ(travel.GetState(), CCameraTravel::Going);
    travel.Update(0.051f); // a small zoom is reached in half the time
    EXPECT_EQ(travel.GetState(), CCameraTravel::Holding);
    EXPECT_EQ(travel.GetOffset(), kvtmath::Vec3()); // nothing is cut off, so there is nowhere to go

    ASSERT_TRUE(travel.Jump({.Point = {-600, 50, -400}}));
    EXPECT_EQ(travel.GetOffset(), kvtmath::Vec3(-256, 0, -135));
    travel.MoveTo({100, 0, 900});
    EXPECT_EQ(travel.GetOffset(), kvtmath::Vec3(100, 0, 192));
    ASSERT_TRUE(travel.Return());
    travel.Update(0.26f); // twice as fast
    EXPECT_EQ(travel.GetState(), CCameraTravel::Returning);
    travel.Update(0.25f);
    EXPECT_EQ(travel.GetState(), CCameraTravel::Idle);
    EXPECT_EQ(travel.GetZoom(), 1);
}
