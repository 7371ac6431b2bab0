/*
 * Extends the effect stage with models that have pictures, a point set and render settings, all
 * written before a test body runs. Make creates an effect of the wanted type and loads it; After
 * and AlphaAfter then let time pass and return what is drawn. They all work on the one effect held
 * here.
 */
#pragma once

#include "Engine/Objects/source/EffectStage.h"

#include <memory>

// The stage for effects of light and particles, which also need pictures and render settings. It holds one at a time.
class CEffectRoom : public CEffectStage
{
protected:
    using Draws = std::vector<kvtcore::SDraw>;

    explicit CEffectRoom(bool window = false) : CEffectStage(window)
    {
        Engine.Write(L"Room.KVTM", R"(<Models>
            <Model Name="S_A" Picture="dot.png" X="100" Z="50" Width="20" Height="20"/>
            <Model Name="S_B" Picture="dot.png" X="-100" Width="20" Height="20"/>
            <Model Name="S_C" Picture="dot.png" Width="20" Height="20"/>
            <Model Name="S_Sky" X="-500" Z="200" DX="500" Width="1000" Height="100"/></Models>)");
        Engine.Write(L"Room.KVTP", R"(<Sets><Set Name="P_A" X="1000" List="0 0 0  10 0 0  20 5 0  30 5 0"/></Sets>)");
        Engine.Write(L"Settings.xml", R"(<RenderSettings>
            <Setting Name="MT_PARTICLE"/><Setting Name="MT_PARTICLE_OVERLAY"/><Setting Name="MT_FIRE"/>
            <Setting Name="MT_STRUYA"/><Setting Name="MT_TEXTURE_ALPHA_OVERLAY_SR_SMOOTH"/></RenderSettings>)");
        for (const wchar_t* picture : {L"dot.png", L"f01.png", L"f02.png", L"f03.png", L"f05.png"})
        {
            Engine.WritePicture(picture, 2, 2, 0xFFFFFFFF);
        }
        // Comes after the settings file has been written, as it is read at this point.
        CGlobalRenderSystemGetInstance2()->LoadSettings(L"Settings.xml");
    }

    // The effect made before is destroyed, so references from an earlier call must not be used
    // again. A failed load marks the test as failed but still returns the effect.
    template <class T> T& Make(const std::string& attributes, const std::string& children = "")
    {
        Effect = std::make_unique<T>();
        EXPECT_EQ(Load(attributes, children), 0);
        return static_cast<T&>(*Effect);
    }
    int32_t Load(const std::string& attributes, const std::string& children)
    {
        return Start(*Effect, "<P " + attributes + ">" + children + "</P>", L"Room.KVTM");
    }

    Draws After(float seconds)
    {
        Run(*Effect, seconds);
        return Draw(*Effect);
    }
    // 0 also stands for drawing nothing, so a test cannot tell a faded effect from an absent one
    // by this number.
    float AlphaAfter(float seconds) // of the first draw
    {
        const Draws draws = After(seconds);
        return draws.empty() ? 0 : draws[0].Alpha;
    }

    // As a member of the derived class it is destroyed before the engine in the base class, which
    // the effect may still need.
    std::unique_ptr<kvtgame::CBaseGeometryObject> Effect;
};
