#include "Regions/1-Ledger/Region_2_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

constexpr const wchar_t *File = L"Back_2_reg_1.xml", *Win = L"B2_R1_MG_complete", *Landing = L"B2_Bukva_ostanovilas";
constexpr const char* Untouched = "....../POLEDO";
enum Letter
{
    L = 1,
    O,
    OtherO,
    P,
    E,
    D
};

struct Region_2_1 : testing::Test
{
    SceneBench<CRegion_2_1> Lock{File};

    void Begin()
    {
        Lock.Start();
        Lock.Run(L"B2_R1_MG_acn_play");
    }
    void Send(std::initializer_list<int> letters, float pause = 0.5f)
    {
        Lock.Hand().ClickEach(L"S_B2Bukva_%i", letters, pause);
    }

    // The word and the tray, as far as tiles rest in their cells.
    std::string Board()
    {
        std::string board = "....../......";
        for (int letter = L; letter <= D; letter++)
        {
            const kvtmath::Vec3 at = Lock.Hand().PivotOf(kvt::Format(L"S_B2Bukva_%i", letter));
            for (int cell = 0; cell < 12; cell++)
            {
                const float x = float(cell % 6) * 83 - 202, z = cell < 6 ? 128 : -38;
                if (std::hypot(at.x - (x - z * 0.009f), at.z - (z + x * 0.009f)) < 0.1f)
                {
                    board[cell + cell / 6] = "LOOPED"[letter - L];
                }
            }
        }
        return board;
    }
};

}

TEST_F(Region_2_1, ItStartsSilentlyAndWaitsForItsScript)
{
    Lock.Start();
    Send({P});
    EXPECT_EQ(Board(), Untouched);
    EXPECT_EQ(Lock.Played(Landing), 0);
}

TEST_F(Region_2_1, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Begin();
    Lock.Solve();
    Lock.Run(L"B2_R1_MG_acn_play");
    Lock.Run(L"a_reload_minigame");
    Send({D});
    EXPECT_EQ(Board(), "LOOPED/......");
    EXPECT_EQ(Lock.Ran(Win), 1);
    EXPECT_EQ(Lock.Played(Landing), 6);
    EXPECT_EQ(Lock.CountProblems(), 0);
}

TEST_F(Region_2_1, EitherOMayComeFirstAndTheWinWaitsForTheLastTile)
{
    Begin();
    Send({L, OtherO, O, P, E, D}, 0);
    EXPECT_EQ(Lock.Ran(Win), 0);
    Lock.Step(0.5f);
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST_F(Region_2_1, TheLockKnowsOneOfThreeWordsAndAWrongOneIsMendedLetterByLetter)
{
    Begin();
    Send({P, O, OtherO, D, L, E});
    EXPECT_EQ(Board(), "POODLE/......");
    EXPECT_EQ(Lock.Ran(L"B2_R1_MG_poodle"), 1);
    Send({D, L, E, L, E, D});
    EXPECT_EQ(Board(), "POOLED/......");
    EXPECT_EQ(Lock.Ran(L"B2_R1_MG_pooled"), 1);
    Send({P, P});
    EXPECT_EQ(Board(), "OOLEDP/......");
    EXPECT_EQ(Lock.Ran(L"B2_R1_MG_wrong_word"), 1);
    Send({P});
    EXPECT_EQ(Board(), "OOLED./P.....");
    EXPECT_EQ(Lock.Ran(Win), 0);

    Send({O, OtherO, L, E, D});
    Lock.Solve();
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST_F(Region_2_1, AClickWhileTilesGlideCounts)
{
    Begin();
    Send({P, L}, 0);
    Send({OtherO}, 0);
    Send({P}, 0); // out again: the others close the gap
    Lock.Step(1);
    EXPECT_EQ(Board(), "LO..../PO.ED.");
    EXPECT_EQ(Lock.Played(L"B2_Nazhimaem_knopku"), 4);
}

TEST_F(Region_2_1, AResetFetchesMovingTilesTooAndSoundsOnlyForAWord)
{
    Begin();
    Lock.Run(L"a_reload_minigame");
    EXPECT_EQ(Lock.Played(L"B2_Reset"), 0);
    Send({D});
    Send({P}, 0);
    Lock.Run(L"a_reload_minigame");
    EXPECT_EQ(Board(), Untouched);
    EXPECT_EQ(Lock.Played(L"B2_Reset"), 1);
    Lock.Solve();
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST_F(Region_2_1, ASkipOfAFullWordShowsTheSolutionAndLeavesTheWinToTheScript)
{
    Begin();
    Send({P, D, E, O, L, OtherO}, 0);
    Lock.Run(L"B2_R1_MG_skip");
    Lock.Run(L"B2_R1_MG_acn_play");
    Send({D});
    EXPECT_EQ(Board(), "LOOPED/......");
    EXPECT_EQ(Lock.Ran(Win), 0);
}

TEST_F(Region_2_1, LeftHalfWayItHearsNoSkipAndBeginsAnew)
{
    Begin();
    Send({E, D}, 0);
    Lock.Leave();
    Lock.Run(L"B2_R1_MG_skip");
    Begin();
    EXPECT_EQ(Board(), Untouched);
    EXPECT_EQ(Lock.Played(L"B2_Skip") + Lock.Played(L"B2_Reset"), 0);
    Lock.Solve();
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST(Region_2_1Damaged, AMissingTileCostsALogLine)
{
    DamagedBench<CRegion_2_1> lock(File, R"(<Object NameModel="S_B2Bukva_%d" Numbers="1 5"/>)");
    lock.Start();
    lock.Run(L"B2_R1_MG_acn_play");
    lock.Click(L"S_B2Bukva_1");
    lock.Run(L"B2_R1_MG_skip");
    lock.Step(0.5f);
    EXPECT_EQ(lock.CountProblems(), 1);
}
