#include "Benches/PanelBench.h"

#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/Challenge.h"
#include "Tavo/Core/Log.h"

#include <algorithm>

#include <gmock/gmock.h>

namespace {

using Bench = CPanelBench;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr int QuickFinder = 18;

const CHogWords::SHogWord& Line(const Bench& panel, size_t number)
{
    return panel.Parts().HogWords.GetLines()[number];
}

std::wstring TextOf(const Bench& panel, const wchar_t* label)
{
    return panel->GetChild<kvtgame::CGUILabel>(label)->GetText();
}

void FindAll(Bench& panel, int first = 1)
{
    for (int number = first; number <= Bench::HiddenCount; ++number)
    {
        panel.Click(Bench::Hidden(number));
    }
}

TEST(PanelLists, WordsCountDownAndAWaitingOneTakesTheFreeLine)
{
    Bench panel;
    panel.OpenShelf();
    EXPECT_EQ(Line(panel, 0).Label->GetText(), L"owl (2)");
    panel.Click(Bench::Hidden(Bench::HiddenCount));
    EXPECT_EQ(CurrentLogic().GetCountRestKus(L"hog", L"Shelf"), Bench::HiddenCount - 1) << "Its word is not listed yet";

    panel.Click(Bench::Hidden(2));
    EXPECT_EQ(Line(panel, 0).Label->GetText(), L"owl");
    panel.Click(Bench::Hidden(1));
    EXPECT_EQ(Line(panel, 0).Text, L"ink");
    panel.Click(Bench::Hidden(3));
    EXPECT_EQ(Line(panel, 1).Label->GetText(), L"");
    EXPECT_EQ(TextOf(panel, L"LOstalos"), L"14");
    EXPECT_LT(Line(panel, 0).Fade, 0) << "The new word waits until the old one has faded";
    panel.Run(4);
    EXPECT_EQ(Line(panel, 0).Label->GetAlpha(), 1);

    FindAll(panel, 4);
    EXPECT_TRUE(CurrentLogic().IsComplexObjectDone(L"hog", L"Shelf"));
    EXPECT_THAT(TempPlayer.Achievements, Contains(QuickFinder));
}

TEST(PanelLists, AFoundWordIsStruckThroughAndFadesAway)
{
    Bench panel({.Width = 1024, .Height = 768});
    panel.OpenShelf();
    panel.Click(Bench::Hidden(3)); // the waiting word takes this line
    panel.Run(3);
    const kvtmath::Vec3 word = Line(panel, 2).Label->GetPosition3D();
    const auto countChalk = [&] {
        const STestPicture picture = panel.Picture();
        int count = 0;
        for (float x = -40; x < 40; ++x)
        {
            for (float z = -8; z < 8; ++z)
            {
                count += (picture.At(word.x + x, word.z + z) & 0xFF00) > 0x8000;
            }
        }
        return count;
    };
    const int written = countChalk();
    ASSERT_GT(written, 50);
    panel.Click(Bench::Hidden(4));
    panel.Run(1);
    EXPECT_GT(countChalk(), written + 50);
    panel.Run(1.6f);
    EXPECT_EQ(countChalk(), 0);
}

TEST(PanelLists, ASlowSearchEarnsNothing)
{
    Bench panel;
    panel.OpenShelf();
    panel.Click(Bench::Hidden(3));
    panel.Click(Bench::Hidden(4));
    ASSERT_TRUE(g_Challenge.IsQuickFindRunning());
    panel.Run(121);
    FindAll(panel);
    EXPECT_FALSE(g_Challenge.IsQuickFindRunning());
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());
}

TEST(PanelLists, AWordIsMarkedUntilItsThingCanBeTaken)
{
    Bench panel;
    panel.OpenShelf();
    CurrentLogic().SetLogicValue(L"mouse", L"Cover", ZoneActive);
    panel.Run(0.1f);
    EXPECT_TRUE(Line(panel, 1).Covered);
    EXPECT_FALSE(Line(panel, 2).Covered);
    panel.Click(Bench::Hidden(3));
    EXPECT_EQ(Line(panel, 1).Text, L"teapot");
    CurrentLogic().SetLogicValue(L"mouse", L"Cover", ZoneDone);
    panel.Run(0.1f);
    EXPECT_FALSE(Line(panel, 1).Covered);
}

TEST(PanelLists, MoreLinesThanTheBoardHasDoNoHarm)
{
    Bench panel;
    panel.Episode().OpenComplexObject(L"hog", L"Shelf", {}, {}, false);
    g_HogListCount = 40;
    panel->SetMode(L"hog", L"Shelf");
    panel.Run(1);
    EXPECT_EQ(Line(panel, CHogWords::LineCount - 1).Text, L"hourglass");
}

TEST(PanelLists, TheOtherWordModesTakeFindsToo)
{
    for (const auto& [mode, key] : {std::pair(L"hog2", L"Shelf"), {L"hog_same_predmet", L"t_owls"}})
    {
        Bench panel;
        panel.Episode().OpenComplexObject(L"hog", L"Shelf", {}, {}, false);
        panel->SetHogList(L"Shelf");
        panel->SetMode(mode, key);
        panel.Click(Bench::Hidden(1));
        EXPECT_THAT(Line(panel, 0).Ids, ElementsAre(2)) << mode;
        panel.Click(Bench::Hidden(2));
        if (panel->GetMode() == CGamePanel::HogSame)
        {
            EXPECT_EQ(TextOf(panel, L"LTextMiniGame"), L"Find all the paper owls\n2 / 17");
        }
    }
}

TEST(PanelLists, AZoneOfTheKindHog2KeepsItsWordsUpToDate)
{
    Bench panel;
    panel.Episode().OpenComplexObject(L"hog2", L"Shelf", {}, {}, false);
    panel.Episode().GetLevel()->GetZones().SyncHogList();
    panel->SetMode(L"hog2", L"Shelf");
    panel.Click(Bench::Hidden(3));
    EXPECT_EQ(Line(panel, 1).Text, L"top hat") << "The fifth word takes the free line";
}

TEST(PanelLists, WhatTheBoardHasNoRoomForIsAWarning)
{
    Bench panel;
    panel->SetMode(L"hpush");
    for (int number = 1; number <= 11; ++number)
    {
        EXPECT_FALSE(panel.Engine().Log().Contains(L"lies beside it"));
        panel->AddHogPushItem(L"Item" + std::to_wstring(number));
    }
    EXPECT_TRUE(panel.Engine().Log().Contains(L"Item11 lies beside it"));

    panel.Give(L"Item9");
    panel->SetMode(L"minigame_push", L"t_rings");
    EXPECT_FALSE(panel.Engine().Log().Contains(L"hides another one"));
    panel.Give(L"Item60");
    EXPECT_TRUE(panel.Engine().Log().Contains(L"Item60 hides another one"));
    panel.Engine().Log().Clear();
}

TEST(PanelLists, AThingWithoutAnOutlineOfItsOwnIsDark)
{
    Bench panel({.Width = 1024, .Height = 768});
    const auto brightness = [&](const wchar_t* mode) {
        panel->SetMode(mode);
        panel->AddHogPushItem(L"Item4");
        panel.Run(0.4f);
        const kvtmath::Vec3 slot = panel.SlotOf(L"Item4");
        return panel.Picture().At(slot.x, slot.z) >> 16 & 0xFF;
    };
    EXPECT_GT(brightness(L"hpush"), 100u);
    EXPECT_LT(brightness(L"hpush_form"), 40u);
}

TEST(PanelLists, LongRulesStayOnTheBoard)
{
    Bench panel;
    for (const auto& [mode, name] :
         {std::pair(L"minigame", L"LTextMiniGame"), {L"minigame_push", L"LTextMiniGamePush"}})
    {
        panel->SetMode(mode, L"t_long");
        ASSERT_GE(TextOf(panel, name).size(), 170u);
        float width = 0, height = 0;
        panel->GetChild<kvtgame::CGUILabel>(name)->GetTextLenght(width, height);
        EXPECT_LE(height, 66) << mode;
        EXPECT_GT(width * height, 170 * 130) << "Each letter keeps room enough to be read";
    }
}

TEST(PanelLists, AnOutlineIsFilledByTheFindThenTakenAndUsed)
{
    Bench panel;
    panel->SetMode(L"hpush_form");
    panel.Episode().OpenSimpleObject(L"find", L"Mop", {}, {}, false, 0);
    panel.Episode().OpenSimpleObject(L"hpush", L"Mop", {}, {}, false, 0);
    CBaseLevel& room = *panel.Episode().GetLevel();
    room.GetZones().UpdatePushZones();
    room.GetZones().UpdatePushZones(); // as each visit to a close-up does
    panel.Run(1.1f);
    ASSERT_TRUE(panel->HasItem(L"Mop"));
    panel.Take(L"Mop");
    EXPECT_TRUE(panel->IsCarryingNothing()) << "An outline cannot be taken";

    panel.Click(Bench::Mop);
    panel.Run(1.1f);
    EXPECT_TRUE(panel->IsHogPushItemLeft(L"Mop"));
    EXPECT_EQ(TextOf(panel, L"LOstalosUse"), L"1");
    panel.Take(L"Mop");
    panel.Click(Bench::MopPlace);
    EXPECT_TRUE(panel->IsCarryingNothing());
    EXPECT_EQ(TextOf(panel, L"LOstalosUse"), L"0");
    room.GetZones().UpdatePushZones();
    EXPECT_EQ(panel.Parts().HogPush.CountLeft(), 0) << "What is used up does not come back";
}

TEST(PanelLists, AllThingsOfAListCanBeUsedUpAtOnce)
{
    Bench panel({.Scripts = Bench::Counting("del_hpush_Scoop") + Bench::Counting("del_hpush_Gear")});
    panel->SetMode(L"hpush");
    panel->AddHogPushItem(L"Scoop");
    panel->AddHogPushItem(L"Gear");
    panel->RunDelHPushActions();
    EXPECT_EQ(Bench::CountRuns(), 2);
}

TEST(PanelLists, OnlyAFreshListOfTenStartsTheClock)
{
    for (const bool begun : {true, false})
    {
        Bench panel;
        if (begun)
        {
            CurrentLogic().SetLogicValue(L"hpush", L"Item4", ZoneDone);
        }
        panel->SetMode(L"hpush");
        for (int number = 1; number <= 10; ++number)
        {
            panel->AddHogPushItem(L"Item" + std::to_wstring(number));
        }
        EXPECT_EQ(panel.Parts().HogPush.CountLeft(), begun ? 9 : 10);
        for (int number = 1; number <= 10; ++number)
        {
            panel->UseItem(L"Item" + std::to_wstring(number), 1);
        }
        EXPECT_EQ(std::ranges::count(TempPlayer.Achievements, QuickFinder), begun ? 0 : 1);
    }
}

TEST(PanelLists, AnEmptyListCountsNothingOfTheOneBefore)
{
    Bench panel;
    panel->SetMode(L"hpush");
    panel->AddHogPushItem(L"Mop");
    ASSERT_EQ(TextOf(panel, L"LOstalosUse"), L"1");
    panel->SetMode(L"hpush"); // another player's, who has found nothing yet
    EXPECT_EQ(TextOf(panel, L"LOstalosUse"), L"0");
}

TEST(PanelLists, ANewListTakesItsOldItemOffTheCursor)
{
    Bench panel;
    panel->SetMode(L"hpush");
    panel->AddHogPushItem(L"Mop");
    panel.Take(L"Mop");
    ASSERT_TRUE(panel->IsCarrying(L"Mop"));
    panel->SetMode(L"hpush");
    EXPECT_TRUE(panel->IsCarryingNothing());

    panel->AddHogPushItem(L"Mop");
    panel->SetMode(L"push");
    panel.Give(L"Mop");
    panel.Take(L"Mop");
    panel->SetMode(L"hpush");
    EXPECT_TRUE(panel->IsCarrying(L"Mop")) << "This one is the inventory's, whose slot would stay empty";
}

TEST(PanelLists, ThingsBesideTheWordsNeverShareASlot)
{
    Bench panel;
    panel.Episode().OpenComplexObject(L"hog", L"Shelf", {}, {}, false);
    panel->SetMode(L"hog2", L"Shelf");
    for (const wchar_t* item : {L"Item1", L"Item2", L"Item2"})
    {
        panel->AddHog2PushItem(item);
    }
    panel.Take(L"Item1");
    EXPECT_TRUE(panel->IsCarrying(L"Item1"));
    panel->UseItem(L"Item1", 1);
    panel.Run(1);
    EXPECT_FALSE(panel->IsInHog2PushList(L"Item1"));
    panel->AddHog2PushItem(L"Item3", Bench::Mop);
    panel.Run(1.1f);
    const std::vector<SPanelItem>& items = panel.Parts().Hog2Push.GetItems();
    ASSERT_EQ(items.size(), 2u);
    EXPECT_GE(items[1].Pos.x - items[0].Pos.x, 66);
}

TEST(PanelLists, BringingTheListUpToDateBetraysNoPlace)
{
    Bench panel;
    panel->SetMode(L"hpush");
    panel.Episode().OpenSimpleObject(L"hpush", L"Mop", {}, {}, false, 0);
    CBaseLevel& room = *panel.Episode().GetLevel();
    const int found = TempPlayer.GetCurrentProgress().FoundCount;
    room.GetZones().UpdatePushZones();
    room.GetZones().UpdatePushZones();
    EXPECT_EQ(panel.Parts().HogPush.GetItems().at(0).State, SPanelItem::Resting);
    EXPECT_EQ(TempPlayer.GetCurrentProgress().FoundCount, found);
}

TEST(PanelLists, ATipLeavesOnlyTheThingThatItPointsAt)
{
    Bench panel;
    panel->SetMode(L"hpush");
    for (int number = 1; number <= 8; ++number)
    {
        panel->AddHogPushItem(L"Item" + std::to_wstring(number));
    }
    panel.ShowTip(L"HintPredmPanel");
    panel.Take(L"Item7");
    EXPECT_TRUE(panel->IsCarryingNothing());
    panel.Take(L"Item8");
    EXPECT_TRUE(panel->IsCarrying(L"Item8"));
}

TEST(PanelLists, PercentSignsInCaptionsAndSceneNamesAreOnlyText)
{
    Bench panel;
    panel.Engine().Write(L"Data\\Localisation\\en\\Captions.xml",
                         "<Texts><Section Name='k_left'><Text Key='t'>100 %s left:</Text></Section></Texts>");
    panel.Engine().SetLanguage(L"en");
    panel.Engine().Write(L"Left.xml", "<Form DefaultKeyText='k_left'><Window>"
                                      "<Element Type='Label' Name='LOstalosUse' NameText='t'/></Window></Form>");
    ASSERT_EQ(panel->Load(L"Left.xml", KVT_LM_GEOMETRY), 0);
    panel->AddHogPushItem(L"Mop");
    EXPECT_EQ(TextOf(panel, L"LOstalosUse"), L"100 %s left: 1");

    SHogWordSlot word;
    word.Slot = 1;
    word.ShownIds = {7};
    CHogWords words;
    words.Fill(L"%s", {&word, 1});
    EXPECT_EQ(words.GetLines()[0].Key, L"THK_%s_07");
}

}
