#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

// What Ibby answers to somebody who has understood, but comes too early or aims a little beside the place.

namespace {

using RightIdeas = CPlaceTest;

TEST_F(RightIdeas, WhatFitsIsTakenBesideItsPlaceToo)
{
    const struct
    {
        const wchar_t *Place, *Item, *Puzzle;
        kvtmath::Vec3 Beside;
    } cases[] = {{L"Back_4.xml", L"B1Penny", L"B4MG", {120, 0, -30}},     // the gate, not its machine
                 {L"Back_5.xml", L"B2Handle", L"B5MG", {-102, 0, -20}},   // the crane's mast
                 {L"Back_5.xml", L"B2Wheel", L"B5MG3", {60, 0, -18}},     // the shutter's other wheel
                 {L"Back_5.xml", L"B5Sachok", L"B5MG2", {410, 0, 244}},   // the moths, not their torch
                 {L"Back_23.xml", L"B23Key", L"B23Glass", {450, 0, 40}}}; // the greenhouse, not its door
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    EndZone(L"find", L"plate_1");
    for (const auto& [place, item, puzzle, beside] : cases)
    {
        ASSERT_TRUE(JumpTo(*Game, place, true));
        OpenZone(L"push", item);
        GiveItem(item);
        CStoryPlayer player(*Game, EPace::Patient);
        ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(item)) << kvt::ToUtf8(item);
        Hand().Click(beside);
        Hand().Wait(0.5f);
        EXPECT_FALSE(TempPlayer.HasPredmet(item)) << kvt::ToUtf8(item);
        EXPECT_TRUE(g_pGamePanel->IsCarryingNothing());
        EXPECT_EQ(ValueOf(L"push", item), ZoneDone);
        EXPECT_EQ(ValueOf(L"hog", puzzle), ZoneActive);
    }
}

// With the pegs in her bag she once complained that she had none.
TEST_F(RightIdeas, TheBridgeAsksOnlyForWhatSheHasNotGot)
{
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    EndZone(L"find", L"B6Jar");
    const auto says = [this](const wchar_t* words) {
        Hand().Wait(8);
        Hand().Click(L"TT_Gorge");
        Hand().Wait(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words)));
    };
    OpenZone(L"push", L"B6Rope");
    says(L"something to hold on to");
    GiveItem(L"B6Rope");
    says(L"rather go over");
    EndZone(L"push", L"B6Rope");
    OpenZone(L"push", L"B6Pegs");
    says(L"The boards have nothing");
    GiveItem(L"B6Pegs");
    says(L"pegs for the boards");
}

TEST_F(RightIdeas, TheNetAsksForTheJarThatSheHas)
{
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    OpenZone(L"push", L"B6Jar");
    GiveItem(L"B5Sachok");
    const auto says = [this](const wchar_t* words) {
        CStoryPlayer player(*Game, EPace::Patient);
        ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B5Sachok"));
        Hand().Click(L"TFP_B6Jar");
        Hand().Wait(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words)));
        Hand().RightClick();
    };
    says(L"nowhere to put it");
    GiveItem(L"B6Jar");
    says(L"jar should stand here first");
}

TEST_F(RightIdeas, EveryDoorSendsTheKnockerOn)
{
    const struct
    {
        const wchar_t *Place, *Door;
    } cases[] = {{L"Back_4.xml", L"TT_Doors"}, {L"Back_4.xml", L"TT_BlueDoor"}, {L"Back_5.xml", L"TT_RedDoor"}};
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    EndZone(L"find", L"plate_1");
    GiveItem(L"B5Knocker");
    for (const auto& [place, door] : cases)
    {
        ASSERT_TRUE(JumpTo(*Game, place, true));
        CStoryPlayer player(*Game, EPace::Patient);
        ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B5Knocker")) << kvt::ToUtf8(door);
        Hand().Click(door);
        Hand().Wait(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"Customs Lane"))) << kvt::ToUtf8(door);
        Hand().RightClick();
    }
}

TEST_F(RightIdeas, WhatWasSaidOfAPlaceGoesWhenItGetsItsItem)
{
    ASSERT_TRUE(BeginIn(L"Back_5.xml"));
    OpenZone(L"push", L"B3Torch");
    GiveItem(L"B3Torch");
    CStoryPlayer player(*Game, EPace::Patient);
    ASSERT_TRUE(player.WaitForHerTurn());
    Hand().Wait(8);
    Hand().Click(L"TFP_B3Torch");
    Hand().Wait(1);
    const auto anEmptyBracket = testing::Contains(testing::HasSubstr(L"black with soot"));
    EXPECT_THAT(Game->Drawn(), anEmptyBracket);
    ASSERT_TRUE(player.TakeFromPanel(L"B3Torch") && player.ClickMesh(L"TFP_B3Torch"));
    Hand().Wait(1);
    EXPECT_THAT(Game->Drawn(), testing::Not(anEmptyBracket));
}

// It is no toy, and nobody looks for it on the lid.
TEST_F(RightIdeas, OnceOnlyTheWhaleIsMissingInTheArkIbbyLooksAtTheLid)
{
    const auto lid = testing::Contains(testing::HasSubstr(L"drawing on the lid"));
    ASSERT_TRUE(BeginIn(L"Back_6.xml"));
    GetView()->RunAction(L"a_ch2_moths");
    ASSERT_TRUE(JumpTo(*Game, L"Back_3_reg_5.xml"));
    CHand hand = Hand();
    hand.Wait(1);
    hand.ClickEach(L"THK_H3Ark_%.2d", {1, 2, 3, 4, 5, 6, 7, 8, 10, 11}, 0.7f);
    EXPECT_THAT(Game->Drawn(), testing::Not(lid));
    hand.Click(L"THK_H3Ark_12");
    hand.Wait(0.7f);
    EXPECT_THAT(Game->Drawn(), lid);
    hand.Click(L"THK_H3Ark_09");
    hand.Wait(0.7f);
    EXPECT_THAT(Game->Drawn(), testing::Not(lid));
}

}
