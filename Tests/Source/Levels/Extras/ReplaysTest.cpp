#include "Benches/PlaceTest.h"
#include "Benches/Solution.h"
#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/BaseBack.h"

namespace {

struct Replay : CPlaceTest, testing::WithParamInterface<std::string>
{
    static bool IsBack() { return g_GameState == GameState::MainMenu; }

    // As often as the puzzle has stages.
    void SkipByTheButton()
    {
        for (int stage = 0; stage < 5 && !IsBack(); stage++)
        {
            std::ranges::fill(TempPlayer.HintTimer, float(TempPlayer.SkipTime + 1));
            Game->Step();
            Game->Click(g_pGamePanel, L"BSkip");
            Game->WaitFor(IsBack, 15);
        }
    }
};

// She skips, solves and skips again: a solution fits only a puzzle that is as new.
TEST_P(Replay, BeginsUnsolvedEveryTimeAndLeadsBackToTheExtras)
{
    const std::wstring file = L"Back_" + std::wstring(GetParam().begin(), GetParam().end()) + L".xml";
    Game->Log().Clear(); // of the missing sound device
    for (const bool solves : {false, true, false})
    {
        ASSERT_TRUE(BeginEpisode(*Game, L"2", {.Replayed = GetReplayName(file)}));
        ASSERT_TRUE(Game->WaitFor([&] { return IsIn(file) && GetView()->CanPick(); }));
        ASSERT_FALSE(Game->WaitFor(IsBack, solves ? 1 : 8)) << "It has ended by itself";
        ASSERT_FALSE(GetView()->IsObjectVisible(L"S_Done"));
        if (solves)
        {
            CHand hand = Hand();
            Solution::Find(file)(hand);
        }
        else
        {
            SkipByTheButton();
        }
        ASSERT_TRUE(Game->WaitFor(IsBack));
        Game->Step();
        EXPECT_TRUE(g_pExtrasMenuExt && g_pExtrasMenuExt->GetVisible());
    }
    EXPECT_EQ(Game->Log().CountProblems(), 0);
}

INSTANTIATE_TEST_SUITE_P(, Replay,
                         testing::Values("5_MG", "1_MG", "4_MG", "2_MG", "5_MG3", "3_MG", "5_MG2", "6_MG", "18_MG",
                                         "20_MG", "15_MG", "25_MG", "19_MG", "34_MG", "33_MG", "15_MG2", "29_MG",
                                         "38_MG", "39_MG", "28_MG", "41_MG", "36_MG", "Extras_Puzzle"),
                         [](const auto& replay) { return replay.param; });

}
