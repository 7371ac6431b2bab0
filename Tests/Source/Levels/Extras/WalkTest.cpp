#include "App/Source/BaseAppSettings.h"
#include "Benches/Hand.h"
#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/Recharge.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/Tasks.h"
#include "Levels/BaseBack.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/Collectibles.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Text.h"

#include <gmock/gmock.h>

#include <array>
#include <functional>
#include <numeric>
#include <set>

namespace {

// After the end she goes to every place on the map, through every door there, and picks up the small things.
class TheWalk : public CPlaceTest
{
protected:
    using Meshes = std::vector<std::wstring>;

    void Begin(const std::wstring& episode)
    {
        Game.emplace(Home.Get());
        Player.OnSight = [](const std::wstring& what) {
            EXPECT_FALSE(what == L"Film" || what == L"Talk" || what == L"Received" || what == L"HelpMessage" ||
                         what == L"TutorialChoice")
                << kvt::ToUtf8(what) << " in " << Where();
        };
        ASSERT_TRUE(BeginEpisode(*Game, episode, {.Walk = true}));
        ASSERT_TRUE(Player.WaitForHerTurn());
        EXPECT_EQ(ValueOf(L"find", WearsShoreCoat), ZoneActive) << "Her arms beside the notebook";
    }

    bool GoTo(const std::wstring& place)
    {
        const auto isThere = [&] { return IsIn(place + L".xml"); };
        if (!isThere())
        {
            g_pLogic->GetEpisod()->RunAction(L"a_open_back_" + place); // as a click on the map does
        }
        return Game->WaitFor(isThere) && Player.WaitForHerTurn();
    }

    void WalkThrough(const std::wstring& episode)
    {
        Seen.clear();
        ASSERT_NO_FATAL_FAILURE(Begin(episode));
        EXPECT_TRUE(TempPlayer.GetCurrentProgress().MapOpened);
        const int problems = Game->Log().CountProblems(); // there is no sound device
        for (const SMapLocationState& place : std::vector(TempPlayer.GetCurrentProgress().MapLocationStates))
        {
            if (HasVignette(place.Name))
            {
                Explore(place.Name, {});
            }
        }
        EXPECT_TRUE(TempPlayer.GetCurrentProgress().Predmets.empty());
        EXPECT_TRUE(TempPlayer.GetCurrentProgress().Goals.empty());
        EXPECT_EQ(Game->Log().CountProblems(), problems);
    }

    void FollowHintsThrough(const std::wstring& episode)
    {
        ASSERT_NO_FATAL_FAILURE(Begin(episode));
        const auto isAllFound = [] {
            const auto isOpen = [](const auto& zone) { return zone.second.State == ZoneActive; };
            return std::ranges::none_of(CurrentLogic().Simple[L"morph"], isOpen) &&
                   std::ranges::none_of(CurrentLogic().Simple[L"collection"], isOpen);
        };
        ASSERT_FALSE(isAllFound());
        ASSERT_EQ(Player.PlayUntil(isAllFound), CStoryPlayer::EEnd::Arrived);
    }

    void ExpectHintToSay(const std::wstring& words)
    {
        TempPlayer.HintTimer[CRecharge::Hint] = 1000; // it is ready
        Game->Run(0.1f);
        Game->Click(g_pGamePanel, L"BHint");
        Game->Run(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words)));
    }

    static void ExpectAllSmallThings()
    {
        for (int counter = Collectibles::Fidgets; counter <= Collectibles::LastKind; counter++)
        {
            EXPECT_EQ(TempPlayer.GetCollectibleCount(counter), Collectibles::Totals[size_t(counter)]) << counter;
        }
    }

    CStoryPlayer Player{*Game, EPace::Hurried};

private:
    static std::string Where() { return GetView() ? kvt::ToUtf8(GetView()->GetName()) : "no place"; }

    static bool HasVignette(const std::wstring& place)
    {
        const SMapLocation* row = g_pMap->GetTable().FindScene(place + L".xml");
        return row && row->InMap;
    }

    // Such a door is left shut: the place behind it has its own turn.
    static bool LeadsToVignette(const std::wstring& door)
    {
        const auto isIt = [&](const SMapNeighbour& way) { return way.Portal == door && HasVignette(way.Name); };
        return std::ranges::any_of(g_pMap->GetTable().GetLocations(),
                                   [&](const SMapLocation& row) { return std::ranges::any_of(row.Neighbours, isIt); });
    }

    static Meshes FindOpen(std::initializer_list<EZoneKind> kinds)
    {
        Meshes open;
        for (const EZoneKind kind : kinds)
        {
            for (const SBackZone& zone : GetView()->GetZones().GetSimple(kind))
            {
                if (ToZoneState(ValueOf(ToWord(kind), zone.Name)) == ZoneActive)
                {
                    open.push_back(GetView()->GetEntry(zone.EntryIndex)->TriangleModel);
                }
            }
        }
        return open;
    }

    // Whoever moves a small thing in its drawing moves its mesh too.
    static void ExpectMeshesOnTheirPictures()
    {
        const CBaseBack& scene = *GetView();
        for (const SBackZone& zone : scene.GetZones().GetSimple(EZoneKind::Collection))
        {
            const kvtgame::CTriangleObject3D* mesh =
                scene.GetTriangleObject(scene.GetEntry(zone.EntryIndex)->TriangleModel);
            const kvtmath::Vec3 picture = CHand(*GetView(), {}, 0).OnScreen(L"S_" + zone.Name);
            EXPECT_TRUE(mesh && mesh->PickOrthoPointY(picture)) << kvt::ToUtf8(zone.Name);
        }
    }

    // What the tale has left in a place may lie over a thing that was plain to see before.
    void ExpectInSight(EZoneKind kind)
    {
        constexpr int enough = 200; // pixels
        CBaseBack& scene = *GetView();
        for (const SBackZone& zone : scene.GetZones().GetSimple(kind))
        {
            if (ToZoneState(ValueOf(ToWord(kind), zone.Name)) != ZoneActive)
            {
                continue;
            }
            const std::wstring thing = kind == EZoneKind::Collection ? L"S_" + zone.Name
                                       : kind == EZoneKind::Morph    ? L"S_Morf_01"
                                                                     : scene.GetEntry(zone.EntryIndex)->NameModel;
            const std::vector<uint32_t> with = Game->Picture().Pixels;
            scene.SetObjectVisible(thing, 0);
            const std::vector<uint32_t> without = Game->Picture().Pixels;
            scene.SetObjectVisible(thing, 1);
            EXPECT_GT(std::inner_product(with.begin(), with.end(), without.begin(), 0, std::plus(), std::not_equal_to()),
                      enough)
                << kvt::ToUtf8(thing) << " is hidden in " << Where();
        }
    }

    bool Click(const std::wstring& mesh)
    {
        const bool clicked = Player.ClickMesh(mesh);
        EXPECT_TRUE(clicked) << kvt::ToUtf8(mesh) << " cannot be clicked in " << Where();
        return clicked && Player.WaitForHerTurn();
    }

    void Explore(const std::wstring& place, Meshes doors)
    {
        if (dynamic_cast<CBaseRegion*>(GetView()))
        {
            Game->Click(g_pRegionForm.get(), L"B_Close");
            Player.WaitForHerTurn();
        }
        ASSERT_TRUE(GoTo(place)) << kvt::ToUtf8(place);
        const auto click = [this](const std::wstring& mesh) { return Click(mesh); };
        ASSERT_TRUE(std::ranges::all_of(doors, click)) << Where();
        if (!Seen.insert(GetView()->GetName()).second)
        {
            return;
        }
        ExpectMeshesOnTheirPictures();
        const auto smallThings = {EZoneKind::Collection, EZoneKind::Morph, EZoneKind::Find};
        Game->Move({BaseAppSettings.ScreenWidth / 2 - 2, 0, 0}); // her hand covers nothing
        std::ranges::for_each(smallThings, [this](EZoneKind kind) { ExpectInSight(kind); });
        std::ranges::for_each(FindOpen(smallThings), click);
        doors.emplace_back();
        for (const std::wstring& door : FindOpen({EZoneKind::Region, EZoneKind::Hog, EZoneKind::Portal}))
        {
            if (!LeadsToVignette(door))
            {
                doors.back() = door;
                Explore(place, doors);
            }
        }
    }

    std::set<std::wstring> Seen;
};

TEST_F(TheWalk, ReachesEverySmallThingAndHasNoStory)
{
    const auto countNotes = [] { return TempPlayer.GetCurrentProgress().DiaryNotes.size(); };
    WalkThrough(L"0");
    EXPECT_EQ(countNotes(), 16u) << "All that she has written can be read again";
    EXPECT_EQ(TempPlayer.GetCollectibleCount(Collectibles::Pages), Collectibles::Totals[Collectibles::Pages]);
    EXPECT_EQ(CBonusGameWindow::CountLeft(false), 0);
    EXPECT_EQ(CBonusGameWindow::CountLeft(true), Collectibles::InBonusChapter);
    ExpectHintToSay(L"All found here");
    g_pTasks->Open();
    Game->Run(1);
    EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(L"All found here")));
    WalkThrough(L"1");
    EXPECT_EQ(CBonusGameWindow::CountLeft(true), 0);
    EXPECT_EQ(countNotes(), 5u);
    ExpectAllSmallThings();
    EXPECT_THAT(TempPlayer.Achievements, testing::UnorderedElementsAre(1, 2, 4, 6, 7, 8, 9));
}

TEST_F(TheWalk, WhatSheLooksAtNoLongerWaitsForTheMoon)
{
    const std::array<std::wstring, 3> looks[] = {
        {L"Back_1", L"TT_Coil", L"night off"},        {L"Back_3", L"TT_Ferry", L"has moved"},
        {L"Back_13", L"TT_Cart", L"thinner"},         {L"Back_14", L"TT_Tallies", L"One stick fewer"},
        {L"Back_11", L"TT_Ferry", L"At anchor"},      {L"Back_19_Dialog", L"TT_Honey", L"Nothing left"},
        {L"Back_37", L"TT_Ferry", L"not over there"},
    };
    ASSERT_NO_FATAL_FAILURE(Begin(L"0"));
    for (const auto& [place, mesh, words] : looks)
    {
        ASSERT_TRUE(GoTo(place) && Player.ClickMesh(mesh)) << kvt::ToUtf8(place);
        Game->Run(1);
        EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words))) << kvt::ToUtf8(place);
    }
}

TEST_F(TheWalk, TheMapMarksAPlaceAlsoForWhatIsLeftBehindItsDoors)
{
    ASSERT_NO_FATAL_FAILURE(Begin(L"0"));
    const auto isMarked = [] {
        g_pMap->RefreshLocations(g_pLogic->GetEpisod());
        return g_pMap->GetTable().Find(L"Back_6")->HasMorph;
    };
    EndZone(L"morph", L"B6");
    EXPECT_TRUE(isMarked()) << "One is left in the Mill Loft";
    EndZone(L"morph", L"B6_Hog");
    EXPECT_FALSE(isMarked());
}

// The nine pages are hers to find.
TEST_F(TheWalk, IsFinishedByWhoeverOnlyFollowsTheHints)
{
    ASSERT_NO_FATAL_FAILURE(FollowHintsThrough(L"0"));
    ExpectHintToSay(L"Only torn-out pages");
    ASSERT_NO_FATAL_FAILURE(FollowHintsThrough(L"1"));
    ExpectAllSmallThings();
}

}
