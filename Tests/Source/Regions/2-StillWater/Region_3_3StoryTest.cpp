// The three Keepers in the whole program: their script, and what the room does about them.

#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/TestFolder.h"
#include "Tavo/Particles/ParticleSystem.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

namespace {

constexpr const wchar_t *Room = L"Back_3.xml", *Keepers = L"Back_3_reg_3.xml";

struct TheKeepers : testing::Test
{
    CTestFolder Home{"Keepers"};
    std::optional<CGameBench> Game;

    // In the room, with no other work than theirs.
    void SetUp() override
    {
        Restart();
        ASSERT_TRUE(JumpTo(*Game, Room));
        EndZone(L"hint", L"B3Moth");
        EndZone(L"hog", L"B3Hog");
        OpenZone(L"region", L"B3R3");
        OpenZone(L"hint", L"B3R3");
    }
    void Restart()
    {
        Game.reset();
        ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), L"0"));
    }
    static bool ShowsRules() { return g_pGamePanel->Shows().Play == SPanelMode::Solve; }
    bool RoomSparkles() // now and then
    {
        return Game->WaitFor([] {
            std::vector<kvtcore::SDraw> draws;
            CGlobalRenderSystemGetInstance2()->Record(&draws);
            g_pGamePanel->GetLevelParticleSystemB()->Render();
            CGlobalRenderSystemGetInstance2()->Record(nullptr);
            return !draws.empty();
        });
    }
    CHand Hand()
    {
        return {*GetView(), [this] { Game->Step(); }, CGameBench::FrameTime};
    }

    void SolveAndWatchTheDoorOpen()
    {
        ASSERT_TRUE(JumpTo(*Game, Keepers));
        CHand hand = Hand();
        Solution::Find(Keepers)(hand);
        Game->Run(1);
        ASSERT_FALSE(TempPlayer.HasPredmet(L"B3Flint"));
    }
    void PlayToTheEnd(EPace pace)
    {
        const auto isOver = [] { return TempPlayer.HasPredmet(L"B3Flint") && GetView()->GetName() == Room; };
        ASSERT_EQ(CStoryPlayer(*Game, pace).PlayUntil(isOver), CStoryPlayer::EEnd::Arrived);
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B3Flint"), 1);
        EXPECT_EQ(CurrentLogic().GetLogicValue(L"region", L"B3R3"), ZoneDone);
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
