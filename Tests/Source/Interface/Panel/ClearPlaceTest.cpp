#include "Interface/Panel/ClearPlace.h"

#include "App/Source/DevConsole.h"
#include "Benches/PlaceTest.h"
#include "Game.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/PredmetMenu.h"
#include "Interface/Windows/TaskMove.h"
#include "Levels/BaseBack.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"

#include <gtest/gtest.h>

namespace {

using kvtmath::AABBox3;
using kvtmath::Vec3;

AABBox3 Around(float x, float z, float width, float height)
{
    const Vec3 half{width / 2, 0, height / 2};
    return {Vec3{x, 0, z} - half, Vec3{x, 0, z} + half};
}

TEST(ClearPlace, WordsLeaveTheirPlaceForWhatMattersMore)
{
    const std::vector<Vec3> steps{{}, {-400, 0, 0}, {400, 0, 0}, {0, 0, 500}};
    const AABBox3 box = Around(0, -200, 300, 50);
    const AABBox3 usual = Around(0, -200, 40, 40), left = Around(-400, -200, 40, 40), right = Around(400, -200, 40, 40);
    const struct
    {
        const char* Name;
        std::vector<ClearPlace::SThing> Things;
        size_t Step;
    } cases[] = {
        {"an empty picture", {}, 0},
        {"a thing elsewhere", {{Around(0, 0, 40, 40)}}, 0},
        {"a thing below it", {{usual}}, 1},
        {"only its rim", {{Around(0, -160, 40, 40)}}, 0},
        {"one more to the left", {{usual}, {left}}, 2},
        {"things all along", {{usual}, {left}, {right}}, 3},
        {"everywhere, the least to the left", {{usual, 20}, {left}, {right, 3}, {Around(0, 300, 40, 40), 20}}, 1},
        {"everywhere alike", {{Around(0, 0, 2000, 2000)}}, 0},
        {"a thing without a size", {{Around(0, -200, 0, 0), 20}}, 0},
    };
    for (const auto& test : cases)
    {
        EXPECT_EQ(ClearPlace::ChooseStep(box, steps, test.Things), steps[test.Step]) << test.Name;
    }
}

TEST(ClearPlace, WordsAboutAThingStayWithItButForWhatMattersMuch)
{
    const std::vector<Vec3> steps{{}, {-400, 0, 0}};
    const AABBox3 box = Around(0, -200, 300, 50), thing = Around(0, -140, 100, 60), below = Around(0, -200, 40, 40);
    EXPECT_EQ(ClearPlace::ChooseStep(box, steps, {{below, 1}}, &thing), steps[0]);
    EXPECT_EQ(ClearPlace::ChooseStep(box, steps, {{below, 10}}, &thing), steps[1]);
}

bool Overlap(const AABBox3& a, const AABBox3& b)
{
    constexpr float rim = 10; // their pictures end in a shadow
    return a.min.x + rim < b.max.x && b.min.x + rim < a.max.x && a.min.z + rim < b.max.z && b.min.z + rim < a.max.z;
}

struct WordsOverAScene : CPlaceTest
{
    static bool HidesPanelButton(const AABBox3& area)
    {
        return std::ranges::any_of(std::array{L"BMenu", L"BHint", L"BAdditions", L"BMap", L"BStrategy"},
                                   [&](const wchar_t* name) {
                                       const kvtgame::CGUIBaseObject* button = g_pGamePanel->GetChild(name);
                                       return button && Overlap(area, button->GetAABBox(kvtgame::ESpace::View));
                                   });
    }

    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(L"Back_1.xml"));
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = 0;
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
    }
};

TEST_F(WordsOverAScene, ARemarkStandsStillBesideWhatWasClicked)
{
    constexpr float near = 60; // units
    for (const wchar_t* thing : {L"TT_Heron", L"TT_Cat", L"TT_Puddle", L"TT_Coil", L"TT_Hook", L"TT_Chalk"})
    {
        g_pDialogManager->Stop();
        Hand().Click(thing);
        Game->Run(0.2f);
        const AABBox3 said = g_pDialogManager->GetBox();
        ASSERT_NE(said, AABBox3{}) << kvt::ToUtf8(thing);
        const AABBox3 clicked =
            GetView()->GetEntry(GetView()->FindEntry(thing))->Triangle->GetAABBox(kvtgame::ESpace::View);
        EXPECT_FALSE(Overlap(said, clicked)) << kvt::ToUtf8(thing);
        EXPECT_TRUE(Overlap({said.min - Vec3{near, 0, near}, said.max + Vec3{near, 0, near}}, clicked))
            << kvt::ToUtf8(thing);
        EXPECT_FALSE(HidesPanelButton(said)) << kvt::ToUtf8(thing);
        Game->Run(1);
        EXPECT_EQ(g_pDialogManager->GetBox(), said) << kvt::ToUtf8(thing);
    }
}

TEST_F(WordsOverAScene, WordsAboutANewItemMakeRoomForItsWindow)
{
    Hand().Click(L"TT_Heron");
    Game->Run(0.2f);
    const AABBox3 window = Around(0, 23, 400, 500);
    g_pDialogManager->MoveBox(Vec3{} - g_pDialogManager->GetBox().min);
    ASSERT_TRUE(Overlap(g_pDialogManager->GetBox(), window));
    ASSERT_TRUE(g_pGamePanel->ShowReceivedItem(L"B1Sovok", 1));
    EXPECT_FALSE(Overlap(g_pDialogManager->GetBox(), window));
    EXPECT_GT(g_pDialogManager->GetBox().max.z, window.max.z);
}

TEST_F(WordsOverAScene, ASlipThatHasNotBegunWaitsUntilSheHasLookedAtHerNewItem)
{
    constexpr float longer = 10; // than a slip stays
    g_pGhostObjectMove->Show(nullptr);
    Game->Run(0.5f);
    ASSERT_TRUE(g_pGamePanel->ShowReceivedItem(L"B1Sovok", 1));
    g_pTaskMove->Show(L"g001", true);
    g_pCollectionMove->Show(nullptr, 3);
    g_pCollectionMove->StartOverlay({}, nullptr);
    Game->Run(longer);
    EXPECT_TRUE(g_pTaskMove->GetVisible() && g_pCollectionMove->GetVisible());
    EXPECT_FALSE(g_pGhostObjectMove->GetVisible());
    EXPECT_FALSE(g_pCollectionMove->RenderOverlay({})) << "The dust does not wait";

    g_AutoPlayMode = 1; // puts the item away
    while (g_pGamePanel->UpdatePredmetMenu(0.1f, nullptr) != CPredmetMenu::Gone)
    {}
    g_AutoPlayMode = 0;
    Game->Run(longer);
    EXPECT_FALSE(g_pTaskMove->GetVisible());
}

TEST_F(WordsOverAScene, InACloseUpTheyHideNothingOfIt)
{
    ASSERT_TRUE(JumpTo(*Game, L"Back_1_reg_3.xml"));
    Game->Run(1);
    const AABBox3 picture = Around(0, 50, 880, 550); // within its frame
    for (const wchar_t* thing : {L"TT_Address", L"TT_Fish", L"TT_LeadSeal", L"TT_MapleLeaf"})
    {
        g_pDialogManager->Stop();
        Hand().Click(thing);
        Game->Run(0.2f);
        const AABBox3 said = g_pDialogManager->GetBox();
        ASSERT_NE(said, AABBox3{}) << kvt::ToUtf8(thing);
        EXPECT_FALSE(Overlap(said, picture)) << kvt::ToUtf8(thing);
        EXPECT_FALSE(HidesPanelButton(said)) << kvt::ToUtf8(thing);
    }
    const auto isToldAt = [&](Vec3 step) {
        g_pDialogManager->Stop();
        Hand().Click(Hand().PlaceOf(L"TT_Address") + step);
        Game->Run(0.2f);
        return g_pDialogManager->GetBox();
    };
    EXPECT_EQ(isToldAt({-15, 0, 0}), isToldAt({15, 0, 0})) << "The same words keep their place";

    constexpr float itsUpperEdge = 40;
    g_pCollectionMove->Show(nullptr, 3);
    EXPECT_GT(g_pCollectionMove->GetArea().min.z, picture.max.z - itsUpperEdge) << "The slip of a find is longer";
}

TEST_F(WordsOverAScene, ASlipLeavesFreeWhatMustStayReadable)
{
    g_pCollectionMove->Show(nullptr, 4);
    const AABBox3 letterBox =
        GetView()->GetEntry(GetView()->FindEntry(L"TKC_LetterBox"))->Triangle->GetAABBox(kvtgame::ESpace::View);
    EXPECT_FALSE(Overlap(g_pCollectionMove->GetArea(), letterBox));
}

TEST_F(WordsOverAScene, ARemarkHidesNoLineOfASlip)
{
    GetGameApp()->ChangeDisplay({.FullScreen = true, .Width = 1366, .Height = 768}); // it shows the ladder
    g_pGame->ReInit();
    g_pCollectionMove->Show(nullptr, 4);
    Game->Run(2);
    Hand().Click(Vec3{-607, 0, 41});
    Game->Run(0.2f);
    const AABBox3 said = g_pDialogManager->GetBox();
    ASSERT_NE(said, AABBox3{});
    EXPECT_FALSE(Overlap(said, g_pCollectionMove->GetArea()));
}

TEST_F(WordsOverAScene, ARemarkHidesNoNumberOfTheTally)
{
    g_pBonusGameWindow->Show();
    const AABBox3 tally = g_pBonusGameWindow->GetAABBox(kvtgame::ESpace::View);
    Hand().Click(Vec3{252, 0, 200}); // the ivy that climbs up to it
    Game->Run(0.2f);
    const AABBox3 said = g_pDialogManager->GetBox();
    ASSERT_NE(said, AABBox3{});
    EXPECT_FALSE(Overlap(said, tally));
}

TEST_F(WordsOverAScene, WhatComesLaterThanAnAnswerLeavesThePlaceOfTheClick)
{
    const auto isAtTheHook = [] { return g_pDialogManager->GetBox().min.z > 0; };
    Hand().Click(L"TT_Hook");
    Game->Run(0.2f);
    EXPECT_TRUE(isAtTheHook());
    Game->Run(1);
    GetView()->RunAction(L"mc_TT_Hook");
    Game->Run(0.2f);
    EXPECT_NE(g_pDialogManager->GetBox(), AABBox3{});
    EXPECT_FALSE(isAtTheHook());
}

TEST_F(WordsOverAScene, AClickIsCountedFromItsPressHoweverLongTheFingerRests)
{
    CHand hand = Hand();
    hand.MoveTo(L"TT_Hook");
    hand.Press();
    Game->Run(0.3f);
    hand.Release();
    Game->Run(0.3f);
    g_pDialogManager->Stop();
    GetView()->RunAction(L"mc_TT_Hook"); // as a list that the press has set going
    Game->Run(0.2f);
    ASSERT_NE(g_pDialogManager->GetBox(), AABBox3{});
    EXPECT_LT(g_pDialogManager->GetBox().min.z, 0) << "What has come of the click may stand there";
}

TEST_F(WordsOverAScene, GoWhenAConversationBegins)
{
    Hand().Click(L"TT_Hook");
    Game->Run(0.2f);
    ASSERT_NE(g_pDialogManager->GetBox(), AABBox3{});
    g_pGamePanel->SetMode(L"dialog");
    Game->Run(0.1f);
    EXPECT_EQ(g_pDialogManager->GetBox(), AABBox3{});
}

TEST_F(WordsOverAScene, GoWhenSomebodyElseSpeaksUp)
{
    Hand().Click(L"TT_Hook");
    Game->Run(1);
    ASSERT_NE(g_pDialogManager->GetBox(), AABBox3{});
    g_pHelpMessageWindow->Show(nullptr, 1, L"t_any", L"k_any", {}, false);
    Game->Run(0.5f);
    EXPECT_EQ(g_pDialogManager->GetBox(), AABBox3{});
}

TEST_F(WordsOverAScene, WhoeverSpeaksUpStandsBesideARemarkThatHasJustCome)
{
    const auto speakUp = [] {
        g_pHelpMessageWindow->Show(nullptr, 1, L"t_any", L"k_any", {}, false);
        return g_pHelpMessageWindow->GetAABBox(kvtgame::ESpace::View);
    };
    const AABBox3 usual = speakUp();
    Hand().Click(L"TT_Hook");
    ASSERT_NE(g_pDialogManager->GetBox(), AABBox3{});
    g_pDialogManager->MoveBox(usual.min - g_pDialogManager->GetBox().min);
    EXPECT_FALSE(Overlap(speakUp(), g_pDialogManager->GetBox()));
}

TEST_F(WordsOverAScene, ASlipLeavesARemarkFreeToo)
{
    g_pTaskMove->Show(L"g001", true);
    const AABBox3 usual = g_pTaskMove->GetArea();
    Hand().Click(L"TT_Hook");
    ASSERT_NE(g_pDialogManager->GetBox(), AABBox3{});
    g_pDialogManager->MoveBox(usual.min - g_pDialogManager->GetBox().min);
    g_pTaskMove->Show(L"g001", true);
    EXPECT_FALSE(Overlap(g_pTaskMove->GetArea(), g_pDialogManager->GetBox()));
}

TEST_F(WordsOverAScene, SlipsAndWhoSpeaksUpLeaveEachOtherFreeAndThePanelsButtonsToo)
{
    g_pTaskMove->Show(L"g001", true);
    g_pCollectionMove->Show(nullptr, 3);
    g_pGhostObjectMove->Show(nullptr);
    g_pHelpMessageWindow->Show(nullptr, 1, L"t_any", L"k_any", {}, false);
    const std::vector<AABBox3> areas{g_pTaskMove->GetArea(), g_pCollectionMove->GetArea(),
                                     g_pGhostObjectMove->GetArea(),
                                     g_pHelpMessageWindow->GetAABBox(kvtgame::ESpace::View)};
    for (const AABBox3& area : areas)
    {
        EXPECT_EQ(std::ranges::count_if(areas, [&](const AABBox3& other) { return Overlap(area, other); }), 1);
        EXPECT_FALSE(HidesPanelButton(area));
    }
}

}
