// A close-up that belongs to no scene, with the panel around it.

#include "Benches/PanelBench.h"
#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

TEST(GlobalRegion, ItsRewardReachesThePanelWhenItHasGone)
{
    CPanelBench panel({.Scripts = R"(<Action Name="del_glob_region_Box.xml">
        <Add Type="Predmet" par1="Mop" par_i1="1" par2="predmet_menu"/></Action>)"});
    panel.Episode().OpenGlobalRegion(L"Box.xml", {}, true, true);
    panel.Run(1);
    panel.Episode().GetGlobalRegion()->DecRestCount();
    panel.Run(3);
    ASSERT_TRUE(panel.Episode().IsItemMenuOpen());
    panel.Click(CPanelBench::Nothing);
    panel.Run(2);
    EXPECT_TRUE(panel.FindInInventory(L"Mop"));
}

TEST(GlobalRegion, LeavesItsSparklesToTheCloseUpBelow)
{
    struct SBelow : CBaseRegion
    {
        using CBaseRegion::SparklesB;
    };
    CPanelBench panel;
    SBelow below, above;
    below.InitBack(nullptr, panel.Episode().GetLevel());
    above.InitBack(nullptr, nullptr);
    below.StartBack(CBaseBack::StartFull);
    above.StartBack(CBaseBack::StartFull);
    ASSERT_TRUE(below.SparklesB && above.SparklesB);
    EXPECT_NE(below.SparklesB, above.SparklesB);
}
