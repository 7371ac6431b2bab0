#include "Levels/3-HideAndSeek/Level_14_MG.h"

#include "Benches/SceneBench.h"

#include <algorithm>
#include <gtest/gtest.h>

namespace {

constexpr auto File = L"Back_14_MG.xml", Active = L"start_b14_mg", Win = L"a_win_minigame_B14_MG";

std::wstring OnBench(int part)
{
    return kvt::Format(L"TSF_B14MG_Detal%d", part);
}

std::wstring InFrame(int part)
{
    return kvt::Format(L"TSP_B14MG_Detal%d", part);
}

struct Level_14_MG : testing::Test
{
    SceneBench<CLevel_14_MG> Winch{File};

    void SetUp() override
    {
        Winch.Set(Active, 1);
        Winch.StartWith(L"wait_lever_b14_mg");
    }
    void Drag(int part, int place)
    {
        Winch.Drag(OnBench(part), InFrame(place));
        Winch.Step(0.6f);
    }
    bool IsMarked(int part) { return Winch.Shows(kvt::Format(L"S_B14MG_Detal%d_sel", part)); }
    bool Glows(int part)
    {
        Winch.Hover(OnBench(part));
        Winch.Step(0.4f);
        const std::vector<std::wstring> glowing = Winch.Drawn(kvtcore::EDraw::Overlay);
        return std::ranges::count(glowing, kvt::Format(L"SF_B14MG_Detal%d", part)) > 0;
    }
    bool Lies(int part) { return Winch.Shows(kvt::Format(L"SF_B14MG_Detal%d", part)); }
};

}

TEST_F(Level_14_MG, ItsSolutionWinsOnceAndASolvedStartTellsItAgain)
{
    Winch.Solve();
    Winch.Run(L"a_skip");
    Winch.Step(1);
    EXPECT_EQ(Winch.Ran(Win), 1);
    Winch.Leave();
    Winch.Set(Active, ZoneDone);
    Winch.Start();
    EXPECT_EQ(Winch.Ran(Win), 2);
    EXPECT_EQ(Winch.CountProblems(), 0);
}

TEST_F(Level_14_MG, APartWaitsForTheOneThatItSitsOn)
{
    int refused = 0;
    for (const auto& [part, base] : {std::pair{3, 7}, {5, 8}, {9, 4}})
    {
        SCOPED_TRACE(part);
        Drag(part, part);
        EXPECT_TRUE(Lies(part));
        EXPECT_EQ(Winch.Ran(L"a_early_detal_B14_MG"), ++refused);
        EXPECT_TRUE(IsMarked(base) && !IsMarked(part));
        EXPECT_TRUE(Glows(base) && !Glows(part));
        Drag(base, base);
        EXPECT_TRUE(IsMarked(part) && !IsMarked(base));
        Drag(part, part);
        EXPECT_FALSE(Lies(part));
    }
}

TEST_F(Level_14_MG, AWrongPlaceAndTheRightButtonSendAPartHomeAndTwoClicksPutItIn)
{
    const kvtmath::Vec3 home = Winch.PlaceOf(OnBench(2));
    Drag(2, 7);
    EXPECT_TRUE(Lies(2));
    EXPECT_EQ(Winch.Ran(L"a_misfit_minigame_Back_14_MG"), 1);
    Drag(2, 4);
    EXPECT_TRUE(Lies(2));
    EXPECT_EQ(Winch.Ran(L"a_screws_minigame_Back_14_MG"), 1);
    EXPECT_EQ(Winch.Ran(L"a_misfit_minigame_Back_14_MG"), 1);
    Winch.Click(OnBench(2));
    Winch.Hover(InFrame(2));
    Winch.Hand().RightClick();
    Winch.Step(0.6f);
    EXPECT_LT(kvtmath::Distance2D(Winch.PlaceOf(OnBench(2)), home), 1);
    Winch.Click(OnBench(2));
    Winch.Click(InFrame(2));
    Winch.Step(0.6f);
    EXPECT_TRUE(Winch.Shows(L"S_Detal2_ten"));
}

TEST_F(Level_14_MG, AResetWithAPartInHandAndASecondVisitFindTheBenchAsItWas)
{
    const kvtmath::Vec3 home = Winch.PlaceOf(OnBench(7));
    Drag(7, 7);
    Winch.Click(OnBench(3));
    Winch.Run(L"a_reload_minigame");
    Winch.Step(0.1f);
    EXPECT_TRUE(Lies(7));
    Drag(3, 3);
    EXPECT_TRUE(Lies(3)) << "It waits for the axle again";
    Winch.Leave();
    Winch.Start();
    EXPECT_LT(kvtmath::Distance2D(Winch.PlaceOf(OnBench(7)), home), 1);
}

TEST_F(Level_14_MG, ASkipWithAPartInHandWinsOnce)
{
    Drag(8, 8);
    Winch.Click(OnBench(6));
    Winch.Run(L"a_skip");
    Winch.Run(L"a_reload_minigame");
    Winch.Step(2);
    EXPECT_EQ(Winch.Ran(Win), 1);
}

TEST_F(Level_14_MG, ASkipLeavesWhatIsInTheFrame)
{
    Drag(2, 2);
    Winch.Run(L"a_skip");
    Winch.Step(0.1f);
    EXPECT_FALSE(IsMarked(2)) << "Its star would shine on the empty bench";
    EXPECT_TRUE(Winch.Shows(L"S_Detal2_ten"));
}

TEST(Level_14_MGDamaged, WithoutItsPartsItCanStillBeSkipped)
{
    DamagedBench<CLevel_14_MG> winch(File, R"(<Object NameModel="S_MebOsDetal4"/>
        <Object NameModel="A_PuhLetaet_02"/><Object TriangleModel="TSF_B14MG_Detal2"/>)");
    winch.StartWith(Active);
    winch.Hand().DragBy(OnBench(2), {100, 0, 0});
    winch.Run(L"a_skip");
    winch.Step(1);
    EXPECT_EQ(winch.Ran(Win), 1);
}
