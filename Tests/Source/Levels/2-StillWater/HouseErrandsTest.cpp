// The errands of Mrs. Lantry's letter that lie in the house, in the whole program: ark, music box and star ceiling.

#include "Benches/PlaceTest.h"
#include "Interface/Windows/Map.h"
#include "Levels/SceneKit/Scene.h"

namespace {

struct HouseErrands : CPacedPlaceTest
{
    // In the Returns Room with the letter read, and with no other work than these.
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(L"Back_6.xml"));
        GetView()->RunAction(L"a_ch2_moths");
        EndZone(L"find", L"lantry_1");
        ASSERT_TRUE(JumpTo(*Game, L"Back_3.xml"));
        for (const auto& [kind, zone] : {std::pair(L"hint", L"B3Moth"),
                                         {L"hog", L"B3Hog"},
                                         {L"region", L"B3R3"},
                                         {L"region", L"H3R7"},
                                         {L"portal", L"B3H3"}})
        {
            EndZone(kind, zone);
        }
        TempPlayer.AddMapLocationState(L"Back_2", SMapLocation::Active);
        OpenZone(L"portal", L"B2B3");
    }
    bool PlayUntilDone(const wchar_t* kind, const wchar_t* zone)
    {
        return PlayUntil([=] { return IsDone(kind, zone); }, GetParam());
    }
    void PlayToTheEnd()
    {
        ASSERT_TRUE(PlayUntil([] { return IsDone(L"lantry_dance") && TempPlayer.HasPredmet(L"B3Dust"); }, GetParam()));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B2Wheel"), 1);
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B3Dust"), 1);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B3Dancer"));
        EXPECT_FALSE(IsDone(L"region", L"B3R5")) << "Its fidget must stay in reach";
    }
};

TEST_P(HouseErrands, HintsLeadToWheelAndDust)
{
    PlayToTheEnd();
    EXPECT_TRUE(TempPlayer.IsRolikWatched(L"R02"));
    EXPECT_EQ(std::ranges::count(TempPlayer.GetCurrentProgress().DiaryNotes, L"p018"), 1) << "Its clues";
}

TEST_P(HouseErrands, AProgramThatEndsDuringAWinLosesNothing)
{
    ASSERT_TRUE(PlayUntilDone(L"hog", L"B3MG"));
    Restart();
    const auto isArkFull = [] { return CurrentLogic().GetComplexObjectValue(L"hog", L"H3Ark") == ZoneDone; };
    ASSERT_TRUE(PlayUntil(isArkFull, GetParam()));
    Restart();
    ASSERT_TRUE(PlayUntilDone(L"hog", L"B2MG"));
    Restart();
    PlayToTheEnd();
}

INSTANTIATE_TEST_SUITE_P(Paces, HouseErrands, testing::Values(EPace::Patient, EPace::Hurried));

}
