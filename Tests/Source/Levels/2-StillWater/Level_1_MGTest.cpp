#include "Levels/2-StillWater/Level_1_MG.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "GameState.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

namespace {

constexpr auto File = L"Back_1_MG.xml", Won = L"a_win_minigame_B1_MG";
constexpr auto Joined = L"B1MG_Dve_doski_soedinyayutsya", SentBack = L"B1MG_Dosku_kladem_obratno";

// ---- The class over its own drawing. Boards and steps count from 1, as there.

struct Level_1_MG : testing::Test
{
    SceneBench<CLevel_1_MG> Stair{File};

    Level_1_MG()
    {
        Stair.Set(L"active_minigame_B1_MG", 1);
        Stair.StartWith(L"fake_active_minigame_B1_MG");
    }

    static std::wstring Step(int step) { return kvt::Format(L"T_Stupen_%.2d", step); }
    void Take(int board) { Stair.Click(kvt::Format(L"T_Doska%d", board)); }
    void Lay(int board, int step)
    {
        Take(board);
        Stair.Click(Step(step));
    }
    kvtmath::Vec3 PivotOf(const std::wstring& name) { return Stair.Hand().PivotOf(name); }
    float AngleOf(const wchar_t* model) { return Stair->GetStaticObject(model)->GetAngleAxisY(); }
};

TEST_F(Level_1_MG, ItsSolutionWinsOnceAndTheTreadsAreNailedFromTheTop)
{
    Stair.Solve();
    Stair.Step(0.4f);
    EXPECT_TRUE(Stair.Shows(L"S_PolenoFin_06"));
    EXPECT_FALSE(Stair.Shows(L"S_PolenoFin_05"));

    Stair.Run(L"a_reload_minigame");
    Stair.Step(1.5f);
    Stair.Click(Step(12));
    Stair.Click(Step(12));
    EXPECT_TRUE(Stair.Shows(L"S_PolenoFin_01"));
    EXPECT_NEAR(PivotOf(L"S_PolenoFin_01").x, (PivotOf(Step(11)).x + PivotOf(Step(12)).x) / 2, 1.5f);
    EXPECT_EQ(Stair.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B1_MG"));
    EXPECT_EQ(Stair.CountProblems(), 0);
}

TEST_F(Level_1_MG, AFullStairWinsOnlyWhenEveryTreadIsOneLog)
{
    int step = 1;
    for (const int board : {12, 6, 3, 9, 11, 5, 10, 4, 1, 2, 7, 8})
    {
        Lay(board, step++);
    }
    EXPECT_EQ(Stair.Ran(Won), 0);
    EXPECT_EQ(Stair.Ran(L"a_wrong_minigame_Back_1_MG"), 1);

    Stair.Click(Step(10));
    Stair.Hand().RightClick();
    Stair.Step(0.3f);
    Stair.Click(Step(11));
    Stair.Click(Step(10));
    Lay(2, 11);
    EXPECT_EQ(Stair.Ran(Won), 1);
}

TEST_F(Level_1_MG, TheRightBoardLeansUntilItsOtherHalfLiesBesideIt)
{
    const auto leans = [this] { return std::abs(AngleOf(L"S_Doska4_08") - 0.08f) < 1e-4f; };
    Lay(4, 8);
    EXPECT_TRUE(leans());
    Lay(5, 7);
    EXPECT_TRUE(leans());
    EXPECT_EQ(Stair.Played(Joined), 0);

    Stair.Step(1.1f);
    Stair.Click(Step(7));
    Stair.Click(Step(1));
    Lay(10, 7);
    EXPECT_EQ(AngleOf(L"S_Doska4_08"), 0);
    EXPECT_EQ(Stair.Played(Joined), 1);

    Stair.Step(1.1f);
    Stair.Click(Step(7));
    EXPECT_TRUE(leans());
}

TEST_F(Level_1_MG, TheTwoHalvesOfALogGlowWhenTheyMeet)
{
    const auto glowing = [this] { return Stair.Drawn(kvtcore::EDraw::Overlay); };
    Lay(1, 1);
    Lay(2, 2);
    Stair.Hover({400, -300});
    Stair.Step(0.5f);
    EXPECT_THAT(glowing(), IsEmpty());

    Lay(7, 3);
    Lay(8, 5);
    Stair.Click(Step(2));
    Stair.Click(Step(6));
    EXPECT_THAT(glowing(), IsSupersetOf({L"S_Doska8_05", L"S_Doska2_06"}));
    Stair.Hover({400, -300});
    Stair.Step(1);
    EXPECT_THAT(glowing(), IsEmpty());
}

TEST_F(Level_1_MG, AClickOnABoardThatWasJustLaidOnlyPatsIt)
{
    Stair.Drag(L"T_Doska2", Step(6));
    Stair.Click(Step(6));
    Stair.Drag(L"T_Doska3", Step(5));
    EXPECT_TRUE(Stair.Shows(L"S_Doska2_06") && Stair.Shows(L"S_Doska3_05"));
    Stair.Drag(Step(5), Step(4));
    EXPECT_TRUE(Stair.Shows(L"S_Doska3_04")) << "It can still be drawn away";

    Stair.Step(1.1f);
    Stair.Click(Step(4));
    Stair.Click(Step(3));
    EXPECT_TRUE(Stair.Shows(L"S_Doska3_03"));
}

TEST_F(Level_1_MG, ABoardFliesBackUnlessTheNearestStepIsFreeAndInReach)
{
    Lay(1, 3);
    const kvtmath::Vec3 belowTheTaken = PivotOf(Step(3)) + kvtmath::Vec3{0, 0, -35};
    const kvtmath::Vec3 outOfReach = PivotOf(Step(6)) + kvtmath::Vec3{97, 0, 0};
    for (const kvtmath::Vec3& place : {belowTheTaken, outOfReach})
    {
        Take(2);
        Stair.Click(place);
        Stair.Hand().RightClick();
        EXPECT_FALSE(Stair.Shows(L"S_Doska2")) << "It is still in the air";
        Stair.Step(0.3f);
        EXPECT_TRUE(Stair.Shows(L"S_Doska2"));
    }
    EXPECT_EQ(Stair.Played(SentBack), 2);

    Take(2);
    Stair.Click(outOfReach - kvtmath::Vec3{4, 0, 0});
    EXPECT_TRUE(Stair.Shows(L"S_Doska2_06"));
}

TEST_F(Level_1_MG, ADraggedBoardLiesWhereItIsLetGo)
{
    Stair.Drag(L"T_Doska2", Step(6));
    EXPECT_TRUE(Stair.Shows(L"S_Doska2_06"));
    Stair.Drag(Step(6), Step(5));
    EXPECT_TRUE(Stair.Shows(L"S_Doska2_05"));
    Stair.Drag(Step(5), PivotOf(Step(5)) - kvtmath::Vec3{200, 0, 0});
    Take(3);
    EXPECT_TRUE(Stair.Shows(L"S_Doska2"));
    Stair.Click(Step(5));
    EXPECT_TRUE(Stair.Shows(L"S_Doska3_05"));
}

TEST_F(Level_1_MG, AfterAResetTheFirstStepIsStillOnTheStair)
{
    Take(1);
    Stair.Hand().RightClick();
    Stair.Step(0.3f);
    Take(2);
    Stair.Run(L"a_reload_minigame");
    EXPECT_EQ(Stair.Played(L"B1MG_Reset"), 0) << "Nothing lay on the stair";

    Lay(1, 1);
    EXPECT_LT(kvtmath::Distance2D(PivotOf(L"S_Doska1_01"), PivotOf(Step(1))), 0.5f);
    Stair.Run(L"a_reload_minigame");
    EXPECT_EQ(Stair.Played(L"B1MG_Reset"), 1);
    EXPECT_TRUE(Stair.Shows(L"S_Doska1"));
}

TEST_F(Level_1_MG, ASkipEmptiesTheHandAndLeavesTheWinToTheScript)
{
    Take(1);
    Stair.Run(L"a_skip");
    Stair.Click(Step(3));
    EXPECT_FALSE(Stair.Shows(L"S_Doska1_01") || Stair.Shows(L"S_Doska1_03") || Stair.Shows(L"S_Doska2"));
    EXPECT_EQ(Stair.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B1_MG"));

    Stair.Leave();
    Stair.Start();
    Stair.Solve();
    EXPECT_EQ(Stair.Ran(Won), 1);
}

// ---- Its script, in the whole program

using SeaStair = CPacedPlaceTest;

TEST_P(SeaStair, GivesThePenny)
{
    ASSERT_TRUE(BeginEpisode(*Game, Episode));
    OpenZone(L"push", L"B5Nails");
    ASSERT_TRUE(JumpTo(*Game, L"Back_1.xml"));
    GiveItem(L"B5Nails");

    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B1Penny"); }, GetParam()));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B1Penny"), 1);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"B5Nails"));
    EXPECT_EQ(ValueOf(L"hog", L"B1MG"), ZoneDone);
    EXPECT_TRUE(IsIn(L"Back_1.xml"));
}

INSTANTIATE_TEST_SUITE_P(SolvedAndSkipped, SeaStair, testing::Values(EPace::Patient, EPace::Hurried));

using MendedSeaStair = CPlaceTest;

// The lists that would end the show are still due then.
TEST_F(MendedSeaStair, WhoPicksUpThePennyLeavesAtOnceAndIsNotFetchedBack)
{
    ASSERT_TRUE(BeginIn(File));
    CHand hand = Hand();
    Solution::Find(File)(hand);
    ASSERT_TRUE(hand.WaitFor([] { return IsOpen(L"free", L"B1Penny"); }));
    hand.Click(L"TT_Penny");
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(L"Back_1.xml"); }, 2));
    EXPECT_EQ(TempPlayer.GetPredmetCount(L"B1Penny"), 1);
    ASSERT_TRUE(JumpTo(*Game, L"Back_2.xml"));
    Game->Run(10);
    EXPECT_TRUE(IsIn(L"Back_2.xml"));
}

}
