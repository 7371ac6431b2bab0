// What she looks for in the first two places, in the whole program: a scoop among sticks, and a badge at a ribbon.

#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/BaseBack.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains, testing::HasSubstr, testing::Not;

constexpr const wchar_t *Landing = L"Back_1.xml", *Hall = L"Back_2.xml", *Room = L"Back_3.xml";
constexpr const wchar_t *Street = L"Back_4.xml", *Page = L"Back_2_reg_3.xml";

struct FirstFinds : CPlaceTest
{
    static bool Shows(const wchar_t* model) { return GetView()->IsObjectVisible(model); }

    bool Arrive(const wchar_t* place) { return BeginIn(place) && CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn(); }
    void Click(const wchar_t* mesh)
    {
        Hand().Click(mesh);
        Game->Run(1);
    }
};

}

TEST_F(FirstFinds, TuppencePartsWithTheScoopOnceSheKnowsWhatItIsFor)
{
    ASSERT_TRUE(Arrive(Landing));
    OpenZone(L"hint", L"B1Boat"); // the letter has been read
    Click(L"TT_Heron");
    EXPECT_TRUE(Shows(L"S_ScoopStick"));

    Click(L"TT_Boat");
    Game->Run(5);
    EXPECT_TRUE(Shows(L"S_ScoopStick")) << "He brings nothing by himself";
    EXPECT_FALSE(Shows(L"F_B1Sovok"));

    Click(L"TT_Heron");
    EXPECT_FALSE(Shows(L"S_ScoopStick"));
    Click(L"TT_Heron");
    EXPECT_THAT(Game->Drawn(), Not(Contains(HasSubstr(L"Off duty")))) << "His scoop is all that she waits for";
    Restart(); // while it is in the air
    Game->Run(5);
    EXPECT_TRUE(Shows(L"F_B1Sovok"));
    EXPECT_FALSE(Shows(L"S_ScoopStick"));
    EXPECT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B1Sovok"); }));
}

TEST_F(FirstFinds, ADoubleClickThatSkipsTheTalkDoesNotAskForAdvice)
{
    ASSERT_TRUE(BeginIn(Hall));
    Game->Run(4);
    const auto click = [this] {
        Game->Click(g_pGamePanel, L"BStrategy"); // where the button was that skips
        Game->Run(0.2f);
        return g_pGuideWnd->GetVisible();
    };
    EXPECT_FALSE(click() || click());
    Game->Run(0.5f);
    EXPECT_TRUE(click());
}

TEST_F(FirstFinds, TheBoatIsBailedScoopByScoopAlsoWithAStopBetween)
{
    ASSERT_TRUE(Arrive(Landing));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B1Sovok"); }));
    EXPECT_EQ(ValueOf(L"push", L"B1Key"), 0) << "The door would glint, and nothing fits it yet";
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"push", L"B1Sovok") == ZoneDone; }));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B1Sovok"));
    Restart();
    EXPECT_FALSE(Shows(L"S_Boat")) << "It is no longer full";
    EXPECT_TRUE(Shows(L"S_BoatHalf"));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"mouse", L"B1Bail2") == ZoneDone; }));
    EXPECT_NE(ValueOf(L"find", L"B1Key"), ZoneActive) << "It is still under water";
    Restart(); // before the second scoop has come up
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B1Key"); }));
    EXPECT_EQ(ValueOf(L"push", L"B1Key"), ZoneActive);
    EXPECT_TRUE(Shows(L"S_BoatDry"));
    Game->Run(2);
    EXPECT_TRUE(Shows(L"S_PuddleFrog")) << "He was promised the puddle";
}

TEST_F(FirstFinds, TheBadgeKeepsMrsLantrysPlaceUntilTheLedgerIsRead)
{
    ASSERT_TRUE(Arrive(Hall));
    ASSERT_EQ(ValueOf(L"find", L"lantry_1"), ZoneDone);
    Click(L"TT_Bookmark");
    EXPECT_TRUE(Shows(L"S_PlaceMark"));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B2Badge"));

    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B2Badge"); }));
    EXPECT_EQ(ValueOf(L"mouse", L"B2Trail"), ZoneDone) << "The moon's line has not been found";
    ASSERT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"ledger") == ZoneDone; }, 12));
    Game->Run(1);
    EXPECT_FALSE(Shows(L"S_PlaceMark"));
    EXPECT_TRUE(Shows(L"S_Biscuit"));
}

TEST_F(FirstFinds, MrsLantryReadsOnWhileIbbySpeaksOfOneThingAfterTheOther)
{
    ASSERT_TRUE(Arrive(Hall));
    EndZone(L"push", L"B3Specs");
    EndZone(L"push", L"B3Oil");
    GetView()->RunAction(L"del_push_B3Oil");
    for (int look = 0; look < 3; look++)
    {
        Click(L"TT_Bookmark");
        EXPECT_THAT(Game->Drawn(), Contains(HasSubstr(L"Mrs. Lantry's place")));
        Game->Run(2);
    }
    EXPECT_EQ(ValueOf(L"mouse", L"B2Trail"), ZoneActive);
}

TEST_F(FirstFinds, OnlyTheMoonsLineGivesTheBadgeFree)
{
    ASSERT_TRUE(Arrive(Hall));
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"region", L"B2R3") == ZoneActive; }));
    Click(L"TR_B2R3");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(Page); }, 5));
    Game->Run(1);
    for (const wchar_t* mesh : {L"TT_PageParty", L"TT_PageHome", L"TT_PageSigned", L"TT_PageGoat", L"TT_PageBadge"})
    {
        Click(mesh);
        EXPECT_EQ(ValueOf(L"mouse", L"B2Trail"), ZoneActive) << kvt::ToUtf8(mesh);
    }
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B2Badge"));
    Click(L"TM_B2Trail");
    EXPECT_EQ(ValueOf(L"mouse", L"B2Trail"), ZoneDone);
    const auto hasReadOn = [] { return g_pHelpMessageWindow->Says(L"t_lantry_read_on"); };
    EXPECT_TRUE(Game->WaitFor(hasReadOn, 12)) << "Whose place it keeps must let it go";
    Click(L"TF_B2Badge");
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B2Badge"));
}

TEST_F(FirstFinds, AGameSavedWhenTheBadgeCameFirstReadsThePageAfterIt)
{
    ASSERT_TRUE(Arrive(Hall));
    EndZone(L"push", L"B3Oil");
    EndZone(L"push", L"B3Specs");
    OpenZone(L"find", L"B2Badge");
    OpenZone(L"region", L"B2R3");
    Click(L"TR_B2R3");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(Page); }, 5));
    Game->Run(1);
    Click(L"TF_B2Badge");
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B2Badge"));
    Game->Run(3);
    ASSERT_TRUE(IsIn(Page)) << "There is still something to read";
    Click(L"TM_B2Trail");
    EXPECT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"ledger") == ZoneDone; }, 12));
}

TEST_F(FirstFinds, WhoStopsBeforeThePageHasShutHasReadIt)
{
    ASSERT_TRUE(Arrive(Hall));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B2Badge"); }));
    Restart(); // in the hall
    EXPECT_EQ(ValueOf(L"find", L"ledger"), ZoneDone);
    EXPECT_EQ(ValueOf(L"region", L"B2R3"), ZoneDone);
}

TEST_F(FirstFinds, TheMothShowsTheLampOilOnceSheWantsItAndTheLampIsOut)
{
    ASSERT_TRUE(Arrive(Room));
    Click(L"TF_B3Oil");
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B3Oil")) << "All three bottles look alike";
    Click(L"TT_LampCord");
    EXPECT_TRUE(Shows(L"S_OilMoth") && !Shows(L"S_LampMoth"));
    Game->Run(4);
    EXPECT_TRUE(Shows(L"S_LampMoth") && !Shows(L"S_OilMoth")) << "She has not seen a dry lantern yet";

    EndZone(L"hog", L"B3Hog"); // the lantern comes from there
    Click(L"TT_CodOil");
    EXPECT_TRUE(Shows(L"S_TornMoth") && !Shows(L"S_LampMoth")) << "The bottles draw it, and the lamp draws it back";
    Click(L"TT_LampCord");
    Restart(); // while it is on its way
    EXPECT_TRUE(Shows(L"S_OilMoth") && !Shows(L"S_LampMoth") && !Shows(L"S_TornMoth"));
    Click(L"TF_B3Oil");
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B3Oil"));
    const auto isHome = [] { return Shows(L"S_LampMoth") && !Shows(L"S_OilMoth"); };
    EXPECT_TRUE(Game->WaitFor(isHome, 3)) << "The lamp is all it has left";
    Restart();
    EXPECT_TRUE(isHome());
}

TEST_F(FirstFinds, TheMothWaitsUntilTheLanternHangsDry)
{
    ASSERT_TRUE(Arrive(Hall));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"H3Lantern"); }));
    EXPECT_NE(ValueOf(L"hint", L"B3Moth"), ZoneActive);
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"push", L"H3Lantern") == ZoneDone; }));
    EXPECT_EQ(ValueOf(L"hint", L"B3Moth"), ZoneActive);
    EXPECT_TRUE(PlayUntil([] { return ValueOf(L"push", L"B3Oil") == ZoneDone; }));
}

TEST_F(FirstFinds, WhatMightFitSaysWhyItDoesNot)
{
    ASSERT_TRUE(Arrive(Room));
    const struct
    {
        const wchar_t *Item, *Mesh, *Words;
    } tries[] = {
        {L"H3Lantern", L"TT_LampOil", L"tell them apart"}, {L"H3Lantern", L"TT_SaladOil", L"tell them apart"},
        {L"H3Lantern", L"TT_CodOil", L"tell them apart"},  {L"H3Lantern", L"TT_Ivy", L"no light on this"},
        {L"B2Handle", L"TT_Gramophone", L"small handle"},  {L"B2Handle", L"TT_WallClock", L"next Tuesday"},
    };
    GiveItem(L"H3Lantern");
    GiveItem(L"B2Handle");
    EndZone(L"hog", L"B3Hog"); // the lantern comes from there
    for (const auto& [item, mesh, words] : tries)
    {
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).TakeFromPanel(item));
        Click(mesh);
        EXPECT_THAT(Game->Drawn(), Contains(HasSubstr(words))) << kvt::ToUtf8(mesh);
        g_pGamePanel->ReturnCarriedItem();
    }
}

TEST_F(FirstFinds, EveryClickOnASleepingDoorHasAnAnswer)
{
    ASSERT_TRUE(Arrive(Street));
    for (int click = 1; click <= 4; click++)
    {
        std::vector<std::wstring> sounds;
        CGlobalGameSoundSystemGetInstance()->Record(&sounds);
        Click(L"TT_Doors");
        CGlobalGameSoundSystemGetInstance()->Record(nullptr);
        EXPECT_THAT(sounds, Contains(L"I_Remark")) << click;
    }
}
