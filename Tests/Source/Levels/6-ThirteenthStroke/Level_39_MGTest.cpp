#include "Levels/6-ThirteenthStroke/Level_39_MG.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

namespace {

constexpr auto File = L"Back_39_MG.xml", Won = L"a_win_minigame_B39_MG";
constexpr auto LargeSteel = L"TM_B39MG1_3", OtherLargeSteel = L"TM_B39MG1_14", SmallBrass = L"TM_B39MG1_1";
constexpr auto SteelPin = L"TM_B39MGKryg11", OtherSteelPin = L"TM_B39MGKryg13", BrassPin = L"TM_B39MGKryg3",
               LargeBrassPin = L"TM_B39MGKryg6", CopperPin = L"TM_B39MGKryg1";

struct Level_39_MG : testing::Test
{
    SceneBench<CLevel_39_MG> Works{File};

    Level_39_MG() { Works.Start(); }

    bool IsOn(const wchar_t* wheel, const wchar_t* pin)
    {
        return Works.Shows(wheel) && kvtmath::Distance2D(Works.Hand().PivotOf(wheel), Works.Hand().PivotOf(pin)) < 1;
    }
    bool Turns(const std::wstring& wheel)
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
    for (int wheel = 1; wheel <= AxlePlate::Count; wheel++)
    {
        EXPECT_TRUE(Turns(kvt::Format(L"S_2_%d", wheel))) << wheel;
    }
    EXPECT_EQ(Works.CountProblems(), 0);
}

TEST_F(Level_39_MG, AWheelFitsEveryPinOfItsKindInAnyOrderAndNoOther)
{
    Works.Drag(LargeSteel, OtherSteelPin);
    EXPECT_TRUE(IsOn(L"S_2_3", OtherSteelPin));
    Works.Click(OtherLargeSteel);
    Works.Click(SteelPin);
    EXPECT_TRUE(IsOn(L"S_2_14", SteelPin));

    int refused = 0;
    for (const wchar_t* pin : {LargeBrassPin, SteelPin, CopperPin}) // another size, another wheel's, another hole
    {
        Works.Drag(SmallBrass, pin);
        Works.Step(0.3f);
        EXPECT_TRUE(Works.Shows(L"S_1_1")) << pin;
        refused += pin != SteelPin;
        EXPECT_EQ(Works.Ran(L"a_refused_B39MG"), refused) << pin;
    }
    Works.Drag(SmallBrass, Works.PlaceOf(BrassPin) + kvtmath::Vec3{21, 0, 0});
    Works.Step(0.3f);
    EXPECT_TRUE(Works.Shows(L"S_1_1"));
    Works.Drag(SmallBrass, Works.PlaceOf(BrassPin) + kvtmath::Vec3{19, 0, 0});
    EXPECT_TRUE(IsOn(L"S_2_1", BrassPin));
    EXPECT_EQ(Works.Played(L"B39MG_Brosaem_os"), 4);
}

TEST_F(Level_39_MG, AWheelThatHangsOnThePointerCanStillBeDragged)
{
    Works.Click(SmallBrass);
    Works.Drag(LargeBrassPin, BrassPin);
    EXPECT_TRUE(IsOn(L"S_2_1", BrassPin));
}

TEST_F(Level_39_MG, AWheelTurnsWhileOthersDriveIt)
{
    Works.Drag(SmallBrass, BrassPin);
    EXPECT_FALSE(Turns(L"S_2_1"));
    Works.Drag(LargeSteel, SteelPin);
    EXPECT_TRUE(Turns(L"S_2_1"));
    EXPECT_TRUE(Turns(L"S_Green1"));
    EXPECT_FALSE(Turns(L"S_Green2")) << "Nothing reaches it yet";
    Works.Click(SteelPin);
    EXPECT_FALSE(Turns(L"S_2_1"));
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
    DamagedBench<CLevel_39_MG> works(File, R"(<Object NameModel="A_Simvol22"/><Object TriangleModel="TM_B39MG1_1"/>)");
    works.Start();
    works.Drag(SmallBrass, {300, 300});
    works.Step(0.3f);
    works.Run(L"a_skip");
    works.Step(0.1f);
    EXPECT_EQ(works.Played(L"B39MG_Brosaem_os"), 1);
}

}
