// The Lamp Room in the whole program: the mending of the lamp, and the end of the story.

#include "Benches/PlaceTest.h"
#include "Interface/Panel/DialogInterface.h"
#include "Levels/BaseBack.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto Room = L"Back_42.xml";

struct LampRoom : CPacedPlaceTest
{
    void SetUp() override { ASSERT_TRUE(BeginIn(Room)); }

    static auto Opens(const wchar_t* kind, const wchar_t* zone)
    {
        return [=] { return ValueOf(kind, zone) == 1; };
    }
    bool PlayUntilTheMoonIsNameless()
    {
        EndZone(L"find", L"B29KeeperUp");
        EndZone(L"find", L"B42Lit");
        Restart();
        const bool nameless = PlayUntil(Opens(L"mouse", L"B42Name2"), GetParam());
        Game->Run(1);
        return nameless;
    }
    void ExpectShown(std::initializer_list<const wchar_t*> models, bool shown = true)
    {
        for (const wchar_t* model : models)
        {
            EXPECT_EQ(GetView()->IsObjectVisible(model), shown) << model;
        }
    }
};

TEST_P(LampRoom, TheHintsLeadThroughTheMendingAndTheSparkWaitsForTheKeeper)
{
    // The last rib of the shade lies far below: a hint shows the basket that goes there, and one the way back.
    for (const wchar_t* item : {L"B29Cloth", L"B38Wick", L"H42Key02", L"H42Key01"})
    {
        GiveItem(item);
    }
    const auto mended = [] {
        return ValueOf(L"find", L"B42Burner") == ZoneDone && ValueOf(L"find", L"B42Works") == ZoneDone &&
               ValueOf(L"find", L"B42Shade") == ZoneDone && ValueOf(L"hint", L"B42Soot") == ZoneDone && IsIn(Room);
    };
    ASSERT_TRUE(PlayUntil(mended, GetParam()));
    Game->Run(3);
    ExpectShown({L"S_Wick", L"S_Disc1", L"S_Disc2", L"S_ShadeOneShort", L"S_Shade", L"S_Wheel1", L"S_WorksLit"});
    EXPECT_NE(ValueOf(L"push", L"B29Crystal"), 1);

    EndZone(L"find", L"B29KeeperUp");
    Restart();
    EXPECT_EQ(ValueOf(L"push", L"B29Crystal"), 1);
    ExpectShown({L"S_Wheel1", L"S_WorksLit"}); // the works go on
}

// She may go down by the stairs, and leave the basket where it is. What the gull has saved stays open to be looked at.
TEST_P(LampRoom, TheLastRibCanBeFetchedWithoutTheBasket)
{
    ASSERT_TRUE(PlayUntil(Opens(L"find", L"B42Basket"), GetParam()));
    ASSERT_TRUE(JumpTo(*Game, L"Back_37_reg_4.xml"));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"H42Shell"); }, GetParam()));
    EXPECT_FALSE(Game->WaitFor([] { return IsIn(L"Back_37.xml"); }, 8));

    ASSERT_TRUE(JumpTo(*Game, L"Back_42_Hog_reg_6.xml"));
    CStoryPlayer player(*Game, GetParam());
    ASSERT_TRUE(player.TakeFromPanel(L"H42Shell") && player.ClickMesh(L"TFP_H42Shell"));
    EXPECT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"B42Shade") == ZoneDone; }, 8));
    Game->Run(3);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B42Basket"));
    EXPECT_NE(ValueOf(L"find", L"B42Basket"), 1);
}

// Who takes the basket may go on looking at what lies about there.
TEST_P(LampRoom, TheShadeStaysOpenWhenTheBasketIsHers)
{
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B42Basket"); }, GetParam()));
    EXPECT_FALSE(Game->WaitFor([] { return IsIn(Room); }, 3));
    ExpectShown({L"S_Basket"}, false);
    EXPECT_TRUE(g_pLogic->GetEpisod()->GetLevel()->IsObjectVisible(L"S_ShadeOneShort"));
}

TEST_P(LampRoom, ATalkThatIsCutShortBeginsAgainAndTheWindowEndsTheStory)
{
    for (const auto& [kind, zone] : {std::pair{L"hint", L"B42R6"}, {L"find", L"B29KeeperUp"}, {L"find", L"B42Lit"}})
    {
        EndZone(kind, zone);
    }
    Restart();
    ExpectShown({L"S_KeeperOffersMug"}); // he smiles
    ExpectShown({L"S_KeeperWithMug"}, false);
    Hand().Click(L"TT_Lever"); // the lamp winks, and goes on burning
    Game->Run(0.5f);
    ExpectShown({L"S_Hush"});
    Game->Run(3);
    ExpectShown({L"S_Hush", L"S_WinkFerry"}, false);
    ASSERT_TRUE(PlayUntil(Opens(L"mouse", L"B42Name3"), GetParam()));
    Game->Run(1); // just after a skipped talk no click counts
    Hand().Click(L"TM_B42Name3");
    Game->Run(30);
    ExpectShown({L"S_Hands"});
    Restart();
    ASSERT_TRUE(PlayUntil(Opens(L"mouse", L"B42Window"), GetParam()));
    Game->Run(4);
    ExpectShown({L"S_Glad", L"S_KeeperGlad", L"S_Gold"});
    ExpectShown(
        {L"S_Asleep", L"S_Worried", L"S_Hands", L"S_Heap3", L"S_Hush", L"S_KeeperWithMug", L"S_KeeperOffersMug"},
        false);
    ExpectShown({L"A_PretendedBeam", L"S_PretendedCap", L"S_PretendedCage", L"S_PretendedGlass"}, false);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B42Mug"));
    EXPECT_EQ(CStoryPlayer(*Game, GetParam()).PlayUntil([] { return false; }), CStoryPlayer::EEnd::StoryOver);
}

TEST_P(LampRoom, TownSeaAndBookTakeTheLampOffTheMoonInAnyOrderAndAllElseMakesItGuess)
{
    ASSERT_TRUE(PlayUntilTheMoonIsNameless());
    for (const wchar_t* spot : {L"TT_Candle", L"TT_Moon", L"TM_B42Name3"})
    {
        Hand().Click(spot);
        Game->Run(5);
        ExpectShown({L"S_Worried", L"A_PretendedBeam", L"S_PretendedCap", L"S_PretendedCage", L"S_PretendedGlass"});
    }
    const struct
    {
        const wchar_t *Spot, *Piece, *AtTheFerry;
    } reminders[] = {{L"TM_B42Name2", L"S_PretendedCage", L"what it floats on"},
                     {L"TM_B42Name1", L"S_PretendedCap", L"comes home to"},
                     {L"TM_B42Name4", L"S_PretendedGlass", L"bedtime story"}};
    for (const auto& [spot, piece, lead] : reminders)
    {
        Hand().Click(L"TT_Ferry");
        Game->Run(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(lead)));
        EXPECT_NE(ValueOf(L"mouse", L"B42Name3"), 1) << spot;
        ExpectShown({piece});
        Hand().Click(spot);
        EXPECT_TRUE(Game->WaitFor([] { return !g_pDialogInterface->GetVisible(); }, 15));
        ExpectShown({piece}, false);
    }
    ExpectShown({L"S_Worried", L"A_PretendedBeam"});
    EXPECT_EQ(ValueOf(L"mouse", L"B42Name3"), 1);
    Hand().Click(L"TM_B42Name3");
    Game->Run(1);
    EXPECT_EQ(ValueOf(L"find", L"moon_2"), 1);
}

// What she says and what it answers are both to be read.
TEST_P(LampRoom, AClickInHasteTakesNoReminderAndNoLineAway)
{
    ASSERT_TRUE(PlayUntilTheMoonIsNameless());
    Hand().Click(L"TM_B42Name1");
    for (int click = 0; click < 3; click++)
    {
        Game->Run(0.7f);
        Hand().Click(L"TM_B42Name2");
    }
    Game->Run(3);
    EXPECT_TRUE(g_pDialogInterface->GetVisible());
    EXPECT_EQ(ValueOf(L"mouse", L"B42Name2"), 1);
}

// A click leads to its answer at most, also a double one, and one that comes just as the answer begins by itself.
TEST_P(LampRoom, NoClickSkipsWhatTheMoonAnswers)
{
    ASSERT_TRUE(PlayUntilTheMoonIsNameless());
    for (const auto& [reminder, seconds] : {std::pair{L"TM_B42Name1", 3.3f}, {L"TM_B42Name4", 5.f}})
    {
        Hand().Click(reminder);
        Game->Run(seconds);
        Hand().Click(L"TT_Works");
        Hand().Click(L"TT_Works");
        Game->Run(1.5f);
        EXPECT_TRUE(g_pDialogInterface->GetVisible()) << seconds;
        Hand().Click(L"TT_Works"); // it has been read
        EXPECT_TRUE(Game->WaitFor([] { return !g_pDialogInterface->GetVisible(); }, 1)) << seconds;
    }
}

// In older games it had another shape, which is no longer there, and wore none of this.
TEST_P(LampRoom, AMoonThatWasSavedBetweenItsRemindersLooksLikeIt)
{
    ASSERT_TRUE(PlayUntilTheMoonIsNameless());
    for (const wchar_t* model :
         {L"S_Worried", L"A_PretendedBeam", L"S_PretendedCap", L"S_PretendedCage", L"S_PretendedGlass"})
    {
        GetView()->SetObjectVisible(model, 0);
    }
    EndZone(L"mouse", L"B42Name2");
    Restart();
    ExpectShown({L"S_Worried", L"A_PretendedBeam", L"S_PretendedCap", L"S_PretendedGlass"});
    ExpectShown({L"S_PretendedCage"}, false);
    for (const wchar_t* reminder : {L"B42Name1", L"B42Name4"})
    {
        EndZone(L"mouse", reminder);
    }
    Restart();
    EXPECT_EQ(ValueOf(L"mouse", L"B42Name3"), 1);
}

INSTANTIATE_TEST_SUITE_P(, LampRoom, testing::Values(EPace::Patient, EPace::Hurried));

}
