#include "Levels/Extras/Level_Extras_MG.h"

#include "Benches/PlaceTest.h"
#include "Benches/SceneBench.h"
#include "Benches/Solution.h"
#include "GameState.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using kvtmath::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_Extras_MG.xml", Won = L"a_MGExtras_complete", Rises = L"Extras_MG_fin_anim";

TEST(ParcelTray, ADamagedStageLosesOnlyWhatIsWrongInIt)
{
    CTestEngine engine(L"ParcelTray");
    engine.Write(L"DataCE/BonusMiniGame/MG_5_Level_1.xml", R"(<stone>
        <Cell Index="64" ID="0" Type="2"/><Cell Index="-1"/><Cell ID="5"/><Cell Index="3" ID="2000000000"/>
        <Cell Index="3" ID="-1"/><Cell Index="7" Type="2"/><Cell Index="6" Type="3"/><Cell Index="4" ID="2"/>
        <Cell Index="31" ID="3" Type="4"/><Cell Index="39" ID="3"/></stone>)");
    ParcelTray tray = ParcelTray::LoadStage(1);
    ASSERT_EQ(tray.GetStones().size(), 4u);
    EXPECT_FALSE(tray.CanMove(0, 1)) << "A row does not go on in the next";
    EXPECT_FALSE(tray.CanMove(1, 1)) << "Nobody has named it";
    EXPECT_FALSE(tray.FindStoneAtExit()) << "That one is upright";
    tray.MoveStone(0, -1);
    tray.MoveStone(0, -1); // a stone without a type is in the way too
    EXPECT_EQ(tray.GetStones()[0].Cell, 6);

    EXPECT_THAT(ParcelTray::LoadStage(2).GetStones(), IsEmpty());
    EXPECT_TRUE(engine.Log().Contains(L"MG_5_Level_2.xml"));
    engine.Log().Clear();
}

// ---- The first stage: the teal parcel on the cells 24 and 25, an upright one in its way from 14 to 30

struct Level_Extras_MG : testing::Test
{
    SceneBench<CLevel_Extras_MG> Engine{File};

    Level_Extras_MG() { Engine.Start(); }

    static Vec3 Grip(int cell, float dx = 0) { return ParcelTray::GetCellPlace(cell) + Vec3{25 + dx, 0, -15}; }
    float TealMovedBy() { return Engine.Hand().PivotOf(L"S_KristalDv").x - ParcelTray::GetCellPlace(24).x; }
};

TEST_F(Level_Extras_MG, AStoneStopsAtAnotherFollowsBackAtOnceAndSettlesOnItsCells)
{
    CHand hand = Engine.Hand();
    hand.MoveTo(Grip(24));
    hand.Press();
    hand.MoveTo(Grip(31, 50));
    EXPECT_NEAR(TealMovedBy(), 4 * 74, 0.1f);
    hand.MoveTo(Grip(31, 20));
    EXPECT_NEAR(TealMovedBy(), 4 * 74 - 30, 1.5f);
    hand.Release();
    Engine.Step(0.1f);
    EXPECT_NEAR(TealMovedBy(), 4 * 74, 0.1f);
    EXPECT_EQ(Engine.Played(L"Extras_M_Otpuskaem_tochku"), 1);

    Engine.Run(L"a_reload_minigame");
    Engine.Step(0.1f);
    EXPECT_NEAR(TealMovedBy(), 0, 0.1f);
    EXPECT_EQ(Engine.Ran(Won), 0);
}

TEST_F(Level_Extras_MG, AStageCountsOnceHoweverOftenItIsSolved)
{
    Engine.Solve();
    EXPECT_NEAR(TealMovedBy(), 8 * 74, 0.1f);
    Engine.Leave();
    Engine.Start();
    Engine.Solve();
    EXPECT_EQ(Engine.Ran(Won), 2);
    EXPECT_EQ(Engine.Ran(Rises), 1);
    EXPECT_EQ(TempPlayer.MachineStagesDone, 1);
    EXPECT_EQ(TempPlayer.BonusLevelsDone.size(), 1u);
    EXPECT_EQ(Engine.CountProblems(), 0);
}

TEST_F(Level_Extras_MG, ASkipWhileTheParcelLeavesOrAfterItCompletesNothingMore)
{
    Engine.Drag(Grip(22), Grip(14));
    Engine.Step(0.1f);
    CHand hand = Engine.Hand();
    hand.MoveTo(Grip(24));
    hand.Press();
    hand.MoveTo(Grip(30));
    hand.MoveTo(Grip(31));
    for (int i = 0; i < 2; i++)
    {
        Engine.Run(L"a_skip");
        Engine.Step(0.5f);
    }
    EXPECT_EQ(Engine.Ran(Won), 1);
    EXPECT_EQ(TempPlayer.BonusLevelsDone.size(), 1u);
}

TEST_F(Level_Extras_MG, ASkipEndsTheDragAndRaisesTheGaugeButIsNotRecorded)
{
    Engine.Drag(Grip(22), Grip(14));
    Engine.Step(0.1f);
    CHand hand = Engine.Hand();
    hand.MoveTo(Grip(24));
    hand.Press();
    Engine.Run(L"a_skip");
    hand.MoveTo(Grip(31), 20);
    Engine.Step(1);
    EXPECT_EQ(Engine.Ran(Won), 1);
    EXPECT_EQ(TempPlayer.MachineStagesDone, 1);
    EXPECT_THAT(TempPlayer.BonusLevelsDone, IsEmpty());
}

TEST(Level_Extras_MGDamaged, WithoutItsObjectsItCanBeSkipped)
{
    DamagedBench<CLevel_Extras_MG> engine(File, R"(<Object NameModel="S_Zasov"/>)");
    engine.Start();
    engine.Click({0, 0});
    engine.Run(L"a_skip");
    engine.Step(0.1f);
    EXPECT_EQ(engine.Ran(Won), 1);
}

// ---- In the whole program

using TheEngine = CPlaceTest;

TEST_F(TheEngine, TwentyStagesFollowEachOtherFillTheGlassAndEarnTheMerit)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"2", {.Replayed = L"BMM_MG"}));
    const auto isReady = [] { return IsIn(File) && GetView()->CanPick(); };
    ASSERT_TRUE(Game->WaitFor(isReady));
    const float empty = Hand().PivotOf(L"A_Alfa").z;
    Game->Log().Clear();
    for (int stage = 1; stage <= 20; stage++)
    {
        EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
        CHand hand = Hand();
        Solution::Find(File)(hand);
        ASSERT_EQ(TempPlayer.MachineStagesDone, stage);
        Game->Run(4);
        ASSERT_TRUE(Game->WaitFor(isReady));
    }
    EXPECT_NEAR(Hand().PivotOf(L"A_Alfa").z - empty, 145, 0.1f);
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(22));
    EXPECT_EQ(Game->Log().CountProblems(), 0);
}

}
