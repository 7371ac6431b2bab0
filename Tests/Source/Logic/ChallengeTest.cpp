#include "Logic/Challenge.h"

#include "Benches/PanelBench.h"
#include "Benches/RecordingFlurry.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/Merits.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <functional>

namespace {

using Bench = CPanelBench;
using kvtmath::Vec3;

constexpr Vec3 WayBack{0, 0, -290};
constexpr const char* TakesPuzzleAway = "<Run Type='GamePanel' par1='push'/>";

std::string List(const std::string& name, const std::string& records)
{
    return "<Action Name='" + name + "'>" + records + "</Action>";
}

void Skip(Bench& game)
{
    TempPlayer.HintTimer[CRecharge::Skip] = 1000;
    game.Run(0.1f);
    game.Click(game.PlaceOf(L"BSkip"));
}

void Solve(Bench& game)
{
    game.Click(Bench::Nothing);
    game->SetMode(L"push");
}

void ListThings(Bench& game, int count)
{
    game->SetMode(L"hpush");
    for (int number = 1; number <= count; ++number)
    {
        game->AddHogPushItem(L"Item" + std::to_wstring(number));
    }
}

void UseThings(Bench& game, int count)
{
    for (int number = 1; number <= count; ++number)
    {
        game->UseItem(L"Item" + std::to_wstring(number), 1);
    }
}

TEST(Challenge, APuzzleIsReportedOnceAsWhatBecameOfIt)
{
    const struct
    {
        const char* What;
        std::string Scripts;
        std::function<void(Bench&)> Play;
        std::string Report;
    } cases[] = {
        {"solved", "", Solve, "MinigameComplete"},
        {"solved, then talk", "",
         [](Bench& game) {
             game->SetMode(L"dialog_gp_down");
             game->SetMode(L"push");
         },
         "MinigameComplete"},
        {"solved, and the scene ends", "",
         [](Bench& game) {
             Complete(L"B1_MG");
             game->ResetPanel();
         },
         "MinigameComplete"},
        {"skipped", List("a_skip", TakesPuzzleAway), Skip, "MinigameSkip"},
        {"skipped, then talk", List("a_skip", "<Run Type='GamePanel' par1='dialog2'/>"), Skip, "MinigameSkip"},
        {"skipped, and the scene ends", List("a_skip", "<Open Type='Level' par1='Attic.xml'/>"), Skip, "MinigameSkip"},
        {"walked away", List("mc_portal_Back", TakesPuzzleAway), [](Bench& game) { game.Click(WayBack); }, ""},
        {"solved after the way out was barred", "",
         [](Bench& game) {
             game.Click(WayBack);
             Solve(game);
         },
         "MinigameComplete"},
        {"its close-up closed", "",
         [](Bench& game) {
             game.Episode().OpenGlobalRegion(L"Box.xml", {}, true, true);
             game.Run(0.7f);
             game.Click(WayBack);
             game->SetMode(L"push");
         },
         ""},
    };
    for (const auto& [what, scripts, play, report] : cases)
    {
        Bench game({.Scripts = scripts});
        CRecordingFlurry flurry;
        game->SetMode(L"minigame", L"t_rings");
        play(game);
        game.Run(1.2f);
        std::string reported;
        for (const std::string& event : flurry.Events)
        {
            reported += event.starts_with("Minigame") ? event.substr(0, event.find(' ')) : "";
        }
        EXPECT_EQ(reported, report) << what;
        EXPECT_EQ(TempPlayer.PuzzleSkippedMain, report == "MinigameSkip") << what;
    }
}

TEST(Challenge, ASkipHoldsThroughTheStagesOfItsPuzzleAndNoLonger)
{
    Bench game;
    game->SetMode(L"minigame", L"t_rings");
    Skip(game);
    game->SetMode(L"minigame", L"t_long");
    EXPECT_TRUE(g_Challenge.WasSkipped());
    game->SetMode(L"push");
    game->SetMode(L"minigame", L"t_rings");
    EXPECT_FALSE(g_Challenge.WasSkipped());
}

TEST(Challenge, SkipAndRestartReachOnlyThePuzzleThatSheLooksAt)
{
    Bench game({.Scripts = List("a_open", "<Run Type='Region' par1='Drawer.xml'/>"),
                .DrawerScripts = Bench::Counting("a_skip") + Bench::Counting("a_reload_minigame")});
    game->SetMode(L"minigame", L"t_rings");
    for (const int runs : {0, 2})
    {
        game.Run(1);
        game.Click(game.PlaceOf(L"BReload"));
        Skip(game);
        EXPECT_EQ(Bench::CountRuns(), runs);
        game.Episode().RunLevelAction(L"a_open");
    }
}

TEST(Challenge, TheClockBelongsToOneList)
{
    const struct
    {
        const char* What;
        std::function<void(Bench&)> Meanwhile;
        bool Quick;
    } cases[] = {
        {"quick", [](Bench& game) { game.Run(1); }, true},
        {"slow", [](Bench& game) { game.Run(121); }, false},
        {"slow, listed anew after a puzzle",
         [](Bench& game) {
             game->SetMode(L"minigame", L"t_rings");
             game.Run(121);
             ListThings(game, 10);
         },
         false},
        {"left for the inventory", [](Bench& game) { game->SetMode(L"push"); }, false},
        {"left for a list of words", [](Bench& game) { game.OpenShelf(); }, false},
        {"left for a short list in another scene",
         [](Bench& game) {
             game->ResetPanel();
             ListThings(game, 1);
         },
         false},
    };
    for (const auto& [what, meanwhile, quick] : cases)
    {
        Bench game;
        ListThings(game, 10);
        meanwhile(game);
        UseThings(game, 10);
        EXPECT_EQ(std::ranges::count(TempPlayer.Achievements, Merits::QuickFinder), quick) << what;
    }
}

}
