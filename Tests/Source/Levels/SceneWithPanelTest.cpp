// What a scene does only together with the game panel and an episode.

#include "Benches/PanelBench.h"
#include "Benches/SceneInside.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

// Runs a room inside a whole game with panel, pointer and episode. Tests open zones as a script
// would, click at places the bench knows and then read the zone's state, the sounds played or the
// script runs counted.
struct SceneWithPanel : testing::Test
{
    // Two scripts only count their runs. The poster has one branch for the mop in hand and general
    // words after it.
    CPanelBench Game{{.Scripts = CPanelBench::Counting("del_hog_Shelf") + CPanelBench::Counting("a_dialog_end") + R"(
        <Action Name="mc_region_Drawer"><Run Type="Region" par1="Drawer.xml"/></Action>
        <Action Name="mc_free_Poster" Ret="0"/>
        <Action Name="mc_TT_Poster">
          <if Ret="1">
            <Cursor Type="Predmet" par1="Mop"/>
            <Actions><Run Type="Tips" par1="t_rings" par2="k_minigame"/></Actions>
          </if>
          <Run Type="Tips" par1="t_owls" par2="k_game_text"/>
        </Action>)"}};
    // Bound once, after Game because members are built in this order. It stays with the first room
    // even when the episode opens another.
    CBaseLevel& Room = *Game.Episode().GetLevel();

    void Open(const wchar_t* kind, const wchar_t* zone)
    {
        Game.Episode().OpenSimpleObject(kind, zone, {}, {}, false, 0);
    }
    void Do(const SBackAction& record) { Inside(Room).ExecuteAction(record, RunType::Run, false); }
    static int State(const wchar_t* kind, const wchar_t* zone) { return CurrentLogic().GetLogicValue(kind, zone); }
    // The first matrix element is the scale along x: 1 means not zoomed.
    float Zoom() const
    {
        kvtmath::Mat4 matrix;
        Room.GetCameraMatrix(matrix);
        return matrix.m[0];
    }
};

}

TEST_F(SceneWithPanel, AThingOfTheSceneIsCarriedToItsPlace)
{
    Open(L"sfind", L"Book");
    Open(L"spush", L"Book");
    // With an empty hand the stand must not take anything, although its zone is open.
    Game.Click(CPanelBench::Stand);
    EXPECT_EQ(State(L"spush", L"Book"), ZoneActive);

    Game.Click(CPanelBench::Book);
    // Asking for hints while the book is carried must not make it visible in the scene again.
    Room.HasHintTargets(true); // as the map asks
    EXPECT_FALSE(Room.IsObjectVisible(L"SF_Book")) << "it is in her hand";
    Game.Run(0.5f);
    Game.Click(CPanelBench::Stand);
    EXPECT_EQ(State(L"spush", L"Book"), ZoneDone);
    // One click on the stand ends both zones, the finding and the placing.
    EXPECT_EQ(State(L"sfind", L"Book"), ZoneDone);
    Game.Run(2);
    EXPECT_FALSE(Room.IsObjectVisible(L"SF_Book"));
}

TEST_F(SceneWithPanel, AnItemWorksOnlyInItsOwnPlace)
{
    Open(L"push", L"Scoop");
    Game.Give(L"Scoop");
    Game.Take(L"Scoop");
    // While an item is carried the scene gets no free cursor, so its own pieces do not react to
    // clicks meant for the item.
    EXPECT_FALSE(FreeCursor(Room, Game.Engine().Cursor()));
    Game.Click(CPanelBench::Lock);
    EXPECT_EQ(State(L"push", L"Lock"), ZoneActive);
    EXPECT_EQ(Game.CountPlayed(L"I_Poyavlenie_podskazki_2"), 1); // it does not go there

    Game->ReturnCarriedItem();
    // Gives the item time to get back to the panel before it is taken again.
    Game.Run(2);
    Game.Take(L"Scoop");
    Game.Click(CPanelBench::ScoopPlace);
    EXPECT_EQ(State(L"push", L"Scoop"), ZoneDone);
    EXPECT_FALSE(TempPlayer.HasPredmet(L"Scoop"));
}

TEST_F(SceneWithPanel, WhatIsOnlyLookedAtAnswersAnItemAndNotTheEmptyHand)
{
    Open(L"free", L"Poster");
    Game.Click(CPanelBench::Poster);
    EXPECT_EQ(Game.CountPlayed(L"I_Remark"), 1);
    Game.Run(8);
    for (const wchar_t* item : {L"Scoop", L"Mop"}) // for the mop it has words of its own
    {
        Game.Give(item);
        Game.Take(item);
        Game.Click(CPanelBench::Poster);
        // The count runs on over both rounds: the scoop raises it to 1 and the mop must leave it
        // there, since it gets a remark instead. That makes two remarks with the one for the empty
        // hand.
        EXPECT_EQ(Game.CountPlayed(L"I_Poyavlenie_podskazki_2"), 1) << item;
        Game.RightClick();
        Game.Run(8);
    }
    EXPECT_EQ(Game.CountPlayed(L"I_Remark"), 2);
}

TEST_F(SceneWithPanel, WhatIsBroughtIntoACloseUpStaysInHerHandUntilSheClicksItsPlace)
{
    Open(L"region", L"Drawer");
    Open(L"push", L"Item1");
    Game.Give(L"Item1");
    Game.Take(L"Item1");
    Game.Click(CPanelBench::Drawer);
    Game.Run(1);
    // The click below means the place inside the close-up, so going on without an open region
    // would prove nothing.
    ASSERT_TRUE(Room.IsRegionOpen());
    EXPECT_TRUE(Game->IsCarrying(L"Item1"));
    EXPECT_EQ(State(L"push", L"Item1"), ZoneActive);
    Game.Click({0, 0, 50});
    EXPECT_EQ(State(L"push", L"Item1"), ZoneDone);
}

TEST_F(SceneWithPanel, AScriptFillsHerHandTurnsThePointerAndShowsAPlace)
{
    Game.Give(L"Mop");
    // Two ways to empty the hand: the word "clear", or setting an item without naming one.
    for (const SBackAction& away : {SBackAction{.Operation = Op::Cursor, .Type = ActionType::Predmet, .par1 = L"clear"},
                                    SBackAction{.Operation = Op::Cursor, .Type = ActionType::SetPredmet}})
    {
        Do({.Operation = Op::Cursor, .Type = ActionType::SetPredmet, .par1 = L"Mop"});
        EXPECT_TRUE(Game->IsCarrying(L"Mop"));
        Do(away);
        EXPECT_TRUE(Game->IsCarryingNothing());
    }
    Do({.Operation = Op::Cursor, .Type = ActionType::SetType, .par1 = L"lupa"});
    EXPECT_EQ(Game.Parts().Pointer.GetKind(), ECursorKind::Magnifier);

    // A reference, so it shows the marker's new place after each of the two hints.
    const CHintMarkers::SHintMarker& marker = Game.Parts().HintMarkers.GetMarker(0);
    Do({.Operation = Op::Run, .Type = ActionType::Hint, .par1 = L"FP_Lock"});
    EXPECT_EQ(marker.Position.x, CPanelBench::Lock.x);
    Room.ShowHintOnObject(L"TF_Scoop"); // the scene's class can, too
    EXPECT_EQ(marker.Position.x, CPanelBench::Scoop.x);
}

TEST_F(SceneWithPanel, AScriptMayLetHerClickALineAwayThatHasJustBegun)
{
    Game.Engine().Write(L"Talk.xml", "<Dialog EndTime='9'><SkipTime Time='4.1'/></Dialog>");
    Game->SetMode(L"dialog");
    Do({.Operation = Op::Add, .Type = ActionType::Dialog, .par1 = L"Talk.xml"});
    // At 4.05 the skip time of 4.1 has not come, so the click does nothing. The script then allows
    // skipping at once, and the same click ends the dialog, long before 9.
    Game.Run(4.05f);
    Game.Click(CPanelBench::Nothing);
    EXPECT_EQ(Game.CountRuns(), 0);
    Do({.Operation = Op::Run, .Type = ActionType::Dialog, .par_i1 = 1});
    Game.Click(CPanelBench::Nothing);
    EXPECT_EQ(Game.CountRuns(), 1);
}

TEST_F(SceneWithPanel, WhereThingsAreSoughtAClickInVainIsHeard)
{
    constexpr auto sound = L"I_ClickInVain";
    Game.Click(CPanelBench::Nothing);
    EXPECT_EQ(Game.CountPlayed(sound), 0);
    Game.OpenShelf();
    // A click that finds a hidden piece is not in vain and stays silent, even with the shelf open.
    Game.Click(CPanelBench::Hidden(3));
    EXPECT_EQ(Game.CountPlayed(sound), 0);
    Game.Click(CPanelBench::Nothing);
    EXPECT_EQ(Game.CountPlayed(sound), 1);
}

TEST_F(SceneWithPanel, DevelopersGetWhatThePlacesOfTheSceneWaitFor)
{
    Open(L"push", L"Scoop");
    // Without a name the command gives the items that open places wait for: the scoop here, but
    // not the mop. With a name it gives that item.
    Inside(Room).ExecuteCommand({L"add"});
    EXPECT_TRUE(TempPlayer.HasPredmet(L"Scoop"));
    EXPECT_FALSE(TempPlayer.HasPredmet(L"Mop"));
    Inside(Room).ExecuteCommand({L"add", L"Mop"});
    EXPECT_TRUE(TempPlayer.HasPredmet(L"Mop"));
}

TEST_F(SceneWithPanel, ASceneMayComeWithoutTheBlack)
{
    // The number is both the flag that is set and how often the dark picture must be drawn.
    for (const auto& [scene, black] : {std::pair{L"Attic.xml", 0}, {L"Room.xml", 1}})
    {
        Inside(*CBaseEpisod::FindLevel(scene)).SetLevelFlag(black);
        Game.Episode().OpenLevel(scene);
        EXPECT_EQ(Game.Episode().GetNextLevel()->GetName(), scene);
        // Small steps, so the short state in which the new level starts is not jumped over.
        while (Game.Episode().GetState() != CBaseEpisod::LevelStarts)
        {
            Game.Run(0.02f);
        }
        EXPECT_EQ(std::ranges::count(GetDrawn([this] { Game.Episode().Render(); }), L"S_GlobalDark"), black);
        // Lets the change finish before the next scene is opened.
        Game.Run(1);
    }
}

TEST_F(SceneWithPanel, TheLastPieceEndsTheListOnce)
{
    Game.OpenShelf();
    Game.Click(CPanelBench::Hidden(3));
    EXPECT_FALSE(Room.IsObjectVisible(L"HK_Shelf_03"));
    EXPECT_EQ(Game.CountRuns(), 0);
    for (int i = 0; i < 3; i++) // one word has to wait for a line
    {
        // The command finds the remaining pieces one after another. The end script must have run
        // once after the whole loop, not once for each call.
        Inside(Room).ExecuteCommand({L"find"});
        Game.Run(4);
    }
    EXPECT_EQ(CurrentLogic().GetComplexObjectValue(L"hog", L"Shelf"), ZoneDone);
    EXPECT_EQ(Game.CountRuns(), 1);
}

TEST_F(SceneWithPanel, TheDifficultyMayKeepFidgetsAndHiddenObjectPlacesSecret)
{
    CurrentLogic().SetLogicValue(L"push", L"Lock", ZoneDone); // it would sparkle too
    Open(L"morph", L"Fidget");
    Open(L"hog", L"Heap");
    Inside(Room).StartBack(CBaseBack::StartFull);
    for (const int told : {0, 1})
    {
        // Both settings change together: the first one is about the sparkling of the heap, the
        // second about the pointer over the fidget.
        TempPlayer.Hog = TempPlayer.MorfCursor = told;
        Game.Move(CPanelBench::Fidget);
        EXPECT_EQ(Game.Parts().Pointer.GetKind(), told ? ECursorKind::Take : ECursorKind::Plain);

        size_t sparks = 0;
        // Sparks come and go, so they are added up over twelve looks, one each second, rather than
        // expected at a given moment.
        for (int second = 0; second < 12; second++)
        {
            Game.Run(1);
            sparks += GetDrawn([this] { Game->GetLevelParticleSystemB()->Render(); }).size();
        }
        EXPECT_EQ(sparks > 0, told > 0);
    }
}

TEST_F(SceneWithPanel, TheWheelZoomsWhereItIsAllowedUntilAPuzzleHoldsThePicture)
{
    const auto turnWheel = [&] {
        CGlobalMouseGetInstance2()->FeedWheel(2);
        Game.Move(CPanelBench::Nothing);
        // The zoom changes over time, so the scale is read only after it has had 1.1 seconds to
        // settle.
        Game.Run(1.1f);
    };
    turnWheel();
    EXPECT_EQ(Zoom(), 1);

    // The parts are handed out as const, and the switch has to be on before the scene is started
    // again.
    const_cast<SPanelParts&>(Game.Parts()).Cheats.TapMove = true;
    Inside(Room).StartBack(CBaseBack::StartFull);
    turnWheel();
    EXPECT_NEAR(Zoom(), 1.4f, 0.001f);
    TapCamera(Room);
    turnWheel();
    turnWheel();
    EXPECT_EQ(Zoom(), 1);
}
