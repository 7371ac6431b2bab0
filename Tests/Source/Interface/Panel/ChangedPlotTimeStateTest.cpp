#include "Interface/Panel/ChangedPlotTimeState.h"

#include "Engine/Tavo/TestEngine.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

namespace {

class PlotTimeChange : public testing::Test
{
protected:
    PlotTimeChange() { TempPlayer.SetPlotTimeChangeState(SInfoPlayer::PlotTimePending); }
    ~PlotTimeChange() override { TempPlayer = {}; }

    size_t CountDraws()
    {
        return GetDrawn([this] { Effect.Render(); }).size();
    }

    CTestEngine Engine{L"PlotTimeChange"};
    CChangedPlotTimeState Effect;
};

TEST_F(PlotTimeChange, PlaysItsAnimationsThenLetsThePlayerIn)
{
    const std::string veil = R"(<Properties NameModel="S_Veil"><Anim FileAnim="Veil.xaf" NameAnim="Veil" Speed="0.001"/>
                                </Properties>)";
    Engine.Write(L"Back_100_reg_Geksagon.KVTM", "<Models><Model Name='S_Veil' Width='9' Height='9'/></Models>");
    Engine.Write(L"Veil.xaf", R"(<MaxAnimation><Node name="Veil"><Samples><S v="1"/><S v="1"/></Samples></Node>
                                 </MaxAnimation>)");
    Engine.Write(L"Data/Interface/ChangedPlotTimeStateMenu.xml", "<Objects><Object Type='MAX_ANIM'>" + veil +
                                                                     "</Object><Object Type='max_anim'>" + veil +
                                                                     "</Object></Objects>");
    Effect.Load(9);
    EXPECT_EQ(CountDraws(), 0u);
    Effect.Start();
    Effect.Update(3);
    Effect.Start();
    Effect.Update(4.1f);
    Effect.Update(0.2f);
    EXPECT_EQ(CountDraws(), 1u);
    EXPECT_TRUE(TempPlayer.IsPlotTimeChangePending());
    Effect.Update(0.01f);
    EXPECT_EQ(CountDraws(), 0u);
    EXPECT_TRUE(TempPlayer.IsPlotTimeChangeDone());
}

TEST_F(PlotTimeChange, LoadedAnewMeanwhileItKeepsNobodyWaiting)
{
    Effect.Start();
    Effect.Load(9);
    Effect.Update(0.01f);
    EXPECT_TRUE(TempPlayer.IsPlotTimeChangeDone());
}

}
