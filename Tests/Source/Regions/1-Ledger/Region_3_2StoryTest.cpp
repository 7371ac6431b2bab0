// Mrs. Lantry's desk in the whole program: of its two drawers one goes in when the other comes out, and it lends.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Tavo/Core/Text.h"

#include <gmock/gmock.h>

namespace {

using testing::Contains, testing::HasSubstr;

constexpr const wchar_t *Room = L"Back_3.xml", *Spectacles = L"B3Specs";

struct TheDesk : CPlaceTest
{
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(Room));
        GiveItem(L"B2Opener");
        OpenZone(L"push", L"B2Opener");
    }
    static bool Shows(const wchar_t* model) { return GetView()->IsObjectVisible(model); }
    bool TakeSpectacles()
    {
        return PlayUntil([] { return TempPlayer.HasPredmet(Spectacles); });
    }
};

}

TEST_F(TheDesk, WhoPullsMovesBothForAMomentAndWhoPushesTheOtherOpensIt)
{
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"push", L"B2Opener") == ZoneDone; }));
    Game->Run(2);
    Hand().Click(L"TT_LooseDrawer");
    Game->Run(0.5f);
    EXPECT_TRUE(Shows(L"S_DrawerAjar") && !Shows(L"S_SideOut"));
    Game->Run(2);
    EXPECT_TRUE(!Shows(L"S_DrawerAjar") && Shows(L"S_SideOut") && Shows(L"S_Drawer"));

    Hand().Click(L"TT_LooseDrawer");
    Hand().Click(L"TM_B3SideDrawer"); // before it is back
    Game->Run(3);
    EXPECT_FALSE(Shows(L"S_DrawerAjar") || Shows(L"S_SideOut") || Shows(L"S_Drawer"));
    EXPECT_TRUE(TakeSpectacles());
}

TEST_F(TheDesk, WhatItHoldsIsLentOnlyWithAStampedTicket)
{
    ASSERT_TRUE(PlayUntil([] { return ValueOf(L"mouse", L"B3SideDrawer") == ZoneDone; }));
    Game->Run(2);
    for (const wchar_t* wrong : {L"TF_B3Specs", L"TT_MoonPostage", L"TT_RedPencil", L"TT_Ink"})
    {
        Hand().Click(wrong);
        Game->Run(1);
        EXPECT_TRUE(Shows(L"S_TicketTied") && !TempPlayer.HasPredmet(Spectacles)) << kvt::ToUtf8(wrong);
    }
    Hand().Click(L"TM_B3Stamp");
    Restart(); // before it has come down
    EXPECT_TRUE(TakeSpectacles());
}

TEST_F(TheDesk, ItsCloseUpShutsWithTheSpectaclesAndTheDrawerStaysOpen)
{
    EXPECT_TRUE(Shows(L"S_SideDrawer") && Shows(L"S_StuckPaper"));
    ASSERT_TRUE(TakeSpectacles());
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(Room); }, 6));
    Game->Run(1);
    EXPECT_TRUE(Shows(L"S_DrawerOpen") && !Shows(L"S_SideDrawer") && !Shows(L"S_StuckPaper"));
    EXPECT_EQ(ValueOf(L"region", L"B3R2"), ZoneDone);

    Hand().Click(L"TT_OpenDesk");
    Game->Run(1);
    EXPECT_THAT(Game->Drawn(), Contains(HasSubstr(L"red pencil")));
    EXPECT_TRUE(IsIn(Room)) << "It is searched only when the ledger has been read";
}

TEST_F(TheDesk, AProgramThatEndsBeforeTheOpenDrawerLeavesNoErrandThere)
{
    ASSERT_TRUE(TakeSpectacles());
    Game->Run(3); // it saves
    Restart();
    Game->Run(2);
    EXPECT_TRUE(TempPlayer.HasPredmet(Spectacles));
    EXPECT_EQ(ValueOf(L"region", L"B3R2"), ZoneDone);
}
