/*
 * Gives tests a small world of models, point sets and animations, and the steps by which a scene
 * handles an effect. Start loads an effect and puts it to its beginning, Run passes time in small
 * frames, and Draw records what a single Render produces. Shown and Where build on Draw to tell
 * the model names and the place. Draw uses the global render system, so recordings cannot be
 * nested.
 */
#pragma once

#include "Engine/Tavo/TestEngine.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>
#include <tinyxml.h>

// An effect as a scene treats it, over a few models: loaded, put to its start, stepped and drawn.
class CEffectStage : public testing::Test
{
protected:
    // The chosen engine is built directly in the member, without a copy or a move.
    explicit CEffectStage(bool window = false)
        : Engine(window ? CTestEngine(L"EffectStage", CTestEngine::WithWindow{}) : CTestEngine(L"EffectStage"))
    {
        // The frames F01 to F03 stand 2 apart, so the place of a draw tells the frame as well as
        // its name does.
        Engine.Write(L"Stage.KVTM", R"(<Models>
            <Model Name="A" X="100" Z="50" Width="20" Height="20"/>
            <Model Name="B" X="110" Z="50" Width="20" Height="20"/>
            <Model Name="F01" X="100" Width="20" Height="20"/>
            <Model Name="F02" X="102" Width="20" Height="20"/>
            <Model Name="F03" X="104" Width="20" Height="20"/>
            <Model Name="G01" Width="20" Height="20"/>
            <Model Name="Water" X="100" Width="20" Height="100" DZ="-50" Cells="1 29"/>
            <Model Name="Flat" Width="20" Height="0"/>
            <Model Name="Trunk" X="100" Y="2" Width="10" Height="100" DZ="50"/>
            <Model Name="Crown" X="100" Y="1" Z="100" Width="10" Height="100" DZ="50"/></Models>)");
        Engine.Write(L"Stage.KVTP", R"(<Points>
            <Set Name="Way" List="0 0 0  100 0 0  100 10 100  0 10 100"/>
            <Set Name="Uneven" List="0 0 0  1000 0 0  1100 0 0  2100 0 0"/>
            <Set Name="Dot" List="1 2 3"/></Points>)");
        // Stretch finds its three models by putting 1 to 3 into the pattern, which gives F01 to
        // F03, and shows each for a third of a second.
        Engine.Write(L"Data\\Animation\\Habits.xml", R"(<Animations>
            <Animation Name="Stretch" FileModel="Stage.KVTM" Model="F%.2d" Count="3" Speed="3"/>
            <Animation Name="Yawn" FileModel="Stage.KVTM" Model="G%.2d" Count="1" Speed="1"/></Animations>)");
    }

    int32_t Start(kvtgame::CBaseGeometryObject& effect, const std::string& properties,
                  const wchar_t* file = L"Stage.KVTM")
    {
        // The document ends with this function, so an effect has to take what it needs out of it
        // while loading.
        TiXmlDocument document;
        EXPECT_TRUE(kvt::ParseXml(document, properties)) << properties;
        const int32_t result = effect.Load(document.RootElement(), file, 0);
        // Done even after a failed load, as some tests go on with such an effect; the caller
        // decides what the result means.
        effect.LoadTransformForMesh();
        effect.SetRender2D(true);
        return result;
    }

    static void Run(kvtgame::CBaseObject& effect, float seconds)
    {
        // Time is cut into hundredths: 0.35 seconds make 35 frames. Rounding matters because such
        // a product of floats may fall just short of a whole number.
        for (long frames = std::lround(seconds * 100); frames > 0; --frames)
        {
            effect.Update(0.01f, nullptr);
        }
    }

    static std::vector<kvtcore::SDraw> Draw(kvtgame::CBaseObject& effect)
    {
        std::vector<kvtcore::SDraw> draws;
        CGlobalRenderSystemGetInstance2()->Record(&draws);
        effect.Render();
        // The recorder points to a local list, so it must be taken off before returning. A
        // recorder that was set before the call is not put back.
        CGlobalRenderSystemGetInstance2()->Record(nullptr);
        return draws;
    }

    static std::wstring Shown(kvtgame::CBaseObject& effect) // the names of all that it draws
    {
        std::wstring names;
        for (const kvtcore::SDraw& draw : Draw(effect))
        {
            // Names follow each other without a gap, in the order of drawing: a model drawn twice
            // gives F01F01, and nothing drawn gives an empty text.
            names += draw.Model;
        }
        return names;
    }

    static kvtmath::Vec3 Where(kvtgame::CBaseObject& effect) // the pivot of the first
    {
        // The origin taken through the world matrix is the pivot itself. at() throws if the effect
        // draws nothing.
        return kvtmath::Transform({}, Draw(effect).at(0).World);
    }

    CTestEngine Engine;
};
