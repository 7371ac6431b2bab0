/*
 * Checks how a scene is read from its XML or its binary twin, and what is left of it when the
 * input is damaged or missing. The tests write small files through the test engine, load or start
 * the scene, and then look at entries, zones, scripts that ran and the number of problems in the
 * log. A small builder puts the twin together field by field, in the order in which it is read.
 * Damage should cost a line in the log and leave the rest usable. The last test follows objects
 * over two visits, to see which are kept and which begin anew.
 */
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <gtest/gtest.h>

namespace {

// What a binary twin holds.
class CBinaryFile
{
public:
    // Appends the four bytes as they lie in memory, with no padding.
    CBinaryFile& Int(int32_t value)
    {
        Content.append(reinterpret_cast<const char*>(&value), sizeof value);
        return *this;
    }
    // Writes the length in UTF-16 units and then the units, without a closing zero. "Key" becomes
    // a 3 and six bytes, and an empty text is just a 0.
    CBinaryFile& Text(const std::wstring& text)
    {
        const std::u16string units = kvt::ToUtf16(text);
        Int(int32_t(units.size()));
        Content.append(reinterpret_cast<const char*>(units.data()), units.size() * 2);
        return *this;
    }
    CBinaryFile& Object(const std::wstring& model, const std::wstring& triangle, int visible)
    {
        Text(model).Text(triangle).Int(visible);
        // Twelve numbers follow the visibility, and their order is the format. The 2 in seventh
        // place comes back as the LayerMark of the entry.
        for (const int flag : {0, 1, 1, 1, 0, 0, 2, 0, 0, 0, 0, 0}) // Open ... Keep
        {
            Int(flag);
        }
        return *this;
    }

    std::string Content;
};

std::string MakeTwin()
{
    CBinaryFile file;
    // The 7 is the plot time. The XML in the test says 3, which tells the two sources apart.
    file.Int(0x4B434142).Int(1).Text(L"").Text(L"").Int(7);
    // Each list begins with its count, here three objects and then two zones.
    file.Int(3).Object(L"F_Key", L"TF_Key", 0).Object(L"", L"TK_A", 1).Object(L"", L"TK_B", 1);
    file.Int(2).Text(L"find").Text(L"Key").Int(0).Int(0).Text(L"TF_Key");
    // The 4 becomes the Lines of the zone. The 2 after it announces two pieces, each a number and
    // the name of its mesh.
    file.Text(L"hog").Text(L"Shelf").Int(4).Int(2).Int(1).Text(L"TK_A").Int(2).Text(L"TK_B");
    return file.Content;
}

}

TEST(BackLoad, WhatIsDamagedCostsOneLineAndTheRestWorks)
{
    // Each faulty element fails in its own way. The range up to two billion must be refused before
    // it is expanded, and the last zone is sound: its kind in capitals is still understood.
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>
        <Object Visible="1"/>
        <Object NameModel="S_Endless%d" Numbers="1 2000000000"/>
        <Object NameModel="A_Lamp"/>
        <Object NameModel="F_Key" TriangleModel="TF_Key"/></Objects>
        <Logic>
        <Simple Kind="fnid" Name="Typo" Triangle="TF_Key"/>
        <Simple Kind="find" Name="Lost"/>
        <Complex Kind="hog" Name="Empty"/>
        <Simple Kind="FIND" Name="Key" Triangle="TF_Key"/></Logic>)");
    room.Engine().Write(
        L"Data\\Level\\Back_1_anim.xml",
        R"(<Objects><Object Type="LAMPP" NameObj="A_Lamp"/><Object Type="ROTATE" NameObj="A_Gone"/>)"
        R"(<Object Type="PARTICLE_EFFECT" NameObj="F_Key"><Properties Path="Nowhere"/></Object></Objects>)");
    room.Start();
    for (const wchar_t* line :
         {L"Object 1 of", L"Unusable numbers in line", L"Zone fnid Typo", L"Zone find Lost", L"Zone hog Empty",
          L"Unknown type LAMPP", L"No find object A_Gone", L"Load object PARTICLE_EFFECT name = F_Key"})
    {
        EXPECT_TRUE(room.Engine().Log().Contains(line)) << kvt::ToUtf8(line);
    }
    // Eight lines are expected above, and one more is left for the effect's loader.
    EXPECT_LE(room.Engine().Log().CountProblems(), 9); // the effect's loader may say what it misses
    EXPECT_TRUE(room->GetStaticObject(L"A_Lamp")) << "without its effect it is a picture";

    room.Open(L"find", L"Key");
    room.Hover(L"TF_Key");
    EXPECT_EQ(room.Ran(L"mm_find_Key"), 1);
    room.Engine().Log().Clear();
}

TEST(BackLoad, AnEntryWithoutItsModelCostsOneLineAndCanStillBeClicked)
{
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>
        <Object NameModel="F_Key" TriangleModel="TF_Key"/><Object NameModel="S_Fon"/></Objects>
        <Logic><Simple Kind="find" Name="Key" Triangle="TF_Key"/></Logic>)");
    // The model file knows only S_Fon, so F_Key has no model while its hit mesh stays usable.
    room.Engine().Write(L"Back_1.KVTM", R"(<Models><Model Name="S_Fon" Width="9" Height="9"/></Models>)");
    room.Open(L"find", L"Key");
    // The clicks add up over both visits, but the problem is logged once and not again at the
    // second start.
    for (int visit = 1; visit <= 2; visit++)
    {
        room.Start();
        room->SetObjectVisible(L"F_Key", 1, L"camera");
        room.Step(3);
        room->Render();
        room.Click(L"TF_Key");
        EXPECT_EQ(room.Ran(L"mc_find_Key"), visit);
        room.Leave();
    }
    EXPECT_TRUE(room->GetObjectByName(L"S_Fon"));
    EXPECT_EQ(room.Engine().Log().CountProblems(), 1);
    room.Engine().Log().Clear();
}

TEST(BackLoad, AMissingSceneFailsWithOneLineAndCanBeAsked)
{
    CTestEngine engine(L"scene");
    engine.Write(L"Data\\Level\\Cut.xml", "<Back><Objects><Object");
    CBaseLevel scene;
    scene.SetName(L"Cut.xml");
    // A file that breaks off, one that does not exist, a path that climbs out of the data and an
    // empty path all fail alike. The log is cleared each time, because its count would add up.
    for (const wchar_t* path : {L"Data\\Level\\Cut.xml", L"Data\\Level\\None.xml", L"..\\..\\etc\\passwd", L""})
    {
        engine.Log().Clear();
        EXPECT_EQ(Inside(scene).LoadBackObjects(path), 0);
        EXPECT_EQ(engine.Log().CountProblems(), 1);
    }
    // After nothing but failed loads the scene must still answer calls, with no hint targets to
    // offer.
    EXPECT_EQ(Inside(scene).StartBack(0), 1);
    EXPECT_EQ(scene.GetHints().UpdateHintTargets(1), 0);
    engine.Log().Clear();
}

TEST(BackLoad, WhatIsOnlyAPlaceToClickNeedsNoObject)
{
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects><Object NameModel="S_Fon"/></Objects>
        <Logic><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/><Simple Kind="free" Name="Look" Triangle="TC_Bell"/>
        <Complex Kind="find" Name="Torn"><Piece Number="%d" Triangle="TF_Torn%d" Numbers="1 2"/></Complex></Logic>)");
    // One declared object and three meshes that only the zones name: TC_Bell, shared by two zones
    // and counted once, and the two torn pieces.
    EXPECT_EQ(room->GetEntryCount(), 4u);
    room.Open(L"click", L"Bell");
    room.Open(L"find", L"Torn");
    room.Start();
    room.Click(L"TC_Bell");
    room.Click(L"TF_Torn2");
    EXPECT_EQ(room.Ran(L"mc_click_Bell"), 1);
    EXPECT_EQ(room.Ran(L"mc_find_Torn"), 1);
}

TEST(BackLoad, OneElementStandsForManyPieces)
{
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>
        <Object NameModel="S_Piece%.2d" TriangleModel="T_%d" Numbers="9 11" Visible="0"/>
        <Object NameModel="S_Board%d_%.2d" Numbers="1 2" Numbers2="3 4"/></Objects>
        <Logic><Complex Kind="find" Name="Torn"><Piece Number="%d" Triangle="T_%d" Numbers="9 11"/></Complex></Logic>)");
    // The numbers 9 to 11 give three entries and two by two boards give four. The second number
    // runs fastest, so S_Board2_03 follows S_Board1_03 and S_Board1_04 at index 5.
    EXPECT_EQ(room->GetEntryCount(), 7u);
    EXPECT_EQ(room->GetEntryIndexByName(L"S_Piece09"), 0);
    EXPECT_EQ(room->GetEntryIndexByTriangleName(L"T_11"), 2);
    EXPECT_EQ(room->GetEntryIndexByName(L"S_Board2_03"), 5);
    const SBackComplexZone* zone = room->GetZones().FindComplexZoneEx(EZoneKind::Find, L"Torn");
    ASSERT_TRUE(zone);
    // A piece finds its entry by the expanded mesh name, so piece 11 points to T_11 at index 2.
    EXPECT_EQ(zone->Pieces[2].Number, 11);
    EXPECT_EQ(zone->Pieces[2].EntryIndex, 2);
}

TEST(BackLoad, ABinaryTwinWinsUnlessItIsDamaged)
{
    CTestEngine engine(L"scene");
    engine.Write(L"Data\\Level\\Back_1.xml",
                 R"(<Back PlotTime="3"><Objects><Object NameModel="S_Fon"/></Objects></Back>)");
    const std::string twin = MakeTwin();
    CBaseLevel scene;
    scene.SetName(L"Back_1.xml");

    engine.Write(L"Data\\Level\\Back_1.dat", twin);
    ASSERT_EQ(Inside(scene).LoadBackObjects(L"Data\\Level\\Back_1.xml"), 1);
    EXPECT_EQ(Inside(scene).GetPlotTime(), 7);
    EXPECT_EQ(scene.GetEntryCount(), 3u);
    EXPECT_EQ(scene.GetEntry(0)->Visible, 0);
    EXPECT_EQ(scene.GetEntry(0)->LayerMark, 2);
    EXPECT_TRUE(scene.GetZones().FindZoneEx(EZoneKind::Find, L"Key"));
    ASSERT_TRUE(scene.GetZones().FindComplexZoneEx(EZoneKind::Hog, L"Shelf"));
    EXPECT_EQ(scene.GetZones().FindComplexZoneEx(EZoneKind::Hog, L"Shelf")->Lines, 4);

    // Cuts the twin at every seventh length, beginning with an empty file. The XML must then stand
    // in completely: plot time 3 and a single entry, with nothing left over from the load before.
    for (size_t length = 0; length < twin.size(); length += 7)
    {
        engine.Log().Clear();
        engine.Write(L"Data\\Level\\Back_1.dat", twin.substr(0, length));
        ASSERT_EQ(Inside(scene).LoadBackObjects(L"Data\\Level\\Back_1.xml"), 1) << length;
        EXPECT_EQ(Inside(scene).GetPlotTime(), 3) << length;
        EXPECT_EQ(scene.GetEntryCount(), 1u) << length;
        EXPECT_EQ(engine.Log().CountProblems(), 1) << length;
    }
    // Turns over all bits of one byte at a time, past the first two numbers. Only the success of
    // the load is checked, since a changed letter or flag can still make a well-formed file.
    for (size_t byte = 8; byte < twin.size(); byte++) // counts above all
    {
        std::string damaged = twin;
        damaged[byte] = char(~damaged[byte]);
        engine.Write(L"Data\\Level\\Back_1.dat", damaged);
        EXPECT_EQ(Inside(scene).LoadBackObjects(L"Data\\Level\\Back_1.xml"), 1) << byte;
    }
    engine.Log().Clear();
}

TEST(BackLoad, NoObjectEverMovesAndEffectsBeginAnewAtEachVisit)
{
    SceneBench<CBaseLevel> room(L"Back_1.xml", R"(<Objects>
        <Object NameModel="S_Fon"/><Object NameModel="A_Sparks"/><Object NameModel="A_Smoke" Keep="1"/></Objects>)");
    room.Engine().Write(L"Data\\Particles\\Dust.xml", "<Effect><Emiter/></Effect>");
    room.Engine().Write(L"Data\\Level\\Back_1_anim.xml", R"(<Objects>
        <Object Type="PARTICLE_EFFECT" NameObj="A_Sparks"><Properties Path="Data\Particles\Dust"/></Object>
        <Object Type="PARTICLE_EFFECT" NameObj="A_Smoke"><Properties Path="Data\Particles\Dust"/></Object></Objects>)");
    EXPECT_FALSE(room->GetObjectByName(L"S_Fon")) << "descriptions only, before the first visit";
    room.Start();
    const auto* background = room->GetObjectByName(L"S_Fon");
    auto *smoke = room->GetObjectByName(L"A_Smoke"), *sparks = room->GetObjectByName(L"A_Sparks");
    ASSERT_TRUE(background && smoke && sparks);
    // The name serves as a mark: an object that begins anew loses it, and one that is kept still
    // bears it.
    smoke->SetName(L"used");
    sparks->SetName(L"used");

    room.Leave();
    ASSERT_EQ(room->GetObjectByName(L"A_Sparks"), sparks) << "its class may still hear names";
    room.Start();
    // The effect is renewed at the same address, so pointers taken at the first visit stay good.
    // The smoke has Keep set and goes on as it was, mark included.
    ASSERT_EQ(room->GetObjectByName(L"A_Sparks"), sparks);
    EXPECT_NE(sparks->GetName(), L"used");
    EXPECT_EQ(smoke->GetName(), L"used");
    EXPECT_EQ(room->GetObjectByName(L"S_Fon"), background);
    EXPECT_EQ(room->GetObjectByName(L"A_Smoke"), smoke);
}
