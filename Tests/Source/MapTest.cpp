// The map in the game as it is built: by clicks, and its rows held against the scenes.

#include "Interface/Windows/Map.h"

#include "App/Source/DevConsole.h"
#include "Benches/FirstChapterWalk.h"
#include "Benches/Shortcuts.h"
#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Support/BuiltGame.h"
#include "Support/TestFolder.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Input/Key.h"

#include <algorithm>
#include <tinyxml.h>

#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;

// Plays the built game up to a point of the story and works the map there through clicks and keys.
// The static helpers read the game's globals, so a game must be running and its episode begun
// before they are called.
struct TheMap : testing::Test
{
    static constexpr const int& MovesToTheHall = CFirstChapterWalk::MovesToTheHall;

    CTestFolder Home;
    // Declared behind Home and so destroyed before it: the game is gone by the time its folder
    // goes.
    std::optional<CGameBench> Game;

    // Starts a new game as a new player, gets past the opening film and waits for the episode,
    // without which PlayOn could not begin. False if any of these fails.
    bool Play(int moves, const fs::path& data = {})
    {
        Game.emplace(Home.Get(), CGameBench::SOptions{.Data = data});
        if (!Game->GoToGameAsNewPlayer())
        {
            return false;
        }
        CFirstChapterWalk(*Game).SkipFilm();
        return Game->WaitFor([] { return g_pLogic->GetEpisod() != nullptr; }) && PlayOn(moves);
    }
    // The number is a total since the start and not an addition: after MovesToTheHall, a call with
    // MovesToTheHall + 2 makes two more moves. The loop also stops when a move fails, and the last
    // comparison then gives false.
    bool PlayOn(int moves)
    {
        CFirstChapterWalk walk(*Game);
        while (walk.CountMovesDone() < moves && walk.MakeMove())
        {}
        Game->Run(3);
        return CStoryPlayer(*Game, EPace::Patient).WaitForHerTurn() && walk.CountMovesDone() == moves;
    }

    static CBaseEpisod& Episod() { return *g_pLogic->GetEpisod(); }
    static const SMapLocation& Row(Str name) { return *g_pMap->GetTable().Find(name); }
    // The place follows the picture, which shifts when the map is zoomed, so ask again before each
    // click and keep no old value.
    static kvtmath::Vec3 PlaceOf(Str name) { return g_pMap->FindVignette(Row(name))->GetViewPosition(); }
    static bool IsOpen() { return Episod().GetState() == CBaseEpisod::MapOpen; }
    // False also while the map is open, even if the scene behind it is the right one.
    static bool IsIn(Str scene)
    {
        return Episod().GetState() == CBaseEpisod::Playing && Episod().GetLevel()->GetName() == scene;
    }
    static const CHintMarkers::SHintMarker& Marker() { return g_pGamePanel->GetParts().HintMarkers.GetMarker(0); }

    // The pointer goes there first and rests for a tenth of a second, so the game has run some
    // frames with it in place before the button is pressed.
    void Click(const kvtmath::Vec3& point, float seconds = 0.6f)
    {
        Game->Move(point);
        Game->Run(0.1f);
        Game->Click(point);
        Game->Run(seconds);
    }
    // Presses the panel's button and tells whether the map is open afterwards. With the map
    // already open the same press closes it, so check IsOpen first where that can be.
    bool OpenMap()
    {
        Click(g_pGamePanel->GetMapButtonPos() + kvtmath::Vec3{14, 0, -52}); // its pivot is where its name stands
        return Game->WaitFor(IsOpen, 0.4f);                                 // that of the spare hour takes longer
    }
    void OpenMapWithItsTip()
    {
        ASSERT_TRUE(Play(MovesToTheHall + 2));
        // Both are set after Play, which begins with a new player. A failed assertion leaves only
        // this method, so the callers wrap it in ASSERT_NO_FATAL_FAILURE.
        TempPlayer.Tutorial = 0;
        TempPlayer.TutorialFeatures = 1;
        ASSERT_TRUE(OpenMap());
        Game->Run(1);
        ASSERT_TRUE(g_pHintMenu1->IsShown());
    }
    void TravelTo(Str name)
    {
        // The order matters: with the map open, OpenMap is not called, for its click would close
        // it.
        ASSERT_TRUE(IsOpen() || OpenMap());
        Click(PlaceOf(name), 3);
        ASSERT_TRUE(IsIn(name + L".xml"));
    }
    static void LeaveNoWorkInTheHall() // the word lock
    {
        EndZone(L"hint", L"B2R1");
        EndZone(L"region", L"B2R1");
    }
    void AskForHint()
    {
        // Lets the hint's whole time pass before the press, so a caller need not know when the
        // last hint was taken.
        Game->Run(float(TempPlayer.HintTime));
        Click(g_pGamePanel->GetHintButtonPos(), 1);
    }
};

TEST_F(TheMap, ComesWithTheStoryShowsTheWorkAndTakesHerThere)
{
    ASSERT_TRUE(Play(MovesToTheHall));
    // The map comes with the next two moves, so at this point the click on the place of its button
    // opens nothing.
    EXPECT_FALSE(OpenMap()) << "Mrs. Lantry has it still";
    AskForHint();
    EXPECT_TRUE(Marker().Active) << "The hint knows the way to a place that she has never seen";

    ASSERT_TRUE(PlayOn(MovesToTheHall + 2));
    ASSERT_TRUE(OpenMap());
    EXPECT_TRUE(Row(L"Back_2").PlayerHere && Row(L"Back_2").HasMorph && Row(L"Back_2").HasCollection);
    EXPECT_TRUE(Row(L"Back_3").HasTask);
    EXPECT_FALSE(Row(L"Back_1").HasTask || Row(L"Back_1").HasMorph || Row(L"Back_1").HasCollection);

    Click(PlaceOf(L"Back_4"));
    EXPECT_TRUE(IsOpen()) << "It is closed";
    Game->Click(g_pMap->GetPage(), L"BHill");
    // The picture still has a place while its sheet is turned away, and a click there must do
    // nothing.
    Click(PlaceOf(L"Back_3"));
    EXPECT_TRUE(IsOpen()) << "It lies on another sheet";
    // Back to the first sheet, since places on a sheet that is turned away take no click.
    Game->Click(g_pMap->GetPage(), L"BQuay");
    LeaveNoWorkInTheHall();
    TravelTo(L"Back_1");
    EXPECT_EQ(TempPlayer.GetCurrentProgress().MapLocation, L"Back_1");

    // Two scenes away from the work, the hint opens the map: on the right sheet, whichever she has looked at last.
    ASSERT_TRUE(OpenMap());
    // The map is closed on a sheet where Back_3 does not lie, so the hint has to turn to the right
    // one by itself.
    Game->Click(g_pMap->GetPage(), L"BFarLight");
    Game->Click(g_pMap->GetPage(), L"BClose");
    AskForHint();
    ASSERT_TRUE(IsOpen());
    EXPECT_TRUE(Marker().Active && Marker().Position == PlaceOf(L"Back_3"));
    const auto countRings = [&] { return std::ranges::count(Game->Drawn(), L"S_HintRing"); };
    Game->Run(10);
    EXPECT_EQ(countRings(), 1) << "The comets have gone";
    Game->Click(g_pMap->GetPage(), L"BHill");
    EXPECT_EQ(countRings(), 0) << "It lies on another sheet";
    Game->Click(g_pMap->GetPage(), L"BQuay");
    TravelTo(L"Back_3");
    ASSERT_TRUE(OpenMap());
    Game->Run(2);
    EXPECT_EQ(countRings(), 0) << "This time she has not asked";
}

TEST_F(TheMap, LeadsThoseWhoOnlyFollowHints)
{
    ASSERT_TRUE(Play(MovesToTheHall + 1));
    TravelTo(L"Back_1");
    CStoryPlayer(*Game, EPace::Patient).PlayUntil([] { return !IsIn(L"Back_1.xml"); });
    EXPECT_TRUE(IsIn(L"Back_2.xml")) << "A page still lies there, and it is next door";

    ASSERT_TRUE(PlayOn(MovesToTheHall + 2));
    // Before this the hint led to the hall next door for what was left there. With that ended, the
    // same start in Back_1 has to lead to Back_3.
    LeaveNoWorkInTheHall();
    TravelTo(L"Back_1");
    CStoryPlayer(*Game, EPace::Patient).PlayUntil([] { return !IsIn(L"Back_1.xml"); });
    EXPECT_TRUE(IsIn(L"Back_3.xml"));

    TravelTo(L"Back_1");
    g_AutoPlayMode = 1;
    // Asks for the scene's name and not for IsIn, which turns false as soon as the map opens and
    // would end the wait too early.
    Game->WaitFor([] { return Episod().GetLevel()->GetName() != L"Back_1.xml"; });
    // A global that outlives the test, so it is put back before the check below.
    g_AutoPlayMode = 0;
    EXPECT_EQ(Episod().GetLevel()->GetName(), L"Back_3.xml");
}

TEST_F(TheMap, ClosesInEveryWayAndLeavesHerWhereSheWas)
{
    ASSERT_TRUE(Play(MovesToTheHall + 2));
    // Each way starts from the open map and has to end in Back_2, where she was. The game's own
    // state is checked too, so that Escape, for one, does not also take her out of the game.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"Esc", [&] { Game->Key(Key::Escape); }},
        {"its button", [&] { Game->Click(g_pMap->GetPage(), L"BClose"); }},
        {"the panel's button", [&] { OpenMap(); }},
        {"the panel's arrow",
         [&] {
             // No time is added here or in the ways below, since the loop itself runs 0.6 seconds
             // after each.
             Click({0, 0, -290}, 0);
         }},
        {"the arrow's tip at the edge that calls the board",
         [&] {
             TempPlayer.PanelLocked = 0;
             Click({0, 0, -380}, 0);
         }},
        {"her own place", [&] { Click(PlaceOf(L"Back_2"), 0); }},
    };
    for (const auto& [name, close] : ways)
    {
        ASSERT_TRUE(OpenMap()) << name;
        close();
        Game->Run(0.6f);
        EXPECT_TRUE(IsIn(L"Back_2.xml") && g_GameState == GameState::InGame) << name;
    }
}

TEST_F(TheMap, ExplainsItselfOnceAndTakesNoClickAwayFromThePlaces)
{
    ASSERT_NO_FATAL_FAILURE(OpenMapWithItsTip());
    // The map is open with the tip on it, so this clicks the place straight away, and that one
    // click must reach it.
    TravelTo(L"Back_1");
    // Still set, so when the tip stays away at the second opening, it is not because this flag was
    // cleared.
    EXPECT_TRUE(TempPlayer.TutorialFeatures);

    ASSERT_TRUE(OpenMap());
    EXPECT_FALSE(g_pHintMenu1->IsShown());
}

TEST_F(TheMap, EscapeClosesItAlsoBehindItsTip)
{
    ASSERT_NO_FATAL_FAILURE(OpenMapWithItsTip());
    // One press has to take away the tip and the map together, and go no further than the scene.
    Game->Key(Key::Escape);
    Game->Run(0.6f);
    EXPECT_TRUE(IsIn(L"Back_2.xml") && g_GameState == GameState::InGame);
    EXPECT_FALSE(g_pHintMenu1->IsShown());
    EXPECT_TRUE(TempPlayer.TutorialFeatures);
}

TEST_F(TheMap, SlipsWaitBehindItForTheirTime)
{
    constexpr float longer = 10; // than a slip stays
    ASSERT_TRUE(Play(MovesToTheHall + 2));
    // Lets the slips that the walk itself has called up run out, so the one drawn later is the one
    // shown here.
    Game->Run(longer);
    const auto isDrawn = [&] { return std::ranges::count(Game->Drawn(), L"S_SlipLeft") > 0; };
    ASSERT_FALSE(isDrawn());
    g_pCollectionMove->Show(nullptr, 3);
    Game->Run(1);
    ASSERT_TRUE(isDrawn());
    ASSERT_TRUE(OpenMap());
    // More than a slip's whole time goes by behind the map. If its clock ran on, the slip would be
    // gone when the map closes, yet it must be drawn then and last its time.
    Game->Run(longer);
    EXPECT_FALSE(isDrawn());
    Game->Key(Key::Escape);
    Game->Run(0.6f);
    EXPECT_TRUE(isDrawn());
    Game->Run(longer);
    EXPECT_FALSE(isDrawn());
}

TEST_F(TheMap, TakesHerToAPlaceOfTheZoomedPictureToo)
{
    ASSERT_TRUE(Play(MovesToTheHall + 2));
    const_cast<SPanelParts&>(g_pGamePanel->GetParts()).Cheats.TapMove = true;
    ASSERT_TRUE(OpenMap());
    const kvtmath::Vec3 before = PlaceOf(L"Back_1");
    Game->Move({});
    CGlobalMouseGetInstance2()->FeedWheel(1);
    Game->Run(1);
    // With the pointer in the middle, zooming in moves the places outwards, and Back_1 lies on the
    // left, so its x falls. TravelTo asks for the place anew and clicks where it is now.
    EXPECT_LT(PlaceOf(L"Back_1").x, before.x - 1);
    TravelTo(L"Back_1");
}

TEST_F(TheMap, KeepsUpWithTheStory)
{
    ASSERT_TRUE(Play(MovesToTheHall + 2));
    // The rows build on each other, since no state is taken back between them. The seventh expects
    // S_BarnabySits gone, although the sixth has left B29Trust done, so B29KeeperUp has to win
    // over it. Mind this when adding or moving a row.
    const struct
    {
        const wchar_t *Tab, *Place;
        int State; // of the zone
        const wchar_t *Kind, *Zone;
        std::set<std::wstring> Drawn, Gone;
    } moments[] = {
        {L"BQuay", L"Back_6", ZoneActive, L"portal", L"B6B13", {L"S_BridgeMended", L"S_MillWheel01"}, {L"S_WayToHill"}},
        {L"BQuay", L"Back_13", ZoneDone, L"region", L"H6R4", {L"S_BridgeMended", L"S_WayToHill"}, {L"S_MoonHome"}},
        {L"BHill", L"Back_11", ZoneActive, L"find", L"B11Afloat", {L"S_MaybeOnSlip", L"S_SlipBoat"}, {L"S_SeaBoat"}},
        {L"BHill", L"Back_11", ZoneDone, L"find", L"B11Afloat", {L"S_MaybeAfloat", L"S_SeaBoat"}, {L"S_SlipBoat"}},
        {L"BFarLight", L"Back_29", ZoneActive, L"find", L"B29Trust", {L"S_BarnabyHides"}, {L"S_BarnabySits"}},
        {L"BFarLight", L"Back_29", ZoneDone, L"find", L"B29Trust", {L"S_BarnabySits"}, {L"S_BarnabyHides"}},
        {L"BFarLight", L"Back_29", ZoneDone, L"find", L"B29KeeperUp", {L"S_TowerKeeper"}, {L"S_BarnabySits"}},
        {L"BFarLight", L"Back_42", ZoneActive, L"find", L"B42Golden", {L"S_Fog1"}, {L"S_LampLit", L"S_Beam"}},
        {L"BFarLight", L"Back_42", ZoneDone, L"find", L"B42Golden", {L"S_LampLit", L"S_Beam"}, {L"S_Fog1"}},
    };
    for (const auto& moment : moments)
    {
        SCOPED_TRACE(kvt::ToUtf8(std::wstring(moment.Zone) + L' ' + std::to_wstring(moment.State)));
        // The walk has not come as far as these places, so they are made active by hand.
        TempPlayer.AddMapLocationState(moment.Place, SMapLocation::Active);
        CurrentLogic().SetLogicValue(moment.Kind, moment.Zone, moment.State);
        ASSERT_TRUE(OpenMap());
        Game->Click(g_pMap->GetPage(), moment.Tab);
        const std::vector<std::wstring> drawn = Game->Drawn();
        for (const std::wstring& model : moment.Drawn)
        {
            EXPECT_TRUE(std::ranges::count(drawn, model)) << kvt::ToUtf8(model);
        }
        for (const std::wstring& model : moment.Gone)
        {
            EXPECT_FALSE(std::ranges::count(drawn, model)) << kvt::ToUtf8(model);
        }
        // Closed again in each round, or the next OpenMap would close the map where it should open
        // it.
        Game->Key(Key::Escape);
        Game->Run(1);
    }
}

// Where she is, what she has seen, and a click takes her there. Not yet seen: in pencil.
TEST_F(TheMap, OfTheSpareHourKnowsTheOldPlacesToo)
{
    Game.emplace(Home.Get());
    ASSERT_TRUE(BeginEpisode(*Game, L"1"));
    ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
    // The episode is begun directly and not walked through, so the list that hands over the map is
    // run by hand.
    Episod().RunAction(L"a_OpenMap");
    Game->Run(1);
    ASSERT_TRUE(OpenMap());
    EXPECT_TRUE(Row(L"Back_2").Bonus && Row(L"Back_2").PlayerHere);
    EXPECT_FALSE(Row(L"Back_4").IsOnShow(SMapLocation::Active));
    TravelTo(L"Back_3");
    ASSERT_TRUE(OpenMap());
    EXPECT_TRUE(Row(L"Back_3").PlayerHere);
    TravelTo(L"Back_2");
}

TEST_F(TheMap, LightsALanternWhereThereIsWorkUnlessSheDoesWithout)
{
    ASSERT_TRUE(Play(MovesToTheHall + 2));
    TempPlayer.Tutorial = 0;
    ASSERT_TRUE(OpenMap());
    const auto countLanterns = [&] { return std::ranges::count(Game->Drawn(), L"S_LocationAction"); };
    // The lantern is drawn once for each of two places, once on the tab and once in the legend.
    constexpr int onTwoPlacesTabAndLegend = 4, inTheLegend = 1;
    EXPECT_EQ(countLanterns(), onTwoPlacesTabAndLegend);
    // Changed while the map stays open: three of the four lanterns must go without its being
    // opened anew.
    TempPlayer.ActiveLocation = 0;
    EXPECT_EQ(countLanterns(), inTheLegend);
}

TEST_F(TheMap, ALanternHangsAtTheLongShelfWhileTheMopWaits)
{
    Game.emplace(Home.Get());
    ASSERT_TRUE(BeginEpisode(*Game, L"0") && JumpTo(*Game, L"Back_3_Hog.xml"));
    CStoryPlayer player(*Game, EPace::Hurried);
    ASSERT_TRUE(player.WaitForHerTurn() && player.ClickMesh(L"TF_H3Shvabra"));
    Game->Run(2);
    ASSERT_TRUE(JumpTo(*Game, L"Back_2.xml") && player.WaitForHerTurn());
    // She came to the shelf by a jump and not by the story's own way, so its row is made active by
    // hand before the map is opened.
    TempPlayer.AddMapLocationState(L"Back_3_Hog", SMapLocation::Active);
    Episod().RunAction(L"a_OpenMap");
    Game->Run(1);
    ASSERT_TRUE(OpenMap());
    EXPECT_TRUE(Row(L"Back_3_Hog").HasTask);
}

TEST_F(TheMap, ShowsAllThatItsDescriptionsMayHold)
{
    const CAlteredGame data;
    // The closing tag is replaced by the new objects with that tag behind them, so they join the
    // end of the list. Each uses a model of its own, by which it is counted below: Num="3" gives
    // three of S_Jelly2, and the unknown type gives none of S_SlipBoat.
    data.Replace("Data/Interface/Map/map_anim.xml", "</Objects>", R"(
        <Object Type="STATIC"><Properties NameModel="S_Wash1"/></Object>
        <Object Type="STATIC" Render2D="0"><Properties NameModel="S_Wash2"/></Object>
        <Object Type="STATIC"><Properties NameModel="S_Wash3"/></Object>
        <Object Type="KACHANIE"><Properties NameModel="S_QuayFerry" Amplituda="3" Chastota="1"/></Object>
        <Object Type="OTRAGENIE"><Properties NameModel="S_Jelly1"/></Object>
        <Object Type="LISTOPAD"><Properties M1="S_Jelly2" Num="3"/></Object>
        <Object Type="MAX_ANIM"><Properties NameModel="S_SeaBoat"><Anim FileAnim="Back_19_MG.xaf" NameAnim="Jar" Speed="5"/></Properties></Object>
        <Object Type="UNHEARD"><Properties NameModel="S_SlipBoat"/></Object></Objects>)");
    // The button is put back and three arrows follow it. All start at Back_1, which is open. The
    // end of the first is closed, so both its models are drawn; the end of the second is open, so
    // only S_Fog1 is; the end of the third is not known yet, so nothing is.
    data.Replace("Data/Interface/Map/MapPage.xml", R"(<Button Name="BQuay"/>)", R"(<Button Name="BQuay"/>
        <AdditionalArrow Name="S_FarSmack" NameClose="S_FarFerry" StartLocation="Back_1" EndLocation="Back_4"/>
        <AdditionalArrow Name="S_Fog1" NameClose="S_Fog2" StartLocation="Back_1" EndLocation="Back_2"/>
        <AdditionalArrow Name="S_Fog3" StartLocation="Back_1" EndLocation="Back_42"/>)");
    ASSERT_TRUE(Play(MovesToTheHall + 2, data.Get()));
    ASSERT_TRUE(OpenMap());
    const std::vector<std::wstring> drawn = Game->Drawn();
    const auto count = [&](const wchar_t* model) { return std::ranges::count(drawn, model); };
    EXPECT_EQ(count(L"S_Wash1"), 0) << "The first plain model is the diary's";
    EXPECT_EQ(count(L"S_Wash2") + count(L"S_Wash3"), 2);
    EXPECT_EQ(count(L"S_Jelly1") + count(L"S_SeaBoat"), 2);
    EXPECT_EQ(count(L"S_Jelly2"), 3);
    EXPECT_EQ(count(L"S_SlipBoat"), 0);
    EXPECT_EQ(count(L"S_FarSmack") + count(L"S_FarFerry"), 2) << "One end is open, the other closed";
    EXPECT_EQ(count(L"S_Fog1"), 1);
    EXPECT_EQ(count(L"S_Fog2") + count(L"S_Fog3"), 0) << "Neither is closed; one end is not known yet";
}

TEST_F(TheMap, WhatIsMissingCostsOneLineEach)
{
    const CAlteredGame data;
    // Takes the row away from a scene that exists. The next line adds a row with neither a name
    // nor a picture, which makes two complaints of its own.
    data.Replace("Data/Interface/Map.xml", R"(<Level Name="Back_3_Hog")", R"(<Level Name="Back_Nameless")");
    data.Replace("Data/Interface/Map.xml", "</Form>", R"(<Level Name="Back_Unheard" StrModel="Back_Unseen"/></Form>)");
    data.Replace("Data/Interface/Map/MapPage.xml", "S_SheetQuay", "S_SheetLost");
    // Breaks the opening tag, so the file can no longer be read as XML.
    data.Replace("Data/Interface/Map/MapHelpTable.xml", "<Window>", "<Wind");

    ASSERT_TRUE(Play(MovesToTheHall + 2, data.Get()));
    // Two journeys open the map twice, so a complaint made at each opening would come to more than
    // one line.
    TravelTo(L"Back_1");
    TravelTo(L"Back_3");
    for (const wchar_t* missing :
         {L"row for Back_3_Hog", L"name for Back_Unheard", L"Back_Unseen_open", L"S_SheetLost", L"MapHelpTable"})
    {
        int lines = 0;
        for (const kvtcore::CLogCapture::SEntry& entry : Game->Log().GetEntries())
        {
            // Adds the count of an entry and not just 1, since one entry can stand for a line
            // logged several times.
            lines += entry.Text.find(missing) == std::wstring::npos ? 0 : entry.Count;
        }
        EXPECT_EQ(lines, 1) << kvt::ToUtf8(missing);
    }
    // These lines were called up on purpose and are not to be counted by anything that looks at
    // the log later.
    Game->Log().Clear();
}

// ---- The rows

// All that the scripts of the built game say: which scenes there are, and which of them each list opens.
struct SScripts
{
    std::set<std::wstring> Scenes;
    // The name of a list with a scene that it opens. A scene opened outside of any list is kept
    // under an empty name.
    std::set<std::pair<std::wstring, std::wstring>> Lists;

    SScripts()
    {
        for (const char* folder : {"Data/Logic", "DataCE/Logic"})
        {
            for (const fs::path& file : fs::recursive_directory_iterator(BuiltGameFolder() / folder))
            {
                // The ending is tested first, so only XML files are loaded. One that cannot be
                // parsed is passed over.
                if (TiXmlDocument document; file.extension() == ".xml" && document.LoadFile(file.string()))
                {
                    Read(document.RootElement(), {});
                }
            }
        }
    }

    // Goes down the tree with the name of the list it is in. The name is handed on by value, so a
    // list changes it for its own children and not for its neighbours. An Open of Type "Level"
    // with par1 "Back_1.xml" inside the list "go" gives the pair "go" and "Back_1.xml".
    void Read(const TiXmlElement* element, std::wstring list)
    {
        std::wstring scene, type, opened;
        if (element->ValueStr() == "Back" && kvt::Read(element, "Name", scene))
        {
            Scenes.insert(scene);
        }
        if (element->ValueStr() == "Action")
        {
            kvt::Read(element, "Name", list);
        }
        // The element's own name is not asked for: whatever has the type Level and a par1 counts
        // as opening a scene.
        if (kvt::Read(element, "Type", type) && type == L"Level" && kvt::Read(element, "par1", opened))
        {
            Lists.emplace(list, opened);
        }
        for (const TiXmlElement* child : kvt::ElementsUpper(element, {}))
        {
            Read(child, list);
        }
    }
};

void CheckWays(const SMapLocation& row, const CBaseLevel& scene, const SScripts& scripts)
{
    const CMapTable& table = g_pMap->GetTable();
    EXPECT_FALSE(row.Neighbours.empty());
    for (const SMapNeighbour& neighbour : row.Neighbours)
    {
        SCOPED_TRACE("The way to " + kvt::ToUtf8(neighbour.Name));
        const SMapLocation* other = table.Find(neighbour.Name);
        if (!other)
        {
            continue; // its chapter is not there yet. A slip of the pen shows at the other end
        }
        EXPECT_GE(scene.FindEntry(neighbour.Portal), 0) << "No such portal";
        // If Back_1 names Back_2, some row called Back_2 has to name Back_1. It looks through the
        // whole table, and not just at the row that Find has given.
        const auto leadsBack = [&](const SMapLocation& end) {
            return end.Name == neighbour.Name && std::ranges::count(end.Neighbours, row.Name, &SMapNeighbour::Name);
        };
        EXPECT_TRUE(row.ZeroLengthOfWay || std::ranges::any_of(table.GetLocations(), leadsBack))
            << "It stands in the rows of both its ends; only a puzzle has nothing but its way back";
    }
    // Only a place on the map can be travelled to. For that a script needs a list called
    // "a_open_back_" with the row's ActionBackOpen behind it, and the list must open this very
    // scene.
    if (row.InMap)
    {
        EXPECT_TRUE(scripts.Lists.contains({L"a_open_back_" + row.ActionBackOpen, scene.GetName()}))
            << "No travel list";
    }
}

// Holds the table against the scenes from both sides: each scene in the scripts needs a row, apart
// from those of the menus, and each row needs a scene, ways and a picture. The main menu is far
// enough for this, and nothing is played.
TEST(TheMapsRows, FitTheScenes)
{
    const CTestFolder home;
    CGameBench game(home.Get());
    ASSERT_TRUE(game.GoToMainMenu());
    const SScripts scripts;
    const CMapTable& table = g_pMap->GetTable();
    // Without a single scene the loop below would check nothing and pass.
    ASSERT_FALSE(scripts.Scenes.empty());
    for (const std::wstring& scene : scripts.Scenes)
    {
        const bool ofTheMenus = scene.starts_with(L"Back_MM") || scene.starts_with(L"Back_Extras");
        EXPECT_TRUE(ofTheMenus || table.FindScene(scene)) << "No row for " << kvt::ToUtf8(scene);
    }
    for (const SMapLocation& row : table.GetLocations())
    {
        SCOPED_TRACE(kvt::ToUtf8(row.Name));
        const CBaseLevel* scene = CBaseEpisod::FindLevel(row.Name + L".xml");
        // An assertion and not an expectation, because the scene is dereferenced on the next line.
        ASSERT_TRUE(scene);
        CheckWays(row, *scene, scripts);
        EXPECT_TRUE(g_pMap->FindVignette(row)) << "Nothing stands for it on the map";
        for (const SMapCloseCondition& reason : row.CloseConditions)
        {
            EXPECT_NE(CGlobalTextManagerGetInstance()->GetText(reason.TextGroup, reason.Text), L"");
        }
    }
    EXPECT_FALSE(game.Log().Contains(L"The map") || game.Log().Contains(L"ProjectMap"))
        << "A name or a picture is missing";
}

}
