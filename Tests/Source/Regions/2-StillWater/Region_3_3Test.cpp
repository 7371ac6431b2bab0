#include "Regions/2-StillWater/Region_3_3.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr const wchar_t *File = L"Back_3_reg_3.xml", *Active = L"active_mg_B3R3", *Win = L"a_win_minigame_B3R3";

struct Region_3_3 : testing::Test
{
    SceneBench<CRegion_3_3> Wall{File};

    void StartActive() { Wall.StartWith(Active); }
    void Turn(std::initializer_list<int> frames) { Wall.Hand().ClickEach(L"TM_B3R3Povernut_%.2d", frames, 0.15f); }

    // The number of the picture that each frame shows.
    std::vector<int> Pictures()
    {
        std::vector<int> numbers;
        for (const std::wstring& model : Wall.Drawn())
        {
            if (model.starts_with(L"O_Kadr"))
            {
                numbers.push_back(std::stoi(model.substr(model.rfind(L'_') + 1)));
            }
        }
        return numbers;
    }
};

}

TEST_F(Region_3_3, ItsSolutionWinsOnceAndThenNothingMoves)
{
    StartActive();
    Wall.Solve();
    Turn({1, 2});
    Wall.Run(L"a_reload_minigame");
    Wall.Run(L"a_skip");
    EXPECT_THAT(Pictures(), ElementsAre(7, 5, 11));
    EXPECT_EQ(Wall.Ran(Win), 1);
    EXPECT_EQ(Wall.Played(L"B3_Vraschaem_simvoly"), 10);
    EXPECT_EQ(Wall.CountProblems(), 0);
}

TEST_F(Region_3_3, WhoLetsTheGirlPointAtTheClockHearsWhatIsWrong)
{
    StartActive();
    Turn({1, 1, 1, 2, 2});
    EXPECT_EQ(Wall.Ran(L"a_girl_points_B3R3"), 0);
    Turn({3});
    EXPECT_EQ(Wall.Ran(L"a_girl_points_B3R3"), 1);
    Turn({3, 3, 3, 3});
    EXPECT_EQ(Wall.Ran(Win), 1);
}

TEST_F(Region_3_3, AFrameComesRoundInSixClicksOfWhichNoneIsReadWhileItTurns)
{
    StartActive();
    Turn({1, 1, 1, 1, 1});
    Wall.Click(L"TM_B3R3Povernut_01");
    EXPECT_THAT(Pictures(), ElementsAre(12, 1, 1));
    Wall.Hand().Press();
    Wall.Hand().Release();
    Wall.Step(0.5f);
    EXPECT_THAT(Pictures(), ElementsAre(1, 1, 1));
}

TEST_F(Region_3_3, TheRightButtonTurnsAFrameBack)
{
    StartActive();
    Turn({2});
    for (const int picture : {1, 11})
    {
        Wall.Hand().RightClick();
        Wall.Step(0.15f);
        EXPECT_THAT(Pictures(), ElementsAre(1, picture, 1));
    }
}

TEST_F(Region_3_3, TwoTurnsMayBeTriedAtEachVisitBeforeTheStoryComesToIt)
{
    for (const int visit : {1, 2})
    {
        Wall.Start();
        Turn({1, 2, 3});
        EXPECT_THAT(Pictures(), ElementsAre(3, 3, 1));
        EXPECT_EQ(Wall.Ran(L"a_ne_znayu_kod_B3R3"), visit);
    }
    Wall.Set(Active, 1);
    Turn({3});
    EXPECT_THAT(Pictures(), ElementsAre(3, 3, 3));
}

TEST_F(Region_3_3, AResetDuringATurnLeavesItSolvable)
{
    StartActive();
    Turn({1});
    Wall.Click(L"TM_B3R3Povernut_02");
    ASSERT_THAT(Pictures(), ElementsAre(3, 2, 1));
    Wall.Run(L"a_reload_minigame");
    Wall.Step(0.5f);
    EXPECT_THAT(Pictures(), ElementsAre(1, 1, 1));
    Wall.Solve();
    EXPECT_EQ(Wall.Ran(Win), 1);
}

TEST_F(Region_3_3, ASkipDuringATurnWinsOnceAndStaysSolved)
{
    StartActive();
    Wall.Click(L"TM_B3R3Povernut_02");
    ASSERT_THAT(Pictures(), ElementsAre(1, 2, 1));
    Wall.Run(L"a_skip");
    Turn({1, 1, 1, 1, 1, 1, 3});
    EXPECT_THAT(Pictures(), ElementsAre(7, 5, 11));
    EXPECT_EQ(Wall.Ran(Win), 1);
    EXPECT_EQ(Wall.Played(L"B3_Skip"), 1);
}

TEST_F(Region_3_3, LeftHalfWayItHearsNoSkipAndBeginsAnew)
{
    StartActive();
    Turn({1, 1, 3});
    Wall.Leave();
    Wall.Run(L"a_skip"); // meant for another puzzle of the room
    EXPECT_EQ(Wall.Ran(Win), 0);
    Wall.Start();
    EXPECT_THAT(Pictures(), ElementsAre(1, 1, 1));
    Wall.Solve();
    EXPECT_EQ(Wall.Ran(Win), 1);
}

TEST(Region_3_3Damaged, MissingPicturesAndAMissingMeshCostALogLineEach)
{
    DamagedBench<CRegion_3_3> wall(File, R"(<Object NameModel="Back_3_reg_3"/>
        <Object NameModel="O_Kadr1_%.2d" Numbers="1 12" Visible="0"/>
        <Object NameModel="O_Kadr2_%.2d" Numbers="1 12" Visible="0"/>
        <Object NameModel="O_Kadr3_%.2d" Numbers="1 10" Visible="0"/>
        <Object TriangleModel="TM_B3R3Povernut_%.2d" Numbers="2 3"/>)");
    wall.StartWith(Active);
    EXPECT_EQ(wall.CountProblems(), 3);
    wall.Hand().ClickEach(L"TM_B3R3Povernut_%.2d", {2, 3, 3, 3, 3, 3}, 0.15f);
    EXPECT_THAT(wall.Drawn(), ElementsAre(L"Back_3_reg_3", L"O_Kadr1_01", L"O_Kadr2_03"));
    wall.Run(L"a_skip");
    wall.Step(0.1f);
    EXPECT_EQ(wall.Ran(Win), 1);
}
