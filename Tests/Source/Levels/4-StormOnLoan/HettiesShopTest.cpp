// Hettie's shop in the whole program: its script, and those of the balance, the small scale and the honey door.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"
#include "Players/InfoPlayer.h"

#include <gtest/gtest.h>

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

}
