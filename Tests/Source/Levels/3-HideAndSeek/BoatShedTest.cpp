#include "Benches/PlaceTest.h"
#include "Levels/BaseBack.h"

#include <gmock/gmock.h>

// The scripts of the shed and of the hull, in the whole program.

namespace {

using testing::Contains, testing::HasSubstr;

struct BoatShed : CPlaceTest
{
    static bool Shows(const wchar_t* place, const wchar_t* model)
    {
        return IsIn(place) && GetView()->IsObjectVisible(model);
    }

    bool PlayUntilSeen(const wchar_t* model, EPace pace)
    {
        return PlayUntil([&] { return Shows(L"Back_11.xml", model); }, pace);
    }
    void TarTheHull(EPace pace)
    {
        ASSERT_TRUE(BeginEpisode(*Game, L"0"));
        CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone); // their talk would give the hints other work
        OpenZone(L"push", L"B20Mallet");
        ASSERT_TRUE(JumpTo(*Game, L"Back_11.xml"));
        GiveItem(L"B20Mallet");
        GiveItem(L"B21Tar");
        ASSERT_TRUE(PlayUntilSeen(L"S_Tar", pace));
    }
};

TEST_F(BoatShed, HintsLeadFromTheMalletToTheTarAlsoOverASkip)
{
    ASSERT_NO_FATAL_FAILURE(TarTheHull(EPace::Hurried));
    EXPECT_EQ(ValueOf(L"hog", L"B11Hull"), ZoneDone);
}

TEST_F(BoatShed, TheLeverLaunchesHerOnlyWithCompassAndCourse)
{
    ASSERT_NO_FATAL_FAILURE(TarTheHull(EPace::Patient));
    EndZone(L"push", L"B22Parts");
    EndZone(L"hog", L"B11Winch");
    GetView()->RunAction(L"a_changes_B11"); // as when she comes back from the winch
    Hand().Wait(1);
    for (const wchar_t* missing : {L"B11Compass", L"B11Course"})
    {
        Hand().Click(L"TM_B11Lever");
        Hand().Wait(1);
        EXPECT_EQ(ValueOf(L"mouse", L"B11Lever"), 1);
        CurrentLogic().SetLogicValue(L"find", missing, ZoneDone);
    }
    Hand().Click(L"TM_B11Lever");
    ASSERT_TRUE(PlayUntilSeen(L"S_Afloat", EPace::Hurried));
    EXPECT_FALSE(Shows(L"Back_11.xml", L"S_Boat"));
    EXPECT_EQ(ValueOf(L"find", L"B11Afloat"), ZoneDone);
    EXPECT_EQ(ValueOf(L"portal", L"B11B16"), 1);

    const std::pair<const wchar_t*, const wchar_t*> answers[] = {{L"TT_Bolt", L"a different department"},
                                                                 {L"TT_Latch", L"no breeze to"},
                                                                 {L"TT_Afloat", L"like washing"},
                                                                 {L"TT_Winch", L"All those teeth"},
                                                                 {L"TT_OpenLocker", L"flag locker"}};
    for (const auto& [mesh, words] : answers)
    {
        Hand().Click(mesh);
        Hand().Wait(1);
        EXPECT_THAT(Game->Drawn(), Contains(HasSubstr(words))) << kvt::ToUtf8(mesh);
    }
}

TEST_F(BoatShed, AfterTheCrossingTheBoatHerselfLeadsToTheBeach)
{
    ASSERT_TRUE(BeginEpisode(*Game, L"0"));
    CurrentLogic().SetLogicValue(L"find", L"porters_3", ZoneDone);
    OpenZone(L"portal", L"B11B37");
    ASSERT_TRUE(JumpTo(*Game, L"Back_11.xml"));
    Hand().Click({190, 60}); // her hull
    EXPECT_TRUE(PlayUntil([] { return IsIn(L"Back_37.xml"); }, EPace::Hurried));
}

}
