#include "Levels/MouseOwner.h"

#include "Benches/PanelBench.h"
#include "Benches/SceneInside.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pointer.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

#include <functional>

namespace {

using Bench = CPanelBench;
using kvtmath::Vec3;

constexpr Vec3 WayBack{0, 0, -290}, Board{200, 0, -340};

void Drag(Bench& game, const Vec3& from, const Vec3& to)
{
    const auto frame = [&] { game.Frame(); };
    game.Move(from);
    game.Engine().Press(frame);
    game.Move(to);
    game.Engine().Release(frame);
}

// The bench's room once more, as a puzzle that counts what it is told of the mouse.
struct SPuzzle : CBaseLevel
{
    explicit SPuzzle(Bench& game) : Game(game)
    {
        SetName(L"Puzzle.xml");
        Inside(*this).LoadBackObjects(L"Data\\Level\\Attic.xml");
        InitBack(&game.Episode(), nullptr);
        Inside(*this).StartBack(StartFull);
        TempPlayer.PanelLocked = 1;
        Game.Run(1);
    }
    void UpdateLogic(float, Cursor cursor) override
    {
        const Pointer pointer(*this, cursor);
        Presses += pointer.Pressed;
        Releases += pointer.Released;
    }

    Bench& Game;
    int Presses = 0, Releases = 0;
    const CTestEngine::Frame Frame = [this] {
        g_MouseOwner.Decide(this, Game.Engine().Cursor(), CTestEngine::FrameTime);
        Update(CTestEngine::FrameTime, Game.Engine().Cursor());
    };
};

TEST(MouseOwner, AClickIsAPressAndItsReleaseOnTheSameThing)
{
    Bench game({.Scripts = Bench::Counting("mc_portal_Back") + Bench::Counting("mc_find_Scoop")});
    for (const Vec3& from : {Bench::Nothing, Bench::Lock, Bench::LowerEdge})
    {
        Drag(game, from, WayBack);
        Drag(game, from, Bench::Scoop);
    }
    EXPECT_EQ(Bench::CountRuns(), 0);
    game.Run(1);
    game.Click(WayBack);
    Drag(game, Bench::Scoop - Vec3{10, 0, 0}, Bench::Scoop + Vec3{10, 0, 0});
    EXPECT_EQ(Bench::CountRuns(), 2);
}

TEST(MouseOwner, AnItemDraggedFromThePanelIsUsedWhereItIsDroppedButTakesNothing)
{
    Bench game;
    TempPlayer.PanelLocked = 1;
    game.Give(L"Scoop");
    game.Episode().OpenSimpleObject(L"push", L"Scoop", {}, {}, false, 0);
    game.Run(1);
    Drag(game, game.SlotOf(L"Scoop"), Bench::Scoop);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"find", L"Scoop"), ZoneActive);
    EXPECT_TRUE(game->IsCarrying(L"Scoop"));
    Drag(game, game.SlotOf(L"Scoop"), Bench::ScoopPlace); // from its slot again, which is empty
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"push", L"Scoop"), ZoneDone);
}

TEST(MouseOwner, WhatIsLookedAtOrLeadsToAPuzzleAnswersADroppedItem)
{
    Bench game({.Scripts = Bench::Counting("mc_TT_Poster") + Bench::Counting("mc_hog_Heap")});
    TempPlayer.PanelLocked = 1;
    game.Give(L"Scoop");
    game.Episode().OpenSimpleObject(L"free", L"Poster", {}, {}, false, 0);
    game.Episode().OpenSimpleObject(L"hog", L"Heap", {}, {}, false, 0);
    game.Run(1);
    Drag(game, game.SlotOf(L"Scoop"), Bench::Poster);
    EXPECT_EQ(Bench::CountRuns(), 1);
    game.RightClick();
    game.Run(1.1f);
    Drag(game, game.SlotOf(L"Scoop"), Bench::Heap);
    EXPECT_EQ(Bench::CountRuns(), 2);
}

TEST(MouseOwner, AnItemDroppedOnTheDoorOfACloseUpOpensItAndStaysInHand)
{
    Bench game({.Scripts = "<Action Name='mc_region_Drawer'><Run Type='Region' par1='Drawer.xml'/></Action>"});
    CHelpMessageWindow message;
    ASSERT_GE(message.Load(L"Data\\Interface\\HelpMessageWindow.xml", KVT_LM_GEOMETRY), 0);
    g_pHelpMessageWindow = &message;
    TempPlayer.PanelLocked = 1;
    game.Give(L"Scoop");
    game.Episode().OpenSimpleObject(L"region", L"Drawer", {}, {}, false, 0);
    message.Show(nullptr, 1, L"t_owls", L"k_game_text", {}, false);
    game.Run(1);
    Drag(game, game.SlotOf(L"Scoop"), Bench::Drawer);
    game.Run(1);
    EXPECT_TRUE(game.Episode().GetLevel()->IsRegionOpen());
    EXPECT_TRUE(game->IsCarrying(L"Scoop"));
    EXPECT_FALSE(message.GetVisible()) << "It spoke of the scene";
    g_pHelpMessageWindow = nullptr;
}

TEST(MouseOwner, AThingBesideTheWordsIsTakenByAClickAndCanBeDraggedToItsPlace)
{
    Bench game;
    game.OpenShelf();
    game->SetMode(L"hog2", L"Shelf");
    game->AddHog2PushItem(L"Scoop");
    game.Episode().OpenSimpleObject(L"push", L"Scoop", {}, {}, false, 0);
    game.Run(1.2f);
    game.Click(game.SlotOf(L"Scoop"));
    EXPECT_TRUE(game->IsCarrying(L"Scoop"));
    game.RightClick();
    game.Run(1.1f);
    Drag(game, game.SlotOf(L"Scoop"), Bench::ScoopPlace);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"push", L"Scoop"), ZoneDone);
}

TEST(MouseOwner, AClassGetsNoClickThatIsMeantForSomethingElse)
{
    const struct
    {
        const char* What;
        std::function<void(Bench&, SPuzzle&)> Prepare;
        Vec3 Point = Bench::Nothing;
        int Clicks = 0;
    } cases[] = {
        {"nothing in the way", [](Bench&, SPuzzle&) {}, Bench::Nothing, 1},
        {"the panel", [](Bench&, SPuzzle&) {}, Board},
        {"the item window", [](Bench&, SPuzzle& puzzle) { Inside(puzzle).AddPredmet(L"Scoop", 1, 0); }},
        {"a dialog", [](Bench& game, SPuzzle&) { game->SetMode(L"dialog"); }},
        {"a tip box", [](Bench& game, SPuzzle&) { game.ShowTip(L"HintMap"); }, {}},
        {"beside a tip box", [](Bench& game, SPuzzle&) { game.ShowTip(L"HintMap"); }, {-450, 0, 300}, 1},
        {"a close-up of the episode",
         [](Bench& game, SPuzzle&) {
             game.Episode().OpenGlobalRegion(L"Box.xml", {}, true, true);
             game.Run(1);
         }},
    };
    for (const auto& [what, prepare, point, clicks] : cases)
    {
        Bench game;
        SPuzzle puzzle(game);
        prepare(game, puzzle);
        game.Engine().Run(0.5f, puzzle.Frame);
        game.Engine().Click(point, puzzle.Frame);
        EXPECT_EQ(puzzle.Presses, clicks) << what;
        EXPECT_EQ(puzzle.Releases, clicks) << what;
    }
}

TEST(MouseOwner, WhoGotThePressKeepsTheMouseUntilTheRelease)
{
    Bench game;
    SPuzzle puzzle(game);
    CTestEngine& engine = game.Engine();
    const auto drag = [&](const Vec3& from, const Vec3& to, const CTestEngine::Frame& press) {
        engine.Move(from, puzzle.Frame);
        engine.Press(press);
        engine.Move(to, puzzle.Frame);
        engine.Release(puzzle.Frame);
    };
    drag(Board, Bench::Nothing, puzzle.Frame);
    drag(Bench::Nothing, Bench::Nothing, {}); // a menu had that frame
    EXPECT_EQ(puzzle.Releases, 0);
    drag(Bench::Nothing, Board, puzzle.Frame);
    EXPECT_EQ(puzzle.Releases, 1);
}

TEST(MouseOwner, TheClickThatDismissesTheItemWindowPressesNoButtonOfThePanel)
{
    Bench game;
    game.Click(Bench::Scoop);
    game.Run(1);
    game.Click(game.PlaceOf(L"BStrategy"));
    game.Run(1);
    EXPECT_EQ(game.Episode().GetState(), CBaseEpisod::Playing);
    EXPECT_FALSE(game.Episode().IsItemMenuOpen());
}

TEST(MouseOwner, AHelpMessageHasItsClickForItself)
{
    Bench game;
    SPuzzle puzzle(game);
    CHelpMessageWindow message;
    ASSERT_GE(message.Load(L"Data\\Interface\\HelpMessageWindow.xml", KVT_LM_GEOMETRY), 0);
    g_pHelpMessageWindow = &message;
    message.Show(nullptr, 1, L"t_owls", L"k_game_text", {}, false);
    game.Engine().Run(1, puzzle.Frame);
    EXPECT_TRUE(message.GetVisible());
    const kvtmath::Rect2 button = message.GetChild(L"BClose_01")->GetRectRender();
    game.Engine().Click({(button.x1 + button.x2) / 2, 0, (button.y1 + button.y2) / 2}, puzzle.Frame);
    game.Engine().Run(1, puzzle.Frame);
    EXPECT_FALSE(message.GetVisible());
    EXPECT_EQ(puzzle.Presses + puzzle.Releases, 0);
    g_pHelpMessageWindow = nullptr;
}

TEST(MouseOwner, TheWayBackClosesOnlyACloseUpThatThePlayerMayClose)
{
    for (const bool closable : {true, false})
    {
        for (const bool frame : {true, false})
        {
            Bench game;
            game.Episode().OpenGlobalRegion(L"Box.xml", {}, closable, frame);
            game.Run(0.7f);
            game.Click(WayBack);
            game.Run(0.7f);
            EXPECT_EQ(game.Episode().HasGlobalRegion(), !(closable && frame)) << closable << frame;
        }
    }
}

}
