// Hettie's shop in the whole program: its script, and those of the balance, the small scale and the honey door.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

namespace {

constexpr auto Shop = L"Back_19_Dialog.xml", Tea = L"B31ZeljeUmirotvorenije";

struct HettiesShop : CPlaceTest
{
    static bool HasEnded(const wchar_t* kind, const wchar_t* zone) { return ValueOf(kind, zone) == ZoneDone; }

    // The program ends and starts again after each step of the weighing.
    void PlayBothErrands(EPace pace)
    {
        ASSERT_TRUE(BeginIn(Shop));
        ASSERT_TRUE(PlayUntil([] { return HasEnded(L"find", L"B19Nose"); }, pace));
        Game->Run(2);

        EndZone(L"find", L"B31Met");
        for (const wchar_t* item : {L"B31Dried", L"B32Silver", L"B34Gold"})
        {
            GiveItem(item);
        }
        Restart();
        const auto hasPutOneDown = [] { return HasEnded(L"push", L"B34Gold") || HasEnded(L"push", L"B32Silver"); };
        ASSERT_TRUE(PlayUntil(hasPutOneDown, pace));
        const bool isGoldFirst = HasEnded(L"push", L"B34Gold"); // the hints choose
        const std::pair<const wchar_t*, const wchar_t*> steps[] = {
            {isGoldFirst ? L"B34Gold" : L"B32Silver", isGoldFirst ? L"S_ScaleGold" : L"S_ScaleSilver"},
            {isGoldFirst ? L"B32Silver" : L"B34Gold", L"S_ScaleBoth"},
            {L"B34Chocolate", L"S_ScaleSilver"},
            {L"B19Half", L"S_ScaleEven"},
            {L"H34Kluch", L"S_ScaleEven"},
            {L"B34Honey", L"S_ScaleEven"}};
        for (const auto& [zone, scale] : steps)
        {
            SCOPED_TRACE(zone);
            ASSERT_TRUE(PlayUntil([&] { return HasEnded(L"push", zone); }, pace));
            Restart();
            EXPECT_TRUE(GetView()->IsObjectVisible(scale)) << "the small scale hangs in the shop as it does from near";
        }
        ASSERT_TRUE(PlayUntil([] { return TempPlayer.HasPredmet(Tea); }, pace));
        EXPECT_EQ(TempPlayer.GetPredmetCount(L"B19Powder"), 1);
        EXPECT_EQ(TempPlayer.GetPredmetCount(Tea), 1);
        EXPECT_FALSE(TempPlayer.HasPredmet(L"B34Chocolate"));
        EXPECT_TRUE(HasEnded(L"region", L"B19Scale"));
        EXPECT_TRUE(HasEnded(L"region", L"B19Honey"));
    }
};

TEST_F(HettiesShop, TheHintsLeadToStarPowderAndTea)
{
    PlayBothErrands(EPace::Patient);
}

TEST_F(HettiesShop, SoDoTheSkips)
{
    PlayBothErrands(EPace::Hurried);
}

TEST_F(HettiesShop, TheSmallScaleAnswersWhereverAndHoweverOftenItIsTouched)
{
    ASSERT_TRUE(BeginIn(Shop));
    for (const wchar_t* weight : {L"B32Silver", L"B34Gold"})
    {
        OpenZone(L"push", weight);
        GiveItem(weight);
    }
    ASSERT_TRUE(JumpTo(*Game, L"Back_34_Hog_reg_6.xml"));
    const auto expectWords = [&](std::initializer_list<const wchar_t*> spots, const wchar_t* words) {
        for (const wchar_t* spot : spots)
        {
            Game->Run(12); // what was said before is gone
            Hand().Click(spot);
            Game->Run(1);
            EXPECT_THAT(Game->Drawn(), testing::Contains(testing::HasSubstr(words))) << kvt::ToUtf8(spot);
        }
    };
    const auto put = [&](const wchar_t* weight, const wchar_t* pan) {
        CStoryPlayer player(*Game, EPace::Patient);
        return player.WaitForHerTurn() && player.TakeFromPanel(weight) && player.ClickMesh(pan);
    };
    constexpr auto goldEnd = L"S_MebelGiri1", silverEnd = L"S_MebelGiri2", silver = L"S_GSilver";
    expectWords({goldEnd, silverEnd}, L"Two pans");
    ASSERT_TRUE(put(L"B32Silver", L"TFP_B32Silver"));
    expectWords({goldEnd, silverEnd, silver}, L"One pan is full");
    ASSERT_TRUE(put(L"B34Gold", L"TFP_B34Gold"));
    expectWords({goldEnd, silverEnd, silver, silver}, L"It is peeling");
    Hand().Click(L"S_GGold");
    Game->Run(4);
    ASSERT_TRUE(CStoryPlayer(*Game, EPace::Patient).WaitForHerTurn()) << "She has put it into her bag";
    ASSERT_TRUE(TempPlayer.HasPredmet(L"B34Chocolate"));
    expectWords({goldEnd, silverEnd, silver}, L"Too much chocolate");
}

}
