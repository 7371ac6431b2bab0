#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_39_MG.xml", Won = L"a_win_minigame_B39_MG";
constexpr auto LooseStar = L"TM_B39MG1_1", Star = L"S_2_1";
constexpr auto StarPin = L"TM_B39MGKryg15", OtherStarPin = L"TM_B39MGKryg3", FishPin = L"TM_B39MGKryg8",
               SquarePin = L"TM_B39MGKryg1";

struct Level_39_MG : testing::Test
{
    SceneBench<CLevel_39_MG> Works{File};

    Level_39_MG() { Works.Start(); }

    bool IsOn(const wchar_t* wheel, const wchar_t* pin)
    {
        return Works.Shows(wheel) && kvtmath::Distance2D(Works.Hand().PivotOf(wheel), Works.Hand().PivotOf(pin)) < 1;
    }
};

TEST_F(Level_39_MG, EveryFillingOfTheLastPinWins)
{
    Works.Solve();
    EXPECT_EQ(Works.Ran(Won), 1);
    Works.Click(StarPin);
    Works.Click(StarPin);
    EXPECT_EQ(Works.Ran(Won), 2);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B39_MG"));

    const int taken = Works.Played(L"B39MG_Berem_os");
    Works->SetObjectVisible(L"A_Simvol22", false);
    Works.Click(StarPin);
    EXPECT_EQ(Works.Played(L"B39MG_Berem_os"), taken) << "The wheels are not on show any more";
    EXPECT_EQ(Works.CountProblems(), 0);
}

// Her only clue to a wheel's size is the room that its pin leaves.
TEST_F(Level_39_MG, EveryPinHasRoomForJustTheWheelThatItTakes)
{
    const auto radius = [this](const std::wstring& mesh) {
        const kvtmath::AABBox3 box = Works->GetTriangleObject(mesh)->GetAABBox(0);
        return (box.max.x - box.min.x) / 2;
    };
    const AxlePlate plate;
    for (int place = 0; place < AxlePlate::Count; place++)
    {
        const float room = radius(kvt::Format(L"TM_B39MGKryg%d", place + 1));
        for (int axle = 0; axle < AxlePlate::Count; axle++)
        {
            if (plate.Accepts(place, axle))
            {
                EXPECT_NEAR(radius(kvt::Format(L"TM_B39MG1_%d", axle + 1)), room, 0.1f) << place << ", " << axle;
            }
        }
    }
}

TEST_F(Level_39_MG, AWheelFliesBackFromAStrangeOrTakenPinAndFromBesideItsOwn)
{
    Works.Drag(L"TM_B39MG1_8", OtherStarPin);
    const kvtmath::Vec3 beside = Works.PlaceOf(StarPin) + kvtmath::Vec3{25, 0, 0};
    for (const CHand::SSpot& spot : std::initializer_list<CHand::SSpot>{FishPin, OtherStarPin, beside})
    {
        Works.Drag(LooseStar, spot);
        Works.Step(0.3f);
        EXPECT_TRUE(Works.Shows(L"S_1_1"));
    }
    EXPECT_EQ(Works.Played(L"B39MG_Brosaem_os"), 3);
    EXPECT_EQ(Works.Ran(L"a_teeth_B39MG"), 1) << "The fish's pin is round too, but wants a larger wheel";
    Works.Drag(LooseStar, SquarePin);
    EXPECT_EQ(Works.Ran(L"a_hole_B39MG"), 1);

    Works.Click(LooseStar);
    Works.Click(StarPin);
    EXPECT_TRUE(IsOn(Star, StarPin));
}

TEST_F(Level_39_MG, ASkipAfterAResetAndDuringACarryPutsTheWheelWhereItBelongs)
{
    Works.Drag(LooseStar, OtherStarPin);
    Works.Run(L"a_reload_minigame");
    Works.Click(LooseStar);
    Works.Run(L"a_skip");
    Works.Click(FishPin);
    Works.Step(0.5f);
    EXPECT_TRUE(IsOn(Star, StarPin));
    EXPECT_EQ(Works.Ran(Won), 0);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B39_MG"));
}

TEST(Level_39_MGDamaged, AWheelWithoutModelsOrPinsIsOnlyLogged)
{
    DamagedBench<CLevel_39_MG> works(File, R"(<Object NameModel="A_Simvol22"/><Object TriangleModel="TM_B39MG1_1"/>)");
    works.Start();
    works.Drag(LooseStar, {300, 300});
    works.Step(0.3f);
    works.Run(L"a_skip");
    works.Step(0.1f);
    EXPECT_EQ(works.Played(L"B39MG_Brosaem_os"), 1);
}

}
