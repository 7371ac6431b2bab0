#include "Regions/3-HideAndSeek/Region_24_3.h"

#include "Benches/SceneBench.h"

#include <gmock/gmock.h>

using testing::ElementsAre;

namespace {

constexpr const wchar_t *File = L"Back_24_reg_3.xml", *Active = L"B24_R3_is_active_MG", *Win = L"B24_R3_MG_complete",
                        *Sheet = L"S_B24KodStol";

struct Region_24_3 : testing::Test
{
    SceneBench<CRegion_24_3> Chest{File};

    void Start(bool active = true)
    {
        Chest.Set(Active, active);
        Chest.Start();
        Chest.Run(L"B24_R3_active_MG");
    }
    void Turn(std::initializer_list<int> knobs) { Chest.Hand().ClickEach(L"TM_B24Krutilka_%d", knobs, 0.15f); }
    bool IsSheetAt(float x, float z) { return kvtmath::Distance2D(Chest.Hand().PivotOf(Sheet), {x, 0, z}) < 1; }

    // The dots on the knobs, from the left. A half is the picture between two values.
    std::vector<float> Dots()
    {
        std::vector<float> dots;
        for (const std::wstring& model : Chest.Drawn())
        {
            if (model.starts_with(L"O_B24Krutilka"))
            {
                dots.push_back((std::stof(model.substr(model.rfind(L'_') + 1)) - 1) / 2);
            }
        }
        return dots;
    }
};

}

TEST(CodeKnob, GoesRoundBothWaysByAPictureBetweenTheValues)
{
    SCodeKnob knob;
    knob.SetNow(9);
    knob.Turn(1);
    EXPECT_FALSE(knob.Shows(9)) << "It is about to turn";
    knob.Move(0.04f);
    EXPECT_EQ(knob.GetStep(), 19);
    knob.Move(0.04f);
    EXPECT_TRUE(knob.Shows(0));
    knob.Turn(-1);
    knob.Move(60);
    EXPECT_TRUE(knob.Shows(9));
}

TEST_F(Region_24_3, ItsSolutionWinsOnceAndThenNothingMoves)
{
    Start();
    Chest.Solve();
    Turn({1, 2});
    Chest.Run(L"a_reload_minigame");
    Chest.Run(L"B24_R3_MG_skip");
    Chest.Step(1);
    EXPECT_THAT(Dots(), ElementsAre(1, 2, 7, 7));
    EXPECT_EQ(Chest.Ran(Win), 1);
    EXPECT_EQ(Chest.CountProblems(), 0);
}

TEST_F(Region_24_3, EachClickAddsOneAndTheRightButtonTakesOneAway)
{
    Start();
    CHand hand = Chest.Hand();
    hand.ClickEach(L"TM_B24Krutilka_%d", {2, 1, 1, 1}, 0.1f);
    hand.RightClick();
    hand.Wait(0.1f);
    EXPECT_THAT(Dots(), ElementsAre(1, 0, 9, 9));
}

TEST_F(Region_24_3, AKnobThatTurnsIsDeafButTheOthersAndTheSheetAreNot)
{
    Start();
    Chest.Hand().ClickEach(L"TM_B24Krutilka_%d", {1, 1, 2}, 0);
    Chest.Step(0.2f);
    EXPECT_THAT(Dots(), ElementsAre(0, 0, 9, 9));
    Chest.Click(Sheet);
    Chest.Step(0.1f);
    Chest.Click(Sheet);
    Chest.Step(0.3f);
    EXPECT_TRUE(IsSheetAt(180, -170));
}

TEST_F(Region_24_3, AKnobRunsOnWhileItIsHeld)
{
    Start();
    CHand hand = Chest.Hand();
    hand.MoveTo(L"TM_B24Krutilka_4");
    hand.Press();
    hand.Wait(0.3f);
    EXPECT_THAT(Dots(), ElementsAre(9, 9, 0, 9)) << "A slow click";
    while (Dots()[2] != 7)
    {
        hand.Wait(0.02f);
        ASSERT_LE(Dots()[2], 7);
    }
    hand.Release();
    hand.Wait(1);
    EXPECT_THAT(Dots(), ElementsAre(9, 9, 7, 9));
}

TEST_F(Region_24_3, TheRecipeLiesAsideFromTheFirstPictureAndCoversTheKnobsWhileSheReadsIt)
{
    Chest.StartWith(Active);
    EXPECT_TRUE(IsSheetAt(180, -170));
    Chest.Run(L"B24_R3_active_MG");
    Chest.Click(Sheet);
    Chest.Step(0.3f);
    EXPECT_TRUE(IsSheetAt(0, 0));
    Turn({2}); // it lies under the sheet
    Chest.Step(0.3f);
    EXPECT_TRUE(IsSheetAt(180, -170));
    EXPECT_THAT(Dots(), ElementsAre(9, 9, 9, 9));
}

TEST_F(Region_24_3, TheDrawerStaysShutWhenSheTriesIt)
{
    Start();
    Chest.Click(L"TM_B24Drawer");
    EXPECT_EQ(Chest.Ran(L"a_locked_B24Spice"), 1);
    Chest.Click(Sheet); // now it covers the drawer
    Chest.Step(0.3f);
    Chest.Click(L"TM_B24Drawer");
    EXPECT_EQ(Chest.Ran(L"a_locked_B24Spice"), 1);
}

TEST_F(Region_24_3, AResetPutsTheRecipeAsideAndLeavesEightDotsOnEachKnob)
{
    Start();
    Turn({1, 4});
    Chest.Run(L"B24_R3_OpenFast");
    EXPECT_TRUE(IsSheetAt(0, 0));
    Chest.Run(L"a_reload_minigame");
    Chest.Step(0.3f);
    EXPECT_TRUE(IsSheetAt(180, -170));
    EXPECT_THAT(Dots(), ElementsAre(8, 8, 8, 8));
}

TEST_F(Region_24_3, TwoTurnsMayBeTriedBeforeTheStoryComesToIt)
{
    Start(false);
    Chest.Click(Sheet);
    Turn({1, 2, 3});
    EXPECT_THAT(Dots(), ElementsAre(0, 0, 9, 9));
    Chest.Run(L"B24_R3_start_MG");
    Turn({3});
    EXPECT_THAT(Dots(), ElementsAre(0, 0, 9, 0));
}

TEST_F(Region_24_3, ASkipTurnsTheKnobsHomeWhateverSheClicksMeanwhile)
{
    Start();
    Chest.Click(L"TM_B24Krutilka_3");
    Chest.Run(L"B24_R3_MG_skip");
    Turn({1});
    Chest.Click(Sheet);
    Chest.Run(L"a_reload_minigame");
    Chest.Step(1.5f);
    EXPECT_THAT(Dots(), ElementsAre(1, 2, 7, 7));
    EXPECT_TRUE(IsSheetAt(180, -170));
    EXPECT_EQ(Chest.Ran(Win), 1);
}

TEST_F(Region_24_3, ClosedItHearsNothingAndBeginsAnew)
{
    Start();
    Turn({1, 1, 4});
    Chest.Leave();
    Chest.Run(L"B24_R3_OpenFast");
    Chest.Run(L"B24_R3_MG_skip");
    Start();
    Chest.Step(2);
    EXPECT_THAT(Dots(), ElementsAre(9, 9, 9, 9));
    Chest.Solve();
    EXPECT_EQ(Chest.Ran(Win), 1);
}

TEST(Region_24_3Damaged, WithoutSheetMeshesAndMostPicturesItCanStillBeSkipped)
{
    DamagedBench<CRegion_24_3> chest(File, R"(<Object NameModel="S_ShadowKrutilka_3"/>
        <Object NameModel="O_B24Krutilka_1_%.2d" Numbers="1 20" Visible="0"/>)");
    chest.StartWith(Active);
    for (const wchar_t* name : {L"B24_R3_active_MG", L"B24_R3_OpenFast", L"B24_R3_MG_skip"})
    {
        chest.Run(name);
        chest.Click({0, 0});
    }
    chest.Step(2);
    EXPECT_THAT(chest.Drawn(), ElementsAre(L"S_ShadowKrutilka_3", L"O_B24Krutilka_1_03"));
    EXPECT_EQ(chest.Ran(Win), 1);
}
