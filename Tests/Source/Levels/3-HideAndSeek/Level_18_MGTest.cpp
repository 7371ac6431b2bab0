#include "Levels/3-HideAndSeek/Level_18_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_18_MG.xml", Active = L"active_mg_b18_mg", Win = L"a_final_b18_mg";
constexpr auto Slip = L"A_OkoshkoFinal";

// A tally, and the place on which it begins, is written as its board and its row: 23.
struct Level_18_MG : testing::Test
{
    SceneBench<CLevel_18_MG> Desk{File};
    std::map<int, kvtmath::Vec3> Places;
    kvtmath::Vec3 Clipboard;

    Level_18_MG()
    {
        Desk.StartWith(Active);
        for (int i = 0; i < 20; i++)
        {
            const int place = (i / 4 + 1) * 10 + i % 4 + 1;
            Places[place] = Desk.Hand().PivotOf(MeshOf(place));
        }
        Clipboard = Desk.Hand().PivotOf(Slip);
    }

    static std::wstring MeshOf(int tally) { return kvt::Format(L"TM_B18Fishka%d_%.2d", tally / 10, tally % 10); }
    void Click(std::initializer_list<int> tallies, float pause = 1.2f)
    {
        for (const int tally : tallies)
        {
            Desk.Click(MeshOf(tally));
            Desk.Step(pause);
        }
    }
    // Where their pictures are; 0: on no place, -1: in the cupboard.
    std::vector<int> Where(std::initializer_list<int> tallies)
    {
        std::vector<int> found;
        for (const int tally : tallies)
        {
            const kvtmath::Vec3 at = Desk.Hand().PivotOf(kvt::Format(L"S_Fishka%d_%.2d", tally / 10, tally % 10));
            const auto place =
                std::ranges::find_if(Places, [&](const auto& one) { return kvtmath::Distance2D(one.second, at) < 1; });
            found.push_back(place != Places.end() ? place->first : at.x < -600 ? -1 : 0);
        }
        return found;
    }
    bool SlipIsOut() { return Desk.Shows(Slip) && kvtmath::Distance2D(Desk.Hand().PivotOf(Slip), Clipboard) < 1; }
};

}

TEST_F(Level_18_MG, ItsSolutionLetsTheSlipOutOnce)
{
    EXPECT_FALSE(Desk.Shows(Slip));
    Desk.Solve();
    Desk.Hand().ClickAtOnce(MeshOf(24)); // it slides away
    Desk.Run(L"a_reload_minigame");
    Desk.Step(1);
    EXPECT_TRUE(SlipIsOut());
    EXPECT_THAT(Where({11, 24}), ElementsAre(-1, -1));
    EXPECT_EQ(Desk.Ran(Win), 1);
    EXPECT_EQ(Desk.CountProblems(), 0);
}

TEST_F(Level_18_MG, TalliesSinkAndABoardLendsOnlyOne)
{
    Click({12, 13, 31, 44});
    EXPECT_THAT(Where({11, 12, 13, 14, 31, 44}), ElementsAre(12, 54, 13, 14, 53, 52));
    EXPECT_EQ(Desk.Ran(L"a_lent_minigame_Back_18_MG"), 1) << "The third stick is refused without a word";
    Click({12});
    EXPECT_THAT(Where({11, 12, 31, 44}), ElementsAre(12, 11, 54, 53));
}

TEST_F(Level_18_MG, OnlyTheFourThatFitClearTheDeskAndOnlyTheHollowOneOpens)
{
    Click({41, 33, 23, 14});
    EXPECT_THAT(Where({14}), ElementsAre(51));
    EXPECT_THAT(TempPlayer.CompletedMinigames, IsEmpty());
    EXPECT_EQ(Desk.Ran(L"a_does_not_fit_b18_mg"), 1);
    Click({23, 24});
    EXPECT_EQ(Desk.Ran(L"a_fits_b18_mg"), 1);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B18_MG"));
    EXPECT_THAT(Where({23, 24}), ElementsAre(-1, 31)); // the tray has come to where the third board hung
    Click({14, 33, 41});
    EXPECT_EQ(Desk.Ran(Win), 0);
    Click({24});
    EXPECT_EQ(Desk.Ran(Win), 1);
}

TEST_F(Level_18_MG, AResetEndsTheMoveAndFetchesTheBoardsBack)
{
    Click({14, 24, 33});
    Click({41}, 0.3f);
    Desk.Run(L"a_reload_minigame");
    Desk.Step(1.5f);
    EXPECT_EQ(Desk.Ran(L"a_fits_b18_mg"), 0) << "She would hear of tallies that have gone back";
    EXPECT_THAT(Where({11, 14, 41}), ElementsAre(11, 14, 41));
    EXPECT_TRUE(Desk.Shows(L"S_TenPlanki_01_Sglaj")) << "The boards' shadows went with them";
    EXPECT_EQ(Desk.Ran(L"a_panel_B14Tally"), 0) << "The skip would wait anew";

    Click({14, 24, 33, 41});
    Desk.Run(L"a_reload_minigame");
    EXPECT_EQ(Desk.Ran(L"a_panel_B14Tally"), 1) << "The panel would still speak of the solved boards";
    Desk.Solve();
    EXPECT_EQ(Desk.Ran(Win), 1);
}

TEST_F(Level_18_MG, ASkipInTheMiddleOfAHopFliesTheWholeWayAndLeavesTheWinToTheScript)
{
    Click({24}, 0.4f);
    Desk.Run(L"a_skip");
    Desk.Step(0.3f);
    EXPECT_FALSE(SlipIsOut());
    Desk.Step(0.3f);
    EXPECT_TRUE(SlipIsOut());
    EXPECT_THAT(Where({23, 24}), ElementsAre(-1, -1));
    EXPECT_EQ(Desk.Ran(Win), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B18_MG"));

    Desk.Leave(); // and a replay begins anew
    Desk.Start();
    Desk.Solve();
    EXPECT_EQ(Desk.Ran(Win), 1);
}

TEST(Level_18_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_18_MG> desk(File, R"(<Object NameModel="S_MebelShesterenki_02"/>
        <Object NameModel="S_Fishka2_04" Visible="0"/><Object TriangleModel="TM_B18Fishka1_01"/>)");
    desk.StartWith(Active);
    desk.Click(L"TM_B18Fishka1_01");
    desk.Run(L"a_skip");
    desk.Step(1);
    EXPECT_TRUE(desk.Shows(L"S_Fishka2_04"));
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B18_MG"));
}
