#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

#include "Benches/SceneBench.h"

#include <random>

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_39_MG.xml", Won = L"a_win_minigame_B39_MG";
constexpr auto LargeSteel = L"TM_B39MG1_3", OtherLargeSteel = L"TM_B39MG1_14", HugeSteel = L"TM_B39MG1_6",
               SmallSteel = L"TM_B39MG1_18", SmallBrass = L"TM_B39MG1_16", LargeCopper = L"TM_B39MG1_13";
constexpr auto SteelPin = L"TM_B39MGKryg11", RaisedPin = L"TM_B39MGKryg4", BrassPin = L"TM_B39MGKryg5",
               CopperPin = L"TM_B39MGKryg1", PinOfOneThatStayed = L"TM_B39MGKryg3";

struct Level_39_MG : testing::Test
{
    SceneBench<CLevel_39_MG> Works{File};

    Level_39_MG() { Works.Start(); }

    bool IsOn(const wchar_t* wheel, const wchar_t* pin)
    {
        return Works.Shows(wheel) && kvtmath::Distance2D(Works.Hand().PivotOf(wheel), Works.Hand().PivotOf(pin)) < 1;
    }
    bool Turns(const wchar_t* wheel)
    {
        const auto* model = Works->GetStaticObject(wheel);
        const float before = model->GetAngleAxisY();
        Works.Step(0.1f);
        return model->GetAngleAxisY() != before;
    }
};

TEST_F(Level_39_MG, EveryFillingOfTheLastPinWinsUntilTheScriptEndsIt)
{
    Works.Solve();
    EXPECT_EQ(Works.Ran(Won), 1);
    Works.Click(BrassPin);
    Works.Click(BrassPin);
    EXPECT_EQ(Works.Ran(Won), 2);
    EXPECT_THAT(TempPlayer.CompletedMinigames, testing::ElementsAre(L"B39_MG"));

    const int taken = Works.Played(L"B39MG_Berem_os");
    Works.Set(L"B39Won", ZoneDone);
    Works.Click(BrassPin);
    EXPECT_EQ(Works.Played(L"B39MG_Berem_os"), taken);
    EXPECT_TRUE(Turns(L"S_2_1"));
    EXPECT_EQ(Works.CountProblems(), 0);
}

// Whatever the teeth allow leads on: no wheel takes another one's pin, and none is left without a neighbour.
TEST_F(Level_39_MG, WhoFollowsTheTeethIsNeverStuck)
{
    AxlePlate::Spots spots;
    for (int i = 0; i < AxlePlate::SpotCount; i++)
    {
        spots[i] = i < AxlePlate::Count ? PlaceOf(Works->GetTriangleObject(kvt::Format(L"TM_B39MGKryg%d", i + 1)))
                                        : PlaceOf(Works->GetStaticObject(kvt::Format(L"S_Green%d", i - 19)));
    }
    AxlePlate asSheComes(spots);
    std::vector<int> loose;
    for (int axle = 0; axle < AxlePlate::Count; axle++)
    {
        const kvtmath::Vec3 place = PlaceOf(Works->GetTriangleObject(kvt::Format(L"TM_B39MG1_%d", axle + 1)));
        const int pin = kvt::IndexIf(spots, [&](const auto& spot) { return kvtmath::Distance2D(spot, place) < 1; });
        pin == kvt::None ? loose.push_back(axle) : asSheComes.Put(pin, axle);
    }
    EXPECT_EQ(loose.size(), 13u);
    std::mt19937 chance(7);
    for (int game = 0; game < 200; game++)
    {
        AxlePlate plate = asSheComes;
        std::vector<int> tries;
        for (const int axle : loose)
        {
            for (int place = 0; place < AxlePlate::Count; place++)
            {
                tries.push_back(place * AxlePlate::Count + axle);
            }
        }
        const auto putOne = [&] {
            std::ranges::shuffle(tries, chance);
            const int* one = kvt::FindIf(tries, [&](int pair) {
                const int place = pair / AxlePlate::Count;
                return plate.IsFree(place) && plate.Try(place, pair % AxlePlate::Count) == AxlePlate::Stays;
            });
            if (!one)
            {
                return false;
            }
            const int axle = *one % AxlePlate::Count;
            plate.Put(*one / AxlePlate::Count, axle);
            std::erase_if(tries, [&](int pair) { return pair % AxlePlate::Count == axle; });
            return true;
        };
        while (putOne())
        {}
        ASSERT_TRUE(plate.IsFull()) << game;
        for (int spot = 0; spot < AxlePlate::SpotCount; spot++)
        {
            EXPECT_NE(plate.GetTurn(spot), 0) << spot;
        }
    }
}

TEST_F(Level_39_MG, AWheelThatDoesNotStayTellsWhy)
{
    const struct
    {
        const wchar_t *Wheel, *Pin, *Reason;
    } cases[] = {{SmallBrass, CopperPin, L"a_hole_B39MG"},
                 {HugeSteel, SteelPin, L"a_teeth_B39MG"},
                 {SmallBrass, BrassPin, L"a_alone_B39MG"},
                 {SmallSteel, RaisedPin, L"a_above_B39MG"}};
    for (const auto& [wheel, pin, reason] : cases)
    {
        Works.Drag(wheel, pin);
        Works.Step(0.3f);
        EXPECT_EQ(Works.Ran(reason), 1);
    }
    Works.Drag(LargeSteel, Works.PlaceOf(SteelPin) + kvtmath::Vec3{25, 0, 0});
    Works.Step(0.3f);
    EXPECT_TRUE(Works.Shows(L"S_1_3"));
    EXPECT_EQ(Works.Played(L"B39MG_Brosaem_os"), 5);

    Works.Click(LargeSteel);
    Works.Click(SteelPin);
    EXPECT_TRUE(IsOn(L"S_2_3", SteelPin));
    Works.Drag(OtherLargeSteel, SteelPin);
    Works.Step(0.3f);
    EXPECT_TRUE(Works.Shows(L"S_1_14")) << "The pin is taken";
}

TEST_F(Level_39_MG, AWheelTurnsWhileOthersDriveIt)
{
    Works.Drag(LargeSteel, SteelPin);
    EXPECT_FALSE(Turns(L"S_2_9")) << "It never left its pin, but nobody drives it";
    Works.Drag(LargeCopper, CopperPin);
    EXPECT_TRUE(Turns(L"S_2_13"));
    EXPECT_TRUE(Turns(L"S_2_9"));
    EXPECT_TRUE(Turns(L"S_Green1"));
    EXPECT_FALSE(Turns(L"S_Green2")) << "It is reached last";
    Works.Click(SteelPin);
    EXPECT_FALSE(Turns(L"S_2_13"));
}

TEST_F(Level_39_MG, WhatNeverLeftItsPinCannotBeTaken)
{
    EXPECT_TRUE(IsOn(L"S_2_9", PinOfOneThatStayed));
    Works.Click(PinOfOneThatStayed);
    Works.Drag(SmallBrass, PinOfOneThatStayed);
    Works.Step(0.3f);
    EXPECT_EQ(Works.Played(L"B39MG_Berem_os"), 1);
    EXPECT_TRUE(Works.Shows(L"S_1_16")) << "The pin is taken";
    EXPECT_TRUE(IsOn(L"S_2_9", PinOfOneThatStayed));
}

TEST_F(Level_39_MG, ARaisedWheelLetsTheBarePinsBelowItBeSeen)
{
    const auto alpha = [this] { return Works->GetStaticObject(L"S_2_6")->GetAlpha(); };
    Works.Drag(HugeSteel, RaisedPin);
    EXPECT_LT(alpha(), 1);
    Works.Hand().Click(RaisedPin);
    EXPECT_EQ(alpha(), 1) << "In her hand";
    Works.Hand().RightClick();
    Works.Step(0.5f);
    Works.Solve();
    EXPECT_EQ(alpha(), 1);
}

TEST_F(Level_39_MG, ASkipAfterAResetAndDuringACarryPutsTheWheelWhereItBelongs)
{
    Works.Drag(LargeSteel, SteelPin);
    Works.Run(L"a_reload_minigame");
    Works.Click(LargeSteel);
    Works.Run(L"a_skip");
    Works.Click(CopperPin);
    Works.Step(0.5f);
    EXPECT_TRUE(IsOn(L"S_2_3", SteelPin));
    EXPECT_TRUE(Turns(L"S_Green2"));
    EXPECT_EQ(Works.Ran(Won), 0);
    EXPECT_TRUE(TempPlayer.IsMinigameCompleted(L"B39_MG"));
}

TEST(Level_39_MGDamaged, AWheelWithoutModelsOrPinsIsOnlyLogged)
{
    DamagedBench<CLevel_39_MG> works(File, R"(<Object NameModel="A_Simvol22"/><Object TriangleModel="TM_B39MG1_16"/>)");
    works.Start();
    works.Drag(SmallBrass, {300, 300});
    works.Step(0.3f);
    works.Run(L"a_skip");
    works.Step(0.1f);
    EXPECT_EQ(works.Played(L"B39MG_Brosaem_os"), 1);
}

}
