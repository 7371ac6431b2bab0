#include "Levels/Extras/Level_MMBookVH.h"

#include "App/Source/BaseAppSettings.h"
#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"
#include "Tavo/Gui/GUILabel.h"

namespace {

class TheShelf : public CPlaceTest
{
protected:
    static constexpr size_t Kites = 0, Umbrellas = 1, Pages = 6;

    void ComeFrom(const std::wstring& place)
    {
        ASSERT_TRUE(BeginIn(place));
        TempPlayer.Collectibles[1].Count = 3;
        TempPlayer.Collectibles[2].Count = 99; // more than there are pictures for
        TempPlayer.GetCurrentProgress().BonusParts = {L"p001", L"p004"};
        TempPlayer.MagicMachineOpened = 1;
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Hurried).WaitForHerTurn());
        g_pGPSubMenuVH->Open();
        Game->Run(1.2f);
        Game->Click(g_pGPSubMenuVH, L"BMagicMachine");
        ASSERT_TRUE(Game->WaitFor([] { return IsIn(L"Back_MM.xml"); }));
        Game->Run(1.5f);
    }

    static const CLevel_MMBookVH::SCollection& Shelf(size_t index)
    {
        return dynamic_cast<CLevel_MMBookVH&>(*GetView()).GetCollections().at(index);
    }

    void ClickArrow()
    {
        const kvtmath::Vec3 edge{0, 0, 1 - BaseAppSettings.ScreenHeight / 2}; // where a mouse lands that is pulled down
        Game->Move(edge);
        Game->Run(0.5f);
        Game->Click(edge);
    }

    void PointAt(size_t shelf)
    {
        Game->Move(Shelf(shelf).HitMesh->GetPosition3D());
        Game->Run(0.6f);
    }
};

TEST_F(TheShelf, TheSatchelLeadsThereAndTheArrowBack)
{
    ASSERT_NO_FATAL_FAILURE(ComeFrom(L"Back_4.xml"));
    EXPECT_EQ(Shelf(Kites).Label->GetText(), L"3/7");
    EXPECT_EQ(Shelf(Pages).Label->GetText(), L"2/9");
    EXPECT_FALSE(Shelf(Kites).TextAction.empty());
    EXPECT_TRUE(Shelf(Umbrellas).TextAction.empty());
    Game->Picture(); // drawing must survive that count

    TempPlayer.PanelLocked = 0; // the edge calls the board, but here is none
    ClickArrow();
    EXPECT_TRUE(Game->WaitFor([] { return IsIn(L"Back_4.xml"); }, 5));
}

TEST_F(TheShelf, AReplayShowsThePagesOfTheStoryAndGetsItsPanelBack)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"2", {.Replayed = L"B4_MG"}));
    TempPlayer.Progress[ProgressSlot::MainStory].BonusParts = {L"p002"};
    Game->Run(2);
    const auto mode = g_pGamePanel->GetMode();
    g_pGamePanel->OpenMagicMachineBack();
    Game->Run(3);
    ASSERT_TRUE(IsIn(L"Back_MM.xml"));
    EXPECT_EQ(Shelf(Pages).Found, 1);

    ClickArrow();
    Game->Run(3);
    EXPECT_TRUE(IsIn(L"Back_4_MG.xml"));
    EXPECT_EQ(g_pGamePanel->GetMode(), mode);
}

TEST_F(TheShelf, TheOpenBookCoversTheShelves)
{
    ASSERT_NO_FATAL_FAILURE(ComeFrom(L"Back_4.xml"));
    PointAt(Kites);
    EXPECT_GE(Shelf(Kites).Alpha, 1);
    const auto speaks = [] { return g_pDialogManager->GetBox() != kvtmath::AABBox3(); };
    Game->Click(Shelf(Kites).HitMesh->GetPosition3D());
    Game->Run(0.5f);
    EXPECT_TRUE(speaks());

    Game->Click(Shelf(Pages).HitMesh->GetPosition3D());
    Game->Run(0.1f);
    EXPECT_FALSE(speaks());
    PointAt(Kites);
    EXPECT_TRUE(g_pBookVH->IsBusy());
    EXPECT_LE(Shelf(Kites).Alpha, 0);
}

TEST_F(TheShelf, AGameThatEndsThereGoesOnInTheStory)
{
    ASSERT_NO_FATAL_FAILURE(ComeFrom(L"Back_4.xml"));
    Restart();
    EXPECT_TRUE(IsIn(L"Back_4.xml"));
}

}
