/*
 * Checks which zone gets the mouse when several hit meshes lie under the cursor, and which scripts
 * hear of it. A bench builds a scene from a short XML text, opens zones by kind and name, and then
 * clicks or hovers. The assertions ask how often a script of a given name has run. These counts
 * add up over a test, so a later expectation includes the earlier clicks.
 */
#include "Benches/SceneBench.h"

#include <gtest/gtest.h>

namespace {

// Two things lie on top of each other; the cat behind them wants every click for itself.
struct BackClick : testing::Test
{
    SceneBench<CBaseBack> Scene{L"Back_1.xml", R"(
        <Objects>
            <Object NameModel="S_Near" TriangleModel="TC_Near"/><Object NameModel="S_Far" TriangleModel="TC_Far"/>
            <Object NameModel="S_Cat" TriangleModel="TC_Cat"/>
        </Objects>
        <Logic>
            <Simple Kind="click" Name="Near" Triangle="TC_Near"/><Simple Kind="click" Name="Far" Triangle="TC_Far"/>
            <Simple Kind="mouse" Name="Cat" Triangle="TC_Cat"/>
        </Logic>)"};

    void SetUp() override
    {
        // The three meshes share their centre and differ in Y. The largest Y, 30, is the nearest
        // to the player.
        Scene.Engine().Write(L"Data\\Level\\Back_1.KVTT", R"(<Meshes>
            <Mesh Name="TC_Near" X="200" Y="30" Z="0" Width="40" Height="40"/>
            <Mesh Name="TC_Far" X="200" Y="20" Z="0" Width="80" Height="80"/>
            <Mesh Name="TC_Cat" X="200" Y="10" Z="0" Width="20" Height="20"/></Meshes>)");
        Scene.Open(L"click", L"Near");
        Scene.Open(L"click", L"Far");
        Scene.Open(L"mouse", L"Cat");
        Scene.Start();
    }
};

}

TEST_F(BackClick, TheNearestThingUnderTheCursorGetsTheMouse)
{
    Scene.Click({200, 0, 0});
    EXPECT_EQ(Scene.Ran(L"mc_click_Near"), 1);
    EXPECT_EQ(Scene.Ran(L"mc_click_Far"), 0);
    EXPECT_EQ(Scene.Ran(L"mc_mouse_Cat"), 0);

    // 35 off the centre both ways is outside Near, which reaches 20, and inside Far, which reaches
    // 40.
    Scene.Click({235, 0, 35}); // beside the near one
    EXPECT_EQ(Scene.Ran(L"mc_click_Far"), 1);

    // With this flag the cat hears the click as well as the nearest zone, and takes nothing from
    // it.
    Scene->GetEntry(Scene->GetEntryIndexByTriangleName(L"TC_Cat"))->PickAlways = 1;
    Scene.Click({200, 0, 0});
    EXPECT_EQ(Scene.Ran(L"mc_click_Near"), 2);
    EXPECT_EQ(Scene.Ran(L"mc_mouse_Cat"), 1);

    // Once Near is closed the same click falls through to Far, whose count goes from 1 to 2.
    Scene->SetObjectOpen(L"TC_Near", 0);
    Scene.Click({200, 0, 0});
    EXPECT_EQ(Scene.Ran(L"mc_click_Far"), 2);
}

TEST_F(BackClick, ScriptsHearTheMouseFromTheMeshToTheClassOfTheZone)
{
    Scene.Hover(L"TC_Near");
    for (const wchar_t* name : {L"mm_TC_Near", L"mm_click_Near", L"mm_click", L"mm_simple"})
    {
        EXPECT_EQ(Scene.Ran(name), 1) << kvt::ToUtf8(name);
    }
    EXPECT_EQ(Scene.Ran(L"mc_TC_Near"), 0);

    // A result of 0 ends the chain: the mesh and the zone have been asked by then, the class of
    // the zone no longer is.
    Scene.Script(L"mc_click_Near", {}, 0); // refuses
    Scene.Click(L"TC_Near");
    EXPECT_EQ(Scene.Ran(L"mc_TC_Near"), 1);
    EXPECT_EQ(Scene.Ran(L"mc_click_Near"), 1);
    EXPECT_EQ(Scene.Ran(L"mc_click"), 0);
}

TEST(BackZone, AllThatShareItsNameAnswerFromTheMomentItOpens)
{
    SceneBench<CBaseBack> desk(L"Back_3.xml", R"(
        <Objects><Object TriangleModel="TT_Stamp"/><Object TriangleModel="TT_Paper"/></Objects>
        <Logic><Simple Kind="free" Name="Desk" Triangle="TT_Stamp"/>
               <Simple Kind="free" Name="Desk" Triangle="TT_Paper"/></Logic>)");
    // The zones open after the start here, and a single call has to serve both that are named
    // Desk.
    desk.Start();
    desk.Open(L"free", L"Desk");
    desk.Click(L"TT_Paper");
    desk.Click(L"TT_Stamp");
    EXPECT_EQ(desk.Ran(L"mc_TT_Paper"), 1);
    EXPECT_EQ(desk.Ran(L"mc_TT_Stamp"), 1);
}

TEST(BackCursor, ChangesOverZonesButDoesNotBetrayHiddenObjects)
{
    struct Room : CBaseBack
    {
        void GetZoneCursor(EZoneKind kind, int) override { Looks += ToWord(kind) + L" "; }
        std::wstring Looks;
    };
    SceneBench<Room> room(L"Back_3_Hog.xml", R"(
        <Objects><Object TriangleModel="TL_Book"/><Object TriangleModel="THK_Owl_01"/></Objects>
        <Logic><Simple Kind="lupa" Name="Book" Triangle="TL_Book"/>
        <Complex Kind="hog" Name="Owl"><Piece Number="1" Triangle="THK_Owl_01"/></Complex></Logic>)");
    room.Start();
    room.Open(L"lupa", L"Book");
    room.Open(L"hog", L"Owl");
    room.Hover(L"TL_Book");
    room.Hover(L"THK_Owl_01");
    // Bare ground must not ask for a zone cursor either, so the lupa zone stays the only word.
    room.Engine().Move({500, 0, -300});
    room.Step(0.1f);
    EXPECT_EQ(room->Looks, L"lupa ");
}
