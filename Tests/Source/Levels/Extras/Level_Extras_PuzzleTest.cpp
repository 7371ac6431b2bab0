#include "Levels/Extras/Level_Extras_Puzzle.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Benches/Solution.h"
#include "GameState.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Players/Collectibles.h"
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
    std::vector<std::wstring> Tinted() { return Board.Drawn(kvtcore::EDraw::Color); }
};

TEST_F(Level_Extras_Puzzle, APieceThatIsHomeIsTintedAndStays)
{
    Click({1, 2, 1, 4}); // only 1 comes home, by way of another place
    EXPECT_THAT(Tinted(), ElementsAre(L"Puzzle_1_01"));
    Click({1});
    EXPECT_FALSE(Board.Shows(Frame));
    Click({3, 1, 6});
    EXPECT_THAT(Tinted(), UnorderedElementsAre(L"Puzzle_1_01", L"Puzzle_1_03", L"Puzzle_1_06"));
    EXPECT_EQ(Board.Played(L"Extras_P_Pazl_popal"), 3);
}

TEST_F(Level_Extras_Puzzle, WhileTwoChangePlacesOnlyTheOthersCanBeTaken)
{
    const kvtmath::Vec3 landing = Board.PlaceOf(L"Puzzle_1_02_T");
    Board.Hand().ClickEach(L"Puzzle_1_%.2d_T", {1, 2}, 0);
    Board.Click(landing);
    Click({3, 6});
    EXPECT_THAT(Tinted(), UnorderedElementsAre(L"Puzzle_1_03", L"Puzzle_1_06"));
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
    EXPECT_THAT(Tinted(), IsEmpty());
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
    DamagedBench<CLevel_Extras_Puzzle> board(File, R"(<Object NameModel="S_Window"/>
        <Object NameModel="S_Poziciya"/><Object NameModel="Puzzle_1_01" Visible="0"/>)");
    board.Start();
    for (int i = 0; i < 2; i++)
    {
        board.Run(L"a_skip");
        board.Step(0.5f);
    }
    EXPECT_EQ(board.Ran(Won), 1);
    EXPECT_TRUE(board.Shows(L"Puzzle_1_01"));
    EXPECT_THAT(TempPlayer.BonusPuzzlesDone, IsEmpty());
}

// ---- In the whole program

using ThePosters = CPlaceTest;

TEST_F(ThePosters, AllSevenAreChosenInTheAlbumAndEarnTheMerit)
{
    Game->Log().Clear(); // of the missing sound device
    ASSERT_TRUE(BeginEpisode(*Game, L"2", {.Replayed = L"Jigsaw"}));
    for (size_t counter = 0; counter < Collectibles::Totals.size(); counter++)
    {
        TempPlayer.Collectibles[counter].Count = Collectibles::Totals[counter];
    }
    TempPlayer.Progress[ProgressSlot::MainStory].BonusParts.resize(Collectibles::Totals[Collectibles::Pages], L"page");
    const auto isReady = [] { return IsIn(File) && GetView()->CanPick(); };
    const auto click = [&](const std::wstring& button) {
        Game->ClickWhenOpen(g_pExtrasMenuExt, (L"ExtrMExt_Bt" + button).c_str());
    };
    ASSERT_TRUE(Game->WaitFor(isReady));
    Hand().Click(L"TPO_PosterBack");
    ASSERT_TRUE(Game->WaitForState(GameState::MainMenu));

    click(L"Puzzles");
    for (size_t poster = 1; poster <= 7; poster++)
    {
        EXPECT_EQ(std::ranges::count(TempPlayer.Achievements, 21), 0);
        click(L"SetSaveEtc");
        ASSERT_TRUE(Game->WaitForState(GameState::InGame));
        Game->Run(2);
        ASSERT_TRUE(Game->WaitFor(isReady));
        CHand hand = Hand();
        Solution::Find(File)(hand);
        ASSERT_EQ(TempPlayer.BonusPuzzlesDone.size(), poster);
        ASSERT_TRUE(Game->WaitForState(GameState::MainMenu));
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"All forty"))) << poster;
        click(L"NextImg");
    }
    EXPECT_EQ(std::ranges::count(TempPlayer.Achievements, 21), 1);
    EXPECT_EQ(Game->Log().CountProblems(), 0);
}

}
