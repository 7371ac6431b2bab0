#include "Levels/Extras/Level_Extras_Puzzle.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

constexpr auto File = L"Back_Extras_Puzzle.xml", Won = L"a_final_effect_b15mg3", Frame = L"Puzzle_sel";

struct Level_Extras_Puzzle : testing::Test
{
    SceneBench<CLevel_Extras_Puzzle> Board{File};

    Level_Extras_Puzzle() { Begin(); }

    void Begin()
    {
        Board.Start();
        Board.Run(L"a_start_minigame_b15mg3");
    }
    void Click(std::initializer_list<int> pieces) { Board.Hand().ClickEach(L"Puzzle_1_%.2d_T", pieces, 0.4f); }
    std::vector<std::wstring> Shaded() { return Board.Drawn(kvtcore::EDraw::Shadow); }
};

TEST_F(Level_Extras_Puzzle, APieceThatIsHomeIsShadedAndStays)
{
    Click({1, 2, 1, 4}); // only 1 comes home, by way of another place
    EXPECT_THAT(Shaded(), ElementsAre(L"Puzzle_1_01"));
    Click({1});
    EXPECT_FALSE(Board.Shows(Frame));
    Click({3, 1, 6});
    EXPECT_THAT(Shaded(), UnorderedElementsAre(L"Puzzle_1_01", L"Puzzle_1_03", L"Puzzle_1_06"));
    EXPECT_EQ(Board.Played(L"Extras_P_Pazl_popal"), 3);
}

TEST_F(Level_Extras_Puzzle, NoSelectionOutlivesWhatEndsIt)
{
    const std::function<void()> ends[] = {[&] { Click({7}); }, [&] { Board.Hand().RightClick(); },
                                          [&] { Board.Run(L"a_reload_minigame"); }, [&] { Board.Leave(), Begin(); },
                                          [&] { Board.Run(L"a_skip"); }};
    for (const auto& end : ends)
    {
        Click({7});
        ASSERT_TRUE(Board.Shows(Frame));
        end();
        EXPECT_FALSE(Board.Shows(Frame)) << &end - ends;
    }
}

TEST_F(Level_Extras_Puzzle, TheSeventhDifferentPosterEarnsTheMerit)
{
    TempPlayer.BonusPuzzlesDone = {L"2", L"3", L"4", L"5", L"6", L"BonusPuzzle_01"};
    Click({1, 4, 2, 7});
    Board.Run(L"a_reload_minigame");
    Board.Solve();
    EXPECT_EQ(Board.Ran(Won), 1);
    EXPECT_THAT(Shaded(), IsEmpty());
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());

    TempPlayer.BonusPuzzlesDone.back() = L"7";
    Board.Leave();
    Begin();
    Board.Solve();
    EXPECT_EQ(TempPlayer.BonusPuzzlesDone.back(), L"BonusPuzzle_01");
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(21));
    EXPECT_EQ(Board.CountProblems(), 0);
}

TEST(Level_Extras_PuzzleDamaged, ASkipEndsItOnceEvenWithoutMostPiecesAndRecordsNothing)
{
    SceneBench<CLevel_Extras_Puzzle> board(File, R"(<Objects><Object NameModel="S_Window"/>
        <Object NameModel="S_Poziciya"/><Object NameModel="Puzzle_1_01" Visible="0"/></Objects>)");
    board.Start();
    for (int i = 0; i < 2; i++)
    {
        board.Run(L"a_skip");
        board.Step(0.5f);
    }
    EXPECT_EQ(board.Ran(Won), 1);
    EXPECT_TRUE(board.Shows(L"Puzzle_1_01"));
    EXPECT_THAT(TempPlayer.BonusPuzzlesDone, IsEmpty());
    board.Engine().Log().Clear();
}

}
