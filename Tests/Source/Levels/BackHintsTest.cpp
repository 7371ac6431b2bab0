/*
 * Checks where the hint search leads for each kind of open zone, and when it finds nothing or asks
 * the player to wait. The level used here notes the hit mesh of every hint before it shows it, so
 * the tests compare mesh names. What counts as a target depends on the states of zones, the items
 * in the player's progress and the results of scripts, and the tests change these directly. A
 * second scene, the drawer, is joined to the room as a region for hints that lead into a close-up.
 * FindHint answers 1 for a hint, 0 for waiting and -1 for nothing.
 */
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/LevelHints.h"
#include "Levels/Parts/SceneQueue.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"

#include <gtest/gtest.h>

namespace {

struct Room : CBaseLevel
{
    std::vector<std::wstring> Hinted; // hit meshes

    // Notes the mesh first and then lets the level show the hint as usual, so the tests run the
    // real path. The index must belong to an existing entry.
    void ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst) override
    {
        Hinted.push_back(GetEntry(entry)->TriangleModel);
        Inside(*this).ShowHintAsLevel(entry, target, marker, hideFirst);
    }
};

// Makes an action that takes an item away. In the del_ script of a place it tells the search which
// item belongs there.
SBackAction Use(const wchar_t* item)
{
    return {.Operation = Op::Delete, .Type = ActionType::Predmet, .par1 = item};
}

// A room with one thing of each kind that a hint can lead to, and a drawer.
struct BackHints : testing::Test
{
    SceneBench<Room> Scene{L"Back_1.xml", R"(<Objects>
            <Object TriangleModel="TF_Key"/><Object TriangleModel="TF_Free"/><Object TriangleModel="TFP_Door"/>
            <Object TriangleModel="TSF_Cup"/><Object TriangleModel="TSP_Cup"/><Object TriangleModel="TH_Heap"/>
            <Object TriangleModel="TM_Cat"/><Object TriangleModel="TR_Drawer"/><Object TriangleModel="TCO_Kite"/>
            <Object TriangleModel="TMO_Ghost"/><Object TriangleModel="THK_Shelf_%.2d" Numbers="1 3"/></Objects><Logic>
            <Simple Kind="find" Name="Key" Triangle="TF_Key"/><Simple Kind="free" Name="Free" Triangle="TF_Free"/>
            <Simple Kind="push" Name="Door" Triangle="TFP_Door"/><Simple Kind="sfind" Name="Cup" Triangle="TSF_Cup"/>
            <Simple Kind="spush" Name="Cup" Triangle="TSP_Cup"/><Simple Kind="hog" Name="Heap" Triangle="TH_Heap"/>
            <Simple Kind="mouse" Name="Cat" Triangle="TM_Cat"/><Simple Kind="region" Name="Drawer" Triangle="TR_Drawer"/>
            <Simple Kind="collection" Name="Kite" Triangle="TCO_Kite"/>
            <Simple Kind="morph" Name="Ghost" Triangle="TMO_Ghost"/>
            <Complex Kind="hog" Name="Shelf"><Piece Number="%d" Triangle="THK_Shelf_%.2d" Numbers="1 3"/></Complex>
        </Logic>)"};
    CBaseRegion Drawer;
    CBaseEpisod Episode;

    void SetUp() override
    {
        Scene.Engine().Write(L"Drawer.xml", R"(<Back><Objects><Object TriangleModel="TF_Coin"/></Objects>
            <Logic><Simple Kind="find" Name="Coin" Triangle="TF_Coin"/></Logic></Back>)");
        Scene.Engine().Write(L"Drawer.KVTT", R"(<Meshes><Mesh Name="TF_Coin" Width="9" Height="9"/></Meshes>)");
        Drawer.SetName(L"Drawer.xml");
        ASSERT_TRUE(Inside(Drawer).LoadBackObjects(L"Drawer.xml"));
        g_Levels.emplace_back(&*Scene); // only lent: the episode finds its scenes there
        Episode.Init();
        // The list owns what it holds. Without the release, clearing it would delete the scene,
        // which is a member of the bench.
        g_Levels.back().release();
        g_Levels.clear();
        Inside(*Scene).AddRegion(Drawer);
        Scene.Start();
    }
    // Members die in reverse order, the episode and the drawer before the scene. The reset runs
    // while all three still exist.
    void TearDown() override { Inside(*Scene).ResetBack(); }

    // Searches twice, first as a test and then for real. The test run must show nothing and must
    // agree with the real one on whether there is a hint. The result is the first mesh that was
    // hinted, or an empty string.
    std::wstring Hint(int flags = CHintSearch::HintStory)
    {
        Scene->Hinted.clear();
        const bool test = Scene->GetHints().FindHint(flags | CHintSearch::HintTest) == 1;
        EXPECT_TRUE(Scene->Hinted.empty());
        EXPECT_EQ(Scene->GetHints().FindHint(flags) == 1, test);
        return Scene->Hinted.empty() ? L"" : Scene->Hinted.front();
    }
};

}

TEST_F(BackHints, AHintLeadsToEveryKindOfThingUnlessItsScriptRefuses)
{
    EXPECT_EQ(Hint(), L"");
    EXPECT_FALSE(Scene->HasHintTargets(false));
    struct SCase
    {
        const wchar_t *Kind, *Name, *Mesh;
    };
    for (const SCase& c : {SCase{L"find", L"Key", L"TF_Key"}, SCase{L"free", L"Free", L"TF_Free"},
                           SCase{L"push", L"Door", L"TFP_Door"}, SCase{L"mouse", L"Cat", L"TM_Cat"}})
    {
        // Only the push zone needs this: it takes the item that bears its own name.
        TempPlayer.GetCurrentProgress().Predmets = {{L"Door"}};
        Scene.Open(c.Kind, c.Name);
        EXPECT_EQ(Hint(), c.Mesh);
        EXPECT_TRUE(Scene->HasHintTargets(false));
        // Either script can refuse alone. For the key these are mc_TF_Key and del_find_Key; each
        // is set back to 1 so that the next one is tried by itself.
        for (const std::wstring& refusing :
             {L"mc_" + std::wstring(c.Mesh), L"del_" + std::wstring(c.Kind) + L"_" + c.Name})
        {
            Scene.Script(refusing.c_str(), {}, 0);
            EXPECT_EQ(Hint(), L"") << kvt::ToUtf8(refusing);
            Scene.Script(refusing.c_str(), {}, 1);
        }
        // A finished zone is no target any more, so the next case starts with nothing else to
        // find.
        Scene.Set(c.Kind, c.Name, ZoneDone);
    }

    Scene.Open(L"sfind", L"Cup");
    EXPECT_EQ(Hint(), L""); // nowhere to put it yet
    // A thing to carry is worth a hint only when the place of the same name is open. The hint then
    // shows both, first the cup and then its place.
    Scene.Open(L"spush", L"Cup");
    EXPECT_EQ(Hint(), L"TSF_Cup");
    EXPECT_EQ(Scene->Hinted.back(), L"TSP_Cup");
    // The cup and its place are still open, so the heap has to come before them.
    Scene.Open(L"hog", L"Heap");
    EXPECT_EQ(Hint(), L"TH_Heap");

    Scene.Open(L"morph", L"Ghost");
    Scene.Open(L"collection", L"Kite");
    EXPECT_TRUE(Scene->GetHints().HasMorphHintTarget() && Scene->GetHints().HasCollectionHintTarget());
    Scene->Hinted.clear();
    // Morphs and collections have a search of their own, and it goes by the flag: the story flag
    // finds neither, and the morph flag leaves the open kite alone.
    EXPECT_EQ(Scene->GetHints().FindSpecialZoneHint(CHintSearch::HintStory), -1);
    EXPECT_EQ(Scene->GetHints().FindSpecialZoneHint(CHintSearch::HintMorph), 1);
    EXPECT_EQ(Scene->Hinted, std::vector<std::wstring>{L"TMO_Ghost"});
}

TEST_F(BackHints, PlacesTakeTheirOwnItemsOnly)
{
    Scene.Open(L"push", L"Door");
    const int door = Scene->GetEntryIndexByTriangleName(L"TFP_Door");
    // The last argument says whether the full number that the place needs must be in hand.
    const auto takes = [&](const wchar_t* item, bool all = true) {
        return Scene->GetHints().CanUseItemOnZone(item, door, SimpleZone, EZoneKind::Push, L"Door", all);
    };
    EXPECT_TRUE(takes(L"Door"));
    EXPECT_FALSE(takes(L"Spoon"));

    // Besides the item of its own name, a place takes those listed in its logic value and those
    // that its del_ script deletes.
    CurrentLogic().FindLogicValue(L"push", L"Door")->PushItems = {L"Lockpick"};
    EXPECT_TRUE(takes(L"Lockpick"));
    EXPECT_FALSE(takes(L"Spoon"));
    Scene.Script(L"del_push_Door", {Use(L"Crowbar")});
    EXPECT_TRUE(takes(L"Crowbar"));
    EXPECT_FALSE(takes(L"Spoon"));

    // Three are needed and two are there: the place refuses while all are demanded and accepts one
    // by one. A hint waits for the third.
    CurrentLogic().FindLogicValue(L"push", L"Door")->PushCount = 3;
    TempPlayer.GetCurrentProgress().Predmets = {{L"Lockpick", 2}};
    EXPECT_FALSE(takes(L"Lockpick"));
    EXPECT_TRUE(takes(L"Lockpick", false));
    EXPECT_EQ(Hint(), L"");
    TempPlayer.GetCurrentProgress().Predmets = {{L"Lockpick", 3}};
    EXPECT_EQ(Hint(), L"TFP_Door");
}

TEST_F(BackHints, OnlyPiecesThatAreLeftAreHinted)
{
    Scene.Open(L"hog", L"Shelf");
    // The answer is 1 for three pieces, so it does not count them. It falls to 0 when the last
    // piece is gone.
    EXPECT_EQ(Scene->GetHints().UpdateHintTargets(0), 1);
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 1);
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 3);
    // One right answer out of three pieces could be chance; ten in a row show that 1 and 3 are
    // out.
    for (int i = 0; i < 10; i++)
    {
        EXPECT_EQ(Hint(), L"THK_Shelf_02");
    }
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 2);
    EXPECT_EQ(Hint(), L"");
    EXPECT_EQ(Scene->GetHints().UpdateHintTargets(0), 0);
}

TEST_F(BackHints, WhatLiesInAClosedCloseUpIsHintedByItsZone)
{
    Scene.Open(L"region", L"Drawer");
    // The coin's zone belongs to the drawer, so it is enabled there and not in the room.
    CurrentLogic().AddSimpleObject(L"find", L"Coin", {.State = 1});
    Drawer.GetZones().EnableZone(EZoneKind::Find, L"Coin", L"", 0);
    EXPECT_EQ(Hint(), L""); // no way in
    // The search learns the way in from this script: the zone whose del_ script runs the region
    // stands for what lies inside. The hint points at the zone and leaves the region closed.
    Scene.Script(L"del_region_Drawer", {{.Operation = Op::Run, .Type = ActionType::Region, .par1 = L"Drawer.xml"}});
    EXPECT_EQ(Hint(), L"TR_Drawer");
    EXPECT_FALSE(Scene->IsRegionOpen());
    EXPECT_TRUE(Scene->HasHintTargets(true));
    // The drawer's zone is still open, but with the coin gone it is no longer worth a hint.
    CurrentLogic().SetLogicValue(L"find", L"Coin", ZoneDone);
    EXPECT_EQ(Hint(), L"");
    EXPECT_FALSE(Scene->HasHintTargets(true));
}

TEST_F(BackHints, WhileSomethingIsAboutToHappenThePlayerIsToldToWait)
{
    Scene->GetQueue().AddWait(0.5f, L"");
    EXPECT_EQ(Scene->GetHints().FindHint(CHintSearch::HintStory), 0);
    Scene.Step(1);
    EXPECT_EQ(Scene->GetHints().FindHint(CHintSearch::HintStory), -1);
    // An action with a delay counts as something about to happen, just like a wait in the queue.
    Scene.Script(L"a_later", {{.Operation = Op::Run, .Type = ActionType::Tips, .Time = 1}});
    Scene.Run(L"a_later");
    EXPECT_EQ(Scene->GetHints().FindHint(CHintSearch::HintStory), 0);
}
