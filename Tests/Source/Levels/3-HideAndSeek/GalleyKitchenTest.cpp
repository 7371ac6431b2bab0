// The kitchen and its cordial in the whole program: both are played by their scripts.

#include "Benches/PlaceTest.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseBack.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Gui/DialogManager.h"

#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr const wchar_t *Kitchen = L"Back_24_Hog_2.xml", *Cordial = L"Back_26_MG.xml";

struct GalleyKitchen : CPlaceTest
{
    void Click(const std::wstring& mesh, float pause = 0.4f)
    {
        Hand().Click(mesh);
        Game->Run(pause);
    }
    void PutOn(int lid, int pot)
    {
        Click(kvt::Format(L"TSF_B24Lid%d", lid));
        Click(kvt::Format(L"TSP_B24Lid%d", pot));
    }
    void Press(const wchar_t* name)
    {
        GetView()->RunAction(name);
        Game->Run(0.1f);
    }
    static std::vector<int> Visible(const wchar_t* series, int count)
    {
        std::vector<int> numbers;
        for (int number = 1; number <= count; number++)
        {
            if (GetView()->IsObjectVisible(series + std::to_wstring(number)))
            {
                numbers.push_back(number);
            }
        }
        return numbers;
    }

    void PlayToTheCordial(EPace pace)
    {
        GiveItem(L"B18Slip");
        const auto isMade = [] { return TempPlayer.HasPredmet(L"B26Cordial") && IsIn(Kitchen); };
        ASSERT_TRUE(PlayUntil(isMade, pace));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B26Cordial"), 1);
        for (const wchar_t* item : {L"B18Slip", L"B24Opener", L"B24Whisk", L"B24Ladle", L"B24Cinnamon", L"B24Berries"})
        {
            EXPECT_FALSE(TempPlayer.HasPredmet(item)) << item;
        }
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_ChestOpen"));
        EXPECT_TRUE(GetView()->IsObjectVisible(L"S_PantryOpen"));
        EXPECT_EQ(ValueOf(L"find", L"irena_pereodelas_povarom_bez_shapki_B24"), ZoneActive);
    }
};

}

TEST_F(GalleyKitchen, TheHintsLeadFromTheLidsToTheCordialAlsoAfterARestart)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    PutOn(2, 2);
    Click(L"TSF_B24Lid4");
    Restart();
    EXPECT_THAT(Visible(L"S_LidOn", 5), ElementsAre(2));
    PlayToTheCordial(EPace::Patient);
}

TEST_F(GalleyKitchen, AllOfItCanBeSkipped)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    PlayToTheCordial(EPace::Hurried);
}

TEST_F(GalleyKitchen, ALidFitsOnlyItsOwnPotAndAResetPutsItBack)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    PutOn(2, 2);
    EXPECT_TRUE(g_pGamePanel->IsCarryingNothing());
    PutOn(3, 4);
    EXPECT_THAT(Visible(L"S_LidOn", 5), ElementsAre(2));
    g_pGamePanel->ReturnCarriedItem();
    Game->Run(1);
    EXPECT_THAT(Visible(L"SF_B24Lid", 5), ElementsAre(1, 3, 4, 5));
    Press(L"a_reload_minigame");
    EXPECT_THAT(Visible(L"S_LidOn", 5), IsEmpty());
    EXPECT_THAT(Visible(L"SF_B24Lid", 5), ElementsAre(1, 2, 3, 4, 5));
    PutOn(2, 2);
    EXPECT_THAT(Visible(L"S_LidOn", 5), ElementsAre(2));
}

TEST_F(GalleyKitchen, NoLidStaysWhereAnotherPotBlowsItsSteam)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    for (const int pot : {1, 3, 5, 4})
    {
        PutOn(pot, pot);
        EXPECT_TRUE(g_pGamePanel->IsCarrying(kvt::Format(L"B24Lid%d", pot)));
        g_pGamePanel->ReturnCarriedItem();
        Game->Run(1);
    }
    for (const int pot : {2, 4, 5, 3})
    {
        PutOn(pot, pot);
    }
    Game->Run(1);
    EXPECT_THAT(Visible(L"S_LidOn", 5), ElementsAre(2, 3, 4, 5));
    EXPECT_THAT(Visible(L"S_Jet", 5), ElementsAre(1));
    PutOn(1, 1);
    EXPECT_NE(ValueOf(L"find", L"lids_B24"), ZoneActive);
}

TEST_F(GalleyKitchen, SheLaysOutEachThingForTheCordialHerselfAndOnlyWhereItBelongs)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(L"B24Ladle"); }, EPace::Hurried));
    for (const auto& [item, door] : {std::pair{L"B24Cinnamon", L"B24Spice"}, {L"B24Berries", L"B24Pantry"}})
    {
        GiveItem(item);
        EndZone(L"region", door);
    }
    const struct
    {
        const wchar_t *Item, *Place;
        bool Belongs;
    } offers[] = {
        {L"B24Cinnamon", L"TFP_B24Berries", false}, {L"B24Berries", L"TFP_B24Cinnamon", false},
        {L"B24Ladle", L"TFP_B24Cinnamon", false},   {L"B24Cinnamon", L"TFP_B24Cinnamon", true},
        {L"B24Berries", L"TT_CopperPot", true},     {L"B24Ladle", L"TT_CopperPot", true}, // the pot has them laid out
    };
    for (const auto& [item, place, belongs] : offers)
    {
        EXPECT_NE(ValueOf(L"hog", L"B24Stove"), ZoneActive);
        Game->Run(1);
        ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).TakeFromPanel(item)) << item;
        Click(place, 1);
        EXPECT_NE(g_pDialogManager->GetBox(), kvtmath::AABBox3()) << item << " is answered at " << place;
        EXPECT_EQ(TempPlayer.HasPredmet(item), !belongs) << item << " at " << place;
        g_pGamePanel->ReturnCarriedItem();
    }
    EXPECT_EQ(ValueOf(L"hog", L"B24Stove"), ZoneActive);
    for (const wchar_t* thing : {L"S_LadleLaid", L"S_Cinnamon", L"S_Berries"})
    {
        EXPECT_TRUE(GetView()->IsObjectVisible(thing)) << thing;
    }
}

TEST_F(GalleyKitchen, ASkipWithALidInHerHandLeavesNoneLyingAbout)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    Click(L"TSF_B24Lid4");
    Press(L"a_skip");
    Game->Run(3);
    g_pGamePanel->ReturnCarriedItem();
    Game->Run(1);
    Press(L"a_reload_minigame");
    EXPECT_THAT(Visible(L"S_LidOn", 5), ElementsAre(1, 2, 3, 4, 5));
    EXPECT_THAT(Visible(L"SF_B24Lid", 5), IsEmpty());
}

TEST_F(GalleyKitchen, TheSardineStaysInItsTinAlsoAfterARestart)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    Press(L"a_skip");
    Game->Run(3);
    Click(L"TF_B24Opener", 2);
    Restart();
    Click(L"THK_H24Kitchen_03");
    EXPECT_FALSE(GetView()->IsObjectVisible(L"HK_H24Kitchen_03"));
    ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).TakeFromPanel(L"B24Opener"));
    Click(L"TFP_B24Opener", 1);
    EXPECT_TRUE(GetView()->IsObjectVisible(L"HK_H24Kitchen_03"));
}

TEST_F(GalleyKitchen, NothingIsTakenThroughTowelOrDoor)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    Press(L"a_skip");
    Game->Run(3);
    for (const auto& [cover, thing] : {std::pair(L"Towel", 8), {L"Dresser", 11}, {L"Oven", 12}})
    {
        const std::wstring click = kvt::Format(L"mc_THK_H24Kitchen_%.2d", thing);
        EXPECT_FALSE(GetView()->RunBackAction(click, RunType::Ask)) << thing;
        Click(std::wstring(L"TM_B24") + cover);
        EXPECT_TRUE(GetView()->RunBackAction(click, RunType::Ask)) << thing;
    }
}

TEST_F(GalleyKitchen, ThePotSteamsInOneShapeAndAWrongThingEmptiesIt)
{
    ASSERT_TRUE(BeginIn(Cordial));
    Click(L"TM_B26Jug", 1.2f);
    Click(L"TM_B26Berries", 1.2f);
    EXPECT_THAT(Visible(L"S_Steam", 6), ElementsAre(2));
    Click(L"TM_B26Bellows", 0.1f);
    Click(L"TM_B26Ladle", 1.2f); // while the bellows still blow
    EXPECT_THAT(Visible(L"S_Steam", 6), IsEmpty());
    EXPECT_THAT(Visible(L"S_Brew", 6), IsEmpty());
    Click(L"TM_B26Honey", 1.2f);
    EXPECT_THAT(Visible(L"S_Steam", 6), IsEmpty());
}

TEST_F(GalleyKitchen, TheShortCutWantsTheBerriesTwiceAndEndsAsSoup)
{
    ASSERT_TRUE(BeginIn(Cordial));
    for (const wchar_t* thing : {L"TM_B26Jug", L"TM_B26Berries", L"TM_B26Honey"})
    {
        Click(thing, 1.2f);
    }
    EXPECT_THAT(Visible(L"S_Steam", 8), ElementsAre(7));
    Click(L"TM_B26Berries", 1.2f); // an empty bowl changes nothing
    EXPECT_THAT(Visible(L"S_Steam", 8), ElementsAre(7));
    Click(L"TM_B26Ladle", 1.2f);
    EXPECT_THAT(Visible(L"S_Steam", 8), ElementsAre(8));
    Game->Run(2);
    EXPECT_THAT(Visible(L"S_Steam", 8), IsEmpty());
    EXPECT_TRUE(GetView()->IsObjectVisible(L"S_Berries"));
}

TEST_F(GalleyKitchen, AResetEmptiesThePotButNotWhileTheJugPoursNorAfterTheWin)
{
    ASSERT_TRUE(BeginIn(Cordial));
    Click(L"TM_B26Jug", 0.2f);
    Press(L"a_reload_minigame");
    Game->Run(1.2f);
    EXPECT_THAT(Visible(L"S_Steam", 6), ElementsAre(1));
    Press(L"a_reload_minigame");
    Game->Run(0.3f); // the steam fades
    EXPECT_THAT(Visible(L"S_Steam", 6), IsEmpty());
    Press(L"a_skip");
    Press(L"a_reload_minigame");
    Game->Run(1.2f);
    EXPECT_THAT(Visible(L"S_Steam", 6), ElementsAre(6));
}

TEST_F(GalleyKitchen, TheRightDrawerSendsOutTheLeftOneWithTheEggTimer)
{
    ASSERT_TRUE(BeginIn(Kitchen));
    Press(L"a_skip");
    Game->Run(3);
    constexpr auto timer = L"HK_H24Kitchen_05";
    Click(L"THK_H24Kitchen_01", 2); // its line is the egg timer's now
    Restart();
    Click(L"THK_H24Kitchen_05", 2);
    EXPECT_EQ(ValueOf(L"mouse", L"B24Drawer"), ZoneActive);
    EXPECT_FALSE(GetView()->IsObjectVisible(timer));
    Click(L"TM_B24Drawer", 1);
    EXPECT_TRUE(GetView()->IsObjectVisible(timer));
    Click(L"THK_H24Kitchen_05", 2);
    EXPECT_FALSE(GetView()->IsObjectVisible(timer));
}
