// The street door in the whole program: it opens to whoever goes the moon's way, which shows only in the dark.

#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"

#include <gmock/gmock.h>
#include <random>

namespace {

constexpr const wchar_t *Hall = L"Back_2.xml", *Door = L"Back_2_reg_2.xml", *Street = L"Back_4.xml";

struct TheStreetDoor : CPlaceTest
{
    void SetUp() override
    {
        ASSERT_TRUE(BeginIn(Hall));
        CStoryPlayer player(*Game, EPace::Hurried);
        ASSERT_TRUE(player.WaitForHerTurn());
        GiveItem(L"B2Badge");
        OpenZone(L"push", L"B2Badge");
        ASSERT_TRUE(player.WaitForHerTurn() && player.TakeFromPanel(L"B2Badge") && player.ClickMesh(L"TFP_B2Badge"));
        ASSERT_TRUE(Game->WaitFor([] { return IsIn(Door); }, 5)) << "It shows itself once the badge is in its plate";
        Game->Run(2);
    }
    static bool Shows(const wchar_t* model) { return GetView()->IsObjectVisible(model); }
    static bool IsTheWayFree() { return ValueOf(L"portal", L"B2B4") == ZoneActive; }
    void Touch(const wchar_t* mesh)
    {
        Hand().Click(mesh);
        Game->Run(1.2f);
    }
    void TouchStars(std::initializer_list<int> stars)
    {
        for (const int star : stars)
        {
            Touch(kvt::Format(L"TT_DoorStar%d", star).c_str());
        }
    }
    auto Says(const wchar_t* words)
    {
        return testing::Matches(testing::Contains(testing::HasSubstr(words)))(Game->Drawn());
    }
};

}

TEST_F(TheStreetDoor, NoStarAnswersByLamplight)
{
    TouchStars({1, 2, 3, 4, 5, 6});
    EXPECT_FALSE(Shows(L"S_StarLit1") || Shows(L"S_LockTurns") || Shows(L"S_Dark"));
    EXPECT_FALSE(IsTheWayFree());
}

TEST_F(TheStreetDoor, InTheDarkEachStarAnswersInItsTurnAlsoAfterAStop)
{
    Touch(L"TT_DoorNightLight");
    EXPECT_TRUE(Shows(L"S_Dark"));
    TouchStars({6, 2, 1, 3});
    EXPECT_TRUE(Shows(L"S_StarLit1"));
    EXPECT_FALSE(Shows(L"S_StarLit2") || Shows(L"S_StarLit3") || Shows(L"S_LockTurns"));
    Restart();
    EXPECT_FALSE(IsTheWayFree());
    Touch(L"TR_B2R2");
    ASSERT_TRUE(IsIn(Door));
    EXPECT_TRUE(Shows(L"S_Dark") && Shows(L"S_StarLit1"));
    TouchStars({2, 3, 4, 5});
    EXPECT_FALSE(IsTheWayFree());
    Touch(L"TT_DoorStar6");
    ASSERT_TRUE(Game->WaitFor(IsTheWayFree, 15));
    Game->Run(12);
    ASSERT_TRUE(IsIn(Door)) << "It stays open for as long as she likes to look";
    Touch(L"TM_B2Outside");
    EXPECT_TRUE(Game->WaitFor([] { return CurrentLogic().CurrentBack == Street; }, 10));
}

TEST_F(TheStreetDoor, WhatComesByItselfLetsHerReadTheWordsOnShowAndAClickLeadsOn)
{
    const auto comes = [this](const wchar_t* words, float seconds) {
        return Game->WaitFor([&] { return Says(words); }, seconds);
    };
    Touch(L"TT_DoorNightLight");
    TouchStars({1, 2, 3, 4, 5, 6});
    Game->Run(5.5f);
    EXPECT_TRUE(Says(L"through a keyhole"));
    EXPECT_TRUE(comes(L"every star there is", 3));
    Game->Run(3);
    EXPECT_FALSE(Says(L"home by breakfast")) << "though Mrs. Lantry's turn has come";
    Touch(L"TT_DoorPlate"); // which has nothing more to say
    EXPECT_TRUE(Says(L"home by breakfast"));
}

// Real frames are never equally long.
TEST_F(TheStreetDoor, WhatWasDueFirstIsSaidFirst)
{
    Touch(L"TT_DoorNightLight");
    TouchStars({1, 2, 3, 4, 5, 6});
    std::mt19937 chance(3);
    for (int frame = 0; frame < 420; ++frame)
    {
        Game->Step(0.0145f + 0.005f * float(chance() % 1000) / 1000);
    }
    EXPECT_TRUE(Says(L"every star there is")) << "Mrs. Lantry's goodbye was due two seconds later";
}

TEST_F(TheStreetDoor, WhoTurnsAwayFromTheOpenDoorMayGoOutAndHearsTheGoodbyeOnce)
{
    Touch(L"TT_DoorNightLight");
    TouchStars({1, 2, 3, 4, 5, 6});
    constexpr kvtmath::Vec3 wayBack{0, 0, -276};
    Game->Click(wayBack);
    Game->Run(3);
    EXPECT_TRUE(IsIn(Hall) && IsTheWayFree());
    EXPECT_TRUE(Says(L"home by breakfast"));
    Restart();
    Game->Run(3);
    EXPECT_TRUE(IsTheWayFree());
    EXPECT_FALSE(Shows(L"S_StreetDoor") || Shows(L"S_NightLightLit"));
    EXPECT_FALSE(Says(L"home by breakfast"));
}
