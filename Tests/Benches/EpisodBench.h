#pragma once

#include "Benches/SceneBench.h"
#include "Engine/Tavo/Sound/Wave.h"
#include "GameState.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gtest/gtest.h>

// Plays an episode of the test through the story driver, without panel, menus and graphics. Its places are a yard with
// a scoop and three words to find, a shed with a nail, and a box with a lid that belongs to no scene.
struct EpisodBench : testing::Test
{
    struct SScripts // what stands in the "Actions" of each
    {
        std::string Episode, Yard, Shed, Box;
        std::string Start; // further records of "a_episod_start", which also runs when a game is resumed
    };

    static constexpr kvtmath::Vec3 Scoop{0, 0, 0};

    SceneBench<CBaseLevel> World{L"World.xml", ""}; // for the services that scenes stand on
    CTestEngine& Engine = World.Engine();
    std::unique_ptr<CLogic> Logic;

    EpisodBench()
    {
        TempPlayer.Progress = {};
        Engine.Write(L"Steps.xml", R"(<Steps><Level NameStep="S1" NameState="InitEpisod" Value="0"/>
                                             <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/></Steps>)");
        Engine.Write(L"logic.xml", R"(<Logic><Episodes><Episode Path="Data\" XML="Episod.xml"/></Episodes></Logic>)");
        Engine.Write(L"predmets.xml",
                     R"(<Panel><Predmets><push Name="Scoop"/><find Name="Plate" Model="Plate.KVTM" Count="2"/>
            <region Name="Box" RegionName="Box.xml"/></Predmets></Panel>)");
        Engine.Write(L"Plate.KVTM", R"(<Models><Model Name="F_Plate"/></Models>)");
        Engine.Write(L"Levels.xml", R"(<Levels><Level Xml="Yard.xml"/><Level Xml="Shed.xml"/></Levels>)");
        Engine.Write(L"Regions.xml", R"(<Regions><Region Xml="Box.xml"/></Regions>)");
        Engine.Write(L"Roliki.xml", R"(<Roliki><Rolik Name="Moon" File="Moon.xml"/></Roliki>)");
        Engine.Write(L"Data\\Regions\\FormRegion.xml", "<Form/>");
        Engine.Write(L"I_Game_panel.KVTM", R"(<Models><Model Name="S_ScreenAlpha"/></Models>)");
        WriteScene(L"Shed", "Nail");
        WriteScene(L"Box", "Lid");
        Engine.Write(L"Yard.xml", R"(<Back><Objects><Object NameModel="F_Scoop" TriangleModel="TF_Scoop"/>
            <Object NameModel="HK_Heap_%.2d" TriangleModel="THK_Heap_%.2d" Numbers="1 3"/></Objects>
            <Logic><Simple Kind="find" Name="Scoop" Triangle="TF_Scoop"/><Complex Kind="hog" Name="Heap" Lines="2">
            <Piece Number="%d" Triangle="THK_Heap_%.2d" Numbers="1 3"/></Complex></Logic></Back>)");
        Engine.Write(L"Yard.KVTM", R"(<Models><Model Name="F_Scoop"/><Model Name="HK_Heap_01"/>
            <Model Name="HK_Heap_02"/><Model Name="HK_Heap_03"/></Models>)");
        Engine.Write(L"Yard.KVTT", R"(<Meshes><Mesh Name="TF_Scoop" Width="40" Height="40"/>
            <Mesh Name="THK_Heap_01" X="100" Width="40" Height="40"/>
            <Mesh Name="THK_Heap_02" X="200" Width="40" Height="40"/>
            <Mesh Name="THK_Heap_03" X="300" Width="40" Height="40"/></Meshes>)");
        Engine.Write(L"tone.wav", Wave(60, 0.1f, 1, 8000));
        Engine.Write(L"Sounds.xml", R"(<Sounds><Sound Name="Waltz" File="tone.wav" Channel="1"/>
            <Sound Name="Sea" File="tone.wav" Channel="1"/>
            <Sound Name="I_Perehod_na_bek_01" File="tone.wav"/><Sound Name="I_Kollektciya_open" File="tone.wav"/>
            <Sound Name="I_Klik_po_iskomomu_obektu" File="tone.wav"/></Sounds>)");
        Sounds().LoadSounds(L"Sounds.xml");
    }
    ~EpisodBench() override
    {
        Logic.reset();
        g_pLogic = nullptr;
        g_GameState = g_NextGameState = GameState::MainMenu;
    }

    void WriteScene(Str name, const std::string& thing)
    {
        Engine.Write(name + L".xml",
                     "<Back><Objects><Object TriangleModel='TF'/></Objects><Logic><Simple Kind='find' Name='" + thing +
                         "' Triangle='TF'/></Logic></Back>");
        Engine.Write(name + L".KVTT", "<Meshes><Mesh Name='TF' Width='40' Height='40'/></Meshes>");
    }

    static std::string List(const std::string& name, const std::string& records) // of a script
    {
        return "<Action Name='" + name + "'>" + records + "</Action>";
    }
    // A record with which scripts count: each run gives one more scoop.
    inline static const std::string Count = "<Add Type='Predmet' par1='Scoop' par_i1='1'/>";
    static int Counted() { return TempPlayer.GetPredmetCount(L"Scoop"); }

    // The episode begins in the yard, and is over when "Run End" has come once.
    void Write(const SScripts& scripts)
    {
        const auto actions = [](const std::string& lists) { return "<Actions>" + lists + "</Actions>"; };
        Engine.Write(L"Episod.xml", "<Episod Name='0'><End Value='1'/>" +
                                        actions("<Action Name='a_episod_start'>" + scripts.Start +
                                                R"(<Run Type="Action" par1="a_first"/></Action>
                             <Action Name="a_first"><if Ret="1"><Delete Type="Sadanie_simple" par1="find" par2="started"/></if>
                               <Open Type="Level" par1="Yard.xml"/><Delete Type="Sadanie_simple" par1="find" par2="started"/>
                               <Open Type="Sadanie_simple" par1="find" par2="Scoop"/></Action>
                             <Action Name="to_shed"><Open Type="Level" par1="Shed.xml"/></Action>
                             <Action Name="open_box"><Run Type="Region" par1="Box.xml"/></Action>)" +
                                                scripts.Episode) +
                                        "<Back Name='Yard.xml'>" + actions(scripts.Yard) +
                                        "</Back><Back Name='SHED.XML'>" + actions(scripts.Shed) +
                                        "</Back><Region Name='Box.xml'><End Value='1'/>" + actions(scripts.Box) +
                                        "</Region></Episod>");
    }

    void Load() // as the start of the program does
    {
        Logic.reset();
        Logic = std::make_unique<CLogic>();
        g_pLogic = Logic.get();
        EXPECT_TRUE(Logic->LoadSteps(L"Steps.xml", true) && Logic->LoadLevels(L"Data", true) &&
                    Logic->LoadRegions(L"Data", true) && Logic->LoadRoliki(L"Roliki.xml", true) &&
                    Logic->LoadPredmets(L"predmets.xml", true) && Logic->LoadLogic(L"logic.xml", true));
    }
    void Enter() // from the main menu, until the player may click or is back there
    {
        g_GameState = g_NextGameState = GameState::InGame;
        EXPECT_TRUE(Logic->StartSteps());
        Run(2.2f);
    }
    void Play(const SScripts& scripts)
    {
        Write(scripts);
        Load();
        Enter();
    }
    void Leave()
    {
        Logic->ExitToMainMenu();
        Run(2.2f);
    }

    void Frame()
    {
        Logic->Update(CTestEngine::FrameTime, Engine.Cursor());
        Logic->Render();
    }
    void Run(float seconds)
    {
        Engine.Run(seconds, [this] { Frame(); });
    }
    void Click(const kvtmath::Vec3& point)
    {
        Engine.Click(point, [this] { Frame(); });
    }
    void Do(const wchar_t* action, float seconds = 1.2f) // long enough for another scene to come
    {
        Episod().RunAction(action);
        Run(seconds);
    }

    CBaseEpisod& Episod() { return *Logic->GetEpisod(); }
    std::wstring Place() // empty: no level is on show
    {
        const CBaseLevel* level = Logic->GetEpisod() ? Episod().GetLevel() : nullptr;
        return level ? level->GetName() : L"";
    }
    static SProgressInfo& Slot() { return TempPlayer.GetCurrentProgress(); }
    static kvtgame::CGameSoundSystem& Sounds() { return *CGlobalGameSoundSystemGetInstance(); }
    int TakeProblems() // how many warnings and errors were logged since the last call
    {
        int count = 0;
        for (const kvtcore::CLogCapture::SEntry& entry : Engine.Log().GetEntries())
        {
            count += entry.Kind == kvtcore::ELogKind::Info ? 0 : entry.Count;
        }
        Engine.Log().Clear();
        return count;
    }
};
