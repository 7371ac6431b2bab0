#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Tavo/Core/Random.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

// A scene whose scripted sequences a test can start.
struct Room : CBaseBack
{
    void MoveCamera(const wchar_t* word, const wchar_t* object, float zoom = 2, float speed = 1)
    {
        Inside(*this).CameraSteps().push_back({word, object, {.Zoom = zoom, .Speed = speed}});
        Inside(*this).PushMode(ModeCamera);
    }
    void GoThrough(const wchar_t* object)
    {
        if (Inside(*this).StartCameraMoveToObject(object, CCameraTravel::STrip{}))
        {
            Inside(*this).PushMode(ModeTransition);
        }
    }
    void Darken() { Inside(*this).PushMode(ModeOverlayComes); }
    void Brighten() { Inside(*this).PushMode(ModeOverlayGoes); }
};

struct BackModes : testing::Test
{
    SceneBench<Room> Scene{L"Back_1.xml", R"(
        <Objects><Object NameModel="S_Fon"/><Object NameModel="S_Bell" TriangleModel="TC_Bell"/></Objects>
        <Logic><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/></Logic>)"};

    void SetUp() override
    {
        Scene.Open(L"click", L"Bell");
        Scene.Start();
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
        [&] { Scene->Darken(); },
        [&] { Scene->Brighten(); },
        [&] { Inside(*Scene).StartWait(kvt::PickRandom(900) - 100, L""); },
        [&] { Inside(*Scene).StartWait(kvt::PickRandom(900), L"a_rings"); },
        [&] { Scene->MoveCamera(L"start", L"S_Bell", float(kvt::PickRandom(5)) - 1, float(kvt::PickRandom(4)) - 1); },
        [&] { Scene->MoveCamera(L"start", L"S_Missing"); },
        [&] { Scene->MoveCamera(L"backward", L"TC_Bell"); },
        [&] { Scene->MoveCamera(L"end", L""); },
        [&] { Scene->MoveCamera(L"typo", L"S_Bell"); },
        [&] { Scene->GoThrough(L"S_Bell"); },
        [&] { Inside(*Scene).AddPredmet(L"B1Sovok", kvt::PickRandom(2), 0); },
        [&] { Scene->ShowHintText(L"Hint"); },
        [&] { Inside(*Scene).Fades()->StartAlphaFade(0, EFade(kvt::PickRandom(2)), float(kvt::PickRandom(2))); },
        [&] { Inside(*Scene).OnPause(), Scene.Step(0.1f), Inside(*Scene).OnUnPause(); },
        [&] { Inside(*Scene).PopMode(); },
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
    Inside(*Scene).StartWait(500, L"a_first");
    Inside(*Scene).StartWait(500, L"a_second");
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
    Inside(*Scene).StartWait(60000, L"a_first");
    Scene->Darken();
    Inside(*Scene).StartWait(60000, L"a_second");
    Inside(*Scene).CloseOverlays();
    EXPECT_EQ(Scene.Ran(L"a_first"), 1);
    EXPECT_EQ(Scene.Ran(L"a_second"), 1);
    EXPECT_TRUE(Scene->IsIdle());
}

TEST_F(BackModes, NothingStaysDarkOrZoomedAfterAnEarlyEnd)
{
    Scene->Darken();
    Scene->Brighten();
    Scene.Step(0.1f);
    Inside(*Scene).CloseOverlays();
    Scene->GoThrough(L"S_Bell");
    Scene.Step(0.1f);
    Inside(*Scene).CloseOverlays();
    Scene.Step(1);
    EXPECT_EQ(Inside(*Scene).Overlay().GetState(), CDimmer::Off);
    EXPECT_EQ(Inside(*Scene).WorldMatrix(), kvtmath::Mat4());
}

TEST_F(BackModes, TheCameraGoesToAnObjectAndBack)
{
    const kvtmath::Mat4 rest = Inside(*Scene).WorldMatrix();
    Scene->MoveCamera(L"start", L"S_Bell");
    Inside(*Scene).StartWait(200, L"");
    Scene->MoveCamera(L"end", L"");
    Scene.Step(0.6f);
    EXPECT_EQ(Inside(*Scene).WorldMatrix().m[0], 2);
    EXPECT_EQ(Inside(*Scene).WorldMatrix().m[10], 2);
    // What lies under the pointer is found in the zoomed picture too.
    const kvtmath::Vec3 bell = Scene->GetObjectByName(L"S_Bell")->GetPosition3D();
    Scene.Engine().Move(Scene.Hand().OnScreen(L"TC_Bell"));
    EXPECT_NEAR(Scene->ScenePoint(Scene.Engine().Cursor()).x, bell.x, 0.1f);
    Scene.Step(1.3f);
    EXPECT_EQ(Inside(*Scene).WorldMatrix(), rest);
    EXPECT_TRUE(Scene->IsIdle());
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
    EXPECT_NEAR(travel.GetObjectsAlpha(), 1, 0.1f);
    travel.Update(0.25f);
    EXPECT_EQ(travel.GetState(), CCameraTravel::Idle);
    EXPECT_EQ(travel.GetZoom(), 1);
}
