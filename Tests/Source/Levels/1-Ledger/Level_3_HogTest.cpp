#include "Levels/1-Ledger/Level_3_Hog.h"

#include "Benches/SceneBench.h"

namespace {

constexpr auto Clean = L"a_dust_gone_B3Hog";

struct LongShelfDust : testing::Test
{
    SceneBench<CLevel_3_Hog> Shelf{L"Back_3_Hog.xml"};

    LongShelfDust()
    {
        Shelf.Start();
        Shelf.Open(L"hint", L"H3Dust");
    }
};

TEST_F(LongShelfDust, GoesWhereTheMopGoesAndTheRestFollowsOnce)
{
    CHand hand = Shelf.Hand();
    const auto wipe = [&](float from, float to) {
        for (float z = from; z > to; z -= 100)
        {
            hand.MoveTo({-450, z});
            hand.MoveTo({450, z}, 10);
        }
    };
    wipe(330, 100);
    EXPECT_EQ(Shelf.Ran(Clean), 0);
    wipe(100, -250);
    EXPECT_EQ(Shelf.Ran(Clean), 1);
    Shelf.Click({0, 0});
    EXPECT_EQ(Shelf.Ran(Clean), 1);
}

TEST_F(LongShelfDust, IsGoneAfterADozenClicksInOnePlace)
{
    for (int click = 0; click < 12; click++)
    {
        Shelf.Click({-60, 60});
    }
    EXPECT_EQ(Shelf.Ran(Clean), 1);
    EXPECT_EQ(Shelf.CountProblems(), 0);
}

TEST(LongShelfDamaged, WithoutItsDustTheSearchBeginsAtTheFirstStroke)
{
    DamagedBench<CLevel_3_Hog> shelf(L"Back_3_Hog.xml", R"(<Object NameModel="S_Fon"/>)");
    shelf.Start();
    shelf.Set(L"hint", L"H3Dust", 1);
    shelf.Click({0, 0});
    EXPECT_EQ(shelf.Ran(Clean), 1);
}

}
