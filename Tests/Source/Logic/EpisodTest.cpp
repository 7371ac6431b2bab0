#include "Benches/EpisodBench.h"
#include "Engine/Tavo/Video/TestFilm.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/HintSearch.h"

#include <algorithm>

using Episodes = EpisodBench;

// ---- From the first scene to the end

TEST_F(Episodes, EndsWhenItsCounterIsUsedUp)
{
    Play({.Yard = List("del_find_Scoop", Count + R"(<Run Type="End" par1="Episode" time="3"/>)")});
    EXPECT_EQ(Place(), L"Yard.xml");
    Click(Scoop);
    EXPECT_EQ(Counted(), 1);
    Run(2.9f);
    EXPECT_EQ(TempPlayer.MainStoryEnded, 0);
    Run(1);
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
    Run(1); // the menu comes out of the black
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_EQ(Engine.Log().CountProblems(), 0);
}

TEST_F(Episodes, GoesOnWhileAnItemHoldsAnUnfinishedCloseUp)
{
    Play({.Episode = List("end", R"(<Add Type="Predmet" par1="Box"/><Run Type="End"/>)") +
                     List("empty_box", R"(<Run Type="End" par1="global" par2="Box.xml"/>)")});
    Do(L"end");
    ASSERT_EQ(Place(), L"Yard.xml");
    Do(L"empty_box");
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
}

// The episode's file spells the shed in capitals.
TEST_F(Episodes, GoesOnInTheSceneWhereThePlayerLeft)
{
    Play({});
    Do(L"to_shed");
    EXPECT_EQ(Place(), L"Shed.xml");
    Leave();
    Load();
    Enter();
    EXPECT_EQ(Place(), L"Shed.xml");
    EXPECT_EQ(Engine.Log().CountProblems(), 0);
}

TEST_F(Episodes, ASideTripIsNotWhereTheGameGoesOn)
{
    Play({});
    Episod().OpenLevelFrom(L"Shed.xml");
    Run(1.2f);
    EXPECT_TRUE(Episod().IsLevelFromOtherBack(L"Shed.xml"));
    EXPECT_EQ(CurrentLogic().CurrentBack, L"Yard.xml");
    Episod().ReturnToPreviousLevel();
    Run(1.2f);
    EXPECT_EQ(Place(), L"Yard.xml");
}

TEST_F(Episodes, FromASideTripTheArrowLeadsBackAndAScriptCanToo)
{
    Write({.Shed = List("back", R"(<Open Type="BackLevel"/>)"),
           .Start = R"(<Open Type="Sadanie_simple" par1="portal" par2="Edge"/>)"});
    Engine.Write(L"Shed.xml", R"(<Back><Objects><Object TriangleModel="TPO_Edge"/></Objects>
        <Logic><Simple Kind="portal" Name="Edge" Triangle="TPO_Edge"/></Logic></Back>)");
    Engine.Write(L"Shed.KVTT", R"(<Meshes><Mesh Name="TPO_Edge" Z="-300" Width="40" Height="40"/></Meshes>)");
    Engine.Write(L"I_Game_panel.KVTT", R"(<Meshes><Mesh Name="B_Portal_T" Z="-300" Width="40" Height="40"/></Meshes>)");
    Load();
    Enter();
    const std::function<void()> ways[] = {[&] { Click({0, 0, -300}); }, [&] { Episod().RunAction(L"back"); }};
    for (const auto& way : ways)
    {
        Episod().OpenLevelFrom(L"Shed.xml");
        Run(1.2f);
        EXPECT_EQ(Place(), L"Shed.xml");
        way();
        Run(1.2f);
        EXPECT_EQ(Place(), L"Yard.xml");
    }
}

// The way at the lower edge has no door in the picture.
TEST_F(Episodes, WhoLeavesThroughADoorComesNearerToIt)
{
    Write({.Yard = List("mc_portal", R"(<Open Type="Level" par1="Shed.xml"/>)"),
           .Start = R"(<Open Type="Sadanie_simple" par1="portal" par2="Door"/>
                       <Open Type="Sadanie_simple" par1="portal" par2="Edge"/>)"});
    Engine.Write(L"Yard.xml", R"(<Back><Objects><Object TriangleModel="TPO_Door"/><Object TriangleModel="TPO_Edge"/>
        </Objects><Logic><Simple Kind="portal" Name="Door" Triangle="TPO_Door"/>
        <Simple Kind="portal" Name="Edge" Triangle="TPO_Edge"/></Logic></Back>)");
    Engine.Write(L"Yard.KVTT", R"(<Meshes><Mesh Name="TPO_Door" X="200" Z="100" Width="40" Height="40"/>
        <Mesh Name="TPO_Edge" Z="-300" Width="40" Height="40"/></Meshes>)");
    Load();
    Enter();
    for (const auto& [exit, zooms] : {std::pair{kvtmath::Vec3{0, 0, -300}, false}, {kvtmath::Vec3{200, 0, 100}, true}})
    {
        ASSERT_EQ(Place(), L"Yard.xml");
        Click(exit);
        Run(0.3f);
        kvtmath::Mat4 view;
        Episod().GetLevel()->GetCameraMatrix(view);
        EXPECT_EQ(view.m[0] > 1.1f, zooms);
        Run(1.2f);
        EXPECT_EQ(Place(), L"Shed.xml");
        Episod().OpenLevel(L"Yard.xml");
        Run(1.2f);
    }
}

TEST_F(Episodes, SavingRunsAllThatWaitsAndWhatThatPutsOff)
{
    Play({.Episode = List("first", R"(<Run Type="Action" par1="second" time="50"/>)") +
                     List("second", R"(<Run Type="Action" par1="third" time="50"/>)"),
          .Yard = List("third", R"(<Add Type="Predmet" par1="Scoop" par_i1="1" time="50"/>)")});
    Do(L"first");
    EXPECT_FALSE(Logic->IsSettled());
    Logic->SaveProgress();
    EXPECT_TRUE(Logic->IsSettled());
    EXPECT_EQ(Counted(), 1);
}

TEST_F(Episodes, ASideTripGivesWayToTheStory)
{
    Play({.Yard = List("soon", R"(<Run Type="Action" par1="to_shed" time="50"/>)")});
    Episod().RunAction(L"to_shed");
    Episod().OpenLevelFrom(L"Yard.xml");
    Run(1.2f);
    EXPECT_EQ(Place(), L"Shed.xml");

    Episod().OpenLevel(L"Yard.xml");
    Run(1.2f);
    Do(L"soon");
    Episod().OpenLevelFrom(L"Yard.xml");
    Run(1.2f);
    EXPECT_EQ(Place(), L"Shed.xml");
    EXPECT_EQ(TakeProblems(), 0);
}

// In each moment the game is saved, left and gone on with; and then once more from that save, as after a kill.
TEST_F(Episodes, KilledInTheMiddleOfAStepGoesOnAsIfSheHadLeft)
{
    const std::string wait = R"(<Run Type="Wait" par1="won" par_f1="1"/>)";
    const std::string gift = R"(<Add Type="Predmet" par1="Scoop" par_i1="1" time="4" DoNotStopHint="1"/>)";
    const std::string heap = R"(<Open Type="Sadanie_complex" par1="hog" par2="Heap"/>)";
    const std::string piece = R"(<Delete Type="Sadanie_complex_kusok" par1="hog" par2="Heap" par_i1="1"/>)";
    for (float moment = 0; moment < 7; moment += 0.25f)
    {
        SCOPED_TRACE(moment);
        Slot() = {};
        Play({.Episode = List("close_glob_region_Box.xml", Count) +
                         List("leave", piece + R"(<Run Type="Action" par1="to_shed" time="1"/>)"),
              .Yard = List("step", heap + wait + gift + R"(<Run Type="Action" par1="open_box" time="2"/>)") +
                      List("won", Count),
              .Box = List("a_back_start", R"(<Run Type="Action" par1="leave" time="2"/>)")});
        Do(L"step", moment);
        Logic->NoteOpenEnds();
        const SInfoPlayer saved = TempPlayer;
        Leave();
        Enter();
        const SProgressInfo left = Slot();

        TempPlayer = saved;
        Load();
        Enter();
        EXPECT_EQ(Slot().Predmets, left.Predmets);
        EXPECT_EQ(Slot().LogicSave.CurrentBack, left.LogicSave.CurrentBack);
        EXPECT_TRUE(Slot().LogicSave.Complex == left.LogicSave.Complex);
        EXPECT_GE(Counted(), 2);
    }
}

TEST_F(Episodes, WhoLeavesJustBeforeItsEndStillGetsItsReplay)
{
    Play({.Episode = List("end", R"(<Run Type="End" time="50"/>)")});
    Slot().BonusParts = {L"p001"};
    Do(L"end");
    Leave();
    Enter();
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
    EXPECT_EQ(TempPlayer.MainPartsReplayable, 1);
    EXPECT_EQ(TempPlayer.Progress[3].BonusParts, std::vector<std::wstring>{L"p001"});
}

TEST_F(Episodes, TheLastPuzzleOfTheSecondPartEarnsItsMeritAtOnce)
{
    Play({});
    TempPlayer.NoPuzzleSkipBonusDone = TempPlayer.NoHogHintBonusDone = TempPlayer.HogHintUsedMain = 1;
    Do(L"a_LastPuzzleInGame");
    Do(L"a_LastHogInGame");
    EXPECT_EQ(TempPlayer.Achievements, std::vector<int>{3});
}

// ---- Records: this story does not use them all

TEST_F(Episodes, EachRecordChangesWhatItNames)
{
    const auto isHeard = [](const wchar_t* name) { return Sounds().GetState(name) == 0; };
    const auto story = []() -> SLogicSave& { return CurrentLogic(); };
    const auto heap = [&] { return *story().FindComplexObject(L"hog", L"Heap"); };
    const auto takesMouseBehindOthers = [&](const wchar_t* mesh) {
        const CBaseLevel& yard = *Episod().GetLevel();
        return yard.GetEntry(yard.GetEntryIndexByTriangleName(mesh))->PickAlways != 0;
    };
    const struct
    {
        const char* Record;
        std::function<bool()> Holds; // afterwards, and not before
    } records[] = {
        {R"(<SetTextTips Type="Sadanie_simple" par1="find" par2="Scoop" key_tips="t_scoop"/>)",
         [&] { return story().FindLogicValue(L"find", L"Scoop")->TipsText == L"t_scoop"; }},
        {R"(<SetTextTips Type="Sadanie_complex" par1="hog" par2="Heap" key_tips="t_heap"/>)",
         [&] { return heap().TipsText == L"t_heap"; }},
        {R"(<SetTextTips Type="Sadanie_complex_kusok" par1="hog" par2="Heap" par_i1="2" key_tips="t_piece"/>)",
         [&] { return heap().FindKusok(2)->TipsText == L"t_piece"; }},
        {R"(<Visible Type="Sadanie_simple" par1="find" par2="Scoop" par_i1="0"/>)",
         [&] { return !Episod().GetLevel()->IsObjectVisible(L"F_Scoop"); }},
        {R"(<Visible Type="Sadanie_complex" par1="hog" par2="Heap" par_i1="0"/>)",
         [&] { return !Episod().GetLevel()->IsObjectVisible(L"HK_Heap_02"); }},
        {R"(<OpenAlwaysPick Type="Sadanie_simple" par1="find" par2="Scoop"/>)",
         [&] { return takesMouseBehindOthers(L"TF_Scoop"); }},
        {R"(<OpenAlwaysPick Type="Sadanie_complex" par1="hog" par2="Heap"/>)",
         [&] { return takesMouseBehindOthers(L"THK_Heap_01"); }},
        {R"(<Add Type="InteractivePredmet" par1="Hook" par2="find" par3="Scoop" par4="simple"/>)",
         [&] { return story().FindLogicValue(L"find", L"Scoop")->PushItems.contains(L"Hook"); }},
        {R"(<Delete Type="InteractivePredmet" par1="Hook" par2="find" par3="Scoop" par4="simple"/>)",
         [&] { return !story().FindLogicValue(L"find", L"Scoop")->PushItems.contains(L"Hook"); }},
        {R"(<Run Type="ActionE" par1="count" par2="Yard.xml"/>)", [] { return Counted() == 1; }},
        {R"(<Run Type="Beg" par1="Yard.xml"/>)", [&] { return !story().IsBackBegPending(L"Yard.xml"); }},
        {R"(<Run Type="AmbientSound" par1="Sea"/>)", [&] { return isHeard(L"Sea"); }},
        {R"(<Stop Type="AmbientSound" par1="Sea"/>)", [&] { return !isHeard(L"Sea"); }},
        {R"(<Run Type="Musik" par1="Sea"/>)", [&] { return isHeard(L"Sea"); }},
        {R"(<Stop Type="Musik" par1="Sea"/>)", [&] { return !isHeard(L"Sea"); }},
        {R"(<Update Type="Music" par_f1="0.25" par_f2="1"/>)", [] { return Slot().MusicVolume == 0.25f; }},
    };
    std::string lists;
    for (size_t i = 0; i < std::size(records); ++i)
    {
        lists += List("record_" + std::to_string(i), records[i].Record);
    }
    Play({.Episode = lists + List("heap", R"(<Open Type="Sadanie_complex" par1="hog" par2="Heap"/>)"),
          .Yard = List("count", Count)});
    Do(L"heap");
    story().FindBackCounter(L"Yard.xml")->Beg = 1;
    for (size_t i = 0; i < std::size(records); ++i)
    {
        SCOPED_TRACE(records[i].Record);
        EXPECT_FALSE(records[i].Holds());
        Do((L"record_" + std::to_wstring(i)).c_str(), 0.3f);
        EXPECT_TRUE(records[i].Holds());
    }
}

TEST_F(Episodes, AThingInSeveralPiecesIsDoneWithItsLastOne)
{
    const auto take = [](const char* piece) {
        return std::string("<Delete Type='Sadanie_complex_kusok' par1='find' par2='Plate' par_i1='") + piece + "'/>";
    };
    const auto open = [](const char* thing) {
        return std::string("<Open Type='Sadanie_complex' par1='find' par2='") + thing + "'/>";
    };
    Play({.Episode = List("open", open("Plate") + open("Nothing")) + List("first", take("1")) +
                     List("second", take("2")) + List("del_find_Plate", Count)});
    Do(L"open");
    EXPECT_EQ(TakeProblems(), 1) << "Nobody knows the other one";
    Do(L"first");
    EXPECT_EQ(CurrentLogic().GetCountRestKus(L"find", L"Plate"), 1);
    EXPECT_EQ(Counted(), 0);
    Do(L"second");
    EXPECT_EQ(Counted(), 1);
}

// ---- What goes wrong

TEST_F(Episodes, APortalToNowhereLeavesThePlayerWhereSheIs)
{
    Play({.Episode = List("go", R"(<Open Type="Level" par1="Nowhere.xml"/>)")});
    Do(L"go");
    EXPECT_EQ(Place(), L"Yard.xml");
    EXPECT_EQ(CurrentLogic().CurrentBack, L"Yard.xml");
    EXPECT_EQ(TakeProblems(), 1);
}

namespace {

struct CRefusesToJoin : CBaseLevel
{
    int InitBack(CBaseEpisod*, CBaseBack*) override { return 0; }
};

struct CRefusesToStart : CBaseLevel
{
    int StartBack(int) override { return 0; }
};

template <class Scene> void ReplaceShed()
{
    g_Levels.back() = std::make_unique<Scene>();
    g_Levels.back()->SetName(L"Shed.xml");
}

struct SMishap
{
    const char* Name;
    std::function<void(EpisodBench&)> Happen; // while the player is in the main menu
};

const SMishap Mishaps[] = {
    {"EpisodeDamaged", [](EpisodBench& b) { b.Engine.Write(L"Episod.xml", "<Episod Name='0'><Ba"), b.Load(); }},
    {"EpisodeMissing",
     [](EpisodBench& b) { std::filesystem::remove(b.Engine.GetFolder() / "Data/Episod.xml"), b.Load(); }},
    {"SceneDamaged", [](EpisodBench& b) { b.Engine.Write(L"Yard.xml", "<Back><Obj"), b.Load(); }},
    {"SceneMissing", [](EpisodBench& b) { std::filesystem::remove(b.Engine.GetFolder() / "Data/Shed.xml"), b.Load(); }},
    {"CloseUpDamaged", [](EpisodBench& b) { b.Engine.Write(L"Box.xml", ""), b.Load(); }},
    {"SceneNoLongerListed", [](EpisodBench&) { g_Levels.pop_back(); }},
    {"SceneRefusesToJoin", [](EpisodBench&) { ReplaceShed<CRefusesToJoin>(); }},
    {"SceneRefusesToStart", [](EpisodBench&) { ReplaceShed<CRefusesToStart>(); }},
    {"SaveWithoutScene", [](EpisodBench&) { CurrentLogic().CurrentBack.clear(); }},
};

struct EpisodMishap : EpisodBench, testing::WithParamInterface<SMishap>
{};

}

TEST_P(EpisodMishap, LeadsToTheMainMenuAndCostsNothing)
{
    Play({.Yard = List("del_find_Scoop", Count)});
    Click(Scoop);
    Do(L"to_shed");
    Leave();
    GetParam().Happen(*this);
    TakeProblems();
    const SInfoPlayer before = TempPlayer;

    Enter();
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_EQ(Counted(), 1);
    EXPECT_TRUE(TempPlayer == before);
    EXPECT_EQ(TakeProblems(), 1);
}

INSTANTIATE_TEST_SUITE_P(, EpisodMishap, testing::ValuesIn(Mishaps), [](const auto& one) { return one.param.Name; });

TEST_F(Episodes, ASceneThatRefusesOnTheWayEndsNothing)
{
    Write({});
    Load();
    ReplaceShed<CRefusesToStart>();
    Enter();
    Do(L"to_shed", 3);
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_EQ(Slot().StepName, L"S2");
    EXPECT_EQ(TempPlayer.MainStoryEnded, 0);
    EXPECT_EQ(TakeProblems(), 1);
}

TEST_F(Episodes, ASlotThatHasNeverSeenItDoesNotCountAsItsEnd)
{
    Slot().StepName = L"S2";
    Play({.Episode = List("a_init", Count)});
    EXPECT_EQ(Place(), L"Yard.xml");
    EXPECT_EQ(Counted(), 1);
}

// ---- Cut-scenes

namespace {

struct EpisodFilm : EpisodBench
{
    const std::string Scripts = List("film", R"(<Run Type="Rolik" par1="Moon"/>)") + List("a_end_rolik_Moon", Count);

    EpisodFilm()
    {
        Engine.Write(L"Moon.xml", R"(<Rolik><Video Name="Moon" File="Moon.ogv"/></Rolik>)");
        Engine.Write(L"Moon.ogv", TestFilm(20, [](int, int) { return 100; }));
    }
};

}

TEST_F(EpisodFilm, InterruptsTheSceneAndIsShownAgainToWhoLeavesInItsMiddle)
{
    Play({.Episode = Scripts});
    Do(L"film", 0.5f);
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::RolikPlays);
    Logic->SaveProgress();
    Load();
    Enter();
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::RolikPlays);
    EXPECT_EQ(Counted(), 0);

    Run(2);
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::Playing);
    EXPECT_EQ(Place(), L"Yard.xml");
    EXPECT_EQ(Counted(), 1);
    EXPECT_TRUE(TempPlayer.IsRolikWatched(L"Moon"));
}

TEST_F(EpisodFilm, OnTheWayToASceneLeadsThereAlsoIfSheLeavesBefore)
{
    Play({.Episode = Scripts + List("on", R"(<Run Type="Action" par1="to_shed"/><Run Type="Action" par1="film"/>)") +
                     List("soon", R"(<Run Type="Action" par1="on" time="50"/>)")});
    Do(L"soon");
    Do(L"to_shed");
    Run(4);
    EXPECT_TRUE(TempPlayer.IsRolikWatched(L"Moon"));
    EXPECT_EQ(Place(), L"Shed.xml");
    EXPECT_EQ(Engine.Log().CountProblems(), 0);
}

TEST_F(EpisodFilm, MayComeBeforeTheFirstScene)
{
    Play({.Episode = Scripts, .Start = R"(<Run Type="Rolik" par1="Moon"/>)"});
    Run(2);
    EXPECT_EQ(Place(), L"Yard.xml");
    EXPECT_EQ(Counted(), 1);
}

TEST_F(EpisodFilm, AtTheVeryEndIsNotFollowedByTheSceneOnceMore)
{
    Play({.Episode = List("film", R"(<Run Type="Rolik" par1="Moon"/>)") +
                     List("a_end_rolik_Moon", R"(<Run Type="End" par1="Episode"/>)")});
    Do(L"film", 0.5f);
    ASSERT_EQ(Episod().GetState(), CBaseEpisod::RolikPlays);
    for (int frame = 0; frame < 300 && Logic->GetEpisod(); ++frame)
    {
        Frame();
        ASSERT_FALSE(Logic->GetEpisod() && Episod().GetState() == CBaseEpisod::Playing);
    }
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
}

TEST_F(EpisodFilm, ThatCannotBeShownIsPassedOverWithOneLogLine)
{
    int count = 0;
    for (const auto& [file, content] :
         {std::pair{L"Moon.ogv", "no film"}, {L"Moon.xml", "<Rol"}, {L"Roliki.xml", "<Roliki/>"}})
    {
        SCOPED_TRACE(content);
        Engine.Write(file, content);
        Play({.Episode = Scripts});
        Do(L"film");
        EXPECT_EQ(Episod().GetState(), CBaseEpisod::Playing);
        EXPECT_EQ(Counted(), ++count);
        EXPECT_TRUE(TempPlayer.WatchedRoliki.empty());
        EXPECT_EQ(TakeProblems(), 1);
    }
}

// ---- Close-ups without owner scene

TEST_F(Episodes, ACloseUpKeepsClicksFromTheSceneUntilItHasClosedInAnyWay)
{
    Play({.Episode = List("close_glob_region_Box.xml", Count) +
                     List("again", R"(<Open Type="Sadanie_simple" par1="find" par2="Scoop"/>)"),
          .Box = List("slam", R"(<Close Type="Region" par_i1="2"/>)") + List("shut", R"(<Close Type="Region"/>)")});
    const std::pair<std::function<void()>, int> ways[] = {
        {[&] { Episod().RunAction(L"slam"); }, 1},
        {[&] { Episod().RunAction(L"shut"); }, 1},
        {[&] { Logic->SaveProgress(); }, 1},
        {[&] { Episod().CloseGlobalRegion(); }, 2}}; // the story hears of it when it begins and when it has ended
    for (const auto& [close, heard] : ways)
    {
        Slot().Predmets.clear();
        Do(L"again");
        Do(L"open_box");
        Click(Scoop);
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"Scoop"), ZoneActive);

        close();
        Run(1);
        EXPECT_FALSE(Episod().HasGlobalRegion());
        EXPECT_EQ(Counted(), heard);
        Click(Scoop);
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"Scoop"), ZoneDone);
    }
}

TEST_F(Episodes, ACloseUpInWhichAllIsDoneClosesForGood)
{
    Play({.Episode = List("del_glob_region_Box.xml", Count),
          .Box = List("del_find_Lid", R"(<Run Type="End"/>)"),
          .Start = R"(<Open Type="Sadanie_simple" par1="find" par2="Lid"/>)"});
    Do(L"open_box");
    Click({0, 0, 0});
    Run(2);
    EXPECT_FALSE(Episod().HasGlobalRegion());
    EXPECT_EQ(Counted(), 1);
}

TEST_F(Episodes, AnUnknownCloseUpIsLoggedOnce)
{
    Play({.Episode = List("open", R"(<Run Type="Region" par1="Chest.xml"/>)")});
    Do(L"open");
    EXPECT_EQ(TakeProblems(), 1);
}

// ---- Things to find, hints

TEST_F(Episodes, AWordWithoutALineWaitsForTheFirstThatBecomesFree)
{
    Play({.Episode = List("heap", R"(<Open Type="Sadanie_complex" par1="hog" par2="Heap"/>)")});
    Do(L"heap");
    const int usual = std::exchange(g_HogListCount, 2);
    std::vector<SHogWordSlot> words;
    Episod().BuildHogWordList(words, L"Heap");
    ASSERT_EQ(words.size(), 3u);
    EXPECT_EQ(words[2].Slot, 0);
    EXPECT_FALSE(Episod().GetLevel()->IsObjectUpdate(L"HK_Heap_03"));

    Click({200, 0, 0});
    Episod().BuildHogWordList(words, L"Heap");
    EXPECT_TRUE(words[1].ShownIds.empty());
    EXPECT_EQ(words[2].Slot, 2);
    EXPECT_EQ(words[2].ShownIds, std::vector<int>{3});
    EXPECT_TRUE(Episod().GetLevel()->IsObjectUpdate(L"HK_Heap_03"));
    g_HogListCount = usual;
}

// A list that answers 1 has taken the completion upon itself.
TEST_F(Episodes, PiecesTakenByAScriptCompleteTheirObjectWhenItsListAnswersZero)
{
    std::string take = R"(<Open Type="Sadanie_complex" par1="hog" par2="Heap"/>)";
    for (const std::string piece : {"1", "2", "3"})
    {
        take += "<Delete Type='Sadanie_complex_kusok' par1='hog' par2='Heap' par_i1='" + piece + "'/>";
    }
    for (const auto& [answer, state] : {std::pair{"0", ZoneDone}, {"1", ZoneActive}})
    {
        Slot() = {};
        Play({.Episode =
                  List("take", take) + "<Action Name='del_hog_Heap' Ret='" + answer + "'>" + Count + "</Action>"});
        Do(L"take");
        EXPECT_EQ(Counted(), 1);
        EXPECT_EQ(CurrentLogic().GetComplexObjectValue(L"hog", L"Heap"), state);
    }
}

TEST_F(Episodes, WhatIsWonInAHiddenObjectSceneComesWithTheNextScene)
{
    Play({.Yard = List("won", R"(<Add Type="Predmet" par1="Scoop" par_i1="1" par2="after_hog"/>
                                 <Open Type="Level" par1="Shed.xml" par2="hog" time="2"/>)")});
    Do(L"won");
    EXPECT_EQ(Counted(), 0);
    EXPECT_EQ(Episod().ShowHint(CHintSearch::HintStory), CHintSearch::HintRefused);
    Run(2);
    EXPECT_EQ(Counted(), 1);
    EXPECT_FALSE(Episod().GetTransitionSoundPlayed());
}

TEST_F(Episodes, TheHintLooksBehindTheItemsWhenNothingIsLeftInTheScene)
{
    Play({.Episode = List("give", R"(<Add Type="Predmet" par1="Box"/>)"),
          .Start = R"(<Open Type="Sadanie_simple" par1="find" par2="Lid"/>)"});
    const auto finds = [&] {
        return Episod().ShowHint(CHintSearch::HintStory | CHintSearch::HintTest) == CHintSearch::HintFound;
    };
    EXPECT_TRUE(finds());
    Click(Scoop);
    EXPECT_FALSE(finds());
    Do(L"give");
    EXPECT_TRUE(finds());
}

// A list named after two items joins them. A list of a scene answers the hint button before it gives a hint.
TEST_F(Episodes, ListsOfFixedNamesJoinItemsAndAnswerTheHintButton)
{
    Play({.Episode = List("gpanel_mc_Rope_Hook", Count), .Yard = List("a_gp_click_hint", Count)});
    EXPECT_TRUE(Episod().FindCombinationPartner(L"Hook", L"Rope"));
    EXPECT_FALSE(Episod().FindCombinationPartner(L"Hook", L"Scoop"));
    EXPECT_TRUE(Episod().HasCombination(L"Hook"));
    EXPECT_FALSE(Episod().HasCombination(L"Scoop"));
    EXPECT_TRUE(Episod().HasAction(L"a_gp_click_hint"));
    EXPECT_FALSE(Episod().HasAction(L"a_click_hint"));
    EXPECT_TRUE(Episod().ClickHintButton());
    EXPECT_EQ(Counted(), 1);
}

// ---- Windows over the scene

TEST_F(Episodes, StandsStillBehindThePauseMenu)
{
    Play({.Episode = List("soon", R"(<Run Type="Action" par1="to_shed" time="0.02"/>)")});
    Episod().RunAction(L"soon");
    EXPECT_TRUE(Episod().RequestInGameMenu());
    Run(2);
    EXPECT_EQ(g_NextGameState, GameState::PauseMenu);
    EXPECT_EQ(Place(), L"Yard.xml");
    Logic->ResumeAfterWindow();
    Run(1.2f);
    EXPECT_EQ(Place(), L"Shed.xml");
}

namespace {

template <class Window> struct SStaysOpen : Window
{
    int Update(float, Cursor) override { return 0; }
    int Render() override { return 0; }
};

struct SQuickDiary : SStaysOpen<CDnevnik>
{
    int UpdateOpenClose(float) override { return 1; }
};

struct SMapToShed : SStaysOpen<CMap>
{
    int UpdateAnimations(float) override { return 1; }
    void RunPendingTravel() override { g_pLogic->GetEpisod()->RunAction(L"to_shed"); }
};

}

TEST_F(Episodes, TheDiaryGivesWayToTheMapAndTheMapLeadsElsewhere)
{
    Play({});
    Episod().OpenDiary(); // there is none yet
    Run(0.1f);
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::Playing);

    SQuickDiary diary;
    SMapToShed map;
    g_pDnevnik = &diary;
    g_pMap = &map;
    Episod().OpenDiary();
    Run(0.1f);
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::DiaryOpen);
    Episod().NextWindowState = CBaseEpisod::MapOpens;
    Episod().CloseDiary();
    Run(0.1f);
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::MapOpen);
    Episod().CloseMap();
    Run(1.2f);
    EXPECT_EQ(Place(), L"Shed.xml");
    EXPECT_EQ(Episod().GetState(), CBaseEpisod::Playing);
    g_pDnevnik = nullptr;
    g_pMap = nullptr;
}

// ---- What is heard

namespace {

bool IsHeard(const wchar_t* name)
{
    return EpisodBench::Sounds().GetState(name) == 0;
}

int CountTunes() // also those that fade out
{
    return int(std::ranges::count(EpisodBench::Sounds().GetHeard(), 1, &kvtgame::CGameSoundSystem::SHeard::Channel));
}

}

TEST_F(Episodes, ItsMusicBeginsAgainWhenAGameIsResumed)
{
    Play({.Episode = List("play", R"(<Run Type="Music" par1="Waltz"/>)"),
          .Start = R"(<Add Type="Music" par1="Waltz"/>)"});
    Do(L"play");
    EXPECT_TRUE(IsHeard(L"Waltz"));
    Leave();
    EXPECT_FALSE(IsHeard(L"Waltz"));
    Enter();
    EXPECT_TRUE(IsHeard(L"Waltz"));
}

TEST_F(Episodes, ATuneGoesOnWhereItWasWhenAnotherHasPlayed)
{
    Play({.Episode = List("waltz", R"(<Run Type="Music" par1="Waltz"/>)") +
                     List("sea", R"(<Run Type="Music" par1="Sea"/>)") +
                     List("end", R"(<Stop Type="Music" par_f1="0"/>)"),
          .Start = R"(<Add Type="Music" par1="Waltz"/><Add Type="Music" par1="Sea"/>)"});
    Do(L"waltz", 5);
    const float before = Sounds().GetTime(L"Waltz");
    Do(L"sea", 2);
    EXPECT_FALSE(IsHeard(L"Waltz"));
    EXPECT_EQ(CountTunes(), 2); // one goes, the other comes
    Run(10);
    EXPECT_EQ(CountTunes(), 1);
    Do(L"waltz", 1);
    EXPECT_NEAR(Sounds().GetTime(L"Waltz"), before + 4, 0.3f); // it fades out for three seconds
    Do(L"end", 0.1f);
    Do(L"waltz", 1);
    EXPECT_NEAR(Sounds().GetTime(L"Waltz"), 1, 0.3f);
}

TEST_F(Episodes, TheAirOfASceneCanStandStill)
{
    Play({.Yard = List("wind", R"(<Run Type="AmbientSound" par1="Sea"/>)")});
    Do(L"wind");
    CBackSounds& yard = Episod().GetLevel()->GetSounds();
    EXPECT_EQ(CountTunes(), 1);
    yard.PauseAmbientSounds();
    EXPECT_EQ(CountTunes(), 0);
    yard.UnPauseAmbientSounds();
    EXPECT_EQ(CountTunes(), 1);
}

TEST_F(Episodes, SharedAmbienceIsHeardOnlyInScenesThatAskForIt)
{
    Play({.Yard = List("a_global_ambient", R"(<Add Type="NamedValue" par1="Sea" par_f1="1"/>)"),
          .Start = R"(<Add Type="GlobalAmbientSound" par1="Sea"/>)"});
    EXPECT_TRUE(IsHeard(L"Sea"));
    Do(L"to_shed");
    EXPECT_FALSE(IsHeard(L"Sea"));
    EXPECT_TRUE(IsHeard(L"I_Perehod_na_bek_01"));
}
