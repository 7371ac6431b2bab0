// The three Keepers in the whole program: their script, and what the room does about them.

#include "Benches/PlaceTest.h"
#include "Benches/Solution.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t *Room = L"Back_3.xml", *Keepers = L"Back_3_reg_3.xml";

struct TheKeepers : CPlaceTest
{
    // In the room, with no other work than theirs.
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(Room));
        EndZone(L"hint", L"B3Moth");
        EndZone(L"hog", L"B3Hog");
        OpenZone(L"region", L"B3R3");
        OpenZone(L"hint", L"B3R3");
    }
    static bool ShowsRules() { return g_pGamePanel->Shows().Play == SPanelMode::Solve; }
    bool RoomSparkles() // now and then
    {
        return Game->WaitFor(
            [] { return !GetDrawn([] { g_pGamePanel->GetLevelParticleSystemB()->Render(); }).empty(); });
    }

    void SolveAndWatchTheDoorOpen()
    {
        ASSERT_TRUE(JumpTo(*Game, Keepers));
        CHand hand = Hand();
        Solution::Find(Keepers)(hand);
        Game->Run(2);
        ASSERT_FALSE(TempPlayer.HasPredmet(L"B3Flint"));
    }
    void PlayToTheEnd(EPace pace)
    {
        ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B3Flint") && IsIn(Room); }, pace));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B3Flint"), 1);
        EXPECT_EQ(ValueOf(L"region", L"B3R3"), ZoneDone);
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ClockOpen"));
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_KeepersWatch"));
        EXPECT_FALSE(GetView()->IsObjectVisible(L"S_Keepers"));
        EXPECT_FALSE(ShowsRules());
    }
};

}

TEST_F(TheKeepers, TheHintLeadsToThemAndTheSolutionBringsTheFlint)
{
    PlayToTheEnd(EPace::Patient);
    Game->Run(3);
    EXPECT_FALSE(RoomSparkles());
}

TEST_F(TheKeepers, LeftHalfWayTheyCanStillBeSkipped)
{
    ASSERT_TRUE(JumpTo(*Game, Keepers));
    Hand().Click(L"TM_B3R3Povernut_01");
    EXPECT_TRUE(ShowsRules());
    Hand().Click({444, -170}); // the close button
    Game->Run(1);
    EXPECT_FALSE(ShowsRules());
    EXPECT_TRUE(RoomSparkles());
    PlayToTheEnd(EPace::Hurried);
}

TEST_F(TheKeepers, AProgramThatEndsWhileTheyAreTurnedComesBackToTheRoom)
{
    ASSERT_TRUE(JumpTo(*Game, Keepers));
    Hand().Click(L"TM_B3R3Povernut_01");
    Restart();
    EXPECT_FALSE(ShowsRules());
    PlayToTheEnd(EPace::Patient);
}

TEST_F(TheKeepers, AProgramThatEndsBeforeTheHeronIsOutLosesNoFlint)
{
    SolveAndWatchTheDoorOpen();
    Restart();
    PlayToTheEnd(EPace::Patient);
}

TEST_F(TheKeepers, WhoLeavesBeforeTheHeronIsOutGetsTheFlintAllTheSame)
{
    SolveAndWatchTheDoorOpen();
    Game->Click({0, 0, -276}); // the way back
    Game->Run(1);
    ASSERT_TRUE(TempPlayer.HasPredmet(L"B3Flint"));
    PlayToTheEnd(EPace::Patient);
}
