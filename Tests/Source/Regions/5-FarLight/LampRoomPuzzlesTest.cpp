#include "Regions/5-FarLight/Region_40_2.h"
#include "Regions/5-FarLight/Region_42_1.h"
#include "Regions/5-FarLight/Region_42_6.h"

#include "Benches/SceneBench.h"
#include "Tavo/Math/Angles.h"

#include <gtest/gtest.h>

#include <cmath>

namespace {

struct Region_40_2 : testing::Test
{
    static constexpr auto Won = L"a_win_B40R2_MG";
    SceneBench<CRegion_40_2> Burner{L"Back_40_reg_2.xml"};

    void Begin() { Burner.StartWith(L"start_B40R2_MG"); }
    float RingAngle() { return Burner->GetStaticObject(L"S_B40Detal")->GetAngleAxisY() / kvtmath::Degree; }
    void Turn(float radius, float degrees)
    {
        const kvtmath::Vec3 centre = Burner.Hand().PivotOf(L"TM_B40Detal");
        Burner.Hand().Turn(centre + kvtmath::Vec3{radius, 0, 0}, centre, degrees);
        Burner.Step(0.6f);
    }
};

TEST_F(Region_40_2, BothPartsMustStandWithinTenDegrees)
{
    Begin();
    EXPECT_LT(RingAngle(), 10);
    Burner.Step(1.1f);
    EXPECT_NEAR(RingAngle(), 90, 0.01f);
    Turn(140, -97);
    Turn(80, -20);
    EXPECT_EQ(Burner.Ran(Won), 0);
    Turn(80, -6);
    EXPECT_EQ(Burner.Ran(Won), 1);
    EXPECT_NEAR(std::remainder(RingAngle(), 360), 0, 0.01f);
    Burner.Run(L"a_skip");
    Burner.Step(1);
    EXPECT_EQ(Burner.Ran(Won), 1);
}

TEST_F(Region_40_2, PipesThatMeetWhatIsNotAlikeAreAnswered)
{
    constexpr auto wrong = L"a_wrong_minigame_Back_40_reg_2";
    Begin();
    Turn(80, -33);
    EXPECT_EQ(Burner.Ran(wrong), 0);
    Turn(140, 30);
    EXPECT_EQ(Burner.Ran(wrong), 1);
    Turn(140, -60);
    EXPECT_EQ(Burner.Ran(wrong), 2);
    Turn(140, -60);
    EXPECT_EQ(Burner.Ran(Won), 1);
    EXPECT_EQ(Burner.Ran(wrong), 2);
}

TEST_F(Region_40_2, ASkipEndsTheScrambleAndASecondVisitFindsItsParts)
{
    Begin();
    Burner.Leave();
    Burner.Start();
    Burner.Run(L"a_skip");
    Burner.Step(0.6f);
    EXPECT_EQ(Burner.Ran(Won), 1);
    EXPECT_TRUE(Burner.Shows(L"S_B40DetalCentr"));
}

TEST_F(Region_40_2, WithoutAWickNothingShowsOrTurns)
{
    Burner.Start();
    Burner.Solve();
    EXPECT_FALSE(Burner.Shows(L"S_B40Detal"));
    EXPECT_EQ(Burner.Ran(Won), 0);
}

struct Region_42_1 : testing::Test
{
    static constexpr auto Won = L"a_final_minigame_Back_42_Hog_reg_1";
    SceneBench<CRegion_42_1> Works{L"Back_42_Hog_reg_1.xml"};

    bool IsLit(const wchar_t* thing)
    {
        return kvtmath::Distance2D(Works.Hand().PivotOf(L"S_Gleam"), Works.Hand().PivotOf(thing)) < 25;
    }
    void Turn(int disc, int steps)
    {
        const std::wstring mesh = kvt::Format(L"T_H42Key%.2d", disc);
        Works.Hover(mesh);
        for (int i = 0; i < std::abs(steps); i++)
        {
            steps > 0 ? Works.Click(mesh) : Works.Hand().RightClick();
            Works.Step(0.25f);
            ASSERT_EQ(IsLit(L"T_Seen01"), Works.Ran(Won) == 1);
        }
    }
};

TEST_F(Region_42_1, ItWantsAllThreeDiscs)
{
    Works.Set(L"hpush", L"H42Key02", 1);
    Works.Start();
    EXPECT_TRUE(Works.Shows(L"S_Key01"));
    EXPECT_FALSE(Works.Shows(L"S_Key02"));
    Works.Set(L"active_minigame_Back_42_Hog_reg_1", 1);
    Works.Run(L"a_put_item_H42Key02_Back_42_Hog_reg_1");
    Works.Solve();
    EXPECT_EQ(Works.Ran(Won), 1);
}

// Each of the 512 ways in which the discs can lie.
TEST_F(Region_42_1, TheMothSeesALightOnlyWhenItIsSolved)
{
    Works.StartWith(L"active_minigame_Back_42_Hog_reg_1");
    const auto turnAll = [&](int silver, int copper) {
        for (int i = 0; i < copper; i++)
        {
            Turn(2, silver);
            Turn(1, 1);
        }
    };
    Turn(3, -1);
    for (int brass = 1; brass < 8; brass++)
    {
        turnAll(8, 8);
        Turn(3, 1);
    }
    turnAll(8, 7);
    EXPECT_EQ(Works.Ran(Won), 0);
    Turn(2, -2);
    Turn(2, 7);
    EXPECT_EQ(Works.Ran(Won), 1);
}

TEST_F(Region_42_1, TheLightThatWentTheOtherWayRoundComesOutAtTheSpider)
{
    Works.StartWith(L"active_minigame_Back_42_Hog_reg_1");
    Turn(1, -1);
    Turn(2, -3);
    Turn(3, -1);
    EXPECT_TRUE(IsLit(L"T_Seen02"));
    EXPECT_EQ(Works.Ran(L"a_light_on_1_B42R1"), 1);
    Turn(3, -1);
    EXPECT_EQ(Works.Ran(Won), 1);
}

// Nobody may take it for a hit: past the moth's ring, which is 46 wide, there is dark on either side.
TEST_F(Region_42_1, TheWayThatLooksRightPassesTheMothFarOffAndEndsAtTheBat)
{
    Works.StartWith(L"active_minigame_Back_42_Hog_reg_1");
    Turn(2, -3);
    Turn(3, -1);
    EXPECT_TRUE(IsLit(L"T_Seen05"));
    EXPECT_EQ(Works.Ran(L"a_light_on_4_B42R1"), 1);
    const kvtmath::Vec3 from = Works.Hand().PivotOf(L"T_H42Key01");
    const kvtmath::Vec3 way = Normalize(Works.Hand().PivotOf(L"S_Gleam") - from);
    const kvtmath::Vec3 moth = Works.Hand().PivotOf(L"T_Seen01");
    EXPECT_GT(kvtmath::Distance2D(from + way * Dot(moth - from, way), moth), 70);
}

struct Region_42_6 : testing::Test
{
    static constexpr auto Won = L"a_final_minigame_Back_42_Hog_reg_6", Rib = L"T_H42Shell02";
    SceneBench<CRegion_42_6> Shade{L"Back_42_Hog_reg_6.xml"};

    void SetUp() override { Shade.StartWith(L"active_minigame_Back_42_Hog_reg_6"); }
    float RibFrom(float x, float z) { return kvtmath::Distance2D(Shade.Hand().PivotOf(Rib), {x, 0, z}); }
};

TEST_F(Region_42_6, AShellThatComesEarlyDoesNotSpoilIt)
{
    EXPECT_FALSE(Shade.Shows(L"S_H42Shell01"));
    Shade.Run(L"a_hpush_H42Shell_Back_42_Hog_reg_6");
    Shade.Step(0.5f);
    EXPECT_TRUE(Shade.Shows(L"S_H42Shell01"));
    Shade.Solve();
    EXPECT_EQ(Shade.Ran(Won), 1);
}

TEST_F(Region_42_6, ARibJoinsNearItsOwnPlaceAndElseStaysWhereItIsLetGo)
{
    constexpr auto joins = L"B42Hog_Soedinyayutsya";
    const kvtmath::Vec3 home{-40, 0, 50};
    for (const kvtmath::Vec3& spot : {home + kvtmath::Vec3{5, 0, 5}, {-77, 0, 5}, {0, 0, 220}})
    {
        Shade.Hand().Put(Rib, spot);
        Shade.Step(1);
        EXPECT_LT(RibFrom(spot.x, spot.z), 0.1f) << spot.x;
    }
    EXPECT_EQ(Shade.Played(joins), 0);
    Shade.Hand().Put(Rib, home + kvtmath::Vec3{4, 0, 5});
    EXPECT_EQ(Shade.Played(joins), 1);
    Shade.Hand().Put(Rib, {0, 220});
    EXPECT_EQ(RibFrom(home.x, home.z), 0);
}

TEST_F(Region_42_6, TheRightButtonAndTheFrameSendARibBackToWhereItWasTaken)
{
    Shade.Click(Rib);
    Shade.Hover({0, 220});
    Shade.Hand().RightClick();
    Shade.Step(1);
    EXPECT_LT(RibFrom(-231, 160), 0.1f);
    Shade.Hand().Put(Rib, {-460, 100});
    Shade.Step(1);
    EXPECT_LT(RibFrom(-231, 160), 0.1f);
}

TEST_F(Region_42_6, TheFeatherAnswers)
{
    Shade.Click(L"T_Feather");
    EXPECT_EQ(Shade.Ran(L"a_feather_B42R6"), 1);
}

TEST_F(Region_42_6, ASkipEmptiesHerHand)
{
    Shade.Click(Rib);
    Shade.Run(L"a_skip");
    Shade.Step(0.5f);
    Shade.Hover({300, 0});
    EXPECT_EQ(RibFrom(-40, 50), 0);
    EXPECT_EQ(Shade.Ran(L"a_complite_minigame_Back_42_Hog_reg_6"), 2);
    EXPECT_EQ(Shade.Ran(Won), 0);
}

TEST_F(Region_42_6, ItsRibsFadeWithTheCloseUp)
{
    Shade.Script(L"a_close", {{.Operation = Op::Close, .Type = ActionType::Region}});
    Shade.Run(L"a_close");
    Shade.Step(0.3f);
    EXPECT_LT(Shade->GetStaticObject(L"S_H42Shell02")->GetAlpha(), 0.5f);
}

template <class Class> void SkipWithoutPieces(const wchar_t* file, const wchar_t* value, const wchar_t* won)
{
    DamagedBench<Class> bench(file, R"(<Object NameModel="S_MebelKamen"/><Object NameModel="S_H42R1"/>
        <Object NameModel="S_H42R5"/>)");
    bench.StartWith(value);
    bench.Click({0, 0});
    bench.Run(L"a_skip");
    bench.Step(1);
    EXPECT_GT(bench.Ran(won), 0);
}

TEST(LampRoomDamaged, PuzzlesWithoutTheirPiecesCanBeSkipped)
{
    SkipWithoutPieces<CRegion_40_2>(L"Back_40_reg_2.xml", L"start_B40R2_MG", L"a_win_B40R2_MG");
    SkipWithoutPieces<CRegion_42_1>(L"Back_42_Hog_reg_1.xml", L"active_minigame_Back_42_Hog_reg_1",
                                    L"a_complite_minigame_Back_42_Hog_reg_1");
    SkipWithoutPieces<CRegion_42_6>(L"Back_42_Hog_reg_6.xml", L"active_minigame_Back_42_Hog_reg_6",
                                    L"a_complite_minigame_Back_42_Hog_reg_6");
}

}
