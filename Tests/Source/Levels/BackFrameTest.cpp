/*
 * Checks what a scene shows as time passes: drawing order, fades, swaying, highlights, sparkles
 * and tips. The tests step the bench by fractions of a second and then look at an object's state,
 * or at the draws recorded while the entries are rendered. The fixture starts the scene and opens
 * only the bell, so the drawer's zone stays closed until a test opens it. The test for tips also
 * sets global objects that point to its own locals, and has to undo this before it ends.
 */
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleSystem.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>

#include <algorithm>

namespace {

struct BackFrame : testing::Test
{
    SceneBench<CBaseBack> Scene{L"Back_1.xml", R"(
        <Objects>
            <Object NameModel="S_Fon"/><Object NameModel="S_Bell" TriangleModel="TC_Bell"/>
            <Object NameModel="S_Bell_sel"/><Object NameModel="S_Lamp" TopRender="1"/>
            <Object NameModel="S_Frame" Layer="2"/><Object TriangleModel="TR_Drawer"/>
        </Objects>
        <Logic><Simple Kind="click" Name="Bell" Triangle="TC_Bell"/>
               <Simple Kind="region" Name="Drawer" Triangle="TR_Drawer"/></Logic>)"};

    void SetUp() override
    {
        Scene.Start();
        Scene.Open(L"click", L"Bell");
    }
    // Returns the drawn models in drawing order, each with a space after it, so one comparison
    // shows both a wrong order and a model too many. Pass 0 is below the panel and pass 1 above
    // it.
    std::wstring DrawPass(int pass)
    {
        std::wstring names;
        for (const std::wstring& model : GetDrawn([&] { Inside(*Scene).RenderEntries(pass); }))
        {
            names += model + L" ";
        }
        return names;
    }
};

}

TEST_F(BackFrame, ObjectsAreDrawnInTheirOrderBelowAndAboveThePanel)
{
    // S_Fon leaves its first place and comes after S_Bell, but stays before S_Lamp, which has the
    // same flag and stands later in the list.
    Scene->SetTopRender(L"S_Fon", 1);
    EXPECT_EQ(DrawPass(0), L"S_Bell S_Fon S_Lamp ");
    EXPECT_EQ(DrawPass(1), L"S_Frame ");
    Scene->SetObjectVisible(L"S_Bell", 0);
    // The lamp moves to the pass above the panel, and is drawn there after S_Frame although it is
    // declared before it.
    Inside(*Scene).SetObjectLayer(L"S_Lamp", 1);
    EXPECT_EQ(DrawPass(0), L"S_Fon ");
    EXPECT_EQ(DrawPass(1), L"S_Frame S_Lamp ");
}

TEST_F(BackFrame, AnObjectFadesAwayAndIsOpaqueWhenItComesBack)
{
    const kvtgame::CBaseGeometryObject* lamp = Scene->GetObjectByName(L"S_Lamp");
    // The text is the length of the fade in seconds. Halfway the object still counts as visible;
    // at the end it is hidden and its alpha goes back to 1, so that a later plain show does not
    // bring back a transparent object.
    Scene->SetObjectVisible(L"S_Lamp", 0, L"1");
    Scene.Step(0.5f);
    EXPECT_NEAR(lamp->GetAlpha(), 0.5f, 0.02f);
    EXPECT_TRUE(Scene->IsObjectVisible(L"S_Lamp"));
    Scene.Step(0.6f);
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Lamp"));
    EXPECT_EQ(lamp->GetAlpha(), 1);

    // Fading in begins at alpha 0 at once, before any step.
    Scene->SetObjectVisible(L"S_Lamp", 1, L"1");
    EXPECT_EQ(lamp->GetAlpha(), 0);
    Scene.Step(1.1f);
    EXPECT_EQ(lamp->GetAlpha(), 1);
}

TEST_F(BackFrame, AnObjectSwaysAboutThePlaceThatItIsGiven)
{
    const kvtgame::CBaseGeometryObject* lamp = Scene->GetObjectByName(L"S_Lamp");
    const float middle = lamp->GetPosition3D().x + 5;
    // The sway reaches 10 to either side of a middle that is shifted by 5, at one full turn a
    // second. After 0.25 seconds a quarter turn gives plus 10, and at 0.75 seconds three quarters
    // give minus 10.
    EXPECT_TRUE(Scene->StartObjectSwing(L"S_Lamp", 10, kvtmath::FullTurn, 5, 0));
    Scene.Step(0.25f);
    EXPECT_NEAR(lamp->GetPosition3D().x, middle + 10, 0.5f);
    Scene.Step(0.5f);
    EXPECT_NEAR(lamp->GetPosition3D().x, middle - 10, 0.5f);
}

TEST_F(BackFrame, TheHighlightOfAZoneShowsWhileTheCursorIsOnIt)
{
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Bell_sel"));
    Scene.Hover(L"TC_Bell");
    Scene.Step(0.4f);
    // A light that is not drawn at all counts as 0, so the caller need not tell hidden from fully
    // transparent.
    const auto brightness = [&] {
        const auto draws = GetDraws([&] { Inside(*Scene).RenderEntries(0); });
        const auto light = std::ranges::find(draws, L"S_Bell_sel", &kvtcore::SDraw::Model);
        return light == draws.end() ? 0 : light->Alpha;
    };
    const auto flares = [&] { return std::ranges::count(Scene.Drawn(kvtcore::EDraw::Overlay), L"S_Bell_sel") > 0; };
    EXPECT_GT(brightness(), 0.5f);
    EXPECT_FALSE(flares());
    // Pulses are drawn as overlays, apart from the steady light. They end while the cursor still
    // rests on the bell.
    Inside(*Scene).Highlights()->RequestZoneHighlightPulses(Scene->GetEntryIndexByTriangleName(L"TC_Bell"));
    EXPECT_TRUE(flares());
    Scene.Step(3.1f);
    EXPECT_FALSE(flares()) << "It has flared up three times";
    // The light does not vanish with the cursor: it is dimmer after 0.2 seconds and hidden only
    // after 0.4.
    Scene.Engine().Move({500, 0, -300});
    Scene.Step(0.2f);
    EXPECT_LT(brightness(), 0.6f);
    Scene.Step(0.2f);
    EXPECT_FALSE(Scene->IsObjectVisible(L"S_Bell_sel"));
    // This request lights the zone although the cursor is elsewhere.
    Inside(*Scene).Highlights()->RequestAllZoneHighlights();
    Scene.Step(0.02f);
    EXPECT_TRUE(Scene->IsObjectVisible(L"S_Bell_sel"));
}

TEST_F(BackFrame, AZoneWithoutADrawnLightLightsUpByItself)
{
    Scene.Open(L"region", L"Drawer");
    // Finds the first draw made of bare triangles, which is the light of a zone that has no
    // picture for it. The vertices are returned as a copy, because the list of draws ends with the
    // lambda.
    const auto findLight = [&] {
        const auto draws = GetDraws([&] { Inside(*Scene).RenderEntries(0); });
        const auto light = std::ranges::find(draws, kvtcore::EDraw::Triangles, &kvtcore::SDraw::Kind);
        return light == draws.end() ? std::vector<kvtcore::SQueuedVertex>{} : light->Vertices;
    };
    EXPECT_TRUE(findLight().empty());
    Scene.Hover(L"TR_Drawer");
    Scene.Step(0.4f);
    const std::vector<kvtcore::SQueuedVertex> light = findLight();
    ASSERT_FALSE(light.empty());
    const kvtmath::Vec3 middle = Scene.PlaceOf(L"TR_Drawer");
    for (const kvtcore::SQueuedVertex& corner : light)
    {
        // Half the diagonal of the zone is about 28, so a vertex more than 35 away lies beyond its
        // corners. There the top byte of the colour, its alpha, must be 0.
        const bool outside = kvtmath::Distance2D(corner.Place, middle) > 35; // the zone is 40 by 40
        EXPECT_FALSE(outside && corner.Color >> 24) << "a hard edge";
    }
    Scene.Engine().Move({500, 0, -300});
    Scene.Step(0.4f);
    EXPECT_TRUE(findLight().empty());
}

TEST_F(BackFrame, WhatIsWorthALookSparklesNowAndThen)
{
    Scene.Engine().WritePicture(L"spark.png", 4, 4, 0xFFFFFFFF);
    Scene.Engine().Write(L"Data\\Particles\\part_find_sel.xml",
                         R"(<Effect><Emiter Texture="spark.png" Rate="20" Life="0.5 0.5" Size="5 5"/></Effect>)");
    // The zones borrow this local particle system, and the fixture's scene outlives it. That is
    // why the test ends with GiveBack.
    kvtgame::CParticleSystem sparkles;
    CZoneSparkles& zones = *Inside(*Scene).Sparkles();
    zones.TakeSparkles(nullptr, &sparkles);
    const int bell = Scene->GetEntryIndexByTriangleName(L"TC_Bell");
    zones.AddZoneSparkle(bell, SZoneSparkle::FixedTime);
    zones.AddZoneSparkle(bell); // once is enough
    const auto isGlinting = [&] { return !GetDrawn([&] { sparkles.Render(); }).empty(); };
    // Steps by tenths of a second and stops at the first glint, so less time than asked for may
    // have passed. The next check counts from that moment.
    const auto glintsWithin = [&](float seconds) {
        for (; seconds > 0 && !isGlinting(); seconds -= 0.1f)
        {
            Scene.Step(0.1f);
        }
        return isGlinting();
    };

    EXPECT_FALSE(glintsWithin(1.9f)) << "She may look round first";
    EXPECT_TRUE(glintsWithin(3.4f));
    // Three seconds of glinting and the 0.5 second life of the last sparks make 3.5, so nothing
    // may be left after 4.
    Scene.Step(4); // it glints for three seconds, and its last sparks go out
    EXPECT_FALSE(isGlinting());
    EXPECT_TRUE(glintsWithin(5));
    // One removal must be enough although the bell was added twice. The step after it outlasts the
    // sparks that are already in the air.
    zones.RemoveZoneSparkle(bell);
    Scene.Step(0.7f);
    EXPECT_FALSE(glintsWithin(10));
    zones.GiveBack();
}

// Each tip that appears is heard, and nothing else.
TEST_F(BackFrame, TheLastTipOfAFrameIsShownOrNeverAtAll)
{
    CHelpMessageWindow window;
    window.Show(nullptr, 1, L"t_wait", {}, {}, true);
    Scene.Engine().Write(
        L"Data\\Localisation\\en\\Tips.xml",
        R"(<Texts><Section Name="k_game_text"><Text Key="t_locked">It is locked.</Text></Section></Texts>)");
    Scene.Engine().SetLanguage(L"en");
    g_pDialogManager = std::make_unique<kvtgame::CDialogManager>();
    std::vector<std::wstring> sounds;
    // The recorder writes into a local vector, so it is taken away again before the vector goes.
    CGlobalGameSoundSystemGetInstance()->Record(&sounds);

    Scene->ShowTipText(L"t_missing");
    Scene.Step(0.1f);
    EXPECT_EQ(sounds.size(), 0u);
    // Two tips asked for in one frame make one sound.
    Scene->ShowTipText(L"t_locked");
    Inside(*Scene).Tips()->ShowTipRaw(L"It is open.");
    Scene.Step(0.1f);
    EXPECT_EQ(sounds.size(), 1u);

    g_pHelpMessageWindow = &window;
    Scene->ShowTipText(L"t_locked");
    Scene.Step(0.1f);
    // The tip was asked for while the help window was up. One more step without the window shows
    // that it was dropped and not put off.
    g_pHelpMessageWindow = nullptr;
    Scene.Step(0.1f);
    EXPECT_EQ(sounds.size(), 1u);

    CGlobalGameSoundSystemGetInstance()->Record(nullptr);
    g_pDialogManager.reset();
}
