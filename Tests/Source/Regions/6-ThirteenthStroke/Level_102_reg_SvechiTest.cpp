#include "Regions/6-ThirteenthStroke/Level_102_reg_Svechi.h"

#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

// Its rules are those of the skylight, see Region_32_2Test.
TEST(Cake, IsWonWithOneFlame)
{
    SceneBench<CLevel_102_reg_Svechi> table(L"Back_102_reg_Svechi.xml");
    table.StartWith(L"active_MG_svechi_B102Svechi");
    table->SetObjectVisible(L"S_Line_04", true); // the script shows cake and candles
    table->SetObjectVisible(L"S_KrugMG_01A", true);
    table.Solve();
    EXPECT_TRUE(table.Shows(L"S_Connect_12") && table.Shows(L"S_KrugMG_sel_10"));
    EXPECT_EQ(table.Ran(L"a_win_minigame_B102Svechi"), 1);
    EXPECT_EQ(table.CountProblems(), 0);
}
