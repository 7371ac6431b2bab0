#include "Benches/Evenings.h"

#include "Benches/SoundRecording.h"
#include "GameState.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Players/InfoPlayer.h"
#include "Support/TestFolder.h"

#include <gtest/gtest.h>

using EEnd = CStoryPlayer::EEnd;

bool GoToBonusChapter(CGameBench& game)
{
    if (!game.GoToMainMenu())
    {
        return false;
    }
    game.Click(g_pMainMenu, L"B_play");
    game.ClickWhenOpen(g_pPlayMenu, L"BBonus");
    const bool begun = game.WaitForState(GameState::InGame, 2);
    EXPECT_TRUE(begun) << "The play menu does not begin the bonus chapter";
    return begun;
}

EEnd CEvenings::PlayUntil(const std::wstring& episode, const std::function<bool()>& goal)
{
    for (bool powerFails = false;; powerFails = !powerFails)
    {
        const CTestFolder disk;
        {
            CGameBench game(Home, Habits.Computer);
            if (const EEnd end = PlayOne(game, episode, goal); end != EEnd::Interrupted)
            {
                return end;
            }
            CopySavedGames(Home, disk.Get());
        }
        if (powerFails) // nothing stays of what the program has written at its end
        {
            std::filesystem::remove_all(Home);
            CopySavedGames(disk.Get(), Home);
        }
    }
}

EEnd CEvenings::PlayOne(CGameBench& game, const std::wstring& episode, const std::function<bool()>& goal)
{
    if (!game.IsRunning() || !(episode == L"0" ? game.GoToGame() : GoToBonusChapter(game)))
    {
        return EEnd::Failed;
    }
    std::optional<CSoundRecording> recording;
    if (!Habits.Sound.empty())
    {
        recording.emplace(game, Habits.Sound);
    }
    CStoryPlayer player(game, Habits.Pace);
    player.OnPuzzle = [this](const std::wstring& file) { return Puzzles.insert(file).second && Habits.StopsInPuzzles; };
    player.OnSight = [&](const std::wstring& what) {
        if (what.ends_with(L".xml"))
        {
            TakePicture(game, what.substr(0, what.rfind(L'.')));
        }
    };
    const EEnd end = player.PlayUntil(goal);
    if (end == EEnd::Failed)
    {
        TakePicture(game, L"Failure");
    }
    return end;
}

void CEvenings::TakePicture(CGameBench& game, const std::wstring& name)
{
    if (!Habits.Pictures.empty() && Pictured.insert(name).second)
    {
        std::filesystem::create_directories(Habits.Pictures);
        game.Picture().Save(Habits.Pictures / kvt::ToUtf8(name + L".png"));
    }
}
