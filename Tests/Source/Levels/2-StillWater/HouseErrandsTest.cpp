// The errands of Mrs. Lantry's letter that lie in the house, in the whole program: ark, music box and star ceiling.

#include "Benches/SceneInside.h"
#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/SceneKit/Scene.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

struct HouseErrands : testing::TestWithParam<EPace>
{
    CTestFolder Home;
    std::optional<CGameBench> Game;

    // In the Returns Room with the letter read, and with no other work than these.
    void SetUp() override
    {
        Restart();
        ASSERT_TRUE(JumpTo(*Game, L"Back_6.xml"));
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
        Inside(*GetView())
            .ExecuteAction({.Operation = Op::Add, .Type = ActionType::MapLocation, .par1 = L"Back_2", .par_i1 = 2},
                           RunType::Run, false);
        OpenZone(L"portal", L"B2B3");
    }
    void Restart()
    {
        Game.reset();
        ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), L"0"));
    }
    void PlayUntil(const std::function<bool()>& done)
    {
        ASSERT_EQ(CStoryPlayer(*Game, GetParam()).PlayUntil(done), CStoryPlayer::EEnd::Arrived);
    }
    static bool HasEnded(const wchar_t* kind, const wchar_t* zone) { return IsDone(kind, zone); }
    void PlayToTheEnd()
    {
        PlayUntil([] { return HasEnded(L"find", L"lantry_dance") && TempPlayer.HasPredmet(L"B3Dust"); });
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B2Wheel"), 1);
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B3Dust"), 1);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B3Dancer"));
        EXPECT_FALSE(HasEnded(L"region", L"B3R5")) << "Its fidget must stay in reach";
    }
};

TEST_P(HouseErrands, HintsLeadToWheelAndDust)
{
    PlayToTheEnd();
    EXPECT_TRUE(TempPlayer.IsRolikWatched(L"R02"));
}

TEST_P(HouseErrands, AProgramThatEndsDuringAWinLosesNothing)
{
    PlayUntil([] { return HasEnded(L"hog", L"B3MG"); });
    Restart();
    PlayUntil([] { return CurrentLogic().GetComplexObjectValue(L"hog", L"H3Ark") == ZoneDone; });
    Restart();
    PlayUntil([] { return HasEnded(L"hog", L"B2MG"); });
    Restart();
    PlayToTheEnd();
}

INSTANTIATE_TEST_SUITE_P(Paces, HouseErrands, testing::Values(EPace::Patient, EPace::Hurried));

}
