#include "Levels/3-HideAndSeek/Level_14_MG2_1.h"

#include "Benches/Evenings.h"
#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Game.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Gui/DialogManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace {

constexpr auto Hall = L"Back_14.xml", Scales = L"Back_14_MG2_1.xml", Ropes = L"Back_14_MG2_2.xml",
               Sails = L"Back_14_MG2_3.xml", Office = L"Back_14_MG2_4.xml";

int StoredTime()
{
    int minutes = 0, seconds = 0;
    TempPlayer.GetBackInt(Scales, L"Back_14_MG2F1", {}, minutes);
    TempPlayer.GetBackInt(Scales, L"S_Mebel", {}, seconds);
    return minutes * 60 + seconds;
}

void StoreTime(int minutes, int seconds)
{
    TempPlayer.SetBackInt(Scales, L"Back_14_MG2F1", {}, minutes);
    TempPlayer.SetBackInt(Scales, L"S_Mebel", {}, seconds);
}

// ---- The clock alone

struct Level_14_MG2_1 : testing::Test
{
    SceneBench<CLevel_14_MG2_1> Room{Ropes};

    Level_14_MG2_1()
    {
        Room.Set(L"active_minigame_B14_MG2", 1);
        Room.Set(L"if_first_fon_B14_MG2", ZoneDone);
    }
    void Enter()
    {
        Room.Start();
        Room->UpdateAnimations(0, nullptr);
    }
};

TEST_F(Level_14_MG2_1, ANewCountGoesByTheDifficultyAndNotByTheOldTime)
{
    for (const auto& [skipTime, count] : {std::pair{59, 120}, {60, 80}})
    {
        TempPlayer.SkipTime = skipTime;
        StoreTime(0, 30);
        Room.Set(L"sbros_timer_B14_MG2", 1);
        Enter();
        Room.Step(1.2f);
        EXPECT_EQ(StoredTime(), count - 1);
        Room.Leave();
    }
}

TEST_F(Level_14_MG2_1, WhoComesBackToTheFirstRoomFindsHerOwnTime)
{
    Enter();
    Room.Step(1.2f); // somebody else's count
    Room.Leave();
    Room.Set(L"if_first_fon_B14_MG2", 1);
    StoreTime(0, 30);
    Enter();
    Room.Step(1.2f);
    EXPECT_EQ(StoredTime(), 29);
}

TEST_F(Level_14_MG2_1, ADamagedTimeBecomesOneThatTheFaceCanShow)
{
    StoreTime(5000, -7);
    Enter();
    Room.Step(1.2f);
    EXPECT_EQ(StoredTime(), 99 * 60 - 1);
}

TEST_F(Level_14_MG2_1, AtZeroItIsWoundUpAndStands)
{
    StoreTime(0, 2);
    Enter();
    Room.Step(5);
    EXPECT_EQ(StoredTime(), 120);
}

TEST_F(Level_14_MG2_1, APorterWhoTalksGoesOnCounting)
{
    StoreTime(1, 0);
    Enter();
    Room.Step(12.6f); // the first is heard after 8
    EXPECT_EQ(StoredTime(), 48);
}

TEST(Level_14_MG2_1Damaged, AClockWithoutAFaceCountsAllTheSame)
{
    DamagedBench<CLevel_14_MG2_1> room(Ropes, R"(<Object NameModel="A_PuhLetaet_01"/>)");
    room.StartWith(L"active_minigame_B14_MG2");
    room.Step(1.2f);
    EXPECT_EQ(StoredTime(), 119);
}

// ---- The four rooms in the whole program

bool BeginAtTheStairs(CGameBench& game)
{
    if (!BeginEpisode(game, L"0"))
    {
        return false;
    }
    CurrentLogic().SetLogicValue(L"find", L"porters_1", ZoneDone); // talk and page would give the hints other work
    OpenZone(L"hog", L"B14Game");
    const bool there = JumpTo(game, Hall);
    EndZone(L"find", L"p004");
    return there;
}

struct AtticGame : CPlaceTest
{
    void SetUp() override { ASSERT_TRUE(BeginAtTheStairs(*Game) && PlayTo(Scales)); }
    bool PlayTo(const wchar_t* place, EPace pace = EPace::Patient)
    {
        return PlayUntil([&] { return IsIn(place); }, pace);
    }
    void OverloadThePan(const wchar_t* last = L"TM_B14Weight4")
    {
        for (const wchar_t* weight : {L"TM_B14Weight7", L"TM_B14Weight6", last})
        {
            Hand().Click(weight);
            Game->Run(0.4f);
        }
    }
    static bool LeavesFree(const std::wstring& mesh) // whoever speaks up
    {
        const kvtmath::AABBox3
            words = g_pHelpMessageWindow->GetAABBox(kvtgame::ESpace::View),
            thing = GetView()->GetEntry(GetView()->FindEntry(mesh))->Triangle->GetAABBox(kvtgame::ESpace::View);
        return words.max.x < thing.min.x || words.min.x > thing.max.x || words.max.z < thing.min.z ||
               words.min.z > thing.max.z;
    }
    static void ExpectWon()
    {
        EXPECT_EQ(FindValue(L"porters_gone"), ZoneDone);
        EXPECT_EQ(ValueOf(L"hog", L"B14Game"), ZoneDone);
        EXPECT_EQ(std::ranges::count(TempPlayer.CompletedMinigames, L"B14_MG2_1"), 1);
        for (int room = 1; room <= 4; room++)
        {
            EXPECT_FALSE(CBaseEpisod::FindLevel(kvt::Format(L"Back_14_MG2_%d.xml", room))->HasHintTargets(true))
                << "The map would see work in room " << room << " for ever";
        }
    }
};

TEST_F(AtticGame, OneCountRunsThroughAllRoomsToTheWin)
{
    Game->Run(50); // the count begins after 27
    ASSERT_TRUE(PlayTo(Office));
    Game->Run(1.2f);
    EXPECT_LT(StoredTime(), 110);
    ASSERT_TRUE(PlayTo(Hall));
    ExpectWon();
}

TEST_F(AtticGame, TheCountWaitsUntilThePansLastWordHasBeenRead)
{
    Game->Run(24);
    OverloadThePan();
    Game->Run(3); // 27 have gone, but the pan has just struck the floor
    EXPECT_NE(FindValue(L"active_minigame_B14_MG2"), ZoneActive);
    Game->Run(6);
    EXPECT_EQ(FindValue(L"active_minigame_B14_MG2"), ZoneActive);
}

TEST_F(AtticGame, WhatThePanAnswersIsNotTalkedAway)
{
    Game->Run(31); // the count has begun, and a porter has not chattered yet
    ASSERT_EQ(FindValue(L"active_minigame_B14_MG2"), ZoneActive);
    OverloadThePan();
    Game->Run(5);
    EXPECT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3{});
    EXPECT_TRUE(Game->WaitFor([] { return g_pHelpMessageWindow->GetVisible(); })) << "Then he chatters";
}

TEST_F(AtticGame, WhatThePanAnswersComesBeforeAPorterWhoHasWaited)
{
    Game->Run(17.3f);
    Hand().Click(L"TM_B14Weight7");
    Game->Run(0.4f);
    Hand().Click(L"TM_B14Weight6"); // so nearly: a word that he lets her read
    Game->Run(1);
    Hand().Click(L"TM_B14Weight4");
    Game->Run(0.5f);
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"sent them all home")));
    EXPECT_TRUE(Game->WaitFor([] { return g_pHelpMessageWindow->Says(L"t_lost_number"); }, 9)) << "Then he speaks";
}

TEST_F(AtticGame, WhoSpeaksUpBesideThePansAnswerLeavesWeightsAndDoorFree)
{
    for (const int width : {1024, 1366})
    {
        GetGameApp()->ChangeDisplay({.FullScreen = true, .Width = width, .Height = 768});
        g_pGame->ReInit();
        for (const wchar_t* last : {L"TM_B14Weight4", L"TM_B14Weight3"}) // each has an answer of its own
        {
            SCOPED_TRACE(testing::Message() << width << ", " << kvt::ToUtf8(last));
            OverloadThePan(last);
            Game->Run(0.6f);
            ASSERT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3{});
            g_pHelpMessageWindow->Show(nullptr, 5, L"t_any", L"k_any", {}, false);
            for (const int spots : {2, 3, 4, 6, 7})
            {
                EXPECT_TRUE(LeavesFree(kvt::Format(L"TM_B14Weight%d", spots))) << spots;
            }
            EXPECT_TRUE(LeavesFree(L"TKC_Door"));
            Game->Run(3);
        }
    }
}

TEST_F(AtticGame, EachSpotIsSeenAndTheDoorSendsHomeWhatIsTooMuch)
{
    const auto click = [&](const std::wstring& zone, float wait = 3) {
        Hand().Click(L"TM_B14" + zone);
        Game->Run(wait);
    };
    const auto isOpen = [](const std::wstring& zone) { return ValueOf(L"mouse", L"B14" + zone) == ZoneActive; };
    const auto pan = [] { return GetView()->GetStaticObject(L"S_Pan")->GetPosition3D().z; };
    const auto areAllHome = [&] {
        return std::ranges::all_of(std::array{L"2", L"3", L"4", L"6", L"7"}, [&](const std::wstring& weight) {
            return isOpen(L"Weight" + weight) && !isOpen(L"Back" + weight);
        });
    };
    const float empty = pan(), aSpot = 3.6f;
    click(L"Weight6");
    EXPECT_NEAR(pan(), empty - 6 * aSpot, 1);
    click(L"Weight7");
    EXPECT_NEAR(pan(), empty - 13 * aSpot, 1);
    const auto standsAt = [](const wchar_t* load) { return GetView()->GetStaticObject(load)->GetPosition3D().x; };
    EXPECT_GT(standsAt(L"S_OnPan7") - standsAt(L"S_OnPan6"), 50) << "One would hide the other's spots";
    click(L"Back7"); // it is found where the pan has taken it
    EXPECT_NEAR(pan(), empty - 6 * aSpot, 1);
    click(L"Weight7");
    click(L"Weight2"); // fifteen
    EXPECT_TRUE(areAllHome());
    EXPECT_NEAR(pan(), empty, 1);

    for (const wchar_t* weight : {L"3", L"6", L"7"}) // as many spots as the door has, but the pan has some too
    {
        click(L"Weight" + std::wstring(weight));
    }
    EXPECT_TRUE(areAllHome());
    EXPECT_NE(ValueOf(L"portal", L"B14Room2"), ZoneActive);
    EXPECT_TRUE(PlayTo(Ropes));
}

TEST_F(AtticGame, TheLadderHangsByTwoRopes)
{
    ASSERT_TRUE(PlayTo(Ropes));
    Hand().Click(L"TM_B14Rope4");
    Game->Run(0.5f);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_HangsRight"));
    EXPECT_NE(ValueOf(L"portal", L"B14Room3"), ZoneActive);
    Hand().Click(L"TM_B14Rope2"); // only a hat
    Game->Run(1);
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_LadderDown"));
    Hand().Click(L"TT_StoreKnot"); // too tight for fingers
    Hand().Click(L"TM_B14Rope5");
    Game->Run(1);
    Hand().Click(L"TSF_B14Mouse");
    Game->Run(0.3f);
    Hand().Click(L"TT_StoreKnot");
    Game->Run(2.5f);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_LadderDown"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_HangsRight"));
    EXPECT_TRUE(PlayTo(Office));
}

TEST_F(AtticGame, TheCatLeavesTheRingOnlyForTheWool)
{
    ASSERT_TRUE(PlayTo(Sails));
    const auto click = [&](const wchar_t* mesh) {
        Hand().Click(mesh);
        Game->Run(1);
    };
    click(L"TM_B14Wool"); // nobody is there to look at it
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_CatGuards"));
    click(L"TM_B14Sail1");
    click(L"TSF_B14Ring");
    EXPECT_NE(ValueOf(L"sfind", L"B14Ring"), ZoneDone);
    click(L"TT_CatGuards");
    const auto staysPut = testing::Contains(testing::HasSubstr(L"not getting up"));
    EXPECT_THAT(Game->Drawn(), staysPut);
    click(L"TM_B14Wool");
    EXPECT_THAT(Game->Drawn(), testing::Not(staysPut));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_CatGuards"));
    EXPECT_EQ(ValueOf(L"sfind", L"B14Ring"), ZoneActive);
    EXPECT_TRUE(PlayTo(Office));
}

TEST_F(AtticGame, WhoSpeaksUpLeavesClockAndShelvesFree)
{
    ASSERT_TRUE(PlayTo(Sails));
    for (const wchar_t* sail : {L"TM_B14Sail1", L"TM_B14Sail2", L"TM_B14Sail3"}) // much to see at the left
    {
        Hand().Click(sail);
        Game->Run(1);
    }
    for (const wchar_t* room : {Sails, Office})
    {
        ASSERT_TRUE(PlayTo(room));
        g_pHelpMessageWindow->Show(nullptr, 5, L"t_any", L"k_any", {}, false);
        EXPECT_TRUE(LeavesFree(L"TKC_Clock")) << kvt::ToUtf8(room);
        EXPECT_TRUE(LeavesFree(L"TKC_Shelves")) << kvt::ToUtf8(room);
    }
}

TEST_F(AtticGame, InTheWrongParcelTheHenTellsOnHerAndSheMayTryAgain)
{
    ASSERT_TRUE(PlayTo(Office));
    const auto pack = [&](std::initializer_list<std::wstring> things) {
        for (const std::wstring& thing : things)
        {
            Hand().Click(L"TSF_B14" + thing);
            Game->Run(0.4f);
            Hand().Click(L"TSP_B14" + thing);
            Game->Run(0.7f);
        }
    };
    const auto shows = [](const wchar_t* object) { return GetView()->IsObjectVisible(object); };
    pack({L"Straw", L"Fish", L"Stamp", L"Letter"}); // one label is enough
    EXPECT_TRUE(shows(L"SF_B14Fish") && !shows(L"S_HasFish") && shows(L"S_HasLetter"));
    Hand().Click(L"TM_B14Hide");
    Game->Run(1);
    EXPECT_TRUE(shows(L"S_Hidden"));
    Game->Run(3);
    EXPECT_FALSE(shows(L"S_Hidden") || shows(L"S_HasLetter") || shows(L"S_HasStamp"));
    EXPECT_TRUE(shows(L"S_HasStraw") && shows(L"SF_B14Letter") && shows(L"SF_B14Stamp"));
    EXPECT_EQ(FindValue(L"active_minigame_B14_MG2"), ZoneActive);

    pack({L"Label", L"Moon"});
    Hand().Click(L"TM_B14Hide");
    Game->Run(1);
    Restart(); // while she sits in it
    EXPECT_TRUE(shows(L"S_Lid") && !shows(L"S_Hidden") && !shows(L"S_HasMoon"));
    ASSERT_TRUE(PlayTo(Hall));
    ExpectWon();
}

TEST_F(AtticGame, SheIsHeardThoughAPorterTalks)
{
    Game->Run(32); // the count has begun after 27, and its first message has gone
    ASSERT_TRUE(Game->WaitFor([] { return g_pHelpMessageWindow->GetVisible(); }));
    Hand().Click(L"TT_Door");
    Game->Run(0.2f);
    EXPECT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3{});
    EXPECT_FALSE(g_pHelpMessageWindow->GetVisible());
}

TEST_F(AtticGame, ASkipInALaterRoomWinsToo)
{
    ASSERT_TRUE(PlayTo(Ropes));
    ASSERT_TRUE(PlayTo(Hall, EPace::Hurried));
    ExpectWon();
}

TEST_F(AtticGame, FoundWithAThingInHerHandSheBeginsAgainAndKeepsWhatIsDone)
{
    ASSERT_TRUE(PlayTo(Office));
    ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).ClickMesh(L"TSF_B14Straw"));
    StoreTime(0, 3);
    GetView()->UpdateAnimations(0);
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(Scales) && GetView()->CanPick(); }));
    EXPECT_TRUE(g_pGamePanel->IsCarryingNothing());
    EXPECT_GT(GetView()->GetStaticObject(L"S_Door")->GetPosition3D().z, 100); // still lifted
    Game->Run(2);
    EXPECT_TRUE(g_pHelpMessageWindow->IsSameMessage(9, L"t_found", L"k_help_message_window", {}));
    EXPECT_NEAR(StoredTime(), 118, 1);
    ASSERT_TRUE(PlayTo(Hall));
    ExpectWon();
}

TEST_F(AtticGame, FoundBeforeSheCouldReadItsGreetingSheIsGreetedAgain)
{
    for (int visit = 1; visit <= 2; visit++)
    {
        ASSERT_TRUE(PlayTo(Office));
        Game->Run(1.5f);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"The last room"))) << visit;
        StoreTime(0, 1);
        GetView()->UpdateAnimations(0);
        ASSERT_TRUE(Game->WaitFor([] { return IsIn(Scales) && GetView()->CanPick(); }));
    }
}

TEST(AtticEvenings, TheGameIsWonThoughTheProgramEndsInEveryRoom)
{
    const CTestFolder home;
    {
        CGameBench game(home.Get());
        ASSERT_TRUE(BeginAtTheStairs(game));
    }
    CEvenings player(home.Get(), {.StopsInPuzzles = true});
    EXPECT_EQ(player.PlayUntil(L"0", [] { return IsDone(L"porters_gone"); }), CStoryPlayer::EEnd::Arrived);
    EXPECT_EQ(player.GetPuzzles().size(), 4u);
}

}
