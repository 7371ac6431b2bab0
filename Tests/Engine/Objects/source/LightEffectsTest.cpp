/*
 * Builds light effects from short attribute strings, moves their time on and checks what they
 * draw: models, alpha, places, texture shifts and, for arcs and lightning, the sounds. After and
 * AlphaAfter advance the effect made last and look at its draws, so the seconds within a test add
 * up. Adding, dropping or swapping a step therefore shifts the moment that later checks look at.
 */
#include "Engine/Objects/source/EffectRoom.h"
#include "Objects/source/AnimTexture3D.h"
#include "Objects/source/Blesk.h"
#include "Objects/source/Lampa.h"
#include "Objects/source/MolniiElektr.h"
#include "Objects/source/ROAnimTextureLoop.h"
#include "Objects/source/ROLuchi.h"
#include "Objects/source/ROMolnia.h"
#include "Objects/source/ROMoveTexture.h"
#include "Objects/source/Struya.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>

using kvtcore::EDraw;
using testing::ElementsAre;

namespace {

using LightEffects = CEffectRoom;

// Keeps the order of the draws and any repeats, so a comparison with ElementsAre also checks what
// is drawn over what and how often. No draws give an empty list.
std::vector<std::wstring> Names(const std::vector<kvtcore::SDraw>& draws)
{
    std::vector<std::wstring> names;
    for (const kvtcore::SDraw& draw : draws)
    {
        names.push_back(draw.Model);
    }
    return names;
}

}

TEST_F(LightEffects, RaysComeOutOfNothingAndKeepTheirPaceAcrossTargets)
{
    auto& rays = Make<CROLuchi>("NameModel='S_A' Time1='2' Time2='2' Alpha1='0.8' Alpha2='0.8' "
                                "Alpha1Overlay='0.4' Alpha2Overlay='0.4'");
    EXPECT_TRUE(After(0).empty());
    rays.GetModel()->SetPositionX3D(7);
    rays.SetAlpha(0.5f);
    // One second is half of the 2 s climb. The model stands at 0.4 of its 0.8 and SetAlpha halves
    // that to 0.2; the overlay stands at 0.2 of its 0.4 and comes to 0.1. The overlay is drawn
    // first.
    const Draws draws = After(1);
    ASSERT_EQ(draws.size(), 2u);
    EXPECT_EQ(draws[0].Kind, EDraw::Overlay);
    EXPECT_NEAR(draws[0].Alpha, 0.1f, 0.001f);
    EXPECT_NEAR(draws[1].Alpha, 0.2f, 0.001f);
    EXPECT_EQ(draws[1].World.m[12], 7);

    // Time left over when a target is reached must go into the way to the next one. After 0.9 s
    // the value still lacks 0.1 s to 1; the other 0.5 s run towards 3 at 2 per second, which gives
    // 1 + 0.5 * 2 = 2.
    kvtgame::CPPMoveSystemTimeOld track;
    track.Time = track.Target = {1, 1};
    track.Advance(0.9f);
    track.Target = {3, 3};
    track.Advance(0.6f);
    EXPECT_NEAR(track.GetValue(), 2, 0.001f);
}

TEST_F(LightEffects, ALampHoldsSwitchesAndFades)
{
    Make<CLampa>("NameModel='S_A' TVisible='1' MinAlpha='0.2' MaxAlpha='1' TimeVis='1' TimeUnVis='2' "
                 "MinTimeVis='0.5' TimeSubAlpha='1' TempTime='0.5'");
    EXPECT_EQ(After(0)[0].World.m[12], 100);
    EXPECT_EQ(AlphaAfter(0.4f), 1);
    // The clock is at 1.0 s. A fade that starts at 0.5 s and takes one second from 1 down to 0.2
    // is half done here: 1 - 0.8 / 2 = 0.6.
    EXPECT_NEAR(AlphaAfter(0.6f), 0.6f, 0.02f); // fades within the dark time
    EXPECT_EQ(AlphaAfter(1.4f), 0.2f);
    // Now at 2.75 s, halfway through the 0.5 s of TempTime, so the lamp is back at 0.6 on its way
    // from 0.2 to 1.
    EXPECT_NEAR(AlphaAfter(0.35f), 0.6f, 0.02f); // switches on before the lit time
    Effect->SetAlpha(0.5f);
    EXPECT_EQ(AlphaAfter(1.2f), 0.5f);
}

TEST_F(LightEffects, GlintsTakeTurnsAtTheirPoints)
{
    Make<CBlesk>("NameModel='S_A' NamePoint='Room.KVTP'",
                 "<Point MinScale='2' MinDeltaTime='4'/><Begin MinTime='0.2' MinSpeed='0' MaxSpeed='0'/>"
                 "<Center MinTime='0.2'/><End MinTime='0.4' Scale='-1'/>");
    // The box must enclose more than the glint now showing: it starts one unit left of the first
    // point at 1000 and reaches well past the second at 1010.
    EXPECT_EQ(Effect->GetAABBox(kvtgame::ESpace::View).min.x, 999);
    EXPECT_EQ(Effect->GetAABBox(kvtgame::ESpace::View).max.x, 1031);
    Draws draws = After(0.11f);
    ASSERT_EQ(draws.size(), 1u);
    EXPECT_NEAR(draws[0].Alpha, 0.5f, 0.01f);
    EXPECT_NEAR(draws[0].World.m[0], 1.05f, 0.01f);
    EXPECT_EQ(draws[0].World.m[12], 1000);
    draws = After(0.2f);
    // At 0.31 s the 0.2 s of Begin are over and Center holds full alpha. The access through at()
    // makes an empty list fail the test, where an index would be undefined behaviour.
    EXPECT_EQ(draws.at(0).Alpha, 1);
    EXPECT_GT(draws[0].World.m[2], 0.1f); // it has begun to turn
    // At 0.61 s about half of the 0.4 s of End has passed. By 0.91 s the glint is gone, and at
    // 1.31 s the next one shows at its own point.
    EXPECT_NEAR(AlphaAfter(0.3f), 0.5f, 0.08f);
    EXPECT_TRUE(After(0.3f).empty());
    EXPECT_EQ(After(0.4f).at(0).World.m[12], 1010);
}

TEST_F(LightEffects, ArcsFlashWithTheirGlowBetweenThem)
{
    auto& arcs = Make<CMolniiElektr>("koef_rand='0'", "<Molniya NameModel='S_A'/><Zasvet NameModel='S_Sky'/>"
                                                      "<molniya NameModel='S_Sky'/><Molniya NameModel='S_B'/>"
                                                      "<Zasvet NameModel='S_C' CountRender='2'/>");
    // The element in small letters adds no arc, and the second Zasvet takes the place of the
    // first, so S_Sky is not among the names.
    EXPECT_THAT(arcs.GetModelsNames(), ElementsAre(L"S_A", L"S_B", L"S_C"));
    EXPECT_TRUE(After(0.1f).empty());
    arcs.Start(false);
    // The glow follows each arc, twice because of CountRender, and so S_C comes between S_A and
    // S_B as well as at the end.
    EXPECT_THAT(Names(After(0.01f)), ElementsAre(L"S_A", L"S_C", L"S_C", L"S_B", L"S_C", L"S_C"));
    arcs.Stop(0);
    EXPECT_TRUE(After(0.1f).empty());

    std::vector<std::wstring> heard;
    // The sound system keeps writing to this local list until Record gets a null pointer, so that
    // call must come before the test returns.
    CGlobalGameSoundSystemGetInstance()->Record(&heard);
    Make<CMolniiElektr>("State='1' koef_rand='0.99' speed_unv='10' NameSound='Zap'", "<Molniya NameModel='S_A'/>");
    // The moment of the flash is random, hence the search in steps of 0.01 s. The work is done in
    // the condition; the limit of 2000 steps, 20 s in all, keeps a silent effect from hanging the
    // test.
    for (int frame = 0; frame < 2000 && AlphaAfter(0.01f) < 1; ++frame)
    {}
    // The flash dies away at speed_unv per second: 1 - 10 * 0.03 = 0.7.
    EXPECT_NEAR(AlphaAfter(0.03f), 0.7f, 0.001f);
    EXPECT_THAT(heard, ElementsAre(L"Zap"));
    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    Engine.Log().Clear(); // no list has that sound
}

TEST_F(LightEffects, LightningThundersFlickersAndLeavesTheBoltGlowing)
{
    std::vector<std::wstring> heard;
    CGlobalGameSoundSystemGetInstance()->Record(&heard);
    Make<CROMolnia>("", "<BaseProperties Time1='3' Time2='3' Alpha1='1'/><Sound File='Boom'/>"
                        "<Obj Model='S_A' Type='overlay' Alpha='0.5'/><Obj Model='S_B' IsMoln='1'/>");
    // The update is tied to the key L and has run by the end of Step. One millisecond is enough
    // for the thunder, so the 3 s to the next one count from here.
    Engine.Key('L', [&] { Effect->Update(0.001f, nullptr); });
    Engine.Step();
    EXPECT_THAT(heard, ElementsAre(L"Boom"));
    Draws draws = After(0.1f);
    ASSERT_THAT(Names(draws), ElementsAre(L"S_A", L"S_B", L"S_A", L"S_B"));
    EXPECT_EQ(draws[0].Settings, L"MT_TEXTURE_ALPHA_OVERLAY_SR_SMOOTH");
    EXPECT_EQ(draws[0].World.m[14], 50);
    EXPECT_NEAR(AlphaAfter(0.4f), 0.5f, 0.01f);
    // At about 0.7 s the overlay S_A is gone and only the model marked IsMoln still glows.
    EXPECT_THAT(Names(After(0.2f)), ElementsAre(L"S_B"));
    // The clock reads about 2.9 s, just short of the 3 s period, so there is still one thunder;
    // 0.2 s later there must be two.
    EXPECT_TRUE(After(2.2f).empty());
    EXPECT_EQ(heard.size(), 1u);
    After(0.2f);
    EXPECT_EQ(heard.size(), 2u);
    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    Engine.Log().Clear(); // no list has that sound
}

TEST_F(LightEffects, NumberedPicturesEndAtTheFirstGap)
{
    Make<CAnimTexture3D>("NameModel='S_A' BaseTexture='f' ExtTexture='.png' DeltaTime='0.1' Alpha='1.5'");
    // Alpha 1.5 is limited to 1.
    EXPECT_EQ(AlphaAfter(0), 1);
    // Three pictures of 0.1 s make a round of 0.3 s: 0.25 s falls on the third and 0.35 s on the
    // first again. The single update by 0.4 s skips more than a round and must still land right,
    // at 0.75 s on the second.
    EXPECT_EQ(After(0.25f)[0].Texture, L"f03.png");
    EXPECT_EQ(After(0.1f)[0].Texture, L"f01.png");
    Effect->Update(0.4f, nullptr);
    EXPECT_EQ(After(0)[0].Texture, L"f02.png");
}

TEST_F(LightEffects, ALoopOfPicturesRunsBackwardsAndGoesOnAfterAPauseButNotAfterAStop)
{
    Make<CROAnimTextureLoop>("NameModel='S_A' TextreName='f' TextreName2='.png' CountKadr='3' CountKadrSek='10' "
                             "Napr='-1' Color='#80FF0000'");
    const Draws draws = After(0.05f);
    // Running backwards begins with the last picture.
    EXPECT_EQ(draws[0].Texture, L"f03.png");
    EXPECT_EQ(draws[0].Vertices[0].Color, 0x80FF0000);
    Effect->Pause();
    EXPECT_EQ(After(0.1f)[0].Texture, L"f03.png");
    Effect->UnPause();
    EXPECT_EQ(After(0.1f)[0].Texture, L"f02.png");
    Effect->Stop(1);
    Effect->Pause();
    Effect->UnPause();
    // Without the stop the clock would now reach 0.2 s, where f01 is due. UnPause must not set a
    // stopped loop going again.
    EXPECT_EQ(After(0.05f)[0].Texture, L"f02.png");
}

TEST_F(LightEffects, APictureSlidesAsScriptsTellIt)
{
    auto& fog =
        Make<CROMoveTexture>("NameModel='S_A' Vx='9' Vu='0.5' Dx='0.25' Alpha='0.5' AsOverlay='2' Infinity='0'");
    fog.SetAlpha(0.5f);
    const Draws draws = After(1);
    ASSERT_EQ(draws.size(), 2u);
    EXPECT_EQ(draws[1].Kind, EDraw::Overlay);
    EXPECT_EQ(draws[1].Alpha, 0.25f);
    // Vx has no effect on the place. With Infinity at 0 the texture rests too, shifted only by Dx.
    EXPECT_EQ(draws[1].World.m[12], 100);
    EXPECT_EQ(draws[1].Vertices[0].U, 0.25f);
    fog.PlayMode(1);
    // Three seconds at 0.5 make a shift of 1.5. It differs from -0.5 by whole pictures, which
    // looks the same on a repeating texture, and Dx no longer counts.
    EXPECT_NEAR(After(3)[0].Vertices[0].U, -0.5f, 0.001f);
    fog.StopMode(0);
    EXPECT_NEAR(After(0.5f)[0].Vertices[0].U, -0.5f, 0.001f);

    Make<CROMoveTexture>("NameModel='S_A' Vu='0.5' Infinity='0' Play='1'"); // the later word counts
    EXPECT_NEAR(After(1)[0].Vertices[0].U, 0.5f, 0.001f);
}

TEST_F(LightEffects, AStreamGrowsFlowsWhileItIsHeldAndRunsOut)
{
    auto& stream = Make<CStruya>("NameModel='S_A' State='0' TimeBegin='1' TimeScale='1' Time='1' TimeEnd='2'",
                                 "<Struya Speed='0.5'/><Struya dv='0.5' Speed='1'/>");
    Draws draws = After(0.1f);
    ASSERT_EQ(draws.size(), 2u);
    EXPECT_NEAR(draws[0].Alpha, 0.5f, 0.001f);
    EXPECT_NEAR(draws[0].World.m[10], 0.3f, 0.001f);
    // The width stays at 0.5 during TimeBegin, as TimeScale comes after it. Each layer flows at
    // its own Speed from its own dv: 0 - 0.1 * 0.5 = -0.05 and 0.5 - 0.1 * 1 = 0.4.
    EXPECT_EQ(draws[0].World.m[0], 0.5f);
    EXPECT_NEAR(draws[0].Vertices[0].V, -0.05f, 0.001f);
    EXPECT_NEAR(draws[1].Vertices[0].V, 0.4f, 0.001f);
    // Long after the 1 s of Time the stream still has its full width; only Stop makes it run out.
    EXPECT_EQ(After(5).at(0).World.m[0], 1);

    stream.Stop(1);
    EXPECT_LT(After(1).at(0).World.m[0], 0.9f);
    stream.SetState(true, CStruya::EPhase::Flow, false); // swells again
    EXPECT_EQ(After(3).at(0).World.m[0], 1);
    stream.Stop(1);
    EXPECT_TRUE(After(3).empty());
    stream.SetState(false, CStruya::EPhase::End, false);
    EXPECT_TRUE(stream.IsOff());

    Make<CStruya>("NameModel='S_A' State='0' TimeBegin='1' TimeScale='0' Time='9'", "<Struya/>"); // widens as it falls
    draws = After(0.3f);
    // With TimeScale at 0 the width grows along with the length, from 0.5 to 0.8 in 0.3 s.
    EXPECT_NEAR(draws[0].World.m[0], 0.8f, 0.001f);
    EXPECT_NEAR(draws[0].World.m[10], 0.5f, 0.001f);
}
