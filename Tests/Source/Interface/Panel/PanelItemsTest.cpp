#include "Benches/PanelBench.h"

#include "App/Source/BaseAppSettings.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneClass.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <gtest/gtest.h>

namespace {

using Bench = CPanelBench;
using kvtmath::Vec3;

constexpr Vec3 FirstSlot{-258, 0, -341};
constexpr float SlotStep = 86;

TEST(PanelItems, AFoundItemFliesInIsTakenAndIsUsedUp)
{
    Bench panel;
    panel.Click(Bench::Scoop);
    panel.Run(1);
    EXPECT_FALSE(panel->HasItem(L"Scoop")) << "It stands in its window first";
    panel.Click(Bench::Nothing);
    panel.Run(0.5f);
    const SPanelItem* scoop = panel.FindInInventory(L"Scoop");
    ASSERT_TRUE(scoop);
    EXPECT_EQ(scoop->State, SPanelItem::Flying);
    EXPECT_GT(scoop->Pos.z, -200);
    panel.Run(0.6f);
    EXPECT_EQ(scoop->Pos, FirstSlot);
    EXPECT_EQ(panel.CountPlayed(L"I_Popadanie_obekta"), 1);

    panel.Take(L"Scoop");
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
    panel.Click(Bench::Lock);
    EXPECT_TRUE(panel->IsCarrying(L"Scoop")) << "A wrong place leaves it in her hand";

    panel.Click(Bench::ScoopPlace);
    EXPECT_TRUE(panel->IsCarryingNothing());
    EXPECT_FALSE(TempPlayer.HasPredmet(L"Scoop"));
    panel.Run(0.5f);
    EXPECT_EQ(panel.Parts().Inventory.GetCount(), 0);
    EXPECT_EQ(panel.Engine().Log().CountProblems(), 0);
}

TEST(PanelItems, WhatSheCarriesHangsBesideThePointerWhichStillShowsWhatAClickWouldDo)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel.Take(L"Scoop");
    for (const auto& [systemPointer, offset] : {std::pair(0, Vec3{60, 0, -45}), {1, Vec3{38, 0, -30}}})
    {
        TempPlayer.CursorWindows = systemPointer;
        panel.Move(Bench::Lock);
        const Vec3 place = panel.FindInInventory(L"Scoop")->Model->GetPosition3D() - Bench::Lock;
        EXPECT_EQ((Vec3{place.x, 0, place.z}), offset);
    }
    for (const auto& [word, kind] : {std::pair(L"glaz", ECursorKind::Look),
                                     {L"SHESTERNI", ECursorKind::Gears},
                                     {L"push", ECursorKind::Take},
                                     {L"click", ECursorKind::Click},
                                     {L"lupa", ECursorKind::Magnifier},
                                     {L"any other", ECursorKind::Plain}})
    {
        panel->SetCursorByName(word);
        EXPECT_EQ(panel.Parts().Pointer.GetKind(), kind) << word;
    }
}

TEST(PanelItems, AWrongPlaceAnswersWithTheWordsOfTheItem)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel.Give(L"Item1"); // has no words of its own
    const auto measureTip = [&](const wchar_t* item) {
        panel.Take(item);
        panel.Click(Bench::Lock);
        panel.Run(0.1f);
        const kvtmath::AABBox3 said = g_pDialogManager->GetBox();
        panel.RightClick();
        return said.max.x - said.min.x;
    };
    const float general = measureTip(L"Item1"), own = measureTip(L"Scoop");
    EXPECT_GT(general, 100);
    EXPECT_GT(own, 100);
    EXPECT_NE(own, general);
}

TEST(PanelItems, ACarriedItemGoesBackByARightClickOrAClickOnThePanel)
{
    Bench panel;
    panel.Give(L"Scoop");
    const SPanelItem& scoop = *panel.FindInInventory(L"Scoop");
    const std::function<void()> ways[] = {[&] { panel.RightClick(); }, [&] { panel.Take(L"Scoop"); }};
    for (const auto& putBack : ways)
    {
        panel.Take(L"Scoop");
        ASSERT_EQ(scoop.State, SPanelItem::Lifted);
        panel.Move(Bench::Lock);
        putBack();
        EXPECT_TRUE(panel->IsCarryingNothing());
        EXPECT_EQ(scoop.State, SPanelItem::Flying);
        panel.Run(1.1f);
        EXPECT_EQ(scoop.State, SPanelItem::Resting);
    }
}

TEST(PanelItems, AnItemCarriedIntoAnotherModeStillFindsItsSlot)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel.Take(L"Scoop");
    panel.OpenShelf();
    panel.RightClick();
    panel.Run(1.1f);
    EXPECT_EQ(panel.FindInInventory(L"Scoop")->State, SPanelItem::Resting);
    EXPECT_EQ(CurrentLogic().GetLogicValue(L"sfind", L"Scoop"), 0);
}

TEST(PanelItems, ScriptsHearOfAClickByTheItemsNameAndMayRefuseIt)
{
    Bench panel({.Scripts = Bench::Counting("gpanel_in_cursor_Scoop") + "<Action Name='gpanel_mc_Mop' Ret='0'/>"});
    panel.Give(L"Scoop");
    panel.Give(L"Mop");
    panel.Take(L"Mop");
    EXPECT_TRUE(panel->IsCarryingNothing());
    panel.Take(L"Scoop");
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
    EXPECT_EQ(Bench::CountRuns(), 1);
}

TEST(PanelItems, WhatIsClickedWithAnotherInTheHandHasAListOfBoth)
{
    Bench panel({.Scripts = Bench::Counting("gpanel_mc_Scoop_Mop")});
    panel.Give(L"Scoop");
    panel.Give(L"Mop");
    panel.Take(L"Scoop");
    EXPECT_EQ(Bench::CountRuns(), 0);
    panel.Take(L"Mop");
    EXPECT_EQ(Bench::CountRuns(), 1);
    EXPECT_TRUE(panel->IsCarrying(L"Mop"));
}

TEST(PanelItems, ThePageFollowsNewItemsArrowsAndGaps)
{
    Bench panel;
    const CInventoryRow& row = panel.Parts().Inventory;
    panel.GiveMany(16);
    EXPECT_EQ(row.GetFirst(), 9);

    panel.Move(Bench::LowerEdge);
    panel.Run(1);
    for (const auto& [arrow, first] :
         {std::pair(L"BLeft", 2), {L"BLeft", 0}, {L"BLeft", 0}, {L"BRight", 7}, {L"BRight", 9}})
    {
        panel.Click(panel.PlaceOf(arrow));
        EXPECT_EQ(row.GetFirst(), first);
    }
    panel->UseItem(L"Item16", 1);
    panel.Run(1);
    EXPECT_EQ(row.GetFirst(), 8) << "The page stays full";
    EXPECT_EQ(panel.FindInInventory(L"Item15")->Pos.x, FirstSlot.x + 6 * SlotStep);

    panel.Click({FirstSlot.x - SlotStep, 0, FirstSlot.z});
    EXPECT_TRUE(panel->IsCarryingNothing()) << "What has scrolled out cannot be taken";
    EXPECT_EQ(panel->GetItemScreenPos(L"Item3", true), FirstSlot);
}

TEST(PanelItems, PiecesAreCountedAlsoWhileOthersStillFly)
{
    Bench panel;
    panel.Give(L"Gear", 1, 5);
    panel.Give(L"Gear", 1, 5, L"p_menu");
    panel.Run(0.3f);
    const SPanelItem& gear = *panel.FindInInventory(L"Gear");
    const float progress = gear.Progress;
    panel.Give(L"Gear", 2, 5, L"p_menu");
    panel.Frame();
    EXPECT_GT(gear.Progress, progress);
    EXPECT_EQ(gear.CountLabel->GetText(), L"1/5");
    EXPECT_EQ(gear.FlightLabel->GetText(), L"3/5");

    panel.Run(1);
    EXPECT_EQ(gear.CountLabel->GetText(), L"4/5");
    panel.Give(L"Gear", 1, 5);
    panel.Take(L"Gear");
    EXPECT_EQ(gear.CountLabel->GetText(), L"5");
    panel->UseItem(L"Gear", 2);
    panel.Run(0.1f);
    EXPECT_EQ(gear.State, SPanelItem::Resting);
    EXPECT_EQ(gear.CountLabel->GetText(), L"3/5");
}

TEST(PanelItems, WhatNeedsNoWindowFliesInFromWhereItWasFound)
{
    Bench panel;
    panel.Move(Bench::Scoop);
    panel.Give(L"Scoop", 1, 0, L"found");
    panel.Frame();
    const SPanelItem* scoop = panel.FindInInventory(L"Scoop");
    ASSERT_TRUE(scoop);
    EXPECT_NEAR(scoop->Pos.z, Bench::Scoop.z, 20);
    panel.Run(1);
    EXPECT_EQ(scoop->Pos, FirstSlot);
}

TEST(PanelItems, AnItemGivenAgainRightAfterItsUseIsShown)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel->UseItem(L"Scoop", 1);
    panel.Give(L"Scoop");
    panel.Run(1);
    ASSERT_EQ(panel.Parts().Inventory.GetCount(), 1);
    EXPECT_EQ(panel.FindInInventory(L"Scoop")->Pos, FirstSlot);
}

TEST(PanelItems, FullRowsAndUnknownNamesAreRefusedAloud)
{
    Bench panel;
    panel->AddInventoryItem(L"scoop", 1, 0, {});
    panel.GiveMany(51);
    for (int number = 1; number <= 51; ++number)
    {
        panel->AddHogPushItem(L"Item" + std::to_wstring(number));
        panel->AddHog2PushItem(L"Item" + std::to_wstring(number));
    }
    EXPECT_EQ(panel.Parts().Inventory.GetCount(), 50);
    EXPECT_EQ(panel.Parts().HogPush.GetCount(), 50);
    EXPECT_EQ(panel.Parts().Hog2Push.GetCount(), 4);
    for (const wchar_t* line : {L"No find predmet for logic scoop", L"Too many items", L"Too many HogPushPredmet",
                                L"Too many Hog2PushPredmet"})
    {
        EXPECT_TRUE(panel.Engine().Log().Contains(line)) << line;
    }
    panel.Engine().Log().Clear();
}

TEST(PanelItems, AnItemOpensAndClosesItsCloseUpAlsoWithAnotherInHand)
{
    Bench panel;
    panel.Give(L"Box");
    panel.Give(L"Scoop");
    panel.Take(L"Scoop");
    panel.Take(L"Box");
    panel.Run(0.6f);
    EXPECT_TRUE(panel.Episode().IsGlobalRegionOpen(L"Box.xml"));
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
    panel.Take(L"Box");
    panel.Run(2);
    EXPECT_FALSE(panel.Episode().HasGlobalRegion());
}

struct CRack : CBaseRegion // draws one item itself
{
    bool QueryRegions(Str item, const Vec3&) override { return item == L"Item60"; }
};
const SceneClass<CRack> Joins{L"Box.xml"};

TEST(PanelItems, WhatACloseUpDrawsItselfDoesNotHangOnTheCursor)
{
    Bench panel;
    panel.Give(L"Box");
    panel.Give(L"Item60");
    panel.Give(L"Scoop");
    panel.Take(L"Box");
    panel.Run(0.6f);
    for (const auto& [item, hangs] : {std::pair(L"Scoop", true), {L"Item60", false}})
    {
        panel.Take(item);
        panel.Move(Bench::Lock);
        EXPECT_EQ(panel.FindInInventory(item)->Model->GetPosition3D().z > 0, hangs) << item;
        panel.RightClick();
        panel.Run(1.1f);
    }
}

TEST(PanelItems, AnItemDraggedOntoAnotherIsAnsweredLikeAClickThere)
{
    Bench panel;
    for (const wchar_t* item : {L"Scoop", L"Mop", L"Box"})
    {
        panel.Give(item);
    }
    panel.Move(Bench::LowerEdge);
    panel.Run(1.5f);
    const auto dragScoopTo = [&](const wchar_t* item) {
        panel.Move(panel.SlotOf(L"Scoop"));
        panel.Engine().Press([&] { panel.Frame(); });
        panel.Move(panel.SlotOf(item));
        EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
        panel.Engine().Release([&] { panel.Frame(); });
    };
    dragScoopTo(L"Mop");
    EXPECT_TRUE(panel->IsCarryingNothing());
    panel.Run(1.1f); // until it is back

    dragScoopTo(L"Box");
    panel.Run(0.6f);
    EXPECT_TRUE(panel.Episode().IsGlobalRegionOpen(L"Box.xml"));
    EXPECT_TRUE(panel->IsCarrying(L"Scoop"));
}

TEST(PanelItems, APressOnAnotherItemTakesThatOneAndItCanBeDraggedAtOnce)
{
    Bench panel;
    panel.Give(L"Scoop");
    panel.Give(L"Mop");
    panel.Take(L"Scoop");
    panel.Move(Bench::LowerEdge);
    panel.Run(1.5f);

    panel.Move(panel.SlotOf(L"Mop"));
    panel.Engine().Press([&] { panel.Frame(); });
    EXPECT_TRUE(panel->IsCarrying(L"Mop"));
    EXPECT_EQ(panel.FindInInventory(L"Scoop")->State, SPanelItem::Flying);
    panel.Move({0, 0, 0});
    panel.Engine().Release([&] { panel.Frame(); });
    EXPECT_TRUE(panel->IsCarrying(L"Mop"));
}

TEST(PanelItems, AnObjectOfTheSceneIsCarriedAndFliesHome)
{
    Bench panel({.Scripts = Bench::Counting("a_return_sfind_Book")});
    panel.Episode().OpenSimpleObject(L"sfind", L"Book", {}, {}, false, 0);
    const kvtgame::CStaticObject3D& book = *panel.Episode().GetLevel()->GetStaticObject(L"SF_Book");
    const Vec3 besideHome{24, 0, 0}, withTheBookOverIt{-28, 0, 11};
    const std::function<void()> ways[] = {[&] { panel.RightClick(); }, [&] { panel.Click(Bench::Book + besideHome); },
                                          [&] { panel.Click(Bench::Book + withTheBookOverIt); },
                                          [&] {
                                              panel.Move(Bench::LowerEdge);
                                              panel.Run(1.5f); // the board comes up
                                              panel.Click(Bench::LowerEdge);
                                          }};
    int returns = 0;
    for (const auto& letGo : ways)
    {
        panel.Click(Bench::Book);
        panel.Click(Bench::Nothing);
        ASSERT_TRUE(panel->IsCarryingActiveItem());
        EXPECT_NE(book.GetPosition3D(), Bench::Book);
        letGo();
        EXPECT_TRUE(panel->IsCarryingNothing());
        panel.Run(0.4f);
        EXPECT_EQ(book.GetPosition3D(), Bench::Book);
        EXPECT_EQ(Bench::CountRuns(), ++returns);
    }
}

TEST(PanelItems, AnObjectTakenOnThePressSurvivesItsRelease)
{
    Bench panel;
    CBaseLevel& room = *panel.Episode().GetLevel();
    panel.Move(Bench::Book);
    panel.Engine().Press([&] { panel.Frame(); });
    panel->TakeItemOnCursor(L"Book", room.GetStaticObject(L"SF_Book"), room.GetTriangleObject(L"TSF_Book"));
    panel.Run(0.1f);
    panel.Engine().Release([&] { panel.Frame(); });
    EXPECT_TRUE(panel->IsCarrying(L"Book"));
}

TEST(PanelItems, AMinigameOffersOnlyItsOwnItemAndGivesTheRowBack)
{
    Bench panel;
    panel.GiveMany(12);
    panel->SetMode(L"minigame_push", L"t_rings");
    panel.Take(L"Item1"); // they all have the one slot
    EXPECT_TRUE(panel->IsCarrying(L"Item9"));
    panel.RightClick();
    panel->SetMode(L"push");
    EXPECT_EQ(panel.FindInInventory(L"Item2")->Pos, (FirstSlot + Vec3{SlotStep, 0, 0}));
}

TEST(PanelItems, UnderAFingerAnItemStaysInItsSlotAndIsBackAtOnce)
{
    Bench panel;
    CGlobalMouseGetInstance2()->SetTouch(true);
    panel.Give(L"Scoop");
    panel.Take(L"Scoop");
    panel.Click(Bench::Lock);
    const SPanelItem& scoop = *panel.FindInInventory(L"Scoop");
    EXPECT_EQ(scoop.Model->GetPosition3D().x, FirstSlot.x);
    panel.Take(L"Scoop");
    EXPECT_EQ(scoop.State, SPanelItem::Resting);
}

TEST(PanelItems, AnItemLeadsToItsSceneAndBack)
{
    Bench panel;
    panel.Give(L"Ladder");
    for (const wchar_t* scene : {L"Attic.xml", L"Room.xml"})
    {
        panel.Take(L"Ladder");
        panel.Run(3);
        EXPECT_EQ(panel.Episode().GetLevel()->GetName(), scene);
        EXPECT_TRUE(panel->IsCarryingNothing());
    }
}

}
