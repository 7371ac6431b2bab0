// The one who vouches for the whole story must herself notice when something is wrong. She gets the game with a story
// of the test: the boat on the Landing holds a knob, which is to be pressed four times.

#include "Benches/Evenings.h"
#include "Benches/Solution.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Support/BuiltGame.h"
#include "Support/TestFolder.h"

#include <gtest/gtest-spi.h>

namespace {

using EEnd = CStoryPlayer::EEnd;

std::vector<int> Visits; // the presses at each
// The solution reads this while it plays, so a test can change it before Play; the fixture sets it
// back to 4.
int PressesInSolution = 4;

class CKnob : public CRegionPuzzle
{
public:
    CKnob() : CRegionPuzzle({}) {}

private:
    // Every start of the puzzle opens a new count at 0. A stop and return therefore shows as a
    // second entry.
    void Start() override { Visits.push_back(0); }
    void Step(float, const Pointer& pointer) override
    {
        // The count rises only for a press on the knob, as the earlier conditions are tested
        // first. Comparing with exactly 4 runs the win once; a fifth press would do nothing.
        if (pointer.Pressed && pointer.Over(Mesh(*this, L"T_Knob")) && ++Visits.back() == 4)
        {
            RunAction(L"a_win");
        }
    }
};

// This object and the solution below are tied to the scene by the name Knob.xml alone; nothing
// refers to the variables.
const SceneClass<CKnob> Joins{L"Knob.xml"};

const Solution Presses(L"Knob.xml", [](CHand& hand) {
    for (int i = 0; i < PressesInSolution; i++)
    {
        hand.Click(L"T_Knob");
    }
});

struct StoryPlayer : testing::Test
{
    CAlteredGame Data;
    CTestFolder Home;

    StoryPlayer()
    {
        Visits.clear();
        PressesInSolution = 4;
        // The closing tag is replaced by the new entry and the tag itself, so the game's own
        // regions stay in the list.
        Data.Replace("Data/Regions/Regions.xml", "</Regions>", R"(<Region Xml="Knob.xml"/></Regions>)");
        Data.Write("Data/Regions/Knob.xml", R"(<Back><Objects><Object TriangleModel="T_Knob"/></Objects>
            <Logic><Simple Kind="hint" Name="Knob" Triangle="T_Knob"/></Logic></Back>)");
        Data.Write("Data/Regions/Knob.KVTT", R"(<Meshes><Mesh Name="T_Knob" Width="60" Height="60"/></Meshes>)");
        Data.Write("Data/Localisation/en/Knob.xml",
                   R"(<Texts><Section Name="k_minigame"><Text Key="t_knob">Press it.</Text></Section></Texts>)");
        Data.Write("Data/Logic/Steps.xml", R"(<Steps><Level NameStep="S1" NameState="InitEpisod" Value="0"/>
            <Level NameStep="S2" NameState="CalculateEpisod" Value="0"/></Steps>)");
    }

    // The reward is pasted into a_win after the hint on the knob has been deleted. By default it
    // ends the episode. With an empty reward neither a hint nor an end is left, which makes the
    // dead end; with a level that does not exist it makes the warning.
    EEnd Play(CEvenings::SHabits habits, const std::string& reward = R"(<Run Type="End" par1="Episode" time="1"/>)")
    {
        Data.Write("Data/Logic/Episod_0.xml", R"(<Episod Name="0"><End Value="1"/>
            <Actions><Action Name="a_episod_start"><Open Type="Level" par1="Back_1.xml"/></Action></Actions>
            <Back Name="Back_1.xml"><Beg Value="1"/><Actions>
              <Action Name="a_back_beg"><Open Type="Sadanie_simple" par1="region" par2="B1R1"/>
                <Open Type="Sadanie_simple" par1="hint" par2="Knob"/></Action>
              <Action Name="mc_region_B1R1"><Run Type="Region" par1="Knob.xml" par2="B1R1"/></Action></Actions>
              <Region Name="Knob.xml"><End Value="1"/><Actions>
                <Action Name="a_back_start"><Run Type="GamePanel" par1="minigame" par2="t_knob"/></Action>
                <Action Name="a_skip"><Run Type="Action" par1="a_win" time="1.2"/></Action>
                <Action Name="a_win"><Run Type="GamePanel" par1="push"/>
                  <Delete Type="Sadanie_simple" par1="hint" par2="Knob"/>)" +
                                                  reward + "</Action></Actions></Region></Back></Episod>");
        // The altered data is set here, so a test names only the habits it is about.
        habits.Computer.Data = Data.Get();
        // The condition is never true, so it is not what stops her.
        return CEvenings(Home.Get(), habits).PlayUntil(L"0", [] { return false; });
    }
};

TEST_F(StoryPlayer, SolvesAPuzzleAfterAStopInItsMiddle)
{
    EXPECT_EQ(Play({.StopsInPuzzles = true}), EEnd::StoryOver);
    // Three presses before the stop, then all four again, since the puzzle does not keep its
    // count. The extra parentheses keep the macro from splitting at the comma.
    EXPECT_EQ(Visits, (std::vector{3, 4}));
}

TEST_F(StoryPlayer, SkipsItInAHurry)
{
    EXPECT_EQ(Play({.Pace = EPace::Hurried}), EEnd::StoryOver);
    // One visit without a press: a_skip runs a_win after 1.2 seconds and the story ends just the
    // same.
    EXPECT_EQ(Visits, (std::vector{0}));
}

TEST_F(StoryPlayer, NoticesASolutionThatDoesNotWin)
{
    PressesInSolution = 3;
    // With three presses the count stops at 3 and a_win is not run. The macro wants exactly one
    // failure with this text, so a second complaint would fail the test too. Unlike its fatal
    // sister it may call a member such as Play.
    EXPECT_NONFATAL_FAILURE(Play({}), "The solution does not win. She is in Knob.xml");
}

TEST_F(StoryPlayer, NoticesADeadEnd)
{
    EXPECT_NONFATAL_FAILURE(Play({}, ""), "The hints lead nowhere");
}

TEST_F(StoryPlayer, NoticesAWarning)
{
    EXPECT_NONFATAL_FAILURE(Play({}, R"(<Open Type="Level" par1="Nowhere.xml"/>)"), "Nowhere.xml");
}

}
