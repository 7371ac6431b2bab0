// A child plays the built game for some evenings; then it must still be possible to finish the chapter.

#include "App/Source/DevConsole.h"
#include "Benches/FirstChapterWalk.h"
#include "Benches/RandomPlayer.h"
#include "GameState.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Support/Seeds.h"
#include "Support/TestFolder.h"

#include <algorithm>

#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

bool IsSceneAtRest()
{
    const CBaseEpisod* episode = g_pLogic->GetEpisod();
    return episode && episode->CanInteract() && g_pLogic->IsSettled() && !episode->IsItemMenuOpen() &&
           TempPlayer.GetCurrentProgress().PendingPredmet.empty();
}

// From there on she is in the second chapter, where the walk knows no way.
bool HasSeenQuayStreet()
{
    return !CurrentLogic().IsBackBegPending(L"Back_4.xml");
}

// An item is hers from its finding to its use, once, in her record and on the panel.
void CheckItems()
{
    if (TempPlayer.ProgressIndex != ProgressSlot::MainStory)
    {
        return;
    }
    const SLogicSave& logic = CurrentLogic();
    const auto& row = g_pGamePanel->GetParts().Inventory.GetItems();
    for (const std::wstring item : {L"B1Sovok", L"B1Key", L"B2Opener", L"B3Oil", L"B3Specs", L"H3Lantern", L"B2Badge"})
    {
        const int found =
            item == L"H3Lantern" ? logic.GetComplexObjectValue(L"hog", L"H3Shelf") : logic.GetLogicValue(L"find", item);
        const int due = found == ZoneDone && logic.GetLogicValue(L"push", item) != ZoneDone;
        ASSERT_LE(TempPlayer.GetPredmetCount(item), due) << item;
        if (!IsSceneAtRest())
        {
            continue;
        }
        ASSERT_EQ(TempPlayer.GetPredmetCount(item), due) << item;
        const auto isIt = [&](const SPanelItem& one) { return one.Name == item && !one.IsGone(); };
        if (g_pGamePanel->GetMode() == CGamePanel::Push)
        {
            ASSERT_EQ(std::ranges::count_if(row, isIt), due) << item;
        }
    }
}

// How far each player has come. Nobody loses a move unless the program is killed, and nobody gets one but by playing.
class CLedger
{
public:
    void Check()
    {
        std::erase_if(Players, [](const auto& player) { return !BaseP->HasPlayerName(player.first); });
        if (TempPlayer.Name.empty() || TempPlayer.ProgressIndex != ProgressSlot::MainStory)
        {
            return;
        }
        const SStanding now{TempPlayer.GetCurrentProgress().FinishCount, CFirstChapterWalk::CountMovesDone()};
        SPlayer& known = Players[TempPlayer.Name];
        const bool plays = g_GameState == GameState::InGame || WasPlaying;
        EXPECT_TRUE(known.WasKilled || now >= known.Standing) << "She is back at move " << now.second;
        EXPECT_TRUE(plays || now <= known.Standing) << "She has been given moves: " << now.second;
        known = {now, false};
        WasPlaying = g_GameState == GameState::InGame;
    }

    void NoteKill() { Players[TempPlayer.Name].WasKilled = true; }

private:
    using SStanding = std::pair<int, int>; // games finished, moves in this one
    struct SPlayer
    {
        SStanding Standing;
        bool WasKilled = false;
    };

    std::map<std::wstring, SPlayer> Players;
    bool WasPlaying = false;
};

class RandomPlay : public testing::TestWithParam<unsigned>
{
protected:
    void Start()
    {
        Game.emplace(Home.Get());
        ProblemsAtStart = Game->Log().CountProblems(); // about the sound device
        Child.emplace(*Game, Dice());
        Child->AfterFrame = [this] { Check(); };
        Check();
    }

    void Check()
    {
        if (!HasFailure()) // the first tells most
        {
            SCOPED_TRACE(testing::Message() << "Frame " << Game->GetFrameCount() << ", screen " << g_GameState);
            Ledger.Check();
            CheckItems();
            EXPECT_EQ(Game->Log().CountProblems(), ProblemsAtStart);
        }
    }

    void Close() { Game.reset(); }

    // Nothing of what the program writes from now on stays.
    void Kill()
    {
        const CTestFolder disk;
        fs::copy(Home.Get(), disk.Get(), fs::copy_options::recursive);
        Ledger.NoteKill();
        Close();
        fs::remove_all(Home.Get());
        fs::copy(disk.Get(), Home.Get(), fs::copy_options::recursive);
    }

    // Left alone she would seldom see the end of the chapter.
    void Help(int moves)
    {
        ASSERT_NO_FATAL_FAILURE(ReturnToStory());
        for (CFirstChapterWalk walk(*Game); moves > 0 && !HasSeenQuayStreet() && walk.HasMoveLeft(); --moves)
        {
            ASSERT_TRUE(walk.MakeMove());
        }
        Check();
    }

    void ReturnToStory()
    {
        if (!Child->ReturnToScene())
        {
            ASSERT_FALSE(Game->IsRunning()) << "No way leads out of screen " << g_GameState;
            Close(); // her last click has quit the program
            Start();
            ASSERT_TRUE(Child->ReturnToScene());
        }
        Game->Run(3); // she may be on her way to Quay Street
        Check();
    }

    void PlayAnEvening()
    {
        for (int round = 0; round < 3 && Game->IsRunning() && !HasFailure(); ++round)
        {
            if (Dice() % 3 != 0)
            {
                Help(int(Dice() % 14));
            }
            Child->Play(int(Dice() % 200));
        }
    }

    void Finish(bool byHints)
    {
        ASSERT_NO_FATAL_FAILURE(ReturnToStory());
        if (HasSeenQuayStreet())
        {
            ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
        }
        else if (byHints)
        {
            TempPlayer.Hint = 1;        // she may have switched them off
            TempPlayer.PanelLocked = 1; // whoever plays by itself raises no panel
            g_AutoPlayMode = 1;
            ASSERT_TRUE(Game->WaitFor(CFirstChapterWalk::IsOnQuayStreet, 600))
                << "Hints end after move " << CFirstChapterWalk::CountMovesDone();
            g_AutoPlayMode = 0;
        }
        else
        {
            ASSERT_TRUE(CFirstChapterWalk(*Game).GoToQuayStreet());
        }
        Check();
        CFirstChapterWalk::ExpectTheChapterIsDone();
    }

    void TearDown() override
    {
        if (const char* folder = std::getenv("PICTURES"); folder && HasFailure() && Game)
        {
            Game->Picture().Save(fs::path(folder) / (std::to_string(GetParam()) + ".png"));
        }
    }

    std::mt19937 Dice{GetParam()};
    CTestFolder Home;
    std::optional<CGameBench> Game;
    std::optional<CRandomPlayer> Child;
    CLedger Ledger;
    int ProblemsAtStart = 0;
};

TEST_P(RandomPlay, LeavesAGameThatCanBeFinished)
{
    Start();
    for (int evenings = 1 + int(Dice() % 3); evenings > 0; --evenings)
    {
        PlayAnEvening();
        if (HasFailure())
        {
            return;
        }
        if (evenings > 1 || !Game->IsRunning() || Dice() % 2 == 0)
        {
            Dice() % 2 == 0 ? Close() : Kill();
            Start();
        }
    }
    Finish(GetParam() % 2 == 0);
}

INSTANTIATE_TEST_SUITE_P(Seed, RandomPlay, GetSeeds(5, 6), testing::PrintToStringParamName());

}
