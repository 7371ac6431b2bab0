// Every window that a player can open from the menus and in the story, at its first opening, on a screen of 1366 by 768
// with every pixel painted: no frame over 16.7 ms. The rows are the longest frame from the click until the window has
// stood for a while, and when it came.

#include "Benches/FirstChapterWalk.h"
#include "GameState.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/SelectDifficultyMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Speed/Speed.h"
#include "Support/TestFolder.h"
#include "Tavo/Input/Key.h"

#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

constexpr double LongestAllowed = 16.7; // ms

class CWindowTour
{
public:
    // AfterFrame closes one frame's time and starts the next. The clock runs before open() is
    // called, so the click belongs to the first frame, and frames that open() itself plays are
    // counted too.
    void Watch(const char* what, const std::function<void()>& open, float seconds = 1.5f)
    {
        SFrameTime longest;
        int at = 0;
        const int first = Game.GetFrameCount();
        CFrameClock frame;
        Game.AfterFrame = [&] {
            const SFrameTime time = frame.Stop();
            // Stands between Stop and Start, so reading pixels for the log is in no frame's time.
            LogFrame(what, time);
            if (time.Clock > longest.Clock)
            {
                longest = time;
                at = Game.GetFrameCount() - first;
            }
            frame.Start();
        };
        open();
        Game.Run(seconds);
        // The old callback holds references to this call's locals, so it must be gone before they
        // are.
        Game.AfterFrame = [] {};
        const bool slow = longest.Clock > LongestAllowed;
        // Adds one for the whole step, however many of its frames were slow.
        Slow += slow;
        std::printf("%-20s longest %5.1f   thread %5.1f   in frame %3d%s\n", what, longest.Clock, longest.Thread, at,
                    slow ? "  !" : "");
    }

    // Must stand before Game, which is made with its path and is destroyed first.
    CTestFolder Home;
    CGameBench Game{Home.Get(), {.Width = 1366, .Height = 768, .Paints = true}};
    int Slow = 0;
};

void OpenWindows(benchmark::State& state)
{
    CWindowTour tour;
    CGameBench& game = tour.Game;
    // Gives back the click instead of doing it, so that Watch can time it. The window's pointer is
    // read when this is called, not at the click, so the window must exist by then.
    const auto click = [&game](const kvtgame::CGUIForm* window, const wchar_t* button) {
        return [&game, window, button] { game.Click(window, button); };
    };
    const auto escape = [&game] { game.Key(Key::Escape); };
    for (auto _ : state)
    {
        tour.Watch("title", [] {});
        tour.Watch(
            "main menu", [&] { game.GoToMainMenu(); }, 5);
        tour.Watch("options", click(g_pMainMenu, L"B_options"));
        tour.Watch("back", escape);
        tour.Watch("credits", click(g_pMainMenu, L"B_credits"));
        tour.Watch("back", escape);
        tour.Watch("album", click(g_pMainMenu, L"B_extras"));
        tour.Watch("back", escape);
        tour.Watch("name", click(g_pMainMenu, L"B_play"));
        game.Type(L"Anna");
        tour.Watch("difficulty", [&] { game.Key(Key::Enter); });
        tour.Watch("film", click(g_pSelectDifficultyMenu, L"BApply"), 3);
        CFirstChapterWalk(game).SkipFilm();
        // The steps from here on use the episode without a check, so it must be there first.
        if (!game.WaitFor([] { return g_pLogic->GetEpisod() != nullptr; }) ||
            !CStoryPlayer(game, EPace::Patient).WaitForHerTurn())
        {
            return state.SkipWithError("The story does not begin");
        }
        tour.Watch("first scene", [] {});
        tour.Watch("pause", escape);
        for (const wchar_t* button : {L"BOptions", L"BDifficulty", L"BStrategy", L"BTasks", L"BAchievements"})
        {
            // The temporary string lives until Watch returns, so the name stays valid in its
            // callback.
            tour.Watch(kvt::ToUtf8(button).c_str(), click(g_pEscMenu, button));
            tour.Watch("back", escape);
            // Where escape has led back into the game and not to the pause menu, that menu is
            // opened again, so that the next button, or BContinue in the end, can be clicked.
            if (g_GameState == GameState::InGame)
            {
                tour.Watch("pause again", escape);
            }
        }
        tour.Watch("resume", click(g_pEscMenu, L"BContinue"));
        tour.Watch("map", [] { g_pLogic->GetEpisod()->OpenMap(); });
        tour.Watch("map closes", [] { g_pLogic->GetEpisod()->CloseMap(); });
        tour.Watch("diary", [] { g_pLogic->GetEpisod()->OpenDiary(); });
        tour.Watch("diary closes", [] { g_pLogic->GetEpisod()->CloseDiary(); });
    }
    state.counters["above the limit"] = tour.Slow;
}
// One round only: in a second one no window would open for the first time.
BENCHMARK(OpenWindows)->Iterations(1)->Unit(benchmark::kSecond);

}
