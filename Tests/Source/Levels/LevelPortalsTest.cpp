#include "App/Source/BaseAppSettings.h"
#include "Benches/SceneBench.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"

#include <gtest/gtest.h>

namespace {

// Two ways lie at the lower edge, one leads through a door.
struct LevelPortals : testing::Test
{
    SceneBench<CBaseLevel> Scene{L"Back_1.xml", R"(
        <Objects><Object TriangleModel="TPO_Door"/><Object TriangleModel="TPO_Left"/><Object TriangleModel="TPO_Right"/></Objects>
        <Logic><Simple Kind="portal" Name="Door" Triangle="TPO_Door"/>
               <Simple Kind="portal" Name="Left" Triangle="TPO_Left"/>
               <Simple Kind="portal" Name="Right" Triangle="TPO_Right"/></Logic>)"};

    void SetUp() override
    {
        Scene.Engine().Write(L"Back_1.KVTT", R"(<Meshes><Mesh Name="TPO_Door" Z="100" Width="80" Height="80"/>
            <Mesh Name="TPO_Left" X="-300" Z="-300" Width="80" Height="80"/>
            <Mesh Name="TPO_Right" X="300" Z="-300" Width="80" Height="80"/></Meshes>)");
        BaseAppSettings.ScreenHeight = 900;
        BaseAppSettings.InterfaceOffsetY = 66;
        for (const wchar_t* zone : {L"Door", L"Left", L"Right"})
        {
            Scene.Open(L"portal", zone);
        }
    }
    void WritePanel()
    {
        Scene.Engine().Write(L"I_Game_panel.KVTT",
                             R"(<Meshes><Mesh Name="B_Portal_T" Z="-340" Width="200" Height="60"/></Meshes>)");
    }
    const kvtgame::CTriangleObject3D* Mesh(const wchar_t* name) { return Scene->GetTriangleObject(name); }
    bool Leads(const wchar_t* zone, const kvtmath::Vec3& at)
    {
        const std::wstring name = std::wstring(L"mc_portal_") + zone;
        const int before = Scene.Ran(name.c_str());
        Scene.Click(at);
        return Scene.Ran(name.c_str()) > before;
    }
};

}

TEST_F(LevelPortals, OneWayBackBearsTheShapeOfThePanelsButton)
{
    WritePanel();
    Scene.Start();
    EXPECT_EQ(g_pPortalTriangle, Mesh(L"TPO_Left"));
    EXPECT_EQ(g_OpenPortalName, L"Left");
    EXPECT_EQ(Mesh(L"TPO_Left")->GetPosition3D(), (kvtmath::Vec3{-300, 1000, -340 - 66})) << "At the edge of this view";
    EXPECT_TRUE(Leads(L"Left", {-300, 0, -390}));
    EXPECT_TRUE(Leads(L"Right", {300, 0, -300}));
    EXPECT_TRUE(Leads(L"Door", {0, 0, 100}));

    const kvtgame::CTriangleObject3D* right = Mesh(L"TPO_Right"); // the panel's cursor keeps such a pointer
    Scene.Set(L"portal", L"Left", ZoneDone);
    Scene->GetZones().UseLupa(EZoneKind::Portal, L"Left");
    EXPECT_EQ(g_pPortalTriangle, right);
    EXPECT_TRUE(Leads(L"Right", {300, 0, -390}));
    EXPECT_EQ(Scene->GetPortalEntries().size(), 2u);

    Scene.Leave();
    EXPECT_EQ(g_pPortalTriangle, nullptr);
    Scene.Start();
    EXPECT_EQ(g_pPortalTriangle, Mesh(L"TPO_Right"));
}

TEST_F(LevelPortals, WithoutThatShapeTheOnlyExitKeepsItsOwn)
{
    Scene.Start();
    EXPECT_EQ(g_pPortalTriangle, nullptr);
    EXPECT_TRUE(Leads(L"Left", {-300, 0, -300}));
}
