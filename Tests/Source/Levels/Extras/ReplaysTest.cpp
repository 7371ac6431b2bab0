#include "Benches/PlaceTest.h"
#include "Benches/Solution.h"
#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/BaseBack.h"

namespace {

struct SReplay
{
    const char* Place;
    const wchar_t* Won = L"S_Done"; // what a won puzzle shows; null: only its pieces
};

struct Replay : CPlaceTest, testing::WithParamInterface<SReplay>
{
    static bool IsBack() { return g_GameState == GameState::MainMenu; }
    static bool ShowsTheWin() { return GetParam().Won && GetView() && GetView()->IsObjectVisible(GetParam().Won); }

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

    void Solve(const std::wstring& file)
    {
        constexpr float longestShow = 30; // seconds: the last spark's way round
        CHand hand = Hand();
        Solution::Find(file)(hand);
        EXPECT_EQ(Game->WaitFor(ShowsTheWin, GetParam().Won ? longestShow : 0), GetParam().Won != nullptr);
    }
};

// A solution fits only a puzzle that is as new: neither a skip nor a win may leave anything behind.
TEST_P(Replay, BeginsUnsolvedEveryTimeAndLeadsBackToTheExtras)
{
    const std::string place = GetParam().Place;
    const std::wstring file = L"Back_" + std::wstring(place.begin(), place.end()) + L".xml";
    Game->Log().Clear(); // of the missing sound device
    for (const bool solves : {false, true, true})
    {
        ASSERT_TRUE(BeginEpisode(*Game, L"2", {.Replayed = GetReplayName(file)}));
        ASSERT_TRUE(Game->WaitFor([&] { return IsIn(file) && GetView()->CanPick(); }));
        ASSERT_FALSE(Game->WaitFor(IsBack, solves ? 1 : 8)) << "It has ended by itself";
        ASSERT_FALSE(ShowsTheWin());
        solves ? Solve(file) : SkipByTheButton();
        ASSERT_TRUE(Game->WaitFor(IsBack));
        Game->Step();
        EXPECT_TRUE(g_pExtrasMenuExt && g_pExtrasMenuExt->GetVisible());
    }
    EXPECT_EQ(Game->Log().CountProblems(), 0);
}

constexpr SReplay Replays[] = {{"5_MG"},
                               {"1_MG", nullptr},
                               {"4_MG"},
                               {"2_MG"},
                               {"5_MG3"},
                               {"3_MG"},
                               {"5_MG2"},
                               {"6_MG"},
                               {"18_MG", nullptr},
                               {"20_MG"},
                               {"15_MG"},
                               {"25_MG"},
                               {"19_MG"},
                               {"34_MG", L"S_Sickle"},
                               {"33_MG", nullptr},
                               {"15_MG2", nullptr},
                               {"29_MG", L"S_Crystal"},
                               {"38_MG"},
                               {"39_MG", L"S_Prize"},
                               {"28_MG"},
                               {"41_MG"},
                               {"36_MG"},
                               {"Extras_Puzzle", nullptr}};

INSTANTIATE_TEST_SUITE_P(, Replay, testing::ValuesIn(Replays), [](const auto& replay) { return replay.param.Place; });

}
