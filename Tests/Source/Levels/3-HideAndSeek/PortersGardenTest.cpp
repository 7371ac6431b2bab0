// The garden and its three puzzles in the whole program: their scripts, and what the garden shows of them.

#include "Benches/Shortcuts.h"
#include "Benches/StoryPlayer.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

constexpr auto Garden = L"Back_23.xml";

struct PortersGarden : testing::Test
{
    CTestFolder Home{"Garden"};
    std::optional<CGameBench> Game;

    void SetUp() override
    {
        Restart();
        ASSERT_TRUE(JumpTo(*Game, Garden));
        GiveItem(L"B23Verhushka");
    }
    void Restart()
    {
        Game.reset();
        ASSERT_TRUE(BeginEpisode(Game.emplace(Home.Get()), L"0"));
    }
    bool Play(EPace pace, const std::function<bool()>& until)
    {
        return CStoryPlayer(*Game, pace).PlayUntil(until) == CStoryPlayer::EEnd::Arrived;
    }
    void PlayToTheEnd(EPace pace)
    {
        ASSERT_TRUE(Play(pace, [] {
            return TempPlayer.HasPredmet(L"B23Caps") && TempPlayer.HasPredmet(L"B21Slippers") && GetView() &&
                   GetView()->GetName() == Garden && GetView()->CanPick();
        }));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B23Caps"), 1);
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B21Slippers"), 1);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B23Verhushka") || TempPlayer.HasPredmet(L"B23Key"));
        for (const auto& [after, before] :
             {std::pair{L"S_Proud", L"S_Hatted"}, {L"S_DoorOpen", L"S_Door"}, {L"S_WashingTidy", L"S_Washing"}})
        {
            EXPECT_TRUE(GetView()->IsObjectVisible(after)) << after;
            EXPECT_FALSE(GetView()->IsObjectVisible(before)) << before;
        }
    }
};

TEST_F(PortersGarden, TheHintsLeadThroughItAndTheSolutionsBringCapsAndSlippers)
{
    PlayToTheEnd(EPace::Patient);
}

TEST_F(PortersGarden, AllOfItCanBeSkipped)
{
    PlayToTheEnd(EPace::Hurried);
}

TEST_F(PortersGarden, AProgramThatEndsWithTheHatOnLosesNoFeathers)
{
    ASSERT_TRUE(Play(EPace::Patient, [] { return !TempPlayer.HasPredmet(L"B23Verhushka"); }));
    Restart();
    ASSERT_TRUE(JumpTo(*Game, L"Back_23_reg_6.xml"));
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Alfa"));
    PlayToTheEnd(EPace::Patient);
}

TEST_F(PortersGarden, WhoLeavesRightAfterASkipGetsHerPrizeAllTheSame)
{
    for (const auto& [place, back, prize] : {std::tuple{L"Back_21_MG.xml", L"TPO_B21MGBack", L"B21Slippers"},
                                             {L"Back_23_MG.xml", L"TPO_B23MGBack", L"B23Caps"}})
    {
        ASSERT_TRUE(JumpTo(*Game, place));
        GetView()->RunAction(L"a_skip");
        CHand(
            *GetView(), [this] { Game->Step(); }, CGameBench::FrameTime)
            .Click(back);
        Game->Run(8);
        EXPECT_EQ(TempPlayer.GetPredmetCount(prize), 1) << place;
        EXPECT_EQ(GetView()->GetName(), Garden);
    }
}

}
