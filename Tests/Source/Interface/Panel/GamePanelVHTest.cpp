#include "Interface/Panel/GamePanelVH.h"

#include "App/Source/BaseAppSettings.h"
#include "Benches/PanelBench.h"
#include "Engine/Tavo/TestEngine.h"
#include "GameState.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/GuideWnd.h"
#include "Interface/Windows/Map.h"
#include "Levels/BackObject.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <gmock/gmock.h>

namespace {

using kvtmath::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr Vec3 Diary{-450, 0, -300}, OpenBook{-450, 0, -200}, Satchel{-350, 0, -300}, MapPlace{450, 0, -200},
    Bar{450, 0, -300}, Reload{300, 0, -300}, Strategy{450, 0, 300};

struct SSubMenu : CGPSubMenuVH
{
    void Open() override { ++Opened; }
    void Close() override { ++Closed; }
    int Opened = 0, Closed = 0;
};

struct SQuickDiary : CDnevnik
{
    int UpdateOpenClose(float) override { return 1; }
    int Update(float, Cursor) override { return 0; }
};

struct SQuickMap : CMap
{
    int UpdateAnimations(float) override { return 1; }
};

std::string Place(const char* x, const char* z, const Vec3& place)
{
    return std::string(" ") + x + "='" + std::to_string(place.x) + "' " + z + "='" + std::to_string(place.z) +
           "' Width='60' Height='60'";
}

// The player stands in an empty scene, and has diary and map. There is no game panel: the test drives the form.
class Companion : public testing::Test
{
protected:
    void SetUp() override
    {
        LoadForm();
        ASSERT_NO_FATAL_FAILURE(StartStory());
        TempPlayer.GetCurrentProgress().DiaryOpened = TempPlayer.GetCurrentProgress().MapOpened = 1;
        g_pDnevnik = &DiaryWindow;
        g_pMap = &MapWindow;
        Engine.Log().Clear(); // of all that this small game lacks
    }
    void TearDown() override
    {
        Logic.reset();
        g_pLogic = nullptr;
        g_pDnevnik = nullptr;
        g_pMap = nullptr;
        g_pGPSubMenuVH = nullptr;
        g_pGuideWnd = nullptr;
        g_GameState = g_NextGameState = GameState::MainMenu;
        TempPlayer = {};
        BaseAppSettings = {};
    }

    // Every widget has a model of its own name.
    void LoadForm()
    {
        std::string form, models;
        const auto addModel = [&](const std::string& name, const Vec3& place, const char* color = "#FFFFFFFF") {
            models += "<Model Name='" + name + "' Color='" + color + "'" + Place("X", "Z", place) + "/>";
        };
        const std::pair<std::string, Vec3> widgets[] = {
            {"BDnevnik", Diary},     {"BDnevnikClose", OpenBook},  {"BDnevnikName", {}},      {"BMap", MapPlace},
            {"BMapClose", MapPlace}, {"BAdditions", Satchel},      {"BStrategy", Strategy},   {"BReload", Reload},
            {"BHint", Bar},          {"BAdditionsClose", Satchel}, {"HintSkipSizeModel", Bar}};
        for (const auto& [name, place] : widgets)
        {
            addModel(name, place);
            form += "<Element Type='Button' Name='" + name + "' Model='" + name + "'/>";
        }
        for (int frame = 1; frame <= 24; ++frame)
        {
            addModel(kvt::ToUtf8(kvt::Format(L"O_DnevnikAnim_%.2d", frame)), OpenBook);
        }
        addModel("S_HintLoader", Bar, "#FF00FF00");
        addModel("S_HintAlpha", Bar);
        addModel("S_Hint", {});
        Engine.Write(L"I_Game_panel.KVTM", "<Models>" + models + "</Models>");
        Engine.Write(L"I_Game_panel.KVTT",
                     "<Meshes><Mesh Name='B_DnevnikClose_T'" + Place("X", "Z", OpenBook) + "/></Meshes>");
        Engine.Write(L"Panel.xml", "<Form DefaultFileModel='I_Game_panel.KVTM'>" + form + "</Form>");
        EXPECT_GE(Widgets.Load(L"Panel.xml", 9), 0);
        Form.Load(Widgets, 9);
    }

    // The actions that put the tips away leave logic values of their names.
    void StartStory()
    {
        Engine.Write(L"Steps.xml", R"(<Steps><Level NameState="InitEpisod" NameStep="S1" Value="0"/>
                                      <Level NameState="CalculateEpisod" NameStep="S2" Value="0"/></Steps>)");
        Engine.Write(L"logic.xml", R"(<Logic><Episodes><Episode Path="Data/" XML="Story.xml"/></Episodes></Logic>)");
        Engine.Write(L"Story.xml", R"(<Episod Name="0"><End Value="1"/><Back Name="Room.xml"><End Value="0"/></Back>
            <Actions><Action Name="a_episod_start"><Open Type="Level" par1="Room.xml"/></Action>
              <Action Name="a_hide_HintOpenDiary"><Delete Type="Sadanie_simple" par1="find" par2="HintOpenDiary"/></Action>
              <Action Name="a_hide_HintMap"><Delete Type="Sadanie_simple" par1="find" par2="HintMap"/></Action>
              <Action Name="a_hide_HintAdditional"><Delete Type="Sadanie_simple" par1="find" par2="HintAdditional"/></Action></Actions></Episod>)");
        Engine.Write(L"Data/Level/Levels.xml", "<Levels><Level Xml='Room.xml'/></Levels>");
        Engine.Write(L"Data/Level/Room.xml", "<Back/>");
        BaseAppSettings.Camera = &Camera;
        g_GameState = g_NextGameState = GameState::InGame;
        g_pLogic = Logic.get();
        ASSERT_TRUE(Logic->LoadSteps(L"Steps.xml", true) && Logic->LoadLevels(L"Data/Level", true) &&
                    Logic->LoadLogic(L"logic.xml", true) && Logic->StartSteps());
        Engine.Run(2, [this] { StepStory(); });
        Episod = Logic->GetEpisod();
        ASSERT_TRUE(Episod && Episod->GetState() == CBaseEpisod::Playing);
    }
    void StepStory()
    {
        Logic->Update(CTestEngine::FrameTime, Engine.Cursor());
        Logic->Render();
    }
    int Click(const Vec3& point) // the state in which the episode comes to rest
    {
        Engine.Click(point, Frame);
        Engine.Run(0.1f, [this] { StepStory(); });
        return Episod->GetState();
    }

    bool Claims(const Vec3& point)
    {
        Engine.Move(point);
        return Form.IsCursorOverPanel(Engine.Cursor(), Episod);
    }

    CTestEngine Engine{L"Companion", CTestEngine::WithWindow{}};
    SQuickDiary DiaryWindow;
    SQuickMap MapWindow;
    kvtgame::CCamera Camera;
    std::unique_ptr<CLogic> Logic = std::make_unique<CLogic>();
    CBaseEpisod* Episod = nullptr;
    kvtgame::CGUIForm Widgets;
    CGamePanelVH Form;
    std::wstring Tip; // the key of the tip box that is open
    const CTestEngine::Frame Frame = [this] {
        Form.UpdateFrame(CTestEngine::FrameTime, Engine.Cursor(), Episod, Tip, !Tip.empty());
    };
    const CTestEngine::Frame RenderDiary = [this] {
        Form.RenderDiaryButton(Episod);
        Form.RenderDiaryOpening(Episod);
        Form.RenderDiaryName();
    };
};

TEST_F(Companion, DiaryAndMapOpenCloseAndTakeTurns)
{
    EXPECT_EQ(Click(Diary), CBaseEpisod::DiaryOpen);
    EXPECT_EQ(Click(Diary), CBaseEpisod::DiaryOpen);
    EXPECT_EQ(Click(MapPlace), CBaseEpisod::MapOpen);
    EXPECT_EQ(Click(MapPlace), CBaseEpisod::Playing);
    EXPECT_EQ(Click(MapPlace), CBaseEpisod::MapOpen);
    EXPECT_EQ(Click(Diary), CBaseEpisod::DiaryOpen);
    EXPECT_EQ(Click(OpenBook), CBaseEpisod::Playing);
}

TEST_F(Companion, WhatThePlayerHasNotGotYetIsNotThere)
{
    TempPlayer.GetCurrentProgress().DiaryOpened = TempPlayer.GetCurrentProgress().MapOpened = 0;
    for (const Vec3& place : {Diary, MapPlace})
    {
        Engine.Click(place, Frame);
        EXPECT_FALSE(Claims(place));
    }
    EXPECT_EQ(Episod->GetNextState(), CBaseEpisod::Playing);
    EXPECT_THAT(GetDrawn(RenderDiary), IsEmpty());
    EXPECT_THAT(GetDrawn([&] { Form.RenderMapButton(Episod); }), IsEmpty());
}

TEST_F(Companion, ATipLeavesOnlyTheButtonThatItPointsAt)
{
    SSubMenu menu;
    g_pGPSubMenuVH = &menu;
    const wchar_t* const tips[] = {L"HintHogZone", L"HintAdditional", L"HintOpenDiary", L"HintMap"};
    const SLogicSave& story = TempPlayer.GetCurrentProgress().LogicSave;
    for (size_t shown = 0; shown < std::size(tips); ++shown)
    {
        Tip = tips[shown];
        for (const Vec3& place : {Satchel, MapPlace, Diary})
        {
            Click(place);
        }
        for (size_t tip = 1; tip < std::size(tips); ++tip)
        {
            EXPECT_EQ(story.GetLogicValue(L"find", tips[tip]) == ZoneDone, tip <= shown)
                << tips[tip] << " with " << Tip;
        }
    }
}

TEST_F(Companion, ANewPageOpensTheSmallBookForFiveSeconds)
{
    std::vector<std::wstring> sounds;
    CGlobalGameSoundSystemGetInstance()->Record(&sounds);
    const auto after = [&](float seconds) {
        Engine.Run(seconds, [&] { Frame(), RenderDiary(); });
        return GetDrawn(RenderDiary);
    };
    Form.HighlightDiaryButton();
    EXPECT_THAT(after(0.25f), ElementsAre(testing::AnyOf(L"O_DnevnikAnim_12", L"O_DnevnikAnim_13")));
    EXPECT_THAT(after(4), ElementsAre(L"BDnevnikClose"));
    EXPECT_THAT(after(1), ElementsAre(L"BDnevnik"));
    EXPECT_THAT(sounds, ElementsAre(L"I_Otkrytie_dnevnika", L"I_Zakrytie_dnevnika"));
    CGlobalGameSoundSystemGetInstance()->Record(nullptr);

    EXPECT_TRUE(Claims(OpenBook)) << "she was about to click it when it shut";
    after(1);
    EXPECT_FALSE(Claims(OpenBook));
    Form.HighlightDiaryButton();
    EXPECT_TRUE(Claims(OpenBook));
    Engine.Press(Frame);
    EXPECT_EQ(Episod->GetNextState(), CBaseEpisod::DiaryOpens);
    Engine.Log().Clear();
}

TEST_F(Companion, ANameComesWithTheCursorAndNeverStaysBehind)
{
    Engine.Move(Diary);
    Engine.Run(1, Frame);
    EXPECT_THAT(GetDrawn(RenderDiary), testing::Contains(L"BDnevnikName"));
    Tip = L"HintMap";
    Engine.Run(0.5f, Frame);
    EXPECT_THAT(GetDrawn(RenderDiary), ElementsAre(L"BDnevnik"));
}

TEST_F(Companion, TheSatchelWaitsForItsSubMenu)
{
    const auto satchel = [&] { return GetDrawn([&] { Form.RenderAdditions(); }); };
    Engine.Click(Satchel, Frame); // there is none
    EXPECT_THAT(satchel(), IsEmpty());
    EXPECT_FALSE(Claims(Satchel));

    SSubMenu menu;
    g_pGPSubMenuVH = &menu;
    EXPECT_THAT(satchel(), ElementsAre(L"BAdditions"));
    Engine.Click(Satchel, Frame);
    Engine.Click(Satchel, Frame);
    EXPECT_THAT(satchel(), IsEmpty());
    Form.SetAdditionsState(CGamePanelVH::AdditionsUnfolded);
    EXPECT_THAT(satchel(), ElementsAre(L"BAdditionsClose"));
    Engine.Click(Satchel, Frame);
    EXPECT_EQ(menu.Opened, 1);
    EXPECT_EQ(menu.Closed, 1);
    EXPECT_TRUE(Claims(Satchel) && Form.IsCursorOverAdditions(Engine.Cursor()));
    EXPECT_TRUE(Claims(Diary) && !Form.IsCursorOverAdditions(Engine.Cursor()));
}

TEST_F(Companion, NoPuzzleIsRestartedBehindTheMap)
{
    Form.ApplyPanelMode(true, false);
    EXPECT_TRUE(Claims(Reload));
    EXPECT_THAT(GetDrawn([&] { Form.RenderReloadButton(0); }), ElementsAre(L"BReload"));
    Click(MapPlace);
    Frame();
    EXPECT_FALSE(Claims(Reload));
    EXPECT_THAT(GetDrawn([&] { Form.RenderReloadButton(0); }), IsEmpty());
}

TEST_F(Companion, TheGuideIsAskedOfTheEpisode)
{
    CGuideWnd guide;
    g_pGuideWnd = &guide;
    Click(MapPlace);
    CGlobalMouseGetInstance2()->SetTouch(true); // a finger has no room for it beside the map
    Engine.Click(Strategy, Frame);
    EXPECT_EQ(Episod->GetNextState(), CBaseEpisod::MapOpen);
    Click(MapPlace);
    Engine.Click(Strategy, Frame);
    EXPECT_EQ(Episod->GetNextState(), CBaseEpisod::GuideWanted);
}

TEST_F(Companion, TheBarFillsFromTheLeftAlsoWhileItSlides)
{
    kvtgame::CGUIBaseObject* hint = Widgets.GetChild(L"BHint");
    bool usable = true;
    const CTestEngine::Frame bar = [&] { Form.RenderHintSkipBar(usable, hint, false, CGamePanelVH::HintBar, 15, 5); };
    const auto isFilled = [&](float x, float z) { return (Engine.Draw(bar).At(x, z) & 0xFFFFFF) == 0x00FF00; };

    EXPECT_THAT(GetDrawn(bar), ElementsAre(L"BHint"));
    usable = false;
    EXPECT_THAT(GetDrawn(bar), ElementsAre(L"S_Hint"));

    hint->SetVisible(false);
    Form.SetBarFill(CGamePanelVH::HintBar, 0.5f); // of 70
    EXPECT_TRUE(isFilled(Bar.x + 2, Bar.z));
    EXPECT_FALSE(isFilled(Bar.x + 8, Bar.z));
    Form.SlideOut(0.25f);
    EXPECT_TRUE(isFilled(Bar.x + 2, Bar.z - 50));
    EXPECT_FALSE(isFilled(Bar.x + 8, Bar.z - 50));

    TempPlayer.Hint = 0;
    EXPECT_THAT(GetDrawn(bar), ElementsAre(L"S_Hint"));
}

TEST_F(Companion, ButtonsKeepToTheirCornersAndComeBackThere)
{
    BaseAppSettings.InterfaceOffsetX = 171;
    BaseAppSettings.InterfaceOffsetY = 66;
    Form.ReInitLayout();
    Form.ReInitLayout();
    Form.SlideOut(1);
    EXPECT_EQ(Form.GetMapButtonPos(), MapPlace + (Vec3{171, 0, -266}));
    EXPECT_EQ(Widgets.GetChild(L"BStrategy")->GetPosition3D(), Strategy + (Vec3{171, 0, 266}));
    Form.SlideOut(0);
    EXPECT_EQ(Form.GetDiaryButtonPos(), Diary + (Vec3{-171, 0, -66}));
}

TEST_F(Companion, WithoutItsWidgetsItIsHarmless)
{
    CGamePanelVH bare;
    bare.Load(kvtgame::CGUIForm(), 9);
    bare.HighlightDiaryButton();
    bare.SlideOut(1);
    Engine.Click(Diary, [&] { bare.UpdateFrame(CTestEngine::FrameTime, Engine.Cursor(), Episod, {}, false); });
    EXPECT_THAT(GetDrawn([&] { bare.RenderDiaryButton(Episod), bare.RenderDiaryName(); }), IsEmpty());
    EXPECT_FALSE(bare.IsCursorOverPanel(Engine.Cursor(), Episod));
    Engine.Log().Clear();
}

TEST(CompanionInPanel, RestartReachesOnlyPuzzlesThatAllowItAndOnce)
{
    const struct
    {
        const wchar_t *Word, *Extra;
        int Runs;
    } cases[] = {{L"minigame", L"", 1}, {L"push", L"", 0}, {L"minigame", L"no_reload", 0}, {L"minigame_push", L"", 1}};
    for (const auto& [word, extra, runs] : cases)
    {
        CPanelBench panel({.Scripts = CPanelBench::Counting("a_reload_minigame")});
        panel->SetMode(word, L"t_rings", extra);
        panel.Run(1);
        panel.Click(panel.PlaceOf(L"BReload"));
        panel.Run(0.5f);
        EXPECT_EQ(CPanelBench::CountRuns(), runs) << word << extra;
    }
}

TEST(CompanionInPanel, WithoutAGuideItsButtonSaysSo)
{
    CPanelBench panel;
    panel.Click(panel.PlaceOf(L"BStrategy"));
    EXPECT_TRUE(g_pGameMsgWnd2->GetVisible());
}

}
