// The scenes of the game itself, with its episode, its panel and its player files.

#include "App/Source/BaseAppSettings.h"
#include "Benches/SceneBench.h"
#include "Benches/SceneInside.h"
#include "Benches/Shortcuts.h"
#include "Game.h"
#include "GameState.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/LevelHints.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Render/RenderSystem.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <set>

using kvtmath::Vec3;

namespace {

constexpr Vec3 Sky{300, 0, 330}, CloseButton{444, 0, -120};

struct FirstScene : testing::Test
{
    SceneBench<CBaseLevel> World{L"Back_1.xml"}; // the services over the built data, without graphics
    CTestEngine& Engine = World.Engine();
    std::unique_ptr<CGame> Game;

    void SetUp() override
    {
        Engine.SetLanguage(L"en");
        Engine.Cursor()->Load(L"Data\\Cursors\\Cursors.xml");
        StartProgram();
        TempPlayer.Name = L"Ibby";
        TempPlayer.DifficultyMode = TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0;
        TempPlayer.GetCurrentProgress().StepName = L"Step_002"; // behind the film
        EnterGame();
    }
    void TearDown() override
    {
        Game.reset();
        EXPECT_EQ(Engine.Log().CountProblems(), 0);
    }

    void StartProgram()
    {
        Game.reset(); // saves
        Game = std::make_unique<CGame>();
        Game->Init();
        EXPECT_EQ(Engine.Log().CountProblems(), 0);
        ASSERT_TRUE(Game->Start());
        Engine.Log().Clear(); // the services outlive the program here, and know its sounds already
    }
    void EnterGame()
    {
        g_NextGameState = GameState::InGame;
        Game->Render(); // enters it
        Run(4);         // at its beginning the camera comes back from the hook
        ASSERT_TRUE(Episode() && Episode()->GetState() == CBaseEpisod::Playing);
    }
    void Frame()
    {
        Game->Update(CTestEngine::FrameTime, Engine.Cursor());
        Game->Render();
    }
    void Run(float seconds)
    {
        Engine.Run(seconds, [this] { Frame(); });
    }
    void Click(const Vec3& point, float thenWait = 1)
    {
        Engine.Click(point, [this] { Frame(); });
        Run(thenWait);
    }

    static CBaseEpisod* Episode() { return g_pLogic->GetEpisod(); }
    static CBaseLevel& Level() { return *Episode()->GetLevel(); }
    static CBaseBack& View()
    {
        CBaseRegion* region = Level().GetCurrentRegion();
        return region && region->IsOpened() ? static_cast<CBaseBack&>(*region) : Level();
    }
    static Vec3 PlaceOf(const wchar_t* mesh)
    {
        const kvtmath::AABBox3 box = View().GetTriangleObject(mesh)->GetAABBox(kvtgame::ESpace::View);
        return (box.min + box.max) * 0.5f;
    }

    // What is drawn of the scene and its close-ups, and what can be clicked there.
    static std::vector<std::wstring> Look()
    {
        std::vector<std::wstring> look;
        const auto add = [&](const CBaseBack& scene) {
            for (int i = 0; const SBackObject* entry = scene.GetEntry(i); i++)
            {
                look.push_back((entry->Visible ? entry->NameModel : L"") + L"/" +
                               (entry->CanBePicked() ? entry->TriangleModel : L""));
            }
        };
        add(Level());
        for (const auto& [name, region] : Inside(Level()).GetRegions())
        {
            add(*region);
        }
        return look;
    }

    void CloseItemWindows()
    {
        for (int i = 0; i < 30 && Level().IsItemMenuOpen(); i++)
        {
            Click(Sky, 2);
        }
    }
    void Take(const wchar_t* mesh)
    {
        Click(PlaceOf(mesh));
        CloseItemWindows();
        Run(2);
    }
    void Use(const wchar_t* item, const wchar_t* mesh)
    {
        Engine.Move({0, 0, -370}); // the panel comes up
        Run(1);
        Click(g_pGamePanel->GetItemScreenPos(item), 0.2f);
        ASSERT_TRUE(g_pGamePanel->IsCarrying(item));
        Click(PlaceOf(mesh), 2);
    }

    // The way through the first scene, step by step.
    std::vector<std::function<void()>> GetSteps()
    {
        constexpr float show = 3; // seconds in which Tuppence finds the scoop, or the scoop bails
        return {[this] { Click(PlaceOf(L"TR_B1R3")), Take(L"TF_B1Dnevnik"), Click(CloseButton), Run(show); },
                [this] { Click(PlaceOf(L"TT_Boat")), Run(1), Click(PlaceOf(L"TT_Heron")), Run(2 * show); },
                [this] { Take(L"TF_B1Sovok"); },
                [this] { Click(PlaceOf(L"TR_B1R1")), Use(L"B1Sovok", L"TFP_B1Sovok"), Run(show), Click(CloseButton); },
                [this] { Click(PlaceOf(L"TR_B1R1")), Click(PlaceOf(L"TM_B1Bail2"), show), Click(CloseButton); },
                [this] { Click(PlaceOf(L"TR_B1R1")), Click(PlaceOf(L"TM_B1Bail3"), show), Take(L"TF_B1Key"); },
                [this] { Use(L"B1Key", L"TFP_B1Key"); }};
    }
};

void AskAboutZones(CBaseBack& scene)
{
    for (int i = 0; scene.GetEntry(i); i++)
    {
        const SBackZone* simple = scene.GetZones().FindZoneByObjectEx(i);
        const SBackComplexZone* complex = scene.GetZones().FindComplexZoneByObjectEx(i);
        const std::wstring zone = simple ? simple->Name : complex ? complex->Name : L"";
        for (const wchar_t* kind : {L"find", L"push", L"hpush", L"hog", L"region", L"portal", L"morph", L"collection"})
        {
            scene.GetHints().QueryZoneResponse(i, simple ? SimpleZone : ComplexZone, ToZoneKind(kind), zone);
            scene.GetHints().CanUseItemOnZone(L"B1Key", i, simple ? SimpleZone : ComplexZone, ToZoneKind(kind), zone,
                                              true);
        }
    }
}

void AskEverything(CBaseBack& scene, const NoCaseMap<SBackActionList>& lists)
{
    for (const auto& [name, list] : lists)
    {
        for (const int type : {RunType::Ask, RunType::Resolve})
        {
            scene.RunAction(name, type);
            scene.GetEpisod()->RunAction(name, type);
        }
    }
    AskAboutZones(scene);
    for (const auto search :
         {&CHintSearch::FindHint, &CHintSearch::FindSpecialZoneHint, &CHintSearch::FindCarriedItemHint})
    {
        (scene.GetHints().*search)(CHintSearch::HintTest | CHintSearch::HintStory | CHintSearch::HintMorph |
                                   CHintSearch::HintCollection);
    }
    scene.GetHints().UpdateHintTargets(0);
    if (auto* level = dynamic_cast<CBaseLevel*>(&scene))
    {
        level->HasHintTargets(true);
        level->GetHints().HasMorphHintTarget();
        level->GetHints().HasCollectionHintTarget();
    }
}

// Answers how many scenes were asked.
size_t AskAllScenes(CBaseEpisod& episode)
{
    size_t count = 0;
    for (const auto& [name, lists] : CurrentLogic().Actions->Backs)
    {
        CBaseLevel& level = *CBaseEpisod::FindLevel(name);
        AskEverything(level, lists.Lists);
        for (const auto& [region, regionLists] : lists.Regions)
        {
            AskEverything(*level.FindRegion(region), regionLists);
        }
        count += 1 + lists.Regions.size();
    }
    episode.ShowHint(CHintSearch::HintTest | CHintSearch::HintStory);
    return count;
}

}

TEST_F(FirstScene, ItsObjectsAreDrawnInTheOrderOfItsFile)
{
    std::vector<int> entries;
    for (const std::wstring& model : GetDrawn([&] { Game->Render(); }))
    {
        entries.push_back(Level().GetEntryIndexByName(model));
    }
    std::erase(entries, -1);
    EXPECT_GT(entries.size(), 15u);
    EXPECT_TRUE(std::ranges::is_sorted(entries));
    EXPECT_EQ(std::ranges::count(entries, Level().GetEntryIndexByName(L"F_B1Sovok")), 0) << "not yet in the story";
}

TEST_F(FirstScene, TheCursorTellsWhatAClickWouldDo)
{
    std::set<std::vector<std::wstring>> looks;
    OpenZone(L"push", L"B1Key");
    for (const Vec3& point : {Sky, PlaceOf(L"TR_B1R3"), PlaceOf(L"TFP_B1Key"), PlaceOf(L"TCO_B1Kite")})
    {
        Engine.Move(point);
        Run(0.1f);
        looks.insert(GetDrawn([&] { Engine.Cursor()->Render(); }));
    }
    EXPECT_EQ(looks.size(), 4u);
}

TEST_F(FirstScene, WhatIsOnlyLookedAtAnswersAgainAndAgain)
{
    const auto said = [] { return GetDrawn([] { g_pDialogManager->Render(); }); };
    for (int click = 0; click < 2; ++click)
    {
        g_pDialogManager->Stop();
        Click(PlaceOf(L"TT_Heron"));
        EXPECT_FALSE(said().empty());
    }
    EXPECT_EQ(Level().GetHints().FindHint(CHintSearch::HintTest | CHintSearch::HintFind), CHintSearch::HintNothing);
}

TEST_F(FirstScene, ACloseUpGrowsFromWhatWasClicked)
{
    EXPECT_TRUE(Level().FindRegion(L"Back_1_reg_3.xml")->GetObjectByName(L"S_Fon"))
        << "loading it now would be a hitch";
    const Vec3 box = PlaceOf(L"TR_B1R3");
    Click(box, 0);
    ASSERT_TRUE(Level().IsRegionOpen());
    kvtmath::Mat4 pose;
    Level().GetCameraMatrix(pose);
    EXPECT_LT(kvtmath::Distance2D(kvtmath::Transform({}, pose), box), 40);
    EXPECT_LT(pose.m[0], 0.6f);
    Run(1);
    Click(CloseButton);
    EXPECT_FALSE(Level().IsRegionOpen());
}

TEST_F(FirstScene, ItStandsAsItWasLeftAfterEveryStepAndLeadsOn)
{
    for (const auto& step : GetSteps())
    {
        const std::vector<std::wstring> before = Look();
        step();
        const std::vector<std::wstring> left = Look();
        ASSERT_NE(left, before);
        ASSERT_FALSE(Level().IsRegionOpen());

        Episode()->OpenLevel(L"Back_3.xml");
        Run(2);
        Episode()->OpenLevel(L"Back_1.xml");
        Run(2);
        ASSERT_EQ(Look(), left) << "when she comes back";

        StartProgram();
        EnterGame();
        ASSERT_EQ(Look(), left) << "in the saved game";
    }
    EXPECT_FALSE(Level().IsObjectVisible(L"S_Door"));
    EXPECT_TRUE(TempPlayer.GetCurrentProgress().Predmets.empty());
    Click(PlaceOf(L"TPO_B1B2"), 2);
    EXPECT_EQ(Level().GetName(), L"Back_2.xml");
}

// Of the scene that runs, of its open and closed close-ups, and of scenes that were never loaded.
TEST_F(FirstScene, QuestionsChangeNothingInAnySceneOfTheGame)
{
    const auto expectNoChange = [&] {
        const SInfoPlayer player = TempPlayer;
        const std::vector<std::wstring> look = Look();
        const int mode = Level().GetBlockingMode();
        EXPECT_GE(AskAllScenes(*Episode()), 8u);
        EXPECT_TRUE(TempPlayer == player);
        EXPECT_EQ(Look(), look);
        EXPECT_EQ(Level().GetBlockingMode(), mode);
        EXPECT_TRUE(g_pLogic->IsSettled());
        EXPECT_EQ(Episode()->GetNextState(), CBaseEpisod::Playing);
    };
    Click(PlaceOf(L"TR_B1R3"));
    expectNoChange();
    Click(CloseButton);
    for (const auto& step : GetSteps())
    {
        step();
        expectNoChange();
    }
    for (CBaseLevel* level : Episode()->GetLevels()) // their zones open, while they stay unloaded
    {
        const SBackActionList* firstVisit = Inside(*level).FindAction(L"a_back_beg");
        if (!firstVisit || level == &Level())
        {
            continue;
        }
        for (const SBackAction& record : firstVisit->Actions)
        {
            if (record.Operation == Op::Open)
            {
                Inside(*level).ExecuteAction(record, RunType::Run, false);
            }
        }
    }
    expectNoChange();
}

// Whatever scripts start in scene and close-up, whatever the player does meanwhile, and however early she leaves.
TEST_F(FirstScene, NothingBlocksItForGoodAndNoItemIsLost)
{
    const auto script = [&](SBackAction record) {
        record.Time = float(kvt::PickRandom(3)) / 2;
        Inside(kvt::PickRandom(3) ? View() : Level()).ExecuteAction(record, RunType::Run, true);
    };
    const auto camera = [&](const wchar_t* word) {
        script({.Operation = Op::Run, .Type = ActionType::Camera, .par1 = L"S_Morf_01", .par2 = word});
    };
    int scoops = 0;
    const std::vector<std::function<void()>> steps = {
        [&] { script({.Operation = Op::Run, .Type = ActionType::Overlay}); },
        [&] { script({.Operation = Op::Stop, .Type = ActionType::Overlay}); },
        [&] { script({.Operation = Op::Run, .Type = ActionType::Wait, .par_f1 = kvt::RandomUnit()}); },
        [&] { script({.Operation = Op::Visible, .Type = ActionType::Obj, .par1 = L"S_Morf_01", .par2 = L"0.7"}); },
        [&] { script({.Operation = Op::Run, .Type = ActionType::HintText, .par1 = L"Nothing"}); },
        [&] { camera(L"start"); },
        [&] { camera(L"backward"); },
        [&] { camera(L"end"); },
        [&] { camera(L"transition"); },
        [&] {
            scoops++;
            script({.Operation = Op::Add,
                    .Type = ActionType::Predmet,
                    .par1 = L"B1Sovok",
                    .par2 = L"predmet_menu",
                    .par_i1 = 1});
        },
        [&] { Level().RunAction(L"mc_region_B1R3"); },
        [&] { Level().RunAction(L"mc_region_B1R3"), Run(0.6f); },
        [&] { Click(CloseButton, 0); },
        [&] { Episode()->ShowHint(CHintSearch::HintStory); },
        [&] { g_pLogic->SaveProgress(); },
        [&] { Episode()->OpenLevel(L"Back_1.xml"), Run(1.2f); },
        [&] { Run(kvt::RandomUnit()); },
    };
    for (int round = 0; round < 50; ++round)
    {
        std::string order = "after";
        for (int i = 0; i < 10; ++i)
        {
            const int step = kvt::PickRandom(int(steps.size()));
            order.append(1, ' ').append(std::to_string(step));
            steps[size_t(step)]();
        }
        for (int patience = 0; patience < 30 && !(Level().CanPick() && Level().IsIdle() && g_pLogic->IsSettled());
             patience++)
        {
            CloseItemWindows();
            Click(Level().IsRegionOpen() ? CloseButton : Sky);
        }
        ASSERT_TRUE(Level().CanPick()) << order << ": mode " << Level().GetBlockingMode();
        ASSERT_EQ(TempPlayer.GetPredmetCount(L"B1Sovok"), scoops) << order;
        Run(1);
        ASSERT_EQ(g_pGamePanel->HasItem(L"B1Sovok"), scoops > 0) << order;
    }
    Episode()->OpenLevel(L"Back_1.xml"); // scripts have left the camera anywhere
    Run(2);
    Click(PlaceOf(L"TR_B1R3"));
    EXPECT_TRUE(Level().IsRegionOpen());
}
