// The Lending House in the spare hour: the same rooms as in the story, with scripts and a slot of their own.

#include "Benches/PlaceTest.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Text.h"

#include <gmock/gmock.h>

namespace {

constexpr auto Hall = L"Back_2.xml", Room = L"Back_3.xml";

struct LendingHouse : CPlaceTest
{
    // After a restart of the program, and when a film that is due has been seen.
    void GoOnWith(const wchar_t* episode)
    {
        ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), episode));
        Game->Run(2);
    }
    void ExpectShown(std::initializer_list<const wchar_t*> models, bool shown = true)
    {
        for (const wchar_t* model : models)
        {
            EXPECT_EQ(GetView()->IsObjectVisible(model), shown) << model;
        }
    }
};

TEST_F(LendingHouse, TheStoryAndTheSpareHourEachKeepTheirOwnHall)
{
    ASSERT_TRUE(BeginIn(Hall));
    for (int round = 0; round < 2; round++)
    {
        GoOnWith(L"1");
        ASSERT_TRUE(IsIn(Hall));
        ExpectShown({L"S_SpareHour", L"S_HungBook", L"S_DomeMoon", L"S_EmptyLadder", L"S_StreetDoor"});
        ExpectShown({L"S_Lantry", L"S_B2Teacup", L"F_B2Page"}, false);
        EXPECT_EQ(TempPlayer.GetCurrentProgress().Goals.size(), 1u);

        GoOnWith(L"0");
        ASSERT_TRUE(IsIn(Hall));
        ExpectShown({L"S_SpareHour", L"S_DomeMoon", L"S_EmptyLadder", L"S_LoftHatch", L"S_Lantern"}, false);
        ExpectShown({L"S_Lantry", L"S_Hook", L"S_B2Teacup"});
        EXPECT_NE(ValueOf(L"portal", L"B2B100"), 1);
    }
}

TEST_F(LendingHouse, TheHintsLeadToSandAndSlipAndBothStayTaken)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, Room));
    OpenZone(L"region", L"B3R2");
    OpenZone(L"find", L"B100PesokVremeny");
    const auto hasBoth = [] { return TempPlayer.HasPredmet(L"B3Slip") && TempPlayer.HasPredmet(L"B100PesokVremeny"); };
    ASSERT_TRUE(PlayUntil(hasBoth));
    Game->Run(1);

    GoOnWith(L"1");
    EXPECT_TRUE(hasBoth());
    EXPECT_EQ(ValueOf(L"region", L"B3R5"), ZoneDone);
    EXPECT_FALSE(g_pLogic->GetEpisod()->GetLevel()->IsObjectVisible(L"S_SandThread"));
}

TEST_F(LendingHouse, WhoHasTriedTheDeskHearsOnceThatItHasChanged)
{
    const auto isTold = [&] {
        Game->Run(2);
        return testing::Matches(testing::Contains(testing::HasSubstr(L"how different a desk")))(Game->Drawn());
    };
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, Room));
    Hand().Click(L"TT_Desk");
    EXPECT_FALSE(isTold());
    for (const bool told : {false, true, false})
    {
        ASSERT_TRUE(JumpTo(*Game, Hall));
        ASSERT_TRUE(JumpTo(*Game, Room));
        EXPECT_EQ(isTold(), told);
        OpenZone(L"region", L"B3R2"); // as the empty glass does
        OpenZone(L"find", L"B100PesokVremeny");
    }
}

TEST_F(LendingHouse, TheBearLetsGoOfTheSlipForAllSixteenThings)
{
    const auto left = [] { return CurrentLogic().GetCountRestKus(L"hog", L"H3Chest"); };
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, Room));
    ASSERT_TRUE(PlayUntil([&] { return left() == 3; }));
    GoOnWith(L"1");
    EXPECT_EQ(left(), 3);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B3Slip"));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B3Slip"); }));
    EXPECT_EQ(left(), 0);
    EXPECT_EQ(ValueOf(L"find", L"B3Slip"), ZoneDone);
}

TEST_F(LendingHouse, TheGirlSpeaksOnceTheSlipsCardHasGoneAndIsHeardOutThoughTheSeatIsShut)
{
    constexpr auto seat = L"Back_3_reg_5.xml";
    constexpr kvtmath::Vec3 closeButton{444, 0, -120};
    const auto says = [](const wchar_t* line) { return g_pHelpMessageWindow->Says(line); };
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, Room));
    Hand().Click(L"TR_B3R5");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(seat) && GetView()->CanInteract(); }));
    GetView()->RunAction(L"del_hog_H3Chest");
    Game->Run(10);
    EXPECT_TRUE(GetView()->IsItemMenuOpen());
    EXPECT_FALSE(says(L"t_odile_1_1"));
    Game->Click({});
    for (const wchar_t* line : {L"t_odile_1_1", L"t_odile_1_2", L"t_odile_1_3"})
    {
        EXPECT_TRUE(Game->WaitFor([&] { return says(line); }, 10)) << kvt::ToUtf8(line);
        Game->Run(6);
        EXPECT_TRUE(says(line)) << kvt::ToUtf8(line);
        IsIn(seat) ? Game->Click(closeButton) : void();
    }
}

TEST_F(LendingHouse, WhatSheTouchesGoesOnAndStaysWhereItHasGot)
{
    const auto touch = [&](const wchar_t* thing) {
        Hand().Click(thing);
        Game->Run(4);
    };
    const auto duck = [&] { return Hand().PlaceOf(L"S_Duck").x; };
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ExpectShown({L"S_BoxNotes"}, false);
    touch(L"TT_HungPages"); // the book does not stay behind
    touch(L"TT_MusicBox");
    ExpectShown({L"S_BookLanded", L"S_BoxNotes"});
    ExpectShown({L"S_HungBook"}, false);

    ASSERT_TRUE(JumpTo(*Game, Room));
    ExpectShown({L"S_PlantFalls", L"S_SeatCorner"});
    ExpectShown({L"S_SeatSlip"}, false);
    const float before = duck();
    touch(L"TT_WoolBall");
    touch(L"TT_HungPlant");
    const float after = duck();
    EXPECT_GT(after, before + 20);

    GoOnWith(L"1");
    ASSERT_TRUE(IsIn(Room));
    EXPECT_NEAR(duck(), after, 1);
    ExpectShown({L"S_WoolTrail", L"S_SeatSlip"});
    ExpectShown({L"S_PlantFalls"}, false);

    ASSERT_TRUE(JumpTo(*Game, Hall));
    Hand().Click(L"TT_DoorLamp"); // before which the book hung
    Game->Run(1);
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"could be painted")));
}

TEST_F(LendingHouse, ThePennyThatFellFromTheWheelOpensTheOrgan)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    EXPECT_FALSE(g_pLogic->GetEpisod()->GetLevel()->HasHintTargets(true)) << "Nobody has asked for it yet";
    Game->Run(10); // the slip of the new goal covers the wheel
    ExpectShown({L"S_WheelPenny"});
    Hand().Click(L"TT_Bicycle");
    Game->Run(3);
    GoOnWith(L"1");
    ExpectShown({L"S_B2Penny"});
    ExpectShown({L"S_WheelPenny"}, false);
    const auto hears = [&](const wchar_t* words) {
        return testing::Matches(testing::Contains(testing::HasSubstr(words)))(Game->Drawn());
    };
    Hand().Click(L"TT_HungLantern");
    Game->Run(1);
    EXPECT_TRUE(hears(L"three weddings"));
    Hand().Click(L"TF_B2Penny");
    Game->Run(1);
    EXPECT_TRUE(GetView()->IsItemMenuOpen());
    EXPECT_FALSE(hears(L"three weddings")) << "It would be read as if it spoke of the penny";
    ASSERT_TRUE(Game->WaitFor([] { return TempPlayer.HasPredmet(L"B2Penny"); }));
    GoOnWith(L"1");
    ExpectShown({L"S_B2Penny"}, false);

    ASSERT_TRUE(JumpTo(*Game, L"Back_4.xml"));
    OpenZone(L"push", L"B2Penny");
    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_28_MG.xml"); }));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B2Penny"));
}

TEST_F(LendingHouse, TheStreetDoorOpensBeforeHerEyesAndStaysOpen)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, Room));
    OpenZone(L"portal", L"B2B4"); // as the party does
    ASSERT_TRUE(JumpTo(*Game, Hall));
    ExpectShown({L"S_StreetDoor"});
    Game->Run(4);
    ExpectShown({L"S_StreetDoor", L"S_StreetGate"}, false);
    GoOnWith(L"1");
    ExpectShown({L"S_StreetDoor", L"S_StreetGate"}, false);
}

TEST_F(LendingHouse, WhoHasBeenOutsideFindsTheStreetDoorOpen)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    Game->Run(2);
    OpenZone(L"portal", L"B2B4");
    ASSERT_TRUE(JumpTo(*Game, L"Back_4.xml")); // by the map
    Game->Run(1);
    ASSERT_TRUE(JumpTo(*Game, Hall));
    ExpectShown({L"S_StreetDoor", L"S_StreetGate"}, false);
}

TEST_F(LendingHouse, TheWalkHasNoFilmAndNoStory)
{
    ASSERT_TRUE(Game->GoToGame());
    TempPlayer.ProgressIndex = ProgressSlot::BonusReplay;
    TempPlayer.ExtrasReplay = L"BonusPart";
    TempPlayer.GetCurrentProgress().StepName = L"Step_005";
    ASSERT_TRUE(g_pLogic->StartSteps());
    Game->Run(4);
    ASSERT_TRUE(IsIn(Hall));
    EXPECT_EQ(g_pLogic->GetEpisod()->GetState(), CBaseEpisod::Playing);
    EXPECT_TRUE(TempPlayer.GetCurrentProgress().Goals.empty());
    EXPECT_EQ(ValueOf(L"portal", L"B2B100"), 1);
    EXPECT_NE(ValueOf(L"portal", L"B2B3"), 1);
    EXPECT_NE(ValueOf(L"find", L"B100ChasyPesok"), 1);
    ExpectShown({L"S_SpareHour", L"S_HungBook"}, false);
    g_pLogic->GetEpisod()->RunAction(L"a_open_back_Back_102");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(L"Back_102.xml"); }));
    ExpectShown({L"S_TenMark"}, true);
}

}
