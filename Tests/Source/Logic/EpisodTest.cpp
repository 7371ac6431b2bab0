#include "App/Source/BaseAppSettings.h"
#include "Engine/Tavo/TestEngine.h"
#include "GameState.h"
#include "InfoPlayer.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Objects/source/ObjectTypes.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Objects/FabrikObject.h"

#include <gtest/gtest.h>

namespace {

// The smallest story: one episode, one scene with a scoop to take, and a shed that nobody must enter.
constexpr const char* Episode = R"(
<Episod Name="0">
  <End Value="1"/>
  <Actions>
    <Action Name="a_episod_start">
      <if Ret="1"><Delete Type="Sadanie_simple" par1="find" par2="started"/></if>
      <Open Type="Level" par1="Back_1.xml"/>
      <Delete Type="Sadanie_simple" par1="find" par2="started"/>
    </Action>
  </Actions>
  <Back Name="Back_1.xml">
    <End Value="0"/><Beg Value="1"/>
    <Actions>
      <Action Name="a_back_beg">
        <Open Type="Sadanie_simple" par1="find" par2="B1Sovok"/>
        <Open Type="Sadanie_simple" par1="portal" par2="Shed"/>
        <Open Type="Sadanie_simple" par1="portal" par2="Nowhere"/>
      </Action>
      <Action Name="del_find_B1Sovok">
        <Add Type="Predmet" par1="B1Sovok" par_i1="1"/><Run Type="End" par1="Episode" time="3"/>
      </Action>
      <Action Name="mc_portal_Shed"><Open Type="Level" par1="Shed.xml"/></Action>
      <Action Name="mc_portal_Nowhere"><Open Type="Level" par1="Nowhere.xml"/></Action>
    </Actions>
  </Back>
  <Back Name="Shed.xml"><End Value="0"/></Back>
</Episod>)";

struct Episod : testing::Test
{
    CTestEngine Engine{L"episode"};
    kvtgame::CFabrikObject<kvtgame::CBaseObject> Factory;
    kvtgame::CCamera Camera;
    std::unique_ptr<CLogic> Logic;

    void SetUp() override
    {
        RegisterObjectTypes(Factory);
        Camera.Update();
        BaseAppSettings = {};
        BaseAppSettings.ObjectFactory = &Factory;
        BaseAppSettings.Camera = &Camera;
        BaseAppSettings.MouseCursor = Engine.Cursor();
        TempPlayer = {};
        TempPlayer.Name = L"Ibby";

        Engine.Write(L"Data\\Logic\\Steps.xml",
                     R"(<Steps><Level NameStep="S1" NameState="InitEpisod" Value="0"/>
                        <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/></Steps>)");
        Engine.Write(L"Data\\Logic\\logic.xml",
                     R"(<Logic><Episodes><Episode Path="Data\Logic\" XML="Episod_0.xml"/></Episodes></Logic>)");
        Engine.Write(L"Data\\Logic\\Episod_0.xml", Episode);
        Engine.Write(L"Data\\Logic\\predmets.xml", R"(<Panel><Predmets><push Name="B1Sovok"/></Predmets></Panel>)");
        Engine.Write(L"Data\\Level\\Levels.xml",
                     R"(<Levels><Level Xml="Back_1.xml"/><Level Xml="Shed.xml"/></Levels>)");
        Engine.Write(L"Data\\Level\\Back_1.xml", R"(<Back>
            <Objects><Object TriangleModel="TF_B1Sovok"/><Object TriangleModel="TPO_Shed"/>
                     <Object TriangleModel="TPO_Nowhere"/></Objects>
            <Logic><Simple Kind="find" Name="B1Sovok" Triangle="TF_B1Sovok"/>
                   <Simple Kind="portal" Name="Shed" Triangle="TPO_Shed"/>
                   <Simple Kind="portal" Name="Nowhere" Triangle="TPO_Nowhere"/></Logic></Back>)");
        Engine.Write(L"Data\\Level\\Back_1.KVTT", R"(<Meshes><Mesh Name="TF_B1Sovok" Width="40" Height="40"/>
            <Mesh Name="TPO_Shed" X="-200" Width="40" Height="40"/>
            <Mesh Name="TPO_Nowhere" X="200" Width="40" Height="40"/></Meshes>)");
        Engine.Write(L"Data\\Level\\Shed.xml", "<Back/>");
        Load();
    }
    void TearDown() override
    {
        Logic.reset();
        g_pLogic = nullptr;
        TempPlayer = {};
        BaseAppSettings = {};
        g_GameState = g_NextGameState = GameState::MainMenu;
    }

    void Load()
    {
        Logic = std::make_unique<CLogic>();
        g_pLogic = Logic.get();
        ASSERT_TRUE(Logic->LoadSteps(L"Data\\Logic\\Steps.xml", true) && Logic->LoadLevels(L"Data\\Level", true) &&
                    Logic->LoadPredmets(L"Data\\Logic\\predmets.xml", true) &&
                    Logic->LoadLogic(L"Data\\Logic\\logic.xml", true));
    }

    // From the main menu, up to the first frame with input or back in the menu.
    void Play()
    {
        g_GameState = g_NextGameState = GameState::InGame;
        ASSERT_TRUE(Logic->StartSteps());
        Run(2);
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
    CBaseLevel* Level() { return Logic->GetEpisod() ? Logic->GetEpisod()->GetLevel() : nullptr; }
    SProgressInfo& Slot() { return TempPlayer.GetCurrentProgress(); }

    static constexpr kvtmath::Vec3 Scoop{0, 0, 0}, Shed{-200, 0, 0}, Nowhere{200, 0, 0};
};

}

TEST_F(Episod, TheSmallestStoryRunsToItsEnd)
{
    Play();
    ASSERT_TRUE(Level());
    EXPECT_EQ(Level()->GetName(), L"Back_1.xml");
    EXPECT_EQ(Logic->GetEpisod()->GetState(), CBaseEpisod::Playing);

    Click(Scoop);
    EXPECT_TRUE(TempPlayer.HasPredmet(L"B1Sovok"));
    Run(2.9f);
    EXPECT_EQ(TempPlayer.MainStoryEnded, 0);
    Run(1);
    EXPECT_EQ(TempPlayer.MainStoryEnded, 1);
    EXPECT_EQ(g_NextGameState, GameState::MainMenu);
    EXPECT_EQ(Engine.Log().CountProblems(), 0);
}
