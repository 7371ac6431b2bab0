// A close-up that belongs to no scene, with the panel around it.

#include "Benches/PanelBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

TEST(GlobalRegion, ItsRewardReachesThePanelWhenItHasGone)
{
    CPanelBench panel({.Scripts = R"(<Action Name="del_glob_region_Box.xml">
        <Add Type="Predmet" par1="Mop" par_i1="1" par2="predmet_menu"/></Action>)"});
    panel.Episode().OpenGlobalRegion(L"Box.xml", {}, true, true);
    panel.Run(1);
    Inside(*panel.Episode().GetGlobalRegion()).DecRestCount();
    panel.Run(3);
    ASSERT_TRUE(panel.Episode().IsItemMenuOpen());
    panel.Click(CPanelBench::Nothing);
    panel.Run(2);
    EXPECT_TRUE(panel.FindInInventory(L"Mop"));
}

TEST(GlobalRegion, ASecondOneWaitsUntilTheFirstHasClosed)
{
    CPanelBench panel({.Scripts = CPanelBench::Counting("close_glob_region_Box.xml")});
    for (const int closed : {0, 1, 2})
    {
        panel.Episode().OpenGlobalRegion(L"Box.xml", {}, true, true);
        panel.Run(3);
        EXPECT_TRUE(panel.Episode().IsGlobalRegionOpen(L"Box.xml"));
        EXPECT_EQ(CPanelBench::CountRuns(), 2 * closed); // when it begins to close, and when it has gone
    }
}

TEST(GlobalRegion, LeavesItsSparklesToTheCloseUpBelow)
{
    CPanelBench panel;
    CBaseRegion below, above;
    below.InitBack(nullptr, panel.Episode().GetLevel());
    above.InitBack(nullptr, nullptr);
    Inside(below).StartBack(CBaseBack::StartFull);
    Inside(above).StartBack(CBaseBack::StartFull);
    ASSERT_TRUE(Inside(below).Sparkles()->GetZoneSystem() && Inside(above).Sparkles()->GetZoneSystem());
    EXPECT_NE(Inside(below).Sparkles()->GetZoneSystem(), Inside(above).Sparkles()->GetZoneSystem());
}
