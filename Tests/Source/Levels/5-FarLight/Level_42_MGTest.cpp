#include "Levels/5-FarLight/Level_42_MG.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/SceneKit/Scene.h"
#include "Players/InfoPlayer.h"

#include <algorithm>
#include <set>

using kvtmath::Vec3;

namespace {

constexpr auto File = L"Back_42_MG.xml", Won = L"B42_MG_complete", Skip = L"B42_MG_skip", Reset = L"a_reload_minigame";
constexpr auto Slot = L"TM_B42MGSector%02i";

TEST(LensCracks, EveryWayCanBeGoneBack)
{
    for (int point = 0; point <= LensCracks::Wick; point++)
    {
        LensCracks here, there;
        here.Reach(point);
        for (int i = 0; i < LensCracks::MostWays && !here.GetWay(i).empty(); i++)
        {
            there.Reach(here.GetWay(i).front());
            const auto leadsBack = [&](int k) { return !there.GetWay(k).empty() && there.GetWay(k).front() == point; };
            EXPECT_TRUE(leadsBack(0) || leadsBack(1) || leadsBack(2)) << point;
        }
    }
}

// The fewest clicks that lead from where the spark is to a point, which it reaches alight or dark.
int CountLegs(const LensCracks& from, int point, bool lit)
{
    std::set<std::pair<int, bool>> seen;
    std::vector<LensCracks> reached{from};
    for (int legs = 0; !reached.empty(); legs++)
    {
        std::vector<LensCracks> next;
        for (const LensCracks& cracks : reached)
        {
            if (cracks.GetPoint() == point && cracks.IsLit() == lit)
            {
                return legs;
            }
            for (int i = 0; i < LensCracks::MostWays; i++)
            {
                LensCracks there = cracks;
                std::ranges::for_each(cracks.GetWay(i), [&](int passed) { there.Reach(passed); });
                if (seen.emplace(there.GetPoint(), there.IsLit()).second)
                {
                    next.push_back(there);
                }
            }
        }
        reached = std::move(next);
    }
    return -1;
}

TEST(LensCracks, TheNearWayToEitherWickPutsTheSparkOut)
{
    for (const int wick : {LensCracks::MirroredWick, LensCracks::Wick})
    {
        EXPECT_GE(CountLegs({}, wick, true), CountLegs({}, wick, false) + 4) << wick;
        EXPECT_GE(CountLegs({}, wick, true), 12) << wick;
    }
}

struct Level_42_MG : testing::Test
{
    SceneBench<CLevel_42_MG> Lens{File};

    void Begin(const wchar_t* stage) { Lens.StartWith(stage); }
    static Vec3 Point(int index) { return OwnPoints(L"Back_42_MG.KVTP", L"P_B42MG")->GetPoint(index); }
    bool IsAt(int point) { return kvtmath::Distance2D(Lens.Hand().PivotOf(L"S_B42MGCrystal01"), Point(point)) < 1; }
    void Lead(std::initializer_list<int> points)
    {
        for (const int point : points)
        {
            Lens.Click(Point(point));
        }
        Lens.Step(1.3f);
    }
};

TEST_F(Level_42_MG, ThePanesCanBeResetInASwapAndWinOnce)
{
    Begin(L"active_mg_B42_MG_1");
    Lens.Hand().ClickEach(Slot, {1, 5}, 0);
    Lens.Run(Reset);
    Lens.Step(1);
    EXPECT_EQ(Lens.Ran(Won), 0);
    Lens.Solve();
    Lens.Run(Skip);
    Lens.Step(1);
    EXPECT_EQ(Lens.Ran(Won), 1);
    EXPECT_FALSE(TempPlayer.IsMinigameCompleted(L"B42_MG"));
    EXPECT_EQ(Lens.CountProblems(), 0);
}

TEST_F(Level_42_MG, TheSparkBeginsWhenTheScriptHasShownTheCracks)
{
    Begin(L"active_mg_B42_MG_1");
    Lens.Run(Skip);
    Lens.Step(1);
    Lens.Set(L"active_mg_B42_MG_1", ZoneDone);
    Lens.Set(L"active_mg_B42_MG_2", ZoneActive);
    Lead({68});
    EXPECT_FALSE(IsAt(68));
    Lens.Run(L"B42_MG_2_may_play");
    Lens.Solve();
    EXPECT_EQ(Lens.Ran(Won), 2);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B42_MG"));
}

TEST_F(Level_42_MG, APaneAtHomeStaysThere)
{
    Begin(L"active_mg_B42_MG_1");
    Lens.Hand().ClickEach(Slot, {1, 7, 7, 2}, 0.6f);
    EXPECT_EQ(Lens.Played(L"B42MG_Menyaem_mestami"), 1);
    EXPECT_NEAR(Lens->GetStaticObject(L"S_B42MGSector07")->GetAngleAxisY(), 0, 0.001);
}

TEST_F(Level_42_MG, HalfRoundTheDiscAPaneDoesNotPassItsOwnSlot)
{
    Begin(L"active_mg_B42_MG_1");
    const auto turn = [this](const wchar_t* pane) { return Lens->GetStaticObject(pane)->GetAngleAxisY(); };
    const float first = turn(L"S_B42MGSector01"), sixth = turn(L"S_B42MGSector06");
    Lens.Hand().ClickEach(Slot, {3, 7}, 0.1f); // they lie there
    EXPECT_GT(turn(L"S_B42MGSector01"), first);
    EXPECT_GT(turn(L"S_B42MGSector06"), sixth);
}

TEST_F(Level_42_MG, TheQuickWaysArriveDarkAndTheBrightWickNeverCatches)
{
    Begin(L"active_mg_B42_MG_2");
    Lead({68, 59, 101, 84, 63, 113, 128, 138});
    EXPECT_TRUE(IsAt(LensCracks::Wick));
    EXPECT_EQ(Lens.Ran(L"a_dark_minigame_Back_42_MG"), 1);
    Lead({128, 73, 74, 45});
    EXPECT_EQ(Lens.Ran(L"a_wrong_minigame_Back_42_MG"), 1);

    Lens.Run(Reset);
    Lead({68, 59, 103, 90, 52, 42, 21, 20, 2, 37, 44, 73, 74, 45});
    EXPECT_TRUE(IsAt(LensCracks::MirroredWick));
    EXPECT_EQ(Lens.Ran(L"a_mirrored_minigame_Back_42_MG"), 1);
    EXPECT_EQ(Lens.Ran(Won), 0);
    Lead({74, 73, 128, 138});
    EXPECT_EQ(Lens.Ran(Won), 1);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B42_MG"));
    EXPECT_EQ(Lens.Ran(L"a_dark_minigame_Back_42_MG"), 1);
    Lens.Run(Skip);
    Lead({128, 128, 128, 128, 128});
    EXPECT_TRUE(IsAt(LensCracks::Wick));
    EXPECT_EQ(Lens.Ran(Won), 1);
}

TEST_F(Level_42_MG, AClickOnAMarkLeadsThereByTheShorterWay)
{
    Begin(L"active_mg_B42_MG_2");
    Lead({68, 102, 89, 53, 42, 21, 20, 2});
    EXPECT_TRUE(IsAt(2));
    Lead({37});
    Lens.Click(Point(44)); // a long way round ends there too
    Lens.Step(0.3f);
    EXPECT_TRUE(IsAt(44));
}

TEST_F(Level_42_MG, ASkipWaitsForTheCrystal)
{
    Begin(L"active_mg_B42_MG_2");
    Lens.Click(Point(68));
    Lens.Click(Point(59));
    Lens.Run(Skip);
    Lens.Step(7);
    EXPECT_TRUE(IsAt(LensCracks::Wick));
    EXPECT_EQ(Lens.Ran(Won), 1);
}

TEST(Level_42_MGDamaged, BothStagesCanBeSkippedWithoutTheirObjects)
{
    DamagedBench<CLevel_42_MG> lens(File, R"(<Object NameModel="S_B42mg"/><Object NameModel="A_effectCrystal4"/>)");
    for (const wchar_t* stage : {L"active_mg_B42_MG_1", L"active_mg_B42_MG_2"})
    {
        lens.StartWith(stage);
        lens.Run(Skip);
        lens.Step(7);
    }
    EXPECT_EQ(lens.Ran(Won), 2);
}

using GreatLens = CPacedPlaceTest;

TEST_P(GreatLens, KeepsItsFirstStageOverARestartAndLightsTheLamp)
{
    ASSERT_TRUE(BeginIn(File));
    ASSERT_TRUE(PlayUntil([] { return IsIn(File); }));
    GetView()->RunAction(L"a_skip");
    ASSERT_TRUE(Game->WaitFor([] { return ValueOf(L"find", L"active_mg_B42_MG_2") == 1; }));
    Restart();
    ASSERT_TRUE(Game->WaitFor([] { return IsIn(File) && GetView()->IsObjectVisible(L"S_Glass"); }));
    ASSERT_TRUE(PlayUntil([] { return IsIn(L"Back_42.xml"); }, GetParam()));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Gold"));
    EXPECT_EQ(ValueOf(L"hog", L"B42Lens"), ZoneDone);
}

// The colours are seen before the cracks open, and nothing puts them out in between.
TEST_P(GreatLens, ItsColoursStayUntilTheCracksOpenByThemselvesOrAtAClick)
{
    ASSERT_TRUE(BeginIn(File));
    ASSERT_TRUE(PlayUntil([] { return IsIn(File); }));
    GetView()->RunAction(L"a_skip");
    Game->Run(8);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Lit"));
    EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Glass"));
    if (GetParam() == EPace::Hurried)
    {
        Hand().Click(L"TM_B42MGFlame");
    }
    const auto opens = [] { return GetView()->IsObjectVisible(L"S_Glass"); };
    ASSERT_TRUE(Game->WaitFor(opens, GetParam() == EPace::Hurried ? 0.5f : 6));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Lit"));
    Game->Run(6); // what still waited says nothing any more
    EXPECT_FALSE(g_pHelpMessageWindow->GetVisible());
    EXPECT_TRUE(PlayUntil([] { return IsIn(L"Back_42.xml"); }, GetParam()));
}

INSTANTIATE_TEST_SUITE_P(, GreatLens, testing::Values(EPace::Patient, EPace::Hurried));

}
