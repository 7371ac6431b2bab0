// The word lock in the whole program: its script, and what the hall does about it.

#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr const wchar_t *Hall = L"Back_2.xml", *Lock = L"Back_2_reg_1.xml", *Handle = L"B2Handle";
constexpr kvtmath::Vec3 WayBack{0, 0, -276};

struct TheWordLock : CPlaceTest
{
    void SetUp() override
    {
        ASSERT_TRUE(BeginEpisode(*Game, Episode));
        EndZone(L"find", L"lantry_1");    // her first talk
        ASSERT_TRUE(JumpTo(*Game, Hall)); // which opens the lock: she may try it long before she needs what is in it
    }
    void ExpectOneHandle(EPace pace)
    {
        ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(Handle) && IsIn(Hall); }, pace));
        Game->Run(6);
        EXPECT_EQ(TempPlayer.GetPredmetCount(Handle), 1);
        EXPECT_EQ(ValueOf(L"region", L"B2R1"), ZoneDone);
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_LongDrawerOpen"));
        EXPECT_NE(g_pGamePanel->Shows().Play, SPanelMode::Solve);
    }
};

}

TEST_F(TheWordLock, TheHintLeadsToItAndTheWordBringsTheHandle)
{
    ExpectOneHandle(EPace::Patient);
}

TEST_F(TheWordLock, MrsLantryPutsInAWordOnlyAfterThreeWrongOnes)
{
    const auto helps = [this] {
        return testing::Matches(testing::Contains(testing::HasSubstr(L"Printer's letters")))(Game->Drawn());
    };
    ASSERT_TRUE(JumpTo(*Game, Lock));
    for (const wchar_t* miss : {L"B2_R1_MG_please", L"B2_R1_MG_wrong_word", L"B2_R1_MG_backwards"})
    {
        Game->Run(4);
        EXPECT_FALSE(helps());
        GetView()->RunAction(miss);
    }
    EXPECT_TRUE(Game->WaitFor(helps, 7)) << "once the other words can have been read";
}

TEST_F(TheWordLock, LeftOnceItCanStillBeSkipped)
{
    ASSERT_TRUE(JumpTo(*Game, Lock));
    Game->Click(WayBack);
    Game->Run(1);
    EXPECT_NE(g_pGamePanel->Shows().Play, SPanelMode::Solve);
    ExpectOneHandle(EPace::Hurried);
}

TEST_F(TheWordLock, WhoLeavesRightAfterASkipGetsTheHandleAllTheSame)
{
    ASSERT_TRUE(JumpTo(*Game, Lock));
    GetView()->RunAction(L"a_skip");
    Game->Click(WayBack);
    Game->Run(1);
    ASSERT_TRUE(TempPlayer.HasPredmet(Handle));
    ExpectOneHandle(EPace::Patient);
}

TEST_F(TheWordLock, AProgramThatEndsWhileTheDrawerOpensLosesNoHandle)
{
    ASSERT_TRUE(JumpTo(*Game, Lock));
    GetView()->RunAction(L"a_skip");
    Game->Run(3);
    ASSERT_FALSE(TempPlayer.HasPredmet(Handle));
    Restart();
    ExpectOneHandle(EPace::Patient);
}
