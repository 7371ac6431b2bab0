// The Nursery and its candles in the whole program: the party, and the end of the bonus chapter.

#include "Benches/PlaceTest.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Room = L"Back_102.xml";

struct Nursery : CPacedPlaceTest
{
    void SetUp() override
    {
        Episode = L"1";
        ASSERT_TRUE(BeginIn(Room));
    }

    bool PlayUntilEnded(const wchar_t* kind, const wchar_t* zone)
    {
        return PlayUntil([=] { return ValueOf(kind, zone) == ZoneDone; }, GetParam());
    }
};

TEST_P(Nursery, ATalkThatIsCutShortBeginsAgainAndGivesItsErrandsOnce)
{
    Game->Run(6);
    Restart();
    EXPECT_EQ(ValueOf(L"portal", L"B2B4"), 0);
    ASSERT_TRUE(PlayUntilEnded(L"find", L"B102Bottle"));
    EXPECT_EQ(ValueOf(L"portal", L"B2B4"), 1);

    Restart();
    Game->Run(40);
    EXPECT_EQ(ValueOf(L"find", L"B102Bottle"), ZoneDone);
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B102Bottle"));
}

TEST_P(Nursery, TheHourWaitsForEveryGiftAndEndsTheChapter)
{
    ASSERT_TRUE(PlayUntilEnded(L"find", L"B102Bottle"));
    for (const wchar_t* gift : {L"B28Tune", L"B5Moons"})
    {
        EXPECT_EQ(ValueOf(L"push", gift), 0) << "Its place would glint, and want nothing that she has";
        OpenZone(L"push", gift);
    }
    for (const wchar_t* item : {L"B101Cake", L"B36Candles", L"B28Tune", L"B100Hour"})
    {
        GiveItem(item);
    }
    ASSERT_TRUE(PlayUntilEnded(L"find", L"B102Wish"));
    ASSERT_TRUE(PlayUntilEnded(L"push", L"B28Tune"));
    Restart();
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Flames"));
    EXPECT_EQ(ValueOf(L"push", L"B100Hour"), 0);

    GiveItem(L"B5Moons");
    EXPECT_EQ(CStoryPlayer(*Game, GetParam()).PlayUntil([] { return false; }), CStoryPlayer::EEnd::StoryOver);
}

TEST_P(Nursery, TheMapShowsWorkThereOnceSheHasAGift)
{
    ASSERT_TRUE(PlayUntilEnded(L"find", L"B102Bottle"));
    const auto hasWork = [] { return CBaseEpisod::FindLevel(Room)->HasHintTargets(true); };
    EXPECT_FALSE(hasWork());
    ASSERT_TRUE(JumpTo(*Game, L"Back_100.xml"));
    EXPECT_FALSE(hasWork());
    GiveItem(L"B101Cake");
    EXPECT_TRUE(hasWork());
}

INSTANTIATE_TEST_SUITE_P(, Nursery, testing::Values(EPace::Patient, EPace::Hurried));

}
