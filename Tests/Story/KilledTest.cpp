// Somebody hurries through a chapter, and moments in which a step of the story is under way are remembered. Afterwards
// the game is killed in each of them: it goes on as if the step had come to its end.

#include "Benches/Evenings.h"
#include "GameState.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Story/Chapters.h"
#include "Story/Deeds.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

namespace {

struct SMoment
{
    SInfoPlayer Saved;
    std::string Place; // and time
    size_t Step;
};

class Killed : public testing::TestWithParam<size_t>
{
protected:
    static constexpr float Every = 2; // seconds, from the first one of a step on

    void PassFrame()
    {
        if (g_GameState != GameState::InGame || !g_pLogic->GetEpisod() || !GetView())
        {
            return;
        }
        if (g_pLogic->IsSettled())
        {
            Outcomes.resize(Moments.empty() ? 0 : Moments.back().Step + 1, GetGains());
            StepTime = 0;
            return;
        }
        const float before = std::exchange(StepTime, StepTime + CGameBench::FrameTime);
        if (int((before + Every - 1) / Every) < int((StepTime + Every - 1) / Every))
        {
            g_pLogic->NoteOpenEnds();
            Moments.push_back({TempPlayer, kvt::ToUtf8(GetView()->GetName()) + " after " + std::to_string(StepTime),
                               Outcomes.size()});
        }
    }

    const SChapter& Played = Chapters[GetParam()];
    std::vector<SMoment> Moments;
    std::vector<CDeeds> Outcomes; // of each step
    float StepTime = 0;
};

TEST_P(Killed, InTheMiddleOfItsStepsItGoesOnBehindThem)
{
    const CTestFolder home;
    CopySaveOf(Played, home.Get());
    CGameBench game(home.Get());
    ASSERT_TRUE(*Played.Episode == L'0' ? game.GoToGame() : GoToBonusChapter(game));
    CStoryPlayer player(game, EPace::Hurried);
    game.AfterFrame = [this] { PassFrame(); };
    player.PlayUntil([this] { return Played.IsOver(); });
    game.AfterFrame = [] {};

    ASSERT_FALSE(Moments.empty());
    Outcomes.resize(Moments.back().Step + 1); // the last one may have ended the tale
    for (const SMoment& moment : Moments)
    {
        SCOPED_TRACE(moment.Place);
        TempPlayer = moment.Saved;
        g_NextGameState = GameState::InGame;
        if (g_GameState == GameState::InGame)
        {
            ASSERT_TRUE(g_pLogic->StartSteps());
        }
        game.Run(1);
        const bool plays = player.WaitForHerTurn();
        const bool ended = TempPlayer.GetCurrentProgress().FinishCount > moment.Saved.GetCurrentProgress().FinishCount;
        EXPECT_TRUE(plays || ended);
        EXPECT_EQ(ended ? "" : FindLost(Outcomes[moment.Step], GetGains()), "");
    }
    std::printf("%s: killed %zu times\n", Played.Name, Moments.size());
}

INSTANTIATE_TEST_SUITE_P(, Killed, testing::Range(size_t(0), std::size(Chapters)),
                         [](const auto& one) { return Chapters[one.param].Name; });

}
