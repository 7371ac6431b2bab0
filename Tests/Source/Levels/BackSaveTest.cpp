#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"

#include <gtest/gtest.h>

namespace {

constexpr const char* Room = R"(<Objects>
    <Object NameModel="S_Door"/><Object NameModel="S_Ghost" Visible="0"/><Object NameModel="S_Cat"/>
    <Object NameModel="F_Key" TriangleModel="TF_Key"/>
    <Object TriangleModel="TC_Bell"/>
    <Object NameModel="S_Box" TriangleModel="TR_Box"/>
    <Object NameModel="PO_Out" TriangleModel="TPO_Out"/>
    <Object NameModel="HK_Shelf_%.2d" TriangleModel="THK_Shelf_%.2d" Numbers="1 3"/></Objects><Logic>
    <Simple Kind="find" Name="Key" Triangle="TF_Key"/><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/>
    <Simple Kind="region" Name="Box" Triangle="TR_Box"/><Simple Kind="portal" Name="Out" Triangle="TPO_Out"/>
    <Complex Kind="hog" Name="Shelf"><Piece Number="%d" Triangle="THK_Shelf_%.2d" Numbers="1 3"/></Complex></Logic>)";

// Everything that a player sees of a scene and can do with it.
std::vector<std::array<int, 8>> Look(const CBaseBack& scene)
{
    std::vector<std::array<int, 8>> look;
    for (int i = 0; i < int(scene.GetEntryCount()); i++)
    {
        const SBackObject& entry = *scene.GetEntry(i);
        look.push_back({entry.Visible, entry.Open, entry.ZoneState, entry.Update, entry.Render2D, entry.LayerMark,
                        entry.PickAlways, entry.CustomRender});
    }
    return look;
}

}

struct BackSave : testing::Test
{
    SceneBench<CBaseLevel> Scene{L"Back_1.xml", Room};

    const SBackObject& Entry(const wchar_t* name) { return *Scene->GetEntry(Scene->FindEntry(name)); }
};

TEST_F(BackSave, ASceneStandsAsItWasLeftAlsoInASavedGame)
{
    Scene.Start();
    Scene->SetObjectVisible(L"S_Door", 0, L"0.5");
    Scene->SetObjectVisible(L"S_Ghost", 1);
    Inside(*Scene).SetObjectLayer(L"S_Cat", 1);
    Scene->SetObjectUpdate(L"S_Cat", 0);
    Inside(*Scene).SetObjectRender2D(L"S_Cat", 0);
    Scene.Open(L"find", L"Key");
    Scene.Open(L"region", L"Box");
    Scene.Open(L"portal", L"Out");
    Scene.Open(L"click", L"Bell");
    Scene.Open(L"hog", L"Shelf");
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 2);
    Scene->GetZones().OpenPushZone(EZoneKind::Hog, L"Shelf", 2);
    Scene.Set(L"click", L"Bell", ZoneDone);
    Scene->GetZones().UseLupa(EZoneKind::Click, L"Bell");
    Scene->SetVisibleByName(L"S_Cat", 0); // not kept
    Scene.Step(1);
    Scene->SetVisibleByName(L"S_Cat", 1);
    const auto left = Look(*Scene);
    EXPECT_FALSE(Entry(L"S_Door").Visible);
    EXPECT_FALSE(Entry(L"HK_Shelf_02").Visible);

    Scene.Leave();
    Scene.Start();
    EXPECT_EQ(Look(*Scene), left);
    Inside(*Scene).RestoreBack(); // the map asks running scenes
    EXPECT_EQ(Look(*Scene), left);

    const SInfoPlayer saved = TempPlayer;
    SceneBench<CBaseLevel> later(L"Back_1.xml", Room);
    TempPlayer = saved;
    later.Start();
    EXPECT_EQ(Look(*later), left);

    Inside(*later).ClearBackSave();
    EXPECT_TRUE(TempPlayer.GetCurrentProgress().BackSaves.empty());
}

// Scripts of other scenes and the hints ask it before the player has been there.
TEST_F(BackSave, BeforeItsFirstVisitASceneAnswersForThePlayerOfThisGame)
{
    CBaseEpisod episode;
    const SInfoPlayer newPlayer = TempPlayer;
    Scene->SetObjectVisible(L"S_Door", 0);
    const SInfoPlayer oldPlayer = TempPlayer;
    for (const SInfoPlayer* player : {&newPlayer, &oldPlayer})
    {
        TempPlayer = *player;
        ASSERT_TRUE(Scene->InitBack(&episode, nullptr));
        EXPECT_EQ(Scene->IsObjectVisible(L"S_Door"), player == &newPlayer);
        Inside(*Scene).ResetBack();
    }
}

TEST_F(BackSave, TheStoryDecidesWhatCanBePicked)
{
    struct SCase
    {
        const wchar_t *Kind, *Zone, *Name;
        int State, Visible, Open, ZoneState;
    };
    for (const SCase& c : {SCase{L"find", L"Key", L"F_Key", 0, 0, 0, 0},
                           {L"find", L"Key", L"F_Key", 1, 1, 1, 1},
                           {L"find", L"Key", L"F_Key", 2, 1, 1, 1},
                           {L"find", L"Key", L"F_Key", 3, 0, 0, 3},
                           {L"region", L"Box", L"S_Box", 0, 1, 0, 0},
                           {L"portal", L"Out", L"PO_Out", 0, 0, 0, 0},
                           {L"portal", L"Out", L"PO_Out", 1, 0, 1, 1}})
    {
        Scene.Set(c.Kind, c.Zone, c.State);
        Scene.Start();
        EXPECT_EQ(Entry(c.Name).Visible, c.Visible) << c.State;
        EXPECT_EQ(Entry(c.Name).Open, c.Open) << c.State;
        EXPECT_EQ(Entry(c.Name).ZoneState, c.ZoneState) << c.State;
    }
}

TEST_F(BackSave, APieceThatWaitsForItsLineIsNotFound)
{
    Scene.Start();
    Scene.Open(L"hog", L"Shelf");
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 1);
    Scene->GetZones().OpenPushZone(EZoneKind::Hog, L"Shelf", 1);
    CurrentLogic().DeleteKusok(L"hog", L"Shelf", 2); // no line of the word list is free for it
    Scene.Start();
    EXPECT_EQ(Entry(L"HK_Shelf_01").ZoneState, ZoneDone);
    EXPECT_EQ(Entry(L"HK_Shelf_02").ZoneState, 1);
    EXPECT_TRUE(Entry(L"HK_Shelf_02").Visible);
}

TEST_F(BackSave, PlacesComeFromTheFileAtEachVisit)
{
    Scene.Start();
    kvtgame::CBaseGeometryObject* cat = Scene->GetObjectByName(L"S_Cat");
    const kvtmath::Vec3 home = cat->GetPosition3D();
    cat->SetPosition3D({1, 2, 3});
    cat->SetAlpha(0.2f);
    Inside(*Scene).RestoreBack();
    EXPECT_EQ(cat->GetPosition3D(), kvtmath::Vec3(1, 2, 3));
    Scene.Start();
    EXPECT_EQ(cat->GetPosition3D(), home);
    EXPECT_EQ(cat->GetAlpha(), 1);
}

TEST_F(BackSave, AStepOfTheStoryReachesScenesThatHaveNotRun)
{
    EXPECT_TRUE(Scene->GetZones().EnableZone(EZoneKind::Click, L"Bell", L"", 0));
    Scene.Set(L"click", L"Bell", 1);
    const int rest = CurrentLogic().FindBackCounter(L"Back_1.xml")->Rest;
    Scene->GetZones().UseLupa(EZoneKind::Click, L"Bell");
    Scene->GetZones().UseLupa(EZoneKind::Click, L"Bell");
    EXPECT_EQ(CurrentLogic().FindBackCounter(L"Back_1.xml")->Rest, rest - 1);
}

TEST_F(BackSave, CloseUpsKeepTheirsUnderTheirScene)
{
    CBaseRegion drawer;
    Scene.Engine().Write(L"Data\\Regions\\Back_1_reg_1.xml",
                         R"(<Back><Objects><Object NameModel="S_Lid"/></Objects></Back>)");
    drawer.SetName(L"Back_1_reg_1.xml");
    ASSERT_TRUE(Inside(drawer).LoadBackObjects(L"Data\\Regions\\Back_1_reg_1.xml"));

    drawer.SetObjectVisible(L"S_Lid", 0);
    EXPECT_EQ(TempPlayer.GetCurrentProgress().GlobalSaves.size(), 1u);
    Inside(drawer).OwnerScene() = &*Scene;
    drawer.SetObjectVisible(L"S_Lid", 0);
    const auto& saves = TempPlayer.GetCurrentProgress().BackSaves;
    ASSERT_EQ(saves.size(), 1u);
    EXPECT_EQ(saves[0].Name, L"Back_1.xml");
    EXPECT_EQ(saves[0].Lists[0].Name, L"Back_1_reg_1.xml");

    Scene->SetObjectVisible(L"S_Cat", 0);
    Inside(drawer).ClearBackSave();
    EXPECT_TRUE(TempPlayer.GetCurrentProgress().GlobalSaves.empty());
    ASSERT_EQ(saves[0].Lists.size(), 1u) << "the scene keeps its own";
}
