#include "Regions/1-Ledger/Region_2_1.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

#include <cmath>
#include <map>

namespace {

constexpr const wchar_t *File = L"Back_2_reg_1.xml", *Win = L"B2_R1_MG_complete", *Landing = L"B2_Bukva_ostanovilas";
constexpr const char* Untouched = "....../LEPSAE";
enum Letter
{
    P = 1,
    E,
    OtherE,
    L,
    S,
    A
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
        for (int letter = P; letter <= A; letter++)
        {
            const kvtmath::Vec3 at = Lock.Hand().PivotOf(kvt::Format(L"S_B2Bukva_%i", letter));
            for (int cell = 0; cell < 12; cell++)
            {
                const float x = float(cell % 6) * 83 - 202, z = cell < 6 ? 128 : -38;
                if (std::hypot(at.x - (x - z * 0.009f), at.z - (z + x * 0.009f)) < 0.1f)
                {
                    board[cell + cell / 6] = "PEELSA"[letter - P];
                }
            }
        }
        return board;
    }

    // What she can read on it, from left to right.
    std::string Paper()
    {
        std::map<float, char> print;
        for (int letter = P; letter <= A; letter++)
        {
            const std::wstring name = kvt::Format(L"S_B2Print_%i", letter);
            const bool seen = Lock.Back().GetStaticObject(name)->GetAlpha() > 0.9f;
            print[Lock.Hand().PivotOf(name).x] = seen ? "PEELSA"[letter - P] : '.';
        }
        std::string paper;
        for (const auto& [x, letter] : print)
        {
            paper += letter;
        }
        return paper;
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
    Send({A});
    EXPECT_EQ(Board(), "PEELSA/......");
    EXPECT_EQ(Lock.Ran(Win), 1);
    EXPECT_EQ(Lock.Played(Landing), 6);
    EXPECT_EQ(Lock.CountProblems(), 0);
}

TEST_F(Region_2_1, EitherEMayComeFirstAndTheWinWaitsForTheLastTile)
{
    Begin();
    Send({P, OtherE, E, L, S, A}, 0);
    EXPECT_EQ(Lock.Ran(Win), 0);
    Lock.Step(0.5f);
    EXPECT_EQ(Lock.Ran(Win), 1);
}

// She lays the row from left to right; it is printed from right to left.
TEST_F(Region_2_1, AFullRowPrintsItselfTheOtherWayRound)
{
    Begin();
    Send({A, S, L, E, OtherE, P});
    EXPECT_EQ(Paper(), "PEELSA");
    Send({A}); // out again: the paper goes
    EXPECT_EQ(Paper(), "......");
    Send({A});
    EXPECT_EQ(Paper(), "APEELS");
    EXPECT_EQ(Lock.Played(L"B2_Prints"), 2);
    EXPECT_EQ(Lock.Ran(Win), 0);
}

TEST_F(Region_2_1, EveryWordButOneHasItsOwnAnswerAndIsMendedLetterByLetter)
{
    const struct
    {
        std::initializer_list<int> Laid;
        const wchar_t* Answer;
    } cases[] = {
        {{E, S, A, OtherE, L, P}, L"B2_R1_MG_please"},
        {{OtherE, S, P, A, L, E}, L"B2_R1_MG_elapse"},
        {{P, L, E, A, S, OtherE}, L"B2_R1_MG_backwards"},
        {{A, S, L, E, OtherE, P}, L"B2_R1_MG_backwards"},
        {{P, A, E, L, S, OtherE}, L"B2_R1_MG_wrong_word"},
    };
    Begin();
    std::map<std::wstring, int> answers;
    for (const auto& [laid, answer] : cases)
    {
        Send(laid);
        answers[answer]++;
        for (const auto& [list, times] : answers)
        {
            EXPECT_EQ(Lock.Ran(list.c_str()), times) << Board();
        }
        Send(laid);
        EXPECT_EQ(Board(), Untouched);
    }
    EXPECT_EQ(Lock.Ran(Win), 0);
    Lock.Solve();
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST_F(Region_2_1, ATileThatGlidesIsDeafButTheOthersAreNot)
{
    Begin();
    Send({A, L}, 0);
    Send({A}, 0);
    Lock.Step(0.3f);
    Send({E, L}, 0); // out again: the others close the gap, also the one that is on its way
    Lock.Step(1);
    EXPECT_EQ(Board(), "AE..../L.PS.E");
    EXPECT_EQ(Lock.Played(L"B2_Nazhimaem_knopku"), 4);
}

TEST_F(Region_2_1, AResetFetchesMovingTilesTooAndSoundsOnlyForAWord)
{
    Begin();
    Lock.Run(L"a_reload_minigame");
    EXPECT_EQ(Lock.Played(L"B2_Reset"), 0);
    Send({A});
    Send({L}, 0);
    Lock.Run(L"a_reload_minigame");
    EXPECT_EQ(Board(), Untouched);
    EXPECT_EQ(Lock.Played(L"B2_Reset"), 1);
    Lock.Solve();
    EXPECT_EQ(Lock.Ran(Win), 1);
}

TEST_F(Region_2_1, ASkipOfAFullWordShowsTheSolutionAndLeavesTheWinToTheScript)
{
    Begin();
    Send({L, A, S, E, P, OtherE}, 0);
    Lock.Run(L"B2_R1_MG_skip");
    Lock.Run(L"B2_R1_MG_acn_play");
    Send({A});
    EXPECT_EQ(Board(), "PEELSA/......");
    EXPECT_EQ(Paper(), "ASLEEP");
    EXPECT_EQ(Lock.Ran(Win), 0);
}

TEST_F(Region_2_1, LeftHalfWayItHearsNoSkipAndBeginsAnew)
{
    Begin();
    Send({S, A}, 0);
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
    DamagedBench<CRegion_2_1> lock(File, R"(<Object NameModel="S_B2Bukva_%d" Numbers="1 5"/><Object NameModel="S_B2Print_%d" Numbers="1 6"/>
           <Object NameModel="S_B2Paper"/>)");
    lock.Start();
    lock.Run(L"B2_R1_MG_acn_play");
    lock.Click(L"S_B2Bukva_1");
    lock.Run(L"B2_R1_MG_skip");
    lock.Step(0.5f);
    EXPECT_EQ(lock.CountProblems(), 1);
}
