// The script of the hall and of its three puzzles, in the whole program. What the kitchen, the garden and the attic
// would bring is handed to her.

#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Hall = L"Back_14.xml";

struct TheCustomsHouse : testing::TestWithParam<EPace>
{
    CTestFolder Home{"Customs"};
    std::optional<CGameBench> Game;

    void SetUp() override
    {
        Restart();
        ASSERT_TRUE(JumpTo(*Game, Hall));
    }
    void Restart()
    {
        Game.reset();
        ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), L"0"));
    }
    static int Zone(const wchar_t* kind, const wchar_t* name) { return CurrentLogic().GetLogicValue(kind, name); }
    bool PlayUntil(const std::function<bool()>& done)
    {
        const auto isOver = [&] { return done() && GetView() && GetView()->GetName() == Hall; };
        return CStoryPlayer(*Game, GetParam()).PlayUntil(isOver) == CStoryPlayer::EEnd::Arrived;
    }
    bool PlayUntilOpen(const wchar_t* kind, const wchar_t* name)
    {
        return PlayUntil([=] { return Zone(kind, name) == 1; });
    }
};

}

TEST_P(TheCustomsHouse, TheHintsLeadThroughItsThreePuzzles)
{
    ASSERT_TRUE(PlayUntilOpen(L"hog", L"B14Kitchen"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_KitchenDoor"));
    EndZone(L"hog", L"B14Kitchen");

    OpenZone(L"hog", L"B14Tally");
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B18Slip"); }));
    OpenZone(L"region", L"B14Chart");
    OpenZone(L"hint", L"B14Chart");
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B10Chart"); }));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ChestOpen"));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B18Slip"), 1);
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B10Chart"), 1);
}

TEST_P(TheCustomsHouse, CordialSlippersAndGameBringOnePassThoughTheProgramEndsInBetween)
{
    ASSERT_TRUE(PlayUntilOpen(L"push", L"B26Cordial"));
    EndZone(L"region", L"B14Bells");
    EndZone(L"hint", L"B14Bells");
    GiveItem(L"B26Cordial");
    CStoryPlayer player(*Game, GetParam());
    ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B26Cordial") && player.ClickMesh(L"TFP_B26Cordial"));
    Game->Run(2);
    ASSERT_EQ(Zone(L"find", L"porters_2"), 1);
    Restart(); // in the middle of their talk
    ASSERT_TRUE(PlayUntilOpen(L"push", L"B21Slippers"));
    GiveItem(L"B21Slippers");
    ASSERT_TRUE(PlayUntilOpen(L"hog", L"B14Game"));

    EndZone(L"hog", L"B14Game");
    EndZone(L"find", L"B14Won");
    Restart();
    Restart();
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B14Pass"), 1);
    ASSERT_TRUE(PlayUntilOpen(L"portal", L"B14B11"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Warm"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, TheCustomsHouse, testing::Values(EPace::Patient, EPace::Hurried));
