#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t* BoxName = L"Box.xml";
constexpr kvtmath::Vec3 Shelf{-200, 0, 100}, Coin{0, 0, 0}, CloseButton{300, 0, -150};

struct Room : CBaseLevel
{
    bool OpenBox() { return Inside(*this).OpenRegion(BoxName, CRegionHost::SLook{.Zone = L"Shelf", .From = Shelf}); }
};

struct Box : CBaseRegion
{
    std::map<std::wstring, int> Heard;
    int OnActionEvent(Str name, int type) override
    {
        Heard[name] += type != RunType::Ask;
        return CBaseRegion::OnActionEvent(name, type);
    }
};

// A scene with a shelf that opens a box, in which a coin lies. Behind the box lies a bell of the scene, and at the
// lower edge the way back.
struct LevelRegions : testing::Test
{
    SceneBench<Room> Scene{L"Back_1.xml", R"(
        <Objects><Object TriangleModel="TR_Shelf"/><Object TriangleModel="TC_Bell"/><Object TriangleModel="TPO_Back"/>
            <Object TriangleModel="TC_Door"/></Objects>
        <Logic><Simple Kind="region" Name="Shelf" Triangle="TR_Shelf"/><Simple Kind="portal" Name="Back" Triangle="TPO_Back"/>
               <Simple Kind="click" Name="Bell" Triangle="TC_Bell"/>
               <Simple Kind="hint" Name="Bell" Triangle="TC_Bell"/>
               <Simple Kind="click" Name="Door" Triangle="TC_Door"/></Logic>)"};
    Box Close;

    void SetUp() override
    {
        CTestEngine& engine = Scene.Engine();
        engine.Write(L"Back_1.KVTT", R"(<Meshes><Mesh Name="TR_Shelf" X="-200" Z="100" Width="60" Height="60"/>
            <Mesh Name="TC_Bell" Z="50" Width="60" Height="60"/>
            <Mesh Name="TPO_Back" Z="-300" Width="60" Height="60"/>
            <Mesh Name="TC_Door" X="300" Z="-150" Width="60" Height="60"/></Meshes>)");
        engine.Write(L"I_Game_panel.KVTT",
                     R"(<Meshes><Mesh Name="B_Portal_T" Z="-340" Width="60" Height="60"/></Meshes>)");
        engine.Write(L"Box.xml",
                     R"(<Back><Objects><Object TriangleModel="TC_Coin"/><Object TriangleModel="TT_Label"/></Objects>
            <Logic><Simple Kind="click" Name="Coin" Triangle="TC_Coin"/><Simple Kind="free" Name="Look" Triangle="TT_Label"/>
                   <Simple Kind="mouse" Name="Lid" Triangle="TT_Label"/>
                   <Simple Kind="hint" Name="Riddle" Triangle="TT_Label"/></Logic></Back>)");
        engine.Write(L"Box.KVTT", R"(<Meshes><Mesh Name="TC_Coin" Width="60" Height="60"/>
            <Mesh Name="TT_Label" X="200" Width="20" Height="20"/></Meshes>)");
        engine.Write(L"Frame.xml", R"(<Form><Window>
            <Element Type="Button" Name="B_Close" PosX="300" PosZ="-200" Width="40" Height="40"/></Window></Form>)");
        engine.Write(L"I_Game_panel.KVTM",
                     R"(<Models><Model Name="S_ScreenAlpha" Width="1366" Height="900"/></Models>)");
        g_pRegionForm = std::make_unique<CBaseWindowAnimation>();
        g_pRegionForm->Load(L"Frame.xml", 9);

        Close.SetName(BoxName);
        ASSERT_TRUE(Inside(Close).LoadBackObjects(L"Box.xml"));
        Inside(*Scene).AddRegion(Close);
        CurrentLogic().Backs[L"Back_1.xml"].Regions[BoxName].Rest = 1;
        Scene.Open(L"region", L"Shelf");
        Scene.Open(L"portal", L"Back");
        Scene.Open(L"click", L"Bell");
        Scene.Open(L"click", L"Door"); // behind the button of the box
        Scene.Open(L"click", L"Coin");
        Scene.Start();
    }
    void TearDown() override
    {
        Scene.Leave();
        Inside(*Scene).ResetBack();
        Inside(Close).ResetBack();
        g_pRegionForm.reset();
    }

    bool Rings() // the bell of the scene answers a click
    {
        const int before = Scene.Ran(L"mc_click_Bell");
        Scene.Click(L"TC_Bell");
        return Scene.Ran(L"mc_click_Bell") > before;
    }
};

}

TEST_F(LevelRegions, ACloseUpGrowsOutOfItsZoneTakesTheMouseAndShrinksBack)
{
    ASSERT_TRUE(Scene->OpenBox());
    EXPECT_FALSE(Scene->OpenBox()); // one at a time
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[0], 0.5f);
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[12], Shelf.x);
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[14], Shelf.z);
    EXPECT_FALSE(Scene->CanInteract());
    Scene.Step(0.6f);
    EXPECT_TRUE(Scene->CanInteract());
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[0], 1);
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[12], 0);
    EXPECT_EQ(Close.GetCamera().GetMatrix().m[14], 50);

    EXPECT_FALSE(Rings());
    EXPECT_EQ(Close.Heard[L"mc_click_Coin"], 1); // it lies over the bell

    Scene.Click(CloseButton);
    EXPECT_EQ(Close.Heard[L"close_region"], 1);
    EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), 0);
    Scene.Step(0.6f);
    EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), 1);
    EXPECT_FALSE(Scene->IsRegionOpen());
    EXPECT_TRUE(Rings());
}

TEST_F(LevelRegions, AClickBesideItsFrameClosesItToo)
{
    constexpr kvtmath::Vec3 beside{-500, 0, 0};
    ASSERT_TRUE(Scene->OpenBox());
    Scene.Step(0.6f);
    Scene.Drag(Coin, beside);
    Scene.Drag(beside, Coin);
    EXPECT_EQ(Close.Heard[L"close_region"], 0);
    Scene.Click(beside);
    EXPECT_EQ(Close.Heard[L"close_region"], 1);
    Scene.Step(0.6f);
    EXPECT_FALSE(Scene->IsRegionOpen());
}

TEST_F(LevelRegions, TheClickThatOpensACloseUpReachesNothingInIt)
{
    Scene.Script(L"mc_region_Shelf",
                 {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = BoxName, .par2 = L"Shelf"}});
    Inside(*Scene).RegionZoneHasTargets(L"Shelf"); // a question
    EXPECT_FALSE(Scene->IsRegionOpen());

    Scene.Click(L"TR_Shelf");
    ASSERT_TRUE(Scene->IsRegionOpen());
    EXPECT_EQ(Inside(Close).GetZoneName(), L"Shelf");
    Scene.Click(L"TR_Shelf"); // while it grows
    Scene.Step(0.6f);
    EXPECT_EQ(Close.Heard[L"mc_click_Coin"], 0);
    EXPECT_EQ(Close.GetOpenState(), CBaseRegion::Open);
}

TEST_F(LevelRegions, ADoorBehindWhichThereIsOnlySomethingToLookAtDoesNotSparkle)
{
    Scene.Script(L"mc_region_Shelf", {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = BoxName}});
    Scene.Open(L"free", L"Look");
    EXPECT_FALSE(Inside(*Scene).RegionZoneHasTargets(L"Shelf"));
    for (const auto& [kind, name] : {std::pair(L"mouse", L"Lid"), std::pair(L"hint", L"Riddle")})
    {
        Scene.Open(kind, name);
        EXPECT_TRUE(Inside(*Scene).RegionZoneHasTargets(L"Shelf"));
        CurrentLogic().Simple[kind][name].State = ZoneDone;
        EXPECT_FALSE(Inside(*Scene).RegionZoneHasTargets(L"Shelf"));
    }
}

TEST_F(LevelRegions, TheButtonClosesNoCloseUpThatIsNotClosable)
{
    Scene.Script(L"a_open", {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = BoxName, .par_i1 = 1}});
    Scene.Run(L"a_open");
    Scene.Step(0.6f);
    Scene.Click(CloseButton);
    Scene.Step(0.6f);
    EXPECT_TRUE(Scene->IsRegionOpen());
}

TEST_F(LevelRegions, ItsRecordSaysWhereItGrowsFromAndWhoDrawsIt)
{
    Scene.Script(L"a_open", {{.Operation = Op::Run,
                              .Type = ActionType::Region,
                              .par1 = BoxName,
                              .par2 = L"Shelf",
                              .par_i2 = 1,
                              .par_i3 = 1}});
    Scene.Run(L"a_open");
    EXPECT_EQ(Inside(Close).GetClosePoint(), Shelf);
    EXPECT_FALSE(Inside(Close).GetShowFrame());
    EXPECT_TRUE(Inside(Close).GetRenderOwner());
    EXPECT_TRUE(Inside(*Scene).IsInputToRegion());
}

TEST_F(LevelRegions, ACloseUpWithNothingLeftClosesAfterAMoment)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    CurrentLogic().Backs[L"Back_1.xml"].Regions[BoxName].Rest = 0;
    Scene.Step(0.8f);
    EXPECT_TRUE(Scene->IsRegionOpen()); // she can still see what she has done
    EXPECT_EQ(Close.GetOpenState(), CBaseRegion::Closing);
    Scene.Step(0.8f);
    EXPECT_FALSE(Scene->IsRegionOpen());

    const auto leaveAndReach = [&] {
        Scene.Click(L"TPO_Back");
        Scene.Click(CloseButton);
        return std::pair(Scene.Ran(L"mc_portal_Back"), Scene.Ran(L"mc_click_Door"));
    };
    EXPECT_EQ(leaveAndReach(), std::pair(0, 0)); // meant for the close-up: its arrow and its button were there
    Scene.Step(0.5f);
    EXPECT_EQ(leaveAndReach(), std::pair(1, 0)); // to aim at the button takes longer
    Scene.Step(0.5f);
    EXPECT_EQ(leaveAndReach(), std::pair(2, 1));
}

TEST_F(LevelRegions, AScriptClosesItAtOnceAndItsMistakesShutNobodyIn)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    Inside(Close).CloseResult() = 7;
    Scene.Step(0.1f);
    EXPECT_EQ(Close.GetOpenState(), CBaseRegion::Open);
    Scene.Click(Coin + kvtmath::Vec3{0, 0, 50});
    EXPECT_EQ(Close.Heard[L"mc_click_Coin"], 1);

    Inside(Close).CloseResult() = CBaseRegion::CloseAtOnce;
    Scene.Step(0.02f);
    EXPECT_FALSE(Scene->IsRegionOpen());
    EXPECT_EQ(Inside(*Scene).Dimmer().GetState(), CDimmer::Off);
    EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), 1);
    EXPECT_TRUE(Rings());
}

// A list that runs at the start of the scene opens it: the start must not take it away again.
TEST_F(LevelRegions, ASceneMayBeginWithAnOpenCloseUp)
{
    Scene.Script(L"a_back_start", {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = BoxName}});
    Scene.Leave();
    Scene.Start();
    EXPECT_TRUE(Scene->IsRegionOpen());
    Scene.Step(0.6f);
    EXPECT_EQ(Close.GetOpenState(), CBaseRegion::Open);
    Scene.Click(CloseButton);
    Scene.Step(0.6f);
    EXPECT_TRUE(Rings());
}

// Opening, open, closing, or waiting behind something else: its story ends once, and the next visit is as new.
TEST_F(LevelRegions, LeavingTheSceneClosesTheCloseUpInAnyState)
{
    for (const float after : {0.f, 0.2f, 0.7f, 1.2f})
    {
        SCOPED_TRACE(after);
        Close.Heard.clear();
        const int closed = Scene.Ran(L"close_region_Box.xml");
        ASSERT_TRUE(Scene->OpenBox());
        for (float time = 0; time < after; time += 0.1f)
        {
            Scene.Step(0.1f);
            Close.SetCloseRequest(time > 0.9f);
        }
        Inside(*Scene).CloseOverlays();
        EXPECT_EQ(Close.Heard[L"close_region"], 1);
        EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), closed + 1);
        EXPECT_FALSE(Scene->IsRegionOpen());

        Scene.Leave();
        Scene.Start();
        EXPECT_FALSE(Close.IsOpened());
        EXPECT_TRUE(Rings());
    }
    Scene->GetQueue().AddWait(60, L"");
    ASSERT_TRUE(Scene->OpenBox());
    Inside(*Scene).CloseOverlays();
    EXPECT_EQ(Close.Heard[L"a_back_start"], 1); // only that of the last round
    EXPECT_TRUE(Rings());
}

TEST_F(LevelRegions, WhatACloseUpPutsOffWhileItClosesStillHappens)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    Scene.Click(CloseButton);
    Inside(Close).ExecuteAction({.Operation = Op::Add, .Type = ActionType::Dnevnik, .par1 = L"p001", .Time = 5},
                                RunType::Run, true);
    Scene.Step(0.6f);
    EXPECT_EQ(TempPlayer.GetCurrentProgress().DiaryNotes.size(), 1u);
}

TEST_F(LevelRegions, TheStoryHearsTwiceOfACloseUpThatAHintCloses)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    Inside(*Scene).ShowHint(0, nullptr, CHintSearch::FirstMarker, true);
    EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), 1);
    Scene.Step(0.6f);
    EXPECT_EQ(Scene.Ran(L"close_region_Box.xml"), 2);
}

TEST_F(LevelRegions, NoHintOfTheSceneIsSpentWhileTheCloseUpHasSomethingToShow)
{
    Scene.Open(L"hint", L"Bell");
    Scene->OpenBox();
    Scene.Step(0.6f);
    Inside(Close).ExecuteAction({.Operation = Op::Run, .Type = ActionType::Tips, .Time = 1}, RunType::Run, true);
    CHintSearch& hints = Scene->GetHints();
    EXPECT_EQ(hints.FindSpecialZoneHint(CHintSearch::HintStory), CHintSearch::HintNothing);
    EXPECT_EQ(hints.FindCarriedItemHint(CHintSearch::HintStory), CHintSearch::HintNothing);
    EXPECT_EQ(hints.FindHint(CHintSearch::HintStory), CHintSearch::HintRefused);
    Scene.Step(1.1f);
    EXPECT_EQ(hints.FindSpecialZoneHint(CHintSearch::HintStory), CHintSearch::HintFound);
}

TEST_F(LevelRegions, TheListForAClosedCloseUpMayOpenTheNext)
{
    Scene.Script(L"close_region_Box.xml", {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = BoxName}});
    Scene->OpenBox();
    Scene.Step(0.6f);
    Scene.Click(CloseButton);
    Scene.Step(1.2f);
    EXPECT_EQ(Close.Heard[L"a_back_start"], 2);
    EXPECT_TRUE(Close.IsOpened() && Scene->CanInteract());
}

TEST_F(LevelRegions, AFrameThatCannotBeReadGivesWayToTheSharedOne)
{
    CTestEngine& engine = Scene.Engine();
    engine.Write(L"Data\\Regions\\Regions.xml", R"(<Regions><Region Xml="Box.xml" Form="Cut.xml"/></Regions>)");
    engine.Write(L"Data\\Regions\\Box.xml", "<Back/>");
    engine.Write(L"Data\\Regions\\Cut.xml", "<Form><Wind");
    engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
    CLogic logic;
    g_pLogic = &logic;
    EXPECT_TRUE(logic.LoadRegions(L"Data\\Regions", false));
    EXPECT_TRUE(engine.Log().Contains(L"Load form"));
    engine.Log().Clear();

    Inside(*Scene).AddRegion(Close);
    Scene->OpenBox();
    Scene.Step(0.6f);
    Scene.Click(CloseButton);
    Scene.Step(0.6f);
    EXPECT_FALSE(Scene->IsRegionOpen());
    g_pLogic = nullptr;
}

TEST_F(LevelRegions, ItsOwnWidgetsAreReadAnewForWhoeverDrawsThem)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    EXPECT_FALSE(Close.GetSceneForm());
    Scene.Engine().Write(L"Box_form.xml", "<Form/>");
    EXPECT_TRUE(Inside(*Scene).ExecuteCommand({L"form"})); // the word goes to what is open
    EXPECT_TRUE(Close.GetSceneForm());
}

TEST_F(LevelRegions, PausesReachTheOpenCloseUp)
{
    Scene->OpenBox();
    Scene.Step(0.6f);
    Inside(*Scene).OnPause();
    Scene.Click(Coin + kvtmath::Vec3{0, 0, 50});
    EXPECT_EQ(Close.Heard[L"mc_click_Coin"], 0);
    Inside(*Scene).OnUnPause();
    Scene.Click(Coin + kvtmath::Vec3{0, 0, 50});
    EXPECT_EQ(Close.Heard[L"mc_click_Coin"], 1);
}

TEST_F(LevelRegions, AClosedCloseUpIsAsReachableForScriptsAsTheScene)
{
    const auto run = [&](const SBackAction& record) {
        Scene.Script(L"a_hide", {record});
        Scene.Run(L"a_hide");
    };
    EXPECT_EQ(Scene->FindOpenObject(L"TC_Coin"), 2);
    run({.Operation = Op::Visible, .Type = ActionType::ObjTri, .par1 = L"TC_Coin", .par3 = BoxName});
    EXPECT_EQ(Scene->FindOpenObject(L"TC_Coin"), 0);
    run({.Operation = Op::Visible, .Type = ActionType::ObjTri, .par1 = L"TC_Bell", .par3 = L"Other.xml"});
    EXPECT_EQ(Scene->FindOpenObject(L"TC_Bell"), 1);
    run({.Operation = Op::Visible, .Type = ActionType::ObjTri, .par1 = L"TC_Bell"});
    EXPECT_EQ(Scene->FindOpenObject(L"TC_Bell"), 0);
    EXPECT_TRUE(Scene->GetZones().EnableZone(EZoneKind::Click, L"Coin", L"", 0));
    EXPECT_EQ(Scene->FindOpenObject(L"TC_Coin"), 2);

    run({.Operation = Op::Visible, .Type = ActionType::Obj, .par1 = L"TC_Coin", .par4 = BoxName});
    run({.Operation = Op::Update, .Type = ActionType::Obj, .par1 = L"TC_Coin", .par3 = BoxName});
    EXPECT_FALSE(Close.IsObjectVisible(L"TC_Coin") || Close.IsObjectUpdate(L"TC_Coin"));
    Inside(*Scene).SetObjectUpdateEverywhere(L"TC_Coin", 1);
    EXPECT_TRUE(Close.IsObjectUpdate(L"TC_Coin"));
}
