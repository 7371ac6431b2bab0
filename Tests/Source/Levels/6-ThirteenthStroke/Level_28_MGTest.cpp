#include "Levels/6-ThirteenthStroke/Level_28_MG.h"

#include "Benches/SceneBench.h"
#include "Players/InfoPlayer.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <regex>
#include <set>

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr auto File = L"Back_28_MG.xml", Won = L"a_win_mg_b28_mg";
constexpr auto One = L"T_B28Key01", Two = L"T_B28Key02";

struct Level_28_MG : testing::Test
{
    SceneBench<CLevel_28_MG> Organ{File};

    Level_28_MG() { Organ.Start(); }

    bool LiesAt(const wchar_t* card, float x, float z)
    {
        return kvtmath::Distance2D(Organ.Hand().PivotOf(card), {x, 0, z}) < 1;
    }
};

TEST_F(Level_28_MG, TheMeritIsForFortySecondsFromTheLastReset)
{
    Organ.Step(40);
    Organ.Solve();
    EXPECT_EQ(Organ.Ran(Won), 1);
    EXPECT_THAT(TempPlayer.Achievements, IsEmpty());

    Organ.Leave();
    Organ.Start();
    Organ.Step(40);
    Organ.Run(L"a_reload_minigame");
    Organ.Solve();
    EXPECT_THAT(TempPlayer.Achievements, ElementsAre(13));
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B28_MG"));
    EXPECT_EQ(Organ.CountProblems(), 0);
}

TEST_F(Level_28_MG, ACardIsFixedOnItsPinsAndStaysWhereverElseItIsLetGo)
{
    const struct
    {
        float X, Z;
        const wchar_t* Answer;
    } elsewhere[] = {{-54.9f, -30, L"a_b28_mg_nearly"},
                     {0, 200, nullptr},
                     {60, -30, L"a_b28_mg_covered"}, // the frame of the fourth card
                     {180, -30, L"a_b28_mg_covered"}};
    int answered = 0;
    for (const auto& [x, z, answer] : elsewhere)
    {
        Organ.Hand().Put(One, {x, z});
        Organ.Step(0.6f);
        EXPECT_TRUE(LiesAt(One, x, z)) << x;
        answered += answer != nullptr;
        EXPECT_EQ(Organ.Ran(L"a_b28_mg_covered") + Organ.Ran(L"a_b28_mg_nearly"), answered) << x;
        EXPECT_TRUE(!answer || Organ.Ran(answer)) << x;
    }
    Organ.Hand().Put(One, {-55.1f, -30});
    EXPECT_EQ(Organ.Ran(L"a_b28_mg_plays_1"), 1);
    Organ.Step(0.6f);
    EXPECT_TRUE(LiesAt(One, -60, -30));

    Organ.Hand().Put(Two, {-90, 30});
    EXPECT_EQ(Organ.Ran(L"a_b28_mg_covered"), 2) << "No pins can be seen below another card";
}

TEST_F(Level_28_MG, ACardWaitsUntilTheOneBeforeItLiesOnItsPins)
{
    Organ.Hand().Put(Two, {150, 30});
    EXPECT_EQ(Organ.Ran(L"a_b28_mg_not_yet"), 1);
    Organ.Hand().Put(One, {-50, -30});
    Organ.Hand().Put(Two, {150, 30});
    EXPECT_EQ(Organ.Ran(L"a_b28_mg_one_is_wrong"), 1);
    EXPECT_EQ(Organ.Ran(L"a_b28_mg_not_yet"), 1);
    Organ.Step(1.2f);
    EXPECT_TRUE(LiesAt(Two, -482, 312));

    Organ.Hand().Put(One, {-57, -30});
    Organ.Hand().Put(Two, {0, 200});
    EXPECT_TRUE(LiesAt(Two, 0, 200));
}

TEST_F(Level_28_MG, AClickedCardFollowsUntilTheRightButtonSendsItBack)
{
    Organ.Click(One);
    Organ.Hand().RightClick(); // it has not moved, so it can be taken again at once
    Organ.Hand().ClickAtOnce(One);
    Organ.Hover({0, 0});
    EXPECT_FALSE(LiesAt(One, -448, -225));
    Organ.Hand().RightClick();
    Organ.Step(1.1f);
    EXPECT_TRUE(LiesAt(One, -448, -225));
}

TEST_F(Level_28_MG, NoCardIsTakenWhileTheOneBeforeStillSlides)
{
    Organ.Hand().Put(One, {-57, -30});
    Organ.Hand().ClickAtOnce(Two);
    Organ.Hover({0, 200});
    Organ.Step(0.6f);
    EXPECT_TRUE(LiesAt(One, -60, -30));
    EXPECT_TRUE(LiesAt(Two, -482, 312));
}

TEST_F(Level_28_MG, ACardThatIsLetGoBehindThePanelComesBack)
{
    Organ.Hand().Put(One, {0, -290});
    Organ.Step(1.1f);
    EXPECT_TRUE(LiesAt(One, -448, -225));
    Organ.Hand().Put(One, {0, -270});
    Organ.Step(1.1f);
    EXPECT_TRUE(LiesAt(One, 0, -270));
}

TEST_F(Level_28_MG, ASkipEndsTheSlideAndLeavesTheWinToTheScript)
{
    Organ.Hand().Put(One, {-57, -30});
    Organ.Step(0.4f);
    Organ.Run(L"a_skip");
    Organ.Step(0.3f);
    EXPECT_FALSE(LiesAt(Two, 150, 30)) << "It flies for half a second";
    Organ.Run(L"a_reload_minigame");
    Organ.Step(0.3f);
    Organ.Hand().Put(Two, {0, 200});
    EXPECT_TRUE(LiesAt(Two, 150, 30));
    EXPECT_EQ(Organ.Ran(Won), 0);
    EXPECT_THAT(TempPlayer.CompletedMinigames, ElementsAre(L"B28_MG"));
}

// The drawing alone knows the holes and pins.
struct OrganDrawing : testing::Test
{
    std::string Text;

    OrganDrawing()
    {
        std::ifstream file(ORGAN_DRAWING);
        Text.assign(std::istreambuf_iterator(file), {});
    }

    std::set<std::pair<int, int>> Find(const std::string& id, const std::regex& place, int shift) const
    {
        const size_t start = Text.find("id=\"" + id + "\"");
        const std::string line = start < Text.size() ? Text.substr(start, Text.find('\n', start) - start) : "";
        std::set<std::pair<int, int>> found;
        for (std::sregex_iterator it(line.begin(), line.end(), place), end; it != end; ++it)
        {
            found.emplace(std::stoi((*it)[1]) + shift, std::stoi((*it)[2]));
        }
        return found;
    }

    bool Fits(int card, int frame) const
    {
        static const std::regex hole(R"(M(-?\d+) (-?\d+)a6 6)"), pin(R"re(#pin" x="(-?\d+)" y="(-?\d+)")re");
        const auto holes = Find("card" + std::to_string(card), hole, 6);
        const auto pins = Find("frame" + std::to_string(frame), pin, 0);
        EXPECT_EQ(holes.size(), 8u);
        EXPECT_EQ(pins.size(), 4u);
        return std::ranges::includes(holes, pins);
    }
};

TEST_F(OrganDrawing, EachCardLetsThePinsOfItsOwnFrameThroughAndOfNoOther)
{
    for (int card = 1; card <= 4; card++)
    {
        for (int frame = 1; frame <= 4; frame++)
        {
            EXPECT_EQ(Fits(card, frame), frame == card) << card << " in " << frame;
        }
    }
}

TEST(Level_28_MGDamaged, WhatIsLeftIsDrawnAndCanBeSkipped)
{
    DamagedBench<CLevel_28_MG> organ(File, R"(<Object NameModel="S_StarMebel"/>
        <Object NameModel="S_B28Key02Inner" Visible="0"/><Object TriangleModel="T_B28Key01"/>)");
    organ.Start();
    organ.Click(One);
    organ.Run(L"a_skip");
    organ.Step(1);
    EXPECT_TRUE(organ.Shows(L"S_B28Key02Inner"));
}

}
