// The slips that slide in, the satchel and the two lists, in the built game at its first scene.

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Benches/MenuBench.h"
#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Menus/CongratulationsMenu.h"
#include "Interface/Menus/EscMenu.h"
#include "Interface/Menus/RolikInterfaceMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Achievement.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/TaskMove.h"
#include "Interface/Windows/Tasks.h"
#include "Levels/MouseOwner.h"
#include "Logic/Logic.h"
#include "Players/Collectibles.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>

namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsSupersetOf;
using testing::Not;

class InTheStory : public CMenuBenchWithAnna
{
protected:
    void SetUp() override
    {
        CMenuBenchWithAnna::SetUp();
        Play();
    }

    void Play()
    {
        PlayAndPause();
        Escape();
        ASSERT_TRUE(Until([] { return g_GameState == GameState::InGame && g_pLogic->IsSettled(); }));
        Wait(5); // the first goal has come and gone
        Game->Log().Clear();
    }

    void ClickOn(const kvtgame::CGUIForm* window, const wchar_t* widget)
    {
        Game->Click(window, widget);
        Wait(1.1f); // whatever it has set in motion
    }

    void Show(auto* list)
    {
        list->Open();
        PauseStory();
        Wait(1);
    }

    std::vector<std::wstring> DrawnOf(const std::vector<std::wstring>& names) // in the order in which they are drawn
    {
        std::vector<std::wstring> drawn = Drawn();
        std::erase_if(drawn, [&](Str name) { return std::ranges::count(names, name) == 0; });
        return drawn;
    }

    static bool StoryRuns() // a swirl comes to its end only while it does
    {
        g_pGhostObjectMove->StartOverlay({}, nullptr);
        g_pGhostObjectMove->UpdateEffects(3);
        g_pLogic->Update(0.01f, nullptr);
        return !g_pGhostObjectMove->RenderOverlay({});
    }

    static void WantNoTips() { TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0; }
    static SProgressInfo& Progress() { return TempPlayer.GetCurrentProgress(); }
    static float XOf(const kvtgame::CGUIForm* notice) { return notice->GetChild(L"Window")->GetRectRender().x1; }
    static void FindPage()
    {
        Progress().BonusParts.push_back(kvt::Format(L"p%.3d", int(Progress().BonusParts.size()) + 1));
        g_pBookVHMove->StartNotice(g_pLogic->GetEpisod());
    }
};

// ---- Finds

TEST_F(InTheStory, OnlyTheFirstAndTheLastOfASetStopTheStoryForTipsAndTheLastEarnsAMerit)
{
    constexpr int kinds[] = {1, 1, 1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3,
                             3, 4, 4, 4, 4, 4, 4, 4, 4, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5, 5};
    const struct
    {
        int Total;
        std::function<void(int)> Find;
        CTextNotice* Words;
        std::vector<std::wstring> Titles;
        bool AllTips; // or only those on what is special in this game
    } sets[] = {
        {30, [](int) { g_pGhostObjectMove->Show(nullptr); }, g_pBeyondMenu, {L"A fidget", L"Thirty fidgets"}, true},
        {42,
         [&](int n) { g_pCollectionMove->Show(nullptr, kinds[n]); },
         g_pBeyondMenu,
         {L"Long overdue", L"The shelf is full"},
         false},
        {9, [](int) { FindPage(); }, g_pCongratulationsMenu, {L"A torn-out page", L"All nine pages"}, false},
    };
    for (const auto& set : sets)
    {
        TempPlayer.Tutorial = set.AllTips;
        TempPlayer.TutorialFeatures = !set.AllTips;
        std::vector<std::wstring> titles;
        for (int found = 0; found < set.Total; ++found)
        {
            set.Find(found);
            if (set.Words->GetVisible())
            {
                EXPECT_TRUE(found == 0 || found == set.Total - 1) << found;
                EXPECT_FALSE(StoryRuns());
                titles.push_back(GetText(set.Words, L"Title"));
                Wait(1);
                ClickOn(set.Words, L"BOk");
                EXPECT_TRUE(StoryRuns());
            }
        }
        EXPECT_EQ(titles, set.Titles);
    }
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(2, 4, 6, 7, 8, 9, 1));
    EXPECT_TRUE(TempPlayer.MagicMachineOpened);
}

TEST_F(InTheStory, ASlipShowsItsKindAndCountAlsoWithoutTips)
{
    WantNoTips();
    g_pCollectionMove->Show(nullptr, 3);
    g_pCollectionMove->Show(nullptr, 3);
    g_pCollectionMove->Show(nullptr, 0); // the counter of fidgets
    g_pCollectionMove->Show(nullptr, 9);
    g_pMagicMachineMove->Show(nullptr);
    Wait(2);
    EXPECT_THAT(DrawnOf({L"S_Kite", L"S_Teacup", L"S_Glove", L"2/8"}), ElementsAre(L"2/8", L"S_Teacup"));
    EXPECT_NEAR(XOf(g_pCollectionMove), -BaseAppSettings.ScreenWidth / 2, 1);
    EXPECT_EQ(TempPlayer.GetCollectibleCount(Collectibles::Fidgets), 0);
    EXPECT_EQ(GetText(g_pMagicMachineMove, L"MagicMachineCount"), L"1") << "It has no total";
    Wait(3.2f);
    EXPECT_FALSE(g_pCollectionMove->GetVisible());
}

TEST_F(InTheStory, ASlipThatComesBeforeATalkGoesInTime)
{
    WantNoTips();
    g_pCollectionMove->Show(nullptr, 3);
    g_pTaskMove->Show(L"g001", true);
    Wait(0.5f);
    g_pGamePanel->SetMode(L"dialog");
    Wait(4.7f);
    EXPECT_EQ(g_pGamePanel->GetMode(), CGamePanel::Dialog);
    EXPECT_FALSE(g_pCollectionMove->GetVisible() || g_pTaskMove->GetVisible());
}

TEST_F(InTheStory, AClickOnASlipSendsItAwayAndIsNoneOnWhatLiesBelow)
{
    WantNoTips();
    g_pCollectionMove->Show(nullptr, 3);
    Wait(0.9f);
    const kvtmath::AABBox3 area = g_pCollectionMove->GetArea();
    Game->Move((area.min + area.max) / 2);
    for (const float later : {0.f, 0.6f}) // it still slides, it rests
    {
        Wait(later);
        EXPECT_FALSE(g_MouseOwner.Pass(BaseAppSettings.MouseCursor, EMouseOwner::Scene)) << later;
    }
    ClickOn(g_pCollectionMove, L"Window");
    Wait(0.2f);
    EXPECT_FALSE(g_pCollectionMove->GetVisible());
}

TEST_F(InTheStory, TheSwirlEndsInTimeAndOutlivesItsThing)
{
    auto thing = std::make_unique<kvtgame::CStaticObject3D>();
    ASSERT_TRUE(thing->LoadModel(L"Notices.KVTM", L"S_Boat", KVT_LM_GEOMETRY));
    EXPECT_FALSE(g_pCollectionMove->RenderOverlay({}));
    g_pCollectionMove->StartOverlay({}, thing.get());
    Wait(1);
    thing.reset();
    EXPECT_TRUE(g_pCollectionMove->RenderOverlay({}));
    Wait(2.1f);
    EXPECT_FALSE(g_pCollectionMove->RenderOverlay({}));
}

TEST_F(InTheStory, TheDiaryIsHersHoweverItsFlightEnds)
{
    g_pBookVHMove->StartFly(nullptr, L"", L"Back_2", L"F_B2Page");
    EXPECT_FALSE(Progress().DiaryOpened);
    g_pBookVHMove->StartFly(nullptr, L"", L"Back_1_reg_3", L"S_B1Dnevnik_big");
    EXPECT_TRUE(Progress().DiaryOpened);
    EXPECT_THAT(DrawnOf({L"F_B2Page", L"S_B1Dnevnik_big"}), ElementsAre(L"S_B1Dnevnik_big"));
    Wait(1.7f);
    EXPECT_THAT(Drawn(), Not(Contains(L"S_B1Dnevnik_big")));

    Progress().DiaryOpened = 0;
    g_pBookVHMove->StartFly(nullptr, L"", L"Nowhere", L"S_B1Dnevnik_big");
    EXPECT_TRUE(Progress().DiaryOpened);
    Game->Log().Clear();
}

TEST_F(InTheStory, TheTallyOfAReplayFollowsTheFinds)
{
    WantNoTips();
    Progress().BonusParts = {L"p001", L"p002"};
    TempPlayer.Collectibles[5].Count = 11;
    g_pBonusGameWindow->Show();
    EXPECT_EQ(GetText(g_pBonusGameWindow, L"PageCount"), L"2/9") << "Those of the story, until the replay has one";
    TempPlayer.Progress[ProgressSlot::StoryReplay].BonusParts = {L"p001"};
    g_pCollectionMove->Show(nullptr, 5);
    g_pGhostObjectMove->Show(nullptr);
    EXPECT_EQ(GetText(g_pBonusGameWindow, L"PageCount"), L"1/9");
    EXPECT_EQ(GetText(g_pBonusGameWindow, L"KiteCount"), L"0/7");
    EXPECT_EQ(GetText(g_pBonusGameWindow, L"GloveCount"), L"12/12");
    EXPECT_EQ(GetText(g_pBonusGameWindow, L"FidgetCount"), L"1/30");

    for (const auto& [slot, tally] : {std::pair(ProgressSlot::StoryReplay, 1), {ProgressSlot::MainStory, 0}})
    {
        TempPlayer.ProgressIndex = slot;
        g_pGamePanel->ResetPanel();
        EXPECT_THAT(Drawn(), Contains(L"S_SmallKite").Times(tally)) << slot;
    }
}

// ---- Goals

TEST_F(InTheStory, AClickOnANewGoalOpensTheListAndOneOnADoneGoalPutsItAway)
{
    g_pTaskMove->Show(L"g001", true);
    Wait(1);
    EXPECT_THAT(DrawnOf({L"Something to do", L"S_Stamp"}), ElementsAre(L"Something to do"));
    ClickOn(g_pTaskMove, L"Window");
    ASSERT_TRUE(g_pTasks->GetVisible());
    EXPECT_FALSE(StoryRuns());
    ClickOn(g_pTasks, L"BClose");
    EXPECT_TRUE(StoryRuns());
    Wait(1.5f);
    EXPECT_FALSE(g_pTaskMove->GetVisible()) << "She has just read what it says";

    g_pTaskMove->Show(L"g001", false);
    Wait(1);
    EXPECT_THAT(Drawn(), IsSupersetOf({L"Done", L"S_Stamp"}));
    Game->Click(g_pTaskMove, L"Window");
    Wait(0.1f);
    EXPECT_THAT(DrawnOf({L"Done", L"S_SlipLeft", L"S_Stamp"}), ElementsAre(L"S_SlipLeft", L"S_Stamp"));
    Wait(0.7f);
    EXPECT_FALSE(g_pTaskMove->GetVisible() || g_pTasks->GetVisible());
}

TEST_F(InTheStory, NoSlipComesForWhatIsNoGoalOrWhenTheyAreSwitchedOff)
{
    g_pTaskMove->Show(L"g", true);
    EXPECT_FALSE(g_pTaskMove->GetVisible());
    EXPECT_EQ(Game->Log().CountProblems(), 1);
    Game->Log().Clear();
    TempPlayer.TaskList = 0;
    g_pTaskMove->Show(L"g001", true);
    EXPECT_FALSE(g_pTaskMove->GetVisible());

    TempPlayer.TaskList = 1;
    g_pTaskMove->Show(L"g001", true);
    Wait(1);
    Game->Move(g_pTaskMove->GetChild(L"Window")->GetPosition3D());
    Wait(0.1f);
    EXPECT_TRUE(g_pGamePanel->IsCursorOverInterface(BaseAppSettings.MouseCursor));
    TempPlayer.TaskList = 0;
    EXPECT_FALSE(g_pGamePanel->IsCursorOverInterface(BaseAppSettings.MouseCursor)) << "It is not seen any more";
}

TEST_F(InTheStory, TheListHasDoneGoalsFirstAndOpensAtItsLastPage)
{
    const std::vector<std::wstring> marks{L"Into the Lending House", L"A light for the ledger", L"ICOFin"};
    Progress().Goals = {L"g001", L"x", L"g002", L"g003", L"g003"};
    Progress().GoalStates = {GoalActive, GoalActive, GoalDone, GoalActive, GoalActive};
    Show(g_pTasks);
    EXPECT_THAT(DrawnOf(marks), ElementsAre(marks[2], marks[1], marks[0]));
    EXPECT_FALSE(g_pTasks->GetChild(L"BLeft")->GetEnable() || g_pTasks->GetChild(L"BRight")->GetEnable());

    Progress().Goals[1] = L"g003";
    Show(g_pTasks);
    ClickOn(g_pTasks, L"BRight");
    EXPECT_EQ(GetText(g_pTasks, L"NumPageText"), L"2");
    EXPECT_THAT(DrawnOf(marks), ElementsAre());
    ClickOn(g_pTasks, L"BLeft");
    EXPECT_EQ(DrawnOf(marks).size(), 3u);
}

TEST_F(InTheStory, ADevelopersWordListsEveryGoalOfTheTale)
{
    Show(g_pTasks);
    for (const auto& [slot, first, last] :
         {std::tuple{ProgressSlot::MainStory, L"g001", L"g016"}, {ProgressSlot::BonusChapter, L"g017", L"g020"}})
    {
        TempPlayer.ProgressIndex = slot;
        Progress().Goals = {L"g002"};
        Progress().GoalStates = {GoalDone};
        g_CheatCommand = L"AllG";
        Wait(LongFrame);
        g_CheatCommand.clear();
        EXPECT_EQ(Progress().Goals.front(), first);
        EXPECT_EQ(Progress().Goals.back(), last);
        EXPECT_THAT(Progress().GoalStates, testing::Each(GoalActive));
    }
}

// ---- Merits

TEST_F(InTheStory, AMeritThatWasInterruptedIsAnnouncedAgain)
{
    TempPlayer.AddAchievement(4);
    Wait(2);
    TempPlayer.AddAchievement(7);
    EXPECT_EQ(GetText(g_pAchievementMove, L"TitleAchievements"), L"Tea for eight");
    Wait(5.2f);
    EXPECT_EQ(GetText(g_pAchievementMove, L"TitleAchievements"), L"Seven kites");
    Wait(1.5f);
    ClickOn(g_pAchievementMove, L"Window");
    Wait(0.2f);
    EXPECT_FALSE(g_pAchievementMove->GetVisible());
}

TEST_F(InTheStory, AMeritWaitsUntilTheFilmIsOver)
{
    constexpr float longerThanASlip = 10;
    g_pRolikInterfaceMenu->StartRolik(L"", L"");
    TempPlayer.AddAchievement(4);
    Wait(longerThanASlip);
    EXPECT_TRUE(g_pAchievementMove->GetVisible());
    g_pRolikInterfaceMenu->SetVisible(false);
    Wait(1);
    EXPECT_TRUE(g_pAchievementMove->GetVisible());
    Wait(longerThanASlip);
    EXPECT_FALSE(g_pAchievementMove->GetVisible());
}

TEST_F(InTheStory, AMeritsSlipLeavesFreeTheButtonsThatCloseWhatLiesBelowIt)
{
    TempPlayer.AddAchievement(4);
    const float top = g_pAchievementMove->GetArea().max.z;
    const std::vector<const kvtgame::CGUIForm*> windows{g_pTasks, g_pAchievement, g_pDnevnik, g_pMap->GetPage()};
    for (const kvtgame::CGUIForm* window : windows)
    {
        EXPECT_LT(top, window->GetChild(L"BClose")->GetAABBox(kvtgame::ESpace::View).min.z);
    }
}

TEST_F(InTheStory, WhereTwoButtonsOfThePanelMeetOnlyOneLightsUp)
{
    Progress().DiaryOpened = Progress().MapOpened = 1;
    Wait(15); // until there is a hint
    for (const auto& [upper, lower] : {std::pair(L"BMap", L"BHint"), {L"BDnevnik", L"BMenu"}})
    {
        const kvtgame::CGUIBaseObject &above = *g_pGamePanel->GetChild(upper), &below = *g_pGamePanel->GetChild(lower);
        const kvtmath::Rect2 rect = below.GetRectRender();
        for (float z = above.GetRectRender().y1; z > rect.y2; z -= 2)
        {
            Game->Move({(rect.x1 + rect.x2) / 2, 0, z});
            ASSERT_FALSE(above.GetActive() && below.GetActive()) << upper << L" " << z;
        }
    }
}

TEST_F(InTheStory, AClickOnAMeritsSlipIsNoneOnTheWindowBelowIt)
{
    Show(g_pTasks);
    TempPlayer.AddAchievement(4);
    Wait(2);
    const kvtmath::Vec3 onBoth = g_pAchievementMove->GetChild(L"Window")->GetPosition3D();
    g_pTasks->GetChild(L"BClose")->SetPosition3D(onBoth);
    Game->Click(onBoth);
    Wait(1.5f);
    EXPECT_FALSE(g_pAchievementMove->GetVisible());
    ASSERT_TRUE(g_pTasks->GetVisible());
    Game->Click(onBoth);
    Wait(1);
    EXPECT_FALSE(g_pTasks->GetVisible());
}

TEST_F(InTheStory, ThePauseMenuShowsAllMeritsPageByPageAndComesBack)
{
    TempPlayer.Achievements = {22};
    Escape();
    Press(g_pEscMenu, L"BAchievements");
    Wait(1);
    std::vector<std::wstring> pages;
    for (int turn = 0; turn < 4; ++turn)
    {
        ClickOn(g_pAchievement, L"BLeft");
        pages.push_back(GetText(g_pAchievement, L"NumPageText") + L":" + std::to_wstring(DrawnOf({L"S_Line"}).size()) +
                        (DrawnOf({L"ICOFin"}).empty() ? L"" : L"*"));
    }
    EXPECT_THAT(pages, ElementsAre(L"4:4*", L"3:6", L"2:6", L"1:6"));
    EXPECT_EQ(Game->Log().CountProblems(), 0) << "Each has its medal and its texts";
    Game->Key(Key::Escape);
    Wait(2);
    EXPECT_FALSE(g_pAchievement->GetVisible());
    EXPECT_EQ(g_GameState, GameState::PauseMenu);
    EXPECT_EQ(g_pEscMenu->GetAlpha(), 1);
}

// ---- Satchel

TEST_F(InTheStory, TheSatchelOpensTheListsAndFoldsAwayWhenLeftAlone)
{
    ClickOn(g_pGamePanel, L"BAdditions");
    for (const auto& [knob, list] :
         {std::pair<const wchar_t*, CListWindow*>{L"BTasks", g_pTasks}, {L"BAchievement", g_pAchievement}})
    {
        ClickOn(g_pGPSubMenuVH, knob);
        ASSERT_TRUE(list->GetVisible());
        ClickOn(list, L"BClose");
        EXPECT_TRUE(StoryRuns());
    }
    Game->Move(g_pGPSubMenuVH->GetChild(L"BTasks")->GetPosition3D());
    Wait(5);
    EXPECT_THAT(Drawn(), Contains(L"Goals"));
    Game->Click(g_pGPSubMenuVH, L"BMagicMachine"); // deaf before the first page
    Wait(4.2f);
    EXPECT_FALSE(g_pGPSubMenuVH->GetVisible());
    EXPECT_EQ(Game->Log().CountProblems(), 0);
    ClickOn(g_pGamePanel, L"BAdditions");
    EXPECT_TRUE(g_pGPSubMenuVH->GetVisible());
}

TEST_F(InTheStory, AFingerGetsLargerKnobsThatWaitForIt)
{
    CGlobalMouseGetInstance2()->SetTouch(true);
    g_pGPSubMenuVH->Open();
    Wait(6);
    EXPECT_THAT(Drawn(), IsSupersetOf({L"Goals", L"The Engine", L"Merits"}));
    ClickOn(g_pGPSubMenuVH, L"BAchievementTap");
    EXPECT_TRUE(g_pAchievement->GetVisible());
}

// ---- Damaged data

TEST_F(InTheStory, AGoalWithoutPictureAndTextsCostsALineForEachOnce)
{
    Progress().Goals = {L"g099"};
    Progress().GoalStates = {GoalActive};
    Show(g_pTasks);
    Show(g_pTasks);
    EXPECT_THAT(Drawn(), Not(Contains(L"ICO")));
    EXPECT_EQ(Game->Log().CountProblems(), 3);
    Game->Log().Clear();
}

class InADamagedStory : public InTheStory
{
protected:
    void SetUp() override
    {
        Data.Replace("DataCE/Interface/GhostObjectMoveMenu.xml", "</Form>", "<");
        Data.Replace("DataCE/Interface/AchievementMenu.xml", "\"22\"", "\"2147483647\"");
        Data.Remove("DataCE/Interface/Achievements_window.KVTP");
        Restart(Data.Get());
        BecomePlayer(L"Anna");
        Play();
    }
    void TearDown() override { Game.reset(); } // before its data

    CAlteredGame Data;
};

TEST_F(InADamagedStory, NoFindIsLostAndNobodyIsTrapped)
{
    WantNoTips();
    g_pGhostObjectMove->Show(nullptr);
    EXPECT_EQ(TempPlayer.GetCollectibleCount(Collectibles::Fidgets), 1);

    EXPECT_EQ(g_pAchievement->GetCount(), 999);
    Show(g_pAchievement);
    ClickOn(g_pAchievement, L"BRight");
    EXPECT_EQ(GetText(g_pAchievement, L"NumPageText"), L"1");
    ClickOn(g_pAchievement, L"BClose");
    EXPECT_TRUE(StoryRuns());
}

}
