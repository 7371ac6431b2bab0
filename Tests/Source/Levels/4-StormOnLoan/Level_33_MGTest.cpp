#include "Levels/4-StormOnLoan/Level_33_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gmock/gmock.h>

using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_33_MG.xml", Won = L"a_win_minigame_B33_MG";
constexpr auto Active = L"active_minigame_B33_MG", Gripped = L"B33MG_Fiksatciya_tochki_opory";
constexpr auto LeftHand = L"T_B33mgPersonHand01", RightHand = L"T_B33mgPersonHand02";
constexpr auto LeftBoot = L"T_B33mgPersonFoot01", RightBoot = L"T_B33mgPersonFoot02";
constexpr TreeClimb::Pose Rectangle{{{-130, 0, 50}, {130, 0, 50}, {-130, 0, -250}, {130, 0, -250}}};

TEST(TreeClimb, WhatTheRopeAllows)
{
    const TreeClimb climb(Rectangle, {}, {});
    using enum TreeClimb::EFault;
    const struct
    {
        const char* What;
        int Limb;
        Vec3 Place;
        TreeClimb::EFault Fault = None;
    } cases[] = {
        {"a step", TreeClimb::LeftFoot, {-48, 0, -60}},
        {"what the rope gives", TreeClimb::LeftHand, {-130, 0, 54}},
        {"more than that", TreeClimb::LeftHand, {-130, 0, 56}, RopeTooShort},
        {"a mitten below the boots", TreeClimb::LeftHand, {120, 0, -251}, BootAboveMitten},
        {"boots that change sides", TreeClimb::RightFoot, {-131, 0, -80}, BootsSwapped},
        {"sides that cross", TreeClimb::LeftHand, {134, 0, -120}, RopesCross},
        {"a side folded onto the next", TreeClimb::LeftHand, {128, 0, -120}, RopesCross},
    };
    for (const auto& test : cases)
    {
        EXPECT_EQ(climb.Try(test.Limb, test.Place, kvt::None).Fault, test.Fault) << test.What;
    }
}

TEST(TreeClimb, TwoShareASoundBranchAndNobodyARottenOne)
{
    std::array<Vec3, TreeClimb::ZoneCount> zones;
    zones.fill({0, 0, 1000});
    zones[0] = {0, 0, -150};
    zones[10] = {0, 0, -60};
    TreeClimb climb(Rectangle, zones, {{-22, 0, -150}, {22, 0, -150}, {0, 0, -60}});

    EXPECT_EQ(climb.Put(TreeClimb::LeftFoot, zones[10], 10).Outcome, TreeClimb::EOutcome::Breaks);
    EXPECT_EQ(climb.GetPose(), Rectangle);
    EXPECT_EQ(climb.Put(TreeClimb::LeftFoot, zones[10], 10).Outcome, TreeClimb::EOutcome::Refused) << "It is gone";

    climb.Put(TreeClimb::LeftFoot, {10, 0, -150}, 0);
    EXPECT_EQ(climb.GetPose()[TreeClimb::LeftFoot].x, 22);
    EXPECT_EQ(climb.Put(TreeClimb::RightFoot, {-10, 0, -150}, 0).Outcome, TreeClimb::EOutcome::Holds);
    EXPECT_EQ(climb.GetPose()[TreeClimb::LeftFoot].x, -22) << "It has made room";
    EXPECT_EQ(climb.Try(TreeClimb::LeftHand, zones[0], 0).Fault, TreeClimb::EFault::NoRoom);
}

TEST(TreeClimb, TheViewRisesOneStepAfterAMoveHoweverHighTheBootsAre)
{
    std::array<Vec3, TreeClimb::ZoneCount> zones;
    zones.fill({0, 0, 1000});
    zones[0] = {0, 0, -150};
    zones[1] = zones[4] = {0, 0, -200}; // for the first two steps
    TreeClimb climb(Rectangle, zones, {{-22, 0, -150}, {22, 0, -150}});
    const std::pair<int, float> moves[] = {
        {TreeClimb::LeftFoot, 0.f}, {TreeClimb::RightFoot, 250.f}, {TreeClimb::RightFoot, 500.f}};
    for (const auto& [foot, height] : moves)
    {
        climb.Put(foot, zones[0], 0);
        EXPECT_EQ(climb.GetHeight(), height);
    }
}

struct Level_33_MG : testing::Test
{
    SceneBench<CLevel_33_MG> Tree{File};

    Level_33_MG() { Tree.StartWith(Active); }

    void Put(const wchar_t* limb, int zone, float x, float z = 0) // from the middle of the stub
    {
        Tree.Drag(limb, Tree.Hand().PivotOf(kvt::Format(L"T_B33mgActiveZone%.2d", zone)) + Vec3{x, 0, z}, 3);
    }

    bool IsAt(const wchar_t* mesh, float x, float z)
    {
        return kvtmath::Distance2D(Tree.Hand().PivotOf(mesh), {x, 0, z}) < 0.5f;
    }
};

TEST_F(Level_33_MG, AfterAResetOnTheWayItsSolutionReachesTheTop)
{
    Put(LeftBoot, 1, -22);
    Tree.Step(0.6f);
    Put(RightBoot, 2, 22);
    Tree.Step(0.2f);
    Tree.Run(L"a_reload_minigame");
    Tree.Solve();
    EXPECT_EQ(Tree.Ran(Won), 1);
    EXPECT_EQ(Tree.Played(L"B33MG_Podnimaemsya"), 10);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B33_MG"));
    EXPECT_EQ(Tree.CountProblems(), 0);
}

// A boot may join a mitten on its stub, wherever on the stub it is let go.
TEST_F(Level_33_MG, ALimbIsJudgedWhereItWouldHang)
{
    Put(RightBoot, 2, 22);
    Put(LeftBoot, 2, -22);
    Tree.Step(1);
    Put(LeftHand, 5, -22);
    Put(RightHand, 4, 22);
    Put(LeftBoot, 5, -22, 40); // above the mitten
    EXPECT_EQ(Tree.Played(Gripped), 5);
    EXPECT_EQ(Tree.Played(L"B33MG_Rope"), 0);
}

TEST_F(Level_33_MG, SheTakesNoLimbBeforeTheViewHasFollowed)
{
    Put(RightBoot, 2, 22);
    Put(LeftBoot, 2, -22);
    const Vec3 mitten = Tree.Hand().PivotOf(LeftHand);
    Tree.Step(0.6f); // the boot is there
    ASSERT_EQ(Tree.Played(L"B33MG_Podnimaemsya"), 1);
    Tree.Hand().ClickAtOnce(LeftHand);
    Tree.Step(0.5f);
    Tree.Hover({0, 0});
    EXPECT_TRUE(IsAt(LeftHand, mitten.x, mitten.z - 250));
}

TEST_F(Level_33_MG, AForkHoldsOneAndARottenBranchNobody)
{
    const struct
    {
        const wchar_t* Limb;
        int Zone;
        float X;
    } wayToTheRoof[] = {{RightBoot, 2, 22},  {LeftBoot, 5, -22},   {LeftHand, 4, -22},  {RightBoot, 5, 22},
                        {RightHand, 12, 22}, {LeftHand, 9, 22},    {LeftBoot, 8, -22},  {RightBoot, 12, -22},
                        {LeftHand, 15, -22}, {RightHand, 20, -22}, {LeftBoot, 15, -22}, {LeftHand, 18, 0}};
    for (const auto& [limb, zone, x] : wayToTheRoof)
    {
        Put(limb, zone, x);
        Tree.Step(1);
    }
    Put(RightHand, 18, 0);
    EXPECT_EQ(Tree.Ran(L"a_refused_B33MG_5"), 1);
    Put(RightHand, 18, 45, -22); // where the next stub begins
    EXPECT_EQ(Tree.Ran(L"a_refused_B33MG_5"), 1);
    EXPECT_EQ(Tree.Played(Gripped), 13);

    EXPECT_TRUE(Tree.Shows(L"A_BranchLevel02Break02"));
    Put(LeftHand, 19, 0);
    Tree.Step(1);
    EXPECT_EQ(Tree.Ran(L"a_broken_B33MG"), 1);
    EXPECT_FALSE(Tree.Shows(L"A_BranchLevel02Break02"));
    EXPECT_EQ(Tree.Played(Gripped), 13);
}

TEST_F(Level_33_MG, AMittenOnAStubAboveTheViewHangsIntoItAndCanBeTakenAgain)
{
    constexpr float edge = 768 / 2;
    Put(LeftBoot, 2, -22);
    Tree.Step(1);
    Put(LeftHand, 4, -22, -50); // only its foot is seen
    Tree.Step(1);
    EXPECT_LT(Tree.Hand().PivotOf(LeftHand).z, edge);
    Tree.Click(LeftHand);
    Tree.Click(LeftHand); // put back on its stub
    Tree.Step(1);
    Put(LeftHand, 5, -22);
    EXPECT_EQ(Tree.Played(Gripped), 4);
    EXPECT_EQ(Tree.Ran(L"a_refused_B33MG_0"), 0);
}

TEST_F(Level_33_MG, TheWayBackStealsNoClickFromABoot)
{
    Tree.Hover(LeftBoot);
    EXPECT_FALSE(Tree->IsObjectOpen(L"TPO_B33MGBack"));
    Tree.Hover({0, 0});
    EXPECT_TRUE(Tree->IsObjectOpen(L"TPO_B33MGBack"));
}

TEST_F(Level_33_MG, AClickedBootHangsOnThePointerAndAMittenOutOfReachGoesBack)
{
    Tree.Click(LeftBoot);
    Tree.Click({-118, -86});
    Tree.Step(0.6f);
    EXPECT_TRUE(IsAt(LeftBoot, -122, -80));

    const auto goesBack = [&](const CHand::SSpot& place, const wchar_t* words) {
        Tree.Drag(LeftHand, place);
        EXPECT_EQ(Tree.Ran(words), 1);
        Tree.Step(0.4f);
        EXPECT_TRUE(IsAt(LeftHand, -200, 290));
    };
    goesBack({-260, 250}, L"a_short_B33MG_1");   // of the rope's sides, the one between the mittens
    goesBack({-140, 230}, L"a_refused_B33MG_0"); // bare bark
    goesBack({-190, 280}, L"a_refused_B33MG_0"); // put back, it gets no second word
}

TEST_F(Level_33_MG, AMittenOutOfReachIsRedWithBothItsSidesOfTheRope)
{
    CHand hand = Tree.Hand();
    hand.MoveTo(LeftHand);
    hand.Press();
    hand.MoveTo({-260, 250}, 5);
    EXPECT_THAT(Tree.Drawn(kvtcore::EDraw::Color),
                testing::ElementsAre(L"S_PersonLink01", L"S_PersonLink03", L"S_PersonHand01"));
}

TEST_F(Level_33_MG, ATappedBootWaitsWhereItIsAndGoesToTheStubOfTheSecondTap)
{
    CGlobalMouseGetInstance2()->SetTouch(true);
    Tree.Click(LeftBoot);
    Tree.Step(0.3f);
    EXPECT_TRUE(IsAt(LeftBoot, -200, -250));
    EXPECT_THAT(Tree.Drawn(kvtcore::EDraw::Overlay), testing::Contains(L"S_PersonFoot01"));
    Tree.Click({-122, -80});
    Tree.Step(0.6f);
    EXPECT_TRUE(IsAt(LeftBoot, -122, -80));
}

TEST_F(Level_33_MG, TwoSkipsClimbOnceAndTheNextVisitBeginsAtTheTop)
{
    for (int i = 0; i < 2; i++)
    {
        Tree.Run(L"a_skip");
        Tree.Step(0.4f);
    }
    EXPECT_TRUE(IsAt(LeftHand, -68, 30));
    EXPECT_EQ(Tree.Ran(Won), 0);

    Tree.Leave();
    Tree.Set(Active, ZoneDone);
    Tree.Start();
    EXPECT_TRUE(IsAt(LeftHand, -68, 30));
    EXPECT_TRUE(IsAt(L"T_B33mgActiveZone36", -90, 30));
}

TEST(Level_33_MGDamaged, WithoutGripPointsItCanStillBeSkipped)
{
    DamagedBench<CLevel_33_MG> tree(File, R"(<Object NameModel="A_PuhLetaet_01"/>
        <Object NameModel="S_PersonHand01" TriangleModel="T_B33mgPersonHand01"/>)");
    tree.Start();
    tree.Run(L"a_skip");
    tree.Step(1);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B33_MG"));
}

}
