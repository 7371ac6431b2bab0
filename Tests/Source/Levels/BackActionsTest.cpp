#include "App/Source/DevConsole.h"
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"
#include "Logic/ActionFile.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

namespace {

// A scene with a drawer, whose lists are written as makers of content write them.
struct BackActions : testing::Test
{
    SceneBench<CBaseLevel> Scene{L"Back_1.xml", R"(<Objects>
        <Object NameModel="S_Cat" TriangleModel="TC_Cat" Open="1"/><Object NameModel="S_Lamp_%.2d" Numbers="1 4"/>
        <Object NameModel="A_Moth"/><Object NameModel="A_Jump"/></Objects><Logic><Simple Kind="region" Name="Cat" Triangle="TC_Cat"/></Logic>)"};
    CBaseRegion Drawer;

    void SetUp() override
    {
        Scene.Engine().Write(L"Drawer.xml", R"(<Back><Objects><Object NameModel="S_Coin"/></Objects></Back>)");
        Scene.Engine().Write(L"Drawer.KVTM", R"(<Models><Model Name="S_Coin" Width="9" Height="9"/></Models>)");
        Scene.Engine().Write(L"Jump.xaf", R"(<MaxAnimation><SceneInfo frameRate="10" ticksPerFrame="1"/>
            <Node name="Jump"><Samples><S v="1 0 0  0 1 0  0 0 1  0 0 0"/></Samples></Node></MaxAnimation>)");
        Scene.Engine().Write(L"Data\\Level\\Back_1_anim.xml", R"(<Objects>
            <Object Type="FRAME_ANIM" NameObj="A_Moth"><Properties/></Object><Object Type="MAX_ANIM" NameObj="A_Jump">
            <Properties><Anim FileAnim="Jump.xaf" NameAnim="Jump" AlwaysVisible="1"/></Properties></Object></Objects>)");
        Drawer.SetName(L"Drawer.xml");
        ASSERT_TRUE(Inside(Drawer).LoadBackObjects(L"Drawer.xml"));
        Inside(*Scene).AddRegion(Drawer);
        Scene.Start();
    }
    void TearDown() override { Inside(*Scene).ResetBack(); }

    void Write(const char* name, const std::string& records)
    {
        TiXmlDocument document;
        ASSERT_TRUE(kvt::ParseXml(document, std::string("<Action Name=\"") + name + "\">" + records + "</Action>"));
        SBackActionList list;
        SLogicPushInfo push;
        ASSERT_TRUE(ReadActionList(document.RootElement(), L"", list, push));
        Scene.Script(list);
    }
    void Do(const std::string& records)
    {
        Write("a_test", records);
        Scene.Run(L"a_test");
    }
    bool Holds(const std::string& condition) // asked by a branch
    {
        Write("a_ask", "<if Ret=\"1\">" + condition + "</if><if Ret=\"0\"><RefNoQual par_i1=\"100\"/></if>");
        return Scene->RunAction(L"a_ask", RunType::Ask);
    }
};

}

TEST_F(BackActions, ScriptsChangeTheirSceneAndItsCloseUps)
{
    Do(R"(<Visible Type="Obj" par1="S_Cat" par_i1="0"/><Visible Type="ObjTri" par1="TC_Cat" par_i1="0"/>
          <Update Type="Obj" par1="S_Cat" par2="back_1.xml" par_i1="0"/><TopRender Type="Obj" par1="S_Cat" par_i1="1"/>
          <VisibleMask Type="Obj" par1="S_Lamp_%.2d" par_i1="0" par_i2="2" par_i3="3"/>
          <Render2D Type="Obj" par1="S_Lamp_04" par_i1="0"/>
          <Visible Type="Obj" par1="S_Coin" par4="Drawer.xml" par_i1="0"/>
          <Visible Type="Obj" par1="S_Lamp_01" par3="Back_2.xml" par_i1="0"/>)");
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Cat"));
    EXPECT_FALSE(Scene->IsObjectOpen(L"TC_Cat"));
    EXPECT_FALSE(Scene->IsObjectUpdate(L"S_Cat"));
    EXPECT_EQ(Scene->GetEntry(0)->LayerMark, 2);
    EXPECT_FALSE(Drawer.IsObjectVisible(L"S_Coin"));
    EXPECT_TRUE(Scene->IsObjectVisible(L"S_Lamp_01")); // of another scene
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Lamp_02"));
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Lamp_03"));
    EXPECT_TRUE(Scene->IsObjectVisible(L"S_Lamp_04"));
    EXPECT_FALSE(Scene->GetStaticObject(L"S_Lamp_04")->GetRender2D());
}

TEST_F(BackActions, AnEffectHearsOnlyTheRecordsOfItsOwnType)
{
    const auto* moth = Scene->GetPointObject<CSimpleFrameAnim>(L"A_Moth");
    ASSERT_TRUE(moth);
    Do(R"(<Run Type="MaxAnim" par1="A_Moth" par_i1="3"/>)");
    EXPECT_EQ(moth->GetPlayMode(), CSimpleFrameAnim::EMode::Stopped);
    EXPECT_TRUE(Scene.Engine().Log().Contains(L"BackName = Back_1.xml ObjectName = A_Moth"));
    Scene.Engine().Log().Clear();
    Do(R"(<Run Type="FrameAnim" par1="A_Moth" par_i1="3"/>)");
    EXPECT_EQ(moth->GetPlayMode(), CSimpleFrameAnim::EMode::UpDown);
}

TEST_F(BackActions, AnAnimationTakesAnObjectOfTheSceneAndDrawsItOrNot)
{
    const auto countCats = [&] { return std::ranges::count(Scene.Drawn(), L"S_Cat"); };
    Do(R"(<Run Type="MaxAnim" par1="A_Jump" par_i1="3"/>)");
    EXPECT_EQ(countCats(), 1);
    Do(R"(<Add Type="MaxAnim" par1="A_Jump" par2="S_Cat"/>)");
    EXPECT_EQ(countCats(), 2);
    Do(R"(<Render2D Type="MaxAnim" par1="A_Jump" par_i1="0"/>)");
    EXPECT_EQ(countCats(), 1);
}

TEST_F(BackActions, ConditionsAskSceneStoryAndPlayer)
{
    TempPlayer.GetCurrentProgress().Predmets = {{L"Key", 2, 3}};
    Scene.Set(L"find", L"Cup", 1);
    Scene.Set(L"find", L"Hat", ZoneDone);
    for (const char* condition :
         {R"(<Visible Type="Obj" par1="S_Cat"/>)", R"(<Visible Type="ObjTri" par1="S_Coin" par3="Drawer.xml"/>)",
          R"(<Update Type="Obj" par1="S_Cat" par2="Back_1.xml"/>)",
          R"(<Open Type="Sadanie_simple" par1="find" par2="Cup"/>)",
          R"(<Visible Type="Sadanie_simple" par1="find" par2="Cup"/>)",
          R"(<Delete Type="Sadanie_simple" par1="find" par2="Hat"/>)", R"(<Exist Type="Predmet" par1="Key"/>)"})
    {
        const std::string negation = "<No" + std::string(condition).substr(1);
        const bool closed = std::string(condition).find("ObjTri") != std::string::npos;
        EXPECT_EQ(Holds(condition), !closed) << condition;
        EXPECT_EQ(Holds(negation), closed) << negation;
    }
    EXPECT_TRUE(Holds(R"(<Count Type="Predmet" par1="Key" par_i1="2"/>)"));
    EXPECT_FALSE(Holds(R"(<Count Type="Predmet" par1="Key" par_i1="3"/>)"));
    EXPECT_TRUE(Holds(R"(<IsRandomLess par_i1="101"/>)"));
    EXPECT_FALSE(Holds(R"(<IsRandomLess par_i1="0"/>)"));
}

TEST_F(BackActions, WhatThePlayerKeepsIsNotedOnce)
{
    for (int i = 0; i < 2; i++)
    {
        Do(R"(<Add Type="Dnevnik" par1="p001"/><Add Type="Goal" par1="g001"/><Add Type="Goal" par1="g002"/>
              <Delete Type="Goal" par1="g001"/><Delete Type="Goal" par1="g009"/>
              <Open Type="PageVHBook" par1="p003"/><Add Type="MapLocation" par1="Back_2" par_i1="1"/>
              <Update Type="MapLocation" par1="Back_2" par_i1="2"/>
              <Add Type="MapLocation" par1="Back_3" par_i1="1"/><Delete Type="MapLocation" par1="Back_3"/>
              <Add Type="Predmet" par1="Key" par2="after_hog" par_i1="1" par_i2="3"/>)");
    }
    const SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    EXPECT_EQ(progress.DiaryNotes, std::vector<std::wstring>{L"p001"});
    EXPECT_EQ(progress.Goals, (std::vector<std::wstring>{L"g001", L"g002"}));
    EXPECT_EQ(progress.GoalStates, (std::vector<int>{2, 1}));
    EXPECT_EQ(progress.MapLocationStates, (std::vector<SMapLocationState>{{L"Back_2", 2}}));
    EXPECT_EQ(TempPlayer.Progress[1].BonusParts, std::vector<std::wstring>{L"p003"}); // the bonus chapter's book too
    EXPECT_EQ(TempPlayer.Progress[3].BonusParts, std::vector<std::wstring>{});
    EXPECT_EQ(progress.PendingPredmet, L"Key");
    EXPECT_EQ(progress.PendingPredmetTotal, 3);

    Do(R"(<Add Type="Goal" par1="clear"/><Add Type="Dnevnik" par1="clear"/><Open Type="PageVHBook" par1="clear"/>)");
    EXPECT_TRUE(progress.Goals.empty() && progress.GoalStates.empty() && progress.DiaryNotes.empty() &&
                progress.BonusParts.empty());
}

TEST_F(BackActions, ThePlayerCanClickAgainAfterWhatHoldsHerHand)
{
    Do(R"(<Run Type="Wait" par1="a_waited" par_f1="0.5"/><Run Type="Overlay"/><Stop Type="Overlay"/>
          <Run Type="Camera" par1="S_Cat" par2="start" par_i1="150"/><Run Type="Camera" par2="end"/>
          <Run Type="Camera" par1="S_Cat" par2="round"/><Run Type="Camera" par1="S_Dog" par2="transition"/>)");
    EXPECT_FALSE(Scene->CanInteract());
    Scene.Step(0.4f);
    EXPECT_EQ(Scene.Ran(L"a_waited"), 0);
    Scene.Step(6);
    EXPECT_EQ(Scene.Ran(L"a_waited"), 1);
    EXPECT_TRUE(Scene->IsIdle());
    Do(R"(<Run Type="HintText" par1="Hint"/>)");
    EXPECT_TRUE(Scene->IsHintTextShown());
    Do(R"(<Stop Type="HintText" par1="Hint"/>)");
    EXPECT_TRUE(Scene->IsIdle());
}

TEST_F(BackActions, WhatWaitsHappensAlsoWhenThePlayerLeavesButIsNotHeard)
{
    Scene.Engine().Write(L"Sounds.xml", R"(<Sounds><Sound Name="Meow" File="Meow.ogg"/></Sounds>)");
    Write("a_blink", R"(<Visible Type="Obj" par1="S_Lamp_01" par_i1="0"/>)");
    std::vector<std::wstring> heard;
    kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    ASSERT_TRUE(sound);
    sound->Record(&heard);

    const char* later =
        R"(<Visible Type="Obj" par1="S_Cat" par_i1="0" time="2"/><Run Type="Sound" par1="Meow" time="1"/>
                           <Run Type="Action" par1="a_blink" time="1" DoNotStopHint="1"/>)";
    Do(R"(<Run Type="Sound" par1="Purr" time="1" DoNotStopHint="1"/>)");
    EXPECT_TRUE(Inside(*Scene).FlushDeferredActions());
    Do(later);
    EXPECT_FALSE(Inside(*Scene).FlushDeferredActions());
    EXPECT_TRUE(Inside(*Scene).HasPendingRunAction());
    EXPECT_TRUE(Scene->IsObjectVisible(L"S_Cat"));
    Inside(*Scene).CloseOverlays();
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Cat"));
    EXPECT_EQ(Scene.Ran(L"a_blink"), 1);
    EXPECT_EQ(heard, std::vector<std::wstring>{});

    Do(later);
    Scene.Step(1.1f);
    EXPECT_EQ(heard, std::vector<std::wstring>{L"Meow"});
    EXPECT_EQ(Inside(*Scene).CancelDelayedActions(L"a_test"), 1);
    sound->Record(nullptr);
}

TEST_F(BackActions, ResolvingFollowsListsToTheCloseUpAndOpensNothing)
{
    Write("mc_region_Cat", R"(<Run Type="Sound" par1="Meow"/><Run Type="Action" par1="a_open" time="1"/>)");
    Write("a_open", R"(<Visible Type="Obj" par1="S_Cat" par_i1="0"/><Run Type="Region" par1="Drawer.xml"/>)");
    const SInfoPlayer before = TempPlayer;
    EXPECT_EQ(Scene->RunAction(L"mc_region_Cat", RunType::Resolve), 1);
    EXPECT_EQ(Inside(*Scene).ResolvedRegionName(), L"Drawer.xml");
    EXPECT_TRUE(Scene->IsIdle());
    EXPECT_TRUE(Inside(*Scene).FlushDeferredActions());
    EXPECT_EQ(TempPlayer, before);

    Scene.Run(L"a_open");
    EXPECT_EQ(Scene->GetCurrentRegion(), &Drawer);
}

TEST_F(BackActions, QuestionsToACloseUpCarryNothingOut)
{
    const SBackAction hide{.Operation = Op::Visible, .Type = ActionType::Obj, .par1 = L"S_Coin"};
    const SInfoPlayer before = TempPlayer;
    Inside(Drawer).ExecuteAction(hide, RunType::Ask, true);
    Inside(Drawer).ExecuteAction(hide, RunType::Resolve, true);
    EXPECT_EQ(TempPlayer, before);
    Inside(Drawer).ExecuteAction(hide, RunType::Run, true);
    EXPECT_FALSE(Drawer.IsObjectVisible(L"S_Coin"));
}

// No frame of a closed close-up would ever end the fade.
TEST_F(BackActions, AClosedCloseUpChangesAtOnce)
{
    Do(R"(<Visible Type="Obj" par1="S_Coin" par2="1.5" par4="Drawer.xml" par_i1="0"/>)");
    EXPECT_FALSE(Drawer.IsObjectVisible(L"S_Coin"));
}

TEST_F(BackActions, CountersAndValuesBelongToTheSceneThatIsNamed)
{
    SLogicBackCounter& counter = CurrentLogic().Backs[L"Back_1.xml"];
    counter.Rest = counter.Beg = counter.Regions[L"Drawer.xml"].Rest = 3;
    Do(R"(<Run Type="End"/><Run Type="Beg"/><Run Type="Beg"/><Run Type="End" par2="Drawer.xml"/>
          <Run Type="End" par1="Back_2.xml"/><Add Type="NamedValue" par1="Sea" par_f1="0.5"/>
          <Add Type="NamedValue" par1="Wind" par_f1="1"/><Delete Type="NamedValue" par1="Wind"/>)");
    EXPECT_EQ(counter.Rest, 2);
    EXPECT_EQ(counter.Beg, 1);
    EXPECT_EQ(counter.Regions[L"Drawer.xml"].Rest, 2);
    EXPECT_EQ(Inside(*Scene).GetNamedValue(L"Sea"), 0.5f);
    EXPECT_EQ(Inside(*Scene).GetNamedValue(L"Wind"), -1);
}

TEST_F(BackActions, DevelopersSeeHitMeshesAndHiddenObjects)
{
    const auto countDraws = [&](const wchar_t* word) {
        EXPECT_TRUE(Inside(*Scene).ExecuteCommand({word}));
        return GetDrawn([&] { Scene->Render(); }).size();
    };
    Scene.Open(L"region", L"Cat");
    Inside(*Scene).SetObjectsVisibleByPattern(L"S_Lamp_%.2d", 0, L"", 1, 4);
    EXPECT_EQ(countDraws(L"ractzon"), 2u);
    EXPECT_EQ(countDraws(L"RactzOff"), 1u);
    EXPECT_EQ(countDraws(L"alpha_on"), 5u);
    EXPECT_EQ(countDraws(L"alpha_off"), 1u);
    EXPECT_FALSE(Inside(*Scene).ExecuteCommand({L"win"}));
}

TEST_F(BackActions, DevelopersChooseAnObjectByModelOrMeshAndHideIt)
{
    kvtgame::CGUIListBox names;
    CheatListBox = &names;
    const int& visible = Scene->GetEntry(0)->Visible;
    for (const auto& [word, name] : {std::pair{L"obj", L"S_Cat"}, {L"tri", L"TC_Cat"}})
    {
        EXPECT_TRUE(Inside(*Scene).ExecuteCommand({word}));
        int line = names.GetCountLine() - 1;
        for (; line > 0 && names.GetLineStr(line) != name; --line)
        {}
        names.SetSelIndex(line);
        Scene.Engine().Key(Key::Enter, [&] { Scene->Update(0.02f, Scene.Engine().Cursor()); });
        EXPECT_EQ(names.GetCountLine(), 0);
        for (const int shown : {0, 1})
        {
            EXPECT_TRUE(Inside(*Scene).ExecuteCommand({L"hide"}));
            EXPECT_EQ(visible, shown);
        }
    }
    CheatListBox = nullptr;
    EXPECT_TRUE(Inside(*Scene).ExecuteCommand({L"FRAME_ANIM"})); // all effects of this type
    EXPECT_FALSE(Scene->GetEntry(Scene->GetEntryIndexByName(L"A_Moth"))->Visible);
}

TEST(BackActionNames, TellTheMouseFromTheStory)
{
    for (const wchar_t* name :
         {L"mm_TF_Key", L"mc_find_Key", L"MC_find", L"mm_simple", L"del_find_Key", L"del_TF_Key", L"del_find_Key_kus"})
    {
        EXPECT_TRUE(CBaseBack::RunObjectActionNames(name, L"simple", L"find", L"Key", L"TF_Key")) << kvt::ToUtf8(name);
    }
    EXPECT_FALSE(CBaseBack::RunObjectActionNames(L"mc_find_Cup", L"simple", L"find", L"Key", L"TF_Key"));
    EXPECT_FALSE(CBaseBack::RunObjectActionNames(L"mc_", L"", L"", L"", L""));
    EXPECT_FALSE(CBaseBack::IsNotMouseActionName(L"MM_TF_Key"));
    EXPECT_TRUE(CBaseBack::IsNotMouseActionName(L"mc_"));
    EXPECT_TRUE(CBaseBack::IsNotMouseActionName(L"a_back_start"));
}
