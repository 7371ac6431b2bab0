/*
 * Loads visual effects from XML attributes and child elements, lets some seconds pass and checks
 * what they then draw. Make or Load sets up Effect, After(seconds) moves it on and hands back its
 * draws, and Quads turns the vertices of one draw into squares the tests can compare. After(0)
 * looks again without moving time. One test reads pixels through FirePixels instead, and the last
 * two run tables of object types that a factory creates by name.
 */
#include "Engine/Objects/source/EffectRoom.h"
#include "Objects/source/FirePart.h"
#include "Objects/source/ObjectTypes.h"
#include "Objects/source/Oblaka.h"
#include "Objects/source/ROBliki.h"
#include "Objects/source/ROListopad.h"
#include "Objects/source/RORain.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Objects/FabrikObject.h"

#include <cmath>
#include <set>

using kvtmath::Vec3;

namespace {

using ParticleEffects = CEffectRoom;

// For the test that reads pixels back with Engine.Draw; the others compare the draws that After
// returns.
struct FirePixels : CEffectRoom
{
    FirePixels() : CEffectRoom(true) {}
};

// Alpha runs from 0 to 255. U comes from the first corner alone, which is enough to tell the frame
// of a texture strip.
struct SQuad
{
    Vec3 Middle, Up; // Up: from its lower edge to its upper one
    int Alpha;
    float U;
};

// Takes six vertices, two triangles, for each square, so the vertex count must be a multiple of
// six. A number beyond the last draw gives an empty list, which lets tests compare sizes without
// first asking whether anything was drawn.
std::vector<SQuad> Quads(const std::vector<kvtcore::SDraw>& draws, size_t number = 0)
{
    std::vector<SQuad> quads;
    for (size_t i = 0; number < draws.size() && i < draws[number].Vertices.size(); i += 6)
    {
        const auto* v = &draws[number].Vertices[i];
        // Corners 0 and 2 lie opposite each other, so their mean is the middle even of a turned
        // square; corners 2 and 1 are the ends of one side. The alpha is the top byte of the
        // colour.
        quads.push_back({(v[0].Place + v[2].Place) / 2, v[1].Place - v[2].Place, int(v[0].Color >> 24), v[0].U});
    }
    return quads;
}

}

TEST_F(ParticleEffects, RainFallsThroughTheViewAlongItsStreaks)
{
    // Equal minimum and maximum speeds leave no chance in the fall. A drop every 0.05 s and about
    // 20 drops in flight mean that each lives about 1 s and falls about 1000 units. The oldest
    // drop comes first in the list and is therefore the lowest.
    Make<CRORain>("Texture='dot.png' dt='0.05' VzMin='1000' VzMax='1000' VxMin='300' VxMax='300' Xmin='0' Xmax='0' "
                  "Size='10' Alpha='0.2'");
    const std::vector<SQuad> drops = Quads(After(3));
    ASSERT_NEAR(double(drops.size()), 20, 1);
    EXPECT_LT(drops.front().Middle.z, -400);
    EXPECT_GT(drops.back().Middle.z, 400);
    // The streak lies along the speed (300, -1000), whose length is 1044: 40 * 300 / 1044 = 11.5
    // and 40 * -1000 / 1044 = -38.3.
    EXPECT_NEAR(drops[0].Up.x, 11.5f, 0.1f);
    EXPECT_NEAR(drops[0].Up.z, -38.3f, 0.1f);

    // A drop keeps the alpha it was born with. After half a second the oldest still has 0.2 * 255
    // = 51, while the youngest was born under the new alpha of 0.
    Effect->SetAlpha(0);
    const std::vector<SQuad> later = Quads(After(0.5f));
    EXPECT_EQ(later.front().Alpha, 51);
    EXPECT_EQ(later.back().Alpha, 0);
    Effect->UnLoad(KVT_LM_TEXTURES);
    EXPECT_TRUE(After(0).empty());
}

TEST_F(ParticleEffects, CloudsStayInTheirAreaAndFollowZoomAndFade)
{
    // Nine clouds are asked for at the start, but the maximum of three wins.
    Make<COblaka>("NameModel='S_Sky' Texture='dot.png' CountCadr='4' MaxCountOblaka='3' BeginCountOblaka='9' "
                  "MinDeltaTime='1'",
                  "<Veter MinSila='100' MaxSila='101'><Dir x='1'/></Veter><Oblako MaxCountPart='2'/>"
                  "<Particle W='40' H='20' MinAlpha='0.8' BegRotatePart='0'/>");
    EXPECT_EQ(Quads(After(0)).size(), 3u);
    int born = 0;
    // In 30 s a wind of 100 blows about 3000 units, some three times across the area, so three
    // clouds must come in anew at least six times even with pauses between them.
    for (int step = 0; step < 300; ++step)
    {
        const std::vector<SQuad> puffs = Quads(After(0.1f));
        ASSERT_LE(puffs.size(), 3u);
        for (const SQuad& puff : puffs)
        {
            ASSERT_NEAR(puff.Middle.z, 200, 50);
            ASSERT_NEAR(puff.Middle.x, 10, 511);
            // A puff moves about 10 units in a step, so it is found this close to the left end
            // only just after its birth and is counted about once.
            born += puff.Middle.x < -490;
        }
    }
    EXPECT_GE(born, 6);

    // No time passes between the two looks, so the differences come from the matrix and the alpha
    // alone: x doubles, and 0.8 * 0.5 * 255 = 102.
    const SQuad before = Quads(After(0)).at(0);
    Effect->SetWorldMatrix3D(kvtmath::ScaleMatrix4x4({2, 1, 2}));
    Effect->SetAlpha(0.5f);
    const SQuad after = Quads(After(0)).at(0);
    EXPECT_NEAR(after.Middle.x, 2 * before.Middle.x, 0.01f);
    EXPECT_EQ(after.Alpha, 102);
}

TEST_F(ParticleEffects, SparklesAreLargerNearbyAndNeverTooBright)
{
    Make<CROBliki>("NameModel='S_A' T='1' ProcentVisible='100' Alpha='1.1' MinScale='1' MaxScale='2'");
    std::set<float> places;
    // 12 s with a sparkle time of 1 s give chance enough turns to reach each of the four places.
    for (int step = 0; step < 40; ++step)
    {
        for (const SQuad& sparkle : Quads(After(0.3f)))
        {
            places.insert(sparkle.Middle.x);
            // The two places with the greater x must show squares twice as high, 40 instead of 20,
            // as MinScale 1 and MaxScale 2 ask.
            ASSERT_EQ(sparkle.Up.z, sparkle.Middle.x < 1015 ? 20 : 40);
        }
    }
    EXPECT_EQ(places, (std::set<float>{1000, 1010, 1020, 1030}));

    Load("NameModel='S_A' T='1' ProcentVisible='25' Alpha='1.1'", ""); // one in four seconds
    // The condition does the work: it steps by 0.01 s until a sparkle is drawn and gives up after
    // 5 s, so an effect that stays dark fails below instead of hanging the test.
    for (int frame = 0; frame < 500 && After(0.01f).empty(); ++frame)
    {}
    // A sparkle starts at alpha 0, peaks in the middle of its second and is gone after it. At the
    // peak 1.1 * 255 would be 280, more than a colour byte holds, so it must stop at 255.
    EXPECT_EQ(Quads(After(0)).at(0).Alpha, 0);
    EXPECT_EQ(Quads(After(0.5f)).at(0).Alpha, 255);
    EXPECT_TRUE(After(0.6f).empty());
}

TEST_F(ParticleEffects, LeavesNeitherAppearNorVanishInView)
{
    // M3 is left out on purpose: the numbered models end at the first gap, so S_C must not turn up
    // among the leaves.
    Make<CROListopad>("M1='S_A' M2='S_B' M4='S_C' Num='20' Margin='300' R='20' vy='-400' dAngle='0' Alpha='0.5'");
    Draws before = After(0);
    std::set<std::wstring> models;
    int restarts = 0;
    for (int frame = 0; frame < 400; ++frame)
    {
        const Draws now = After(0.01f);
        ASSERT_EQ(now.size(), 20u);
        for (size_t leaf = 0; leaf < now.size(); ++leaf)
        {
            const float from = before[leaf].World.m[14], to = now[leaf].World.m[14];
            // Element 14 of the matrix is the height. A leaf either sinks in a frame or jumps from
            // below -450 to above 450. Comparing by index works only while the leaves keep their
            // order in the draws.
            ASSERT_TRUE(to < from || (from < -450 && to > 450)) << from << " to " << to;
            restarts += to > from;
            models.insert(now[leaf].Model);
        }
        before = now;
    }
    // At 400 units a second each leaf sinks 1600 units in these 4 s, enough for an average of one
    // restart a leaf.
    EXPECT_GE(restarts, 20);
    EXPECT_EQ(models, (std::set<std::wstring>{L"S_A", L"S_B"}));
    EXPECT_EQ(before[0].Alpha, 0.5f);
}

TEST_F(ParticleEffects, FlamesRiseFromTheFootOfTheirModelAndRunThroughTheStrip)
{
    // Dx, Dz and DVx of 0 take the sideways chance out of the flames, so their x can be checked
    // exactly.
    Make<CFirePart>("Scale='0.5'", "<Fire NameModel='S_B'/><FirePart><Fire Texture='f01.png' Dx='0' Dz='0' DVx='0'/>"
                                   "<Overlay Texture='f02.png'/><Pos NameModel='S_A'/></FirePart>");
    const Draws draws = After(2);
    // The order is fixed: the flames of the particles, then the fire on the model S_B, then the
    // overlay.
    ASSERT_EQ(draws.size(), 3u);
    EXPECT_EQ(draws[1].Settings, L"MT_FIRE");
    EXPECT_EQ(Quads(draws, 1).at(0).Middle.x, -100);
    EXPECT_EQ(draws[2].Settings, L"MT_PARTICLE_OVERLAY");
    const std::vector<SQuad> flames = Quads(draws);
    ASSERT_NEAR(double(flames.size()), 9, 1);
    // Flames are listed from the oldest to the youngest, so the first has risen highest and is
    // furthest along the strip, at column 24 of 32 against 7.
    const SQuad &oldest = flames.front(), &youngest = flames.back();
    EXPECT_NEAR(oldest.Middle.x, 100, 0.01f);
    EXPECT_GT(oldest.Middle.z, 65);
    EXPECT_NEAR(youngest.Middle.z, 42, 2);
    EXPECT_NEAR(oldest.U * 32, 24, 1);
    EXPECT_NEAR(youngest.U * 32, 7, 1);
    // The length of the edge is measured, not its height, so that a turned flame gives the same
    // result.
    EXPECT_NEAR(Distance2D(youngest.Up, {}), 39, 1.5f);
    EXPECT_GT(flames[4].Alpha, 240);
}

TEST_F(ParticleEffects, AFireHasNoFlamesAndNoGlowsThatItsDataLeavesOut)
{
    // The same effect is loaded twice, so the second half also shows that the flames of the first
    // load are gone.
    Make<CFirePart>("", "<FirePart><Fire Texture='f01.png'/><Pos NameModel='S_A'/></FirePart>");
    const Draws flames = After(2);
    ASSERT_EQ(flames.size(), 1u);
    EXPECT_EQ(flames[0].Settings, L"MT_PARTICLE");
    Load("", "<FirePart><Overlay Texture='f02.png'/></FirePart>");
    const Draws glows = After(2);
    ASSERT_EQ(glows.size(), 1u);
    EXPECT_EQ(glows[0].Settings, L"MT_PARTICLE_OVERLAY");
}

TEST_F(FirePixels, HeatClimbsFromTheMiddleOfTheLowerEdgeInTheColoursOfThePalette)
{
    // Entry 0 stands for no heat and stays black, the others are the same green. A pixel is thus
    // exactly black or exactly green, however hot it is.
    std::vector<uint32_t> palette(40, 0xFF00FF00);
    palette[0] = 0;
    Engine.WritePicture(L"green.png", 40, 1, palette);
    Make<CFire>("NameModel='S_Sky' TSizeX='64' TSizeY='64' DeltaTime='0.002' KoefRand='1' KoefUgasanie='1' "
                "TexturePalitra='green.png'");
    const auto draw = [&] { return Engine.Draw([&] { Effect->Render(); }); };
    // The mask drops the alpha byte. S_Sky reaches from about 150 to 250 in height, so 158 is
    // close to its lower edge and 245 close to the upper one.
    EXPECT_EQ(draw().At(0, 158) & 0xFFFFFF, 0u);
    After(1);
    const STestPicture picture = draw();
    EXPECT_EQ(picture.At(0, 158) & 0xFFFFFF, 0x00FF00u);
    // One second is 500 steps of 0.002 s, yet the heat fades before it reaches the top, and it
    // does not spread to the left end.
    EXPECT_EQ(picture.At(0, 245) & 0xFFFFFF, 0u);
    EXPECT_EQ(picture.At(-480, 160) & 0xFFFFFF, 0u);
}

TEST_F(ParticleEffects, LoadedAnewTheyForgetTheirFormerProperties)
{
    // Former properties are loaded first and must leave no trace once the plain ones follow.
    // MOVE_SPLINE names its model in a child element, so it needs children in the plain load, too.
    const struct
    {
        const wchar_t* Type;
        const char *Former, *FormerChildren = "", *Children = "";
    } cases[] = {
        {L"LUCHIPIL", "", "<Luchi MaxDTime='0.1' MaxAlpha='0.2' Speed='9'/>"},
        {L"OTRAGENIE", "Amplituda='9' Skorost='9' KoefSdvigAmplituda='3' StopProcent='200' Alpha='0.1'"},
        {L"MORFING", "NameModel2='S_B' T1='0.1' T2='0.2'"},
        {L"MOVE_MASK", "MinX='20' MaxX='30' MinZ='20' MaxZ='30'"},
        {L"MOVE_SPLINE", "",
         "<Model Model='S_A' Spline='P_A' Alpha='0.1'/><Move TimeMove='9' MinScale='3' MaxScale='4' Rand='0' "
         "Loop='1'/>",
         "<Model Model='S_A' Spline='P_A'/><Move TimeStop1='0' TimeStop2='0'/>"},
    };
    kvtgame::CFabrikObject<kvtgame::CBaseObject> factory;
    RegisterObjectTypes(factory);
    for (const auto& one : cases)
    {
        SCOPED_TRACE(kvt::ToUtf8(one.Type));
        const auto make = [&] {
            Effect.reset(dynamic_cast<kvtgame::CBaseGeometryObject*>(factory.CreateObject(one.Type).release()));
        };
        const auto loadAndLook = [&] {
            // The same seed before each load makes random choices equal, so a difference can only
            // come from properties left over.
            kvt::SeedRandom(5);
            Load("NameModel='S_A'", one.Children);
            // at(0) throws when nothing is drawn, so an effect that stays invisible fails instead
            // of comparing nothing.
            return After(0.7f).at(0);
        };
        make();
        const kvtcore::SDraw fresh = loadAndLook();
        // A new object takes the former properties, runs with them for a while and is then loaded
        // like the fresh one; Load has to reset its clocks as well as its values.
        make();
        Load("NameModel='S_A' " + std::string(one.Former), one.FormerChildren);
        After(0.7f);
        const kvtcore::SDraw again = loadAndLook();
        EXPECT_EQ(again.Alpha, fresh.Alpha);
        EXPECT_TRUE(again.World == fresh.World);
        EXPECT_EQ(again.Vertices.at(0).Place.x, fresh.Vertices.at(0).Place.x);
    }
}

TEST_F(ParticleEffects, DamagedPropertiesCostALineOfTheLog)
{
    // However many odd values a load has, it costs one line by default. Lines is 0 where a value
    // is unusual but accepted, such as ProcentVisible='0', and Fails marks the loads that must
    // return a negative result, such as BLESK without its Center.
    const struct
    {
        const wchar_t* Type;
        const char *Attributes, *Children = "";
        int Lines = 1; // 2: the containers say what is missing, too
        bool Fails = false;
    } cases[] = {
        {L"RAIN", "Texture='dot.png' dt='0'"},
        {L"RAIN", "Texture='dot.png' T='-1'"},
        {L"RAIN", "Texture='dot.png' T='3000' dt='0.0001' VzMax='1e38'", "", 0},
        {L"RAIN", ""},
        {L"ROBLIKI", "NameModel='S_A' T='0'"},
        {L"ROBLIKI", "NameModel='S_A' ProcentVisible='-5'"},
        {L"ROBLIKI", "NameModel='S_A' ProcentVisible='0'", "", 0},
        {L"ROBLIKI", "NameModel='S_B'"},
        {L"OBLAKA", "NameModel='S_Sky' Texture='dot.png' MaxCountOblaka='2000000000' BeginCountOblaka='2000000000'"},
        {L"OBLAKA", "NameModel='S_Sky' Texture='dot.png' MaxCountOblaka='2' BeginCountOblaka='2'",
         "<Oblako MaxCountPart='-4'/>"},
        {L"OBLAKA", "NameModel='S_Gone'", "", 2},
        {L"LISTOPAD", "M1='S_A' vy='0'"},
        {L"LISTOPAD", "M1='S_A' Num='2000000000' dAngle='3.14159265' Margin='-384'"},
        {L"LISTOPAD", "Num='5'"},
        {L"LISTOPAD", "M1='S_Gone1'", "", 2, true},
        {L"FIRE", "NameModel='S_A' TSizeX='2000000000' DeltaTime='1e-30' KoefUgasanie='2000000000'"},
        {L"FIRE", "", "", 1, true},
        {L"FIRE", "NameModel='S_A' NameRender='MT_GONE'", "", 1, true},
        {L"FIRE_PART", "",
         "<FirePart><F Ks='1e9'/><Fire Texture='dot.png' DTime='0'/><Overlay Texture='dot.png'/></FirePart>"},
        {L"FIRE_PART", "", "<Fire/>"},
        {L"LAMPA", "NameModel='S_A' TVisible='7' TimeVis='1e-30' TimeUnVis='-1' TempTime='1e30'"},
        {L"LAMPA", "NameModel='S_Gone2' TimeVis='1'", "", 2},
        {L"LUCHI", "NameModel='S_A' Time1='-1' Time2='0'", "", 0},
        {L"LUCHI", "NameModel='S_Gone3'"},
        {L"BLESK", "NameModel='S_A' NamePoint='Room.KVTP'", "<Point/><Begin/><End/>", 1, true},
        {L"BLESK", "NameModel='S_A' NamePoint='Room.KVTP'", "<Point/><Begin MinTime='-1'/><Center/><End/>", 0},
        {L"MOLNII_ELEKTR", "State='1'", "<Zasvet/><Zasvet NameModel='S_A' CountRender='2000000000'/>"},
        {L"MOLNII_ELEKTR", "State='1'", "<Zasvet NameModel='S_Gone4'/><Molniya NameModel='S_A'/>"},
        {L"MOLNIA", "", "<BaseProperties TimeKoef='-1'/><Obj/><Obj Model='S_A'/>"},
        {L"ANIMTEXTURE3D", "NameModel='S_A' BaseTexture='f' ExtTexture='.png' DeltaTime='1e-40'", "", 0},
        {L"ANIMTEXTURE3D", "NameModel='S_A' BaseTexture='%s%n'"},
        {L"ANIM_TEXTURE_LOOP", "NameModel='S_A' TextreName='f' TextreName2='.png' CountKadr='99' CountKadrSek='1e38'"},
        {L"MOVE_TEXTURE", "NameModel='S_A' AsOverlay='2000000000' Vu='1e38'"},
        {L"STRUYA", "NameModel='S_A' State='9'", "<Struya/>"},
        {L"STRUYA", "NameModel='S_A' State='0' TimeBegin='-1' TimeScale='-1'", "<Struya/>", 0},
    };
    kvtgame::CFabrikObject<kvtgame::CBaseObject> factory;
    RegisterObjectTypes(factory);
    for (const auto& one : cases)
    {
        SCOPED_TRACE(kvt::ToUtf8(one.Type) + " " + one.Attributes + one.Children);
        Effect.reset(dynamic_cast<kvtgame::CBaseGeometryObject*>(factory.CreateObject(one.Type).release()));
        EXPECT_EQ(Load(one.Attributes, one.Children) < 0, one.Fails);
        for (const kvtcore::SDraw& draw : After(0.5f))
        {
            // One sum checks three values, because an infinity or a NaN in one of them carries
            // through.
            EXPECT_TRUE(std::isfinite(draw.Vertices[0].Place.x + draw.Vertices[0].U + draw.Alpha));
        }
        // The box itself is not compared; the call only has to cope with the damaged values, and
        // also after a load that failed.
        Effect->GetAABBox(kvtgame::ESpace::View);
        Effect->Release();
        EXPECT_TRUE(After(0.1f).empty());
        // Counted after Release, so lines from loading, running and releasing are all included.
        // Clearing lets the next case start from zero.
        EXPECT_EQ(Engine.Log().CountProblems(), one.Lines);
        Engine.Log().Clear();
    }
}
