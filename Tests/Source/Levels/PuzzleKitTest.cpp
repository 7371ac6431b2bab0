/*
 * Plays the puzzle helpers through short scripted inputs and compares what they answer. Carrying
 * needs a scene and a mouse, so PlayCarry feeds a string of moves to the engine, steps it after
 * each and returns events and resting place as text for a table of rules. The other helpers need
 * no scene; their tests call one object several times, so a later expectation mostly builds on
 * what the earlier calls left.
 */
#include "Benches/SceneBench.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Math/Angles.h"

#include <sstream>

#include <gtest/gtest.h>

using kvtmath::QuarterTurn;
using kvtmath::Vec3;

namespace {

// A piece at x = 10 is pressed at x = 0. Then come a player's moves: "v" presses, "^" releases, "R" is the right
// button, "out" leaves the window, a number moves there. Answers the events, and where the piece is in the end.
std::string PlayCarry(const CarryRule& rule, const std::string& moves, bool finger = false)
{
    SceneBench<CBaseLevel> scene(L"Back_1.xml", "");
    kvtcore::CInputMouseWinPC& mouse = *CGlobalMouseGetInstance2();
    mouse.SetTouch(finger);
    scene.Engine().Move({});
    scene.Engine().Press();
    Carry carry(rule);
    // The pointer is already pressed at 0, so the piece is gripped 10 to its left and keeps that
    // distance where the rule has a grip.
    carry.Take({10, 0, 0}, Pointer(*scene, scene.Engine().Cursor()));

    std::ostringstream result;
    std::istringstream words(moves);
    for (std::string word; words >> word;)
    {
        if (word == "v" || word == "^" || word == "R")
        {
            mouse.Feed(word == "R", word != "^");
        }
        else
        {
            // Leaving the window repeats the last x, so a drop on "out" shows where the piece
            // already was.
            mouse.FeedMove(word == "out" ? mouse.GetPoint().x : std::stof(word), 0, word != "out");
        }
        scene.Engine().Step();
        // Indexed by the number of the step's result, so the order must match that enum. The empty
        // first word keeps uneventful steps out of the text.
        constexpr const char* names[] = {"", "clicked ", "drop ", "cancel "};
        result << names[int(carry.Step(Pointer(*scene, scene.Engine().Cursor())))];
    }
    result << (carry.Holds() ? "held at " : "at ") << carry.Place().x;
    return result.str();
}

}

TEST(Carry, APieceIsDraggedOrClickedAsItsRuleSays)
{
    // A pointer at 50 puts the piece at 60. Moving by 5 is still a click, by 50 a drag, and going
    // back to 1 does not undo the drag. For a dragging finger the shift counts: 50 + 10 - 30 = 30.
    const CarryRule plain{.Threshold = 5, .Shift = {-30, 0, 30}};
    // Not latched, so the distance at the release decides: back at 1 it is a click and the piece
    // stays held. The right button cancels it after a click, not during a drag.
    const CarryRule measuredLast{.Threshold = 5, .Latched = false, .Cancel = CarryRule::Clicked};
    // The piece waits at 10 until the pointer is farther than 5 away, then sits right on it: 6,
    // not 16.
    const CarryRule late{.Threshold = 5, .AtOnce = false, .DropPhase = 1, .Cancel = CarryRule::No, .Grip = false};
    const struct
    {
        CarryRule Rule;
        const char *Moves, *Result;
        bool Finger = false;
    } cases[] = {
        {plain, "3", "held at 13"},
        {plain, "50 ^ 70", "drop at 60"},
        {plain, "50 1 ^", "drop at 11"},
        {plain, "5 ^ 80 v", "clicked held at 90"},
        {plain, "^ 80 v ^", "clicked drop at 90"},
        {plain, "^ 80 out", "clicked drop at 90"},
        {plain, "50 R", "cancel at 60"},
        {plain, "50 ^", "drop at 30", true},
        {plain, "^ 80 v ^", "clicked drop at 90", true},
        {measuredLast, "50 1 ^", "clicked held at 11"},
        {measuredLast, "50 R ^", "drop at 60"},
        {measuredLast, "^ R", "clicked cancel at 10"},
        {late, "3", "held at 10"},
        {late, "6", "held at 6"},
        {late, "^ R 80 out", "clicked held at 80"},
        {late, "^ 80 v", "clicked drop at 80"},
        {late, "^ 80", "clicked held at 10", true},
    };
    for (const auto& one : cases)
    {
        EXPECT_EQ(PlayCarry(one.Rule, one.Moves, one.Finger), one.Result) << one.Moves;
    }
}

TEST(PuzzleRules, OnlyButtonsThatAreDownCountForACode)
{
    constexpr int code[] = {2, 0, 1};
    CodeEntry entry;
    // Buttons stay down between calls: 2, then 2 1 0, then 1 goes up and comes down last, which
    // gives 2 0 1, the code itself.
    const auto after = [&](std::initializer_list<int> buttons) {
        std::ranges::for_each(buttons, [&](int button) { entry.Toggle(button); });
        return std::tuple(entry.PrefixOk(code), entry.SameSet(code), entry.SameOrder(code));
    };
    EXPECT_EQ(after({2}), std::tuple(true, false, false));
    EXPECT_EQ(after({1, 0}), std::tuple(false, true, false));
    EXPECT_EQ(after({1, 1}), std::tuple(true, true, true));
    EXPECT_EQ(after({3}), std::tuple(false, false, false));
    EXPECT_FALSE(entry.Toggle(3));
}

TEST(PuzzleRules, TwoTriesAreFreeAndAnActivePuzzleCostsNone)
{
    FreeTries tries;
    EXPECT_TRUE(tries.Take(true) && tries.Take(false) && tries.Take(false));
    EXPECT_FALSE(tries.Take(false));
    EXPECT_TRUE(tries.Take(true));
}

TEST(PuzzleRules, TurnsGoRound)
{
    // Twelve places count from 0, so 11 + 2 comes round to 1, and 1 - 3 to 10.
    LookRing ring{std::vector<kvtgame::CStaticObject3D*>(12), 11};
    ring.Turn(2);
    EXPECT_EQ(ring.Shown, 1);
    ring.Turn(-3);
    EXPECT_EQ(ring.Shown, 10);

    StepTurn steps{3};
    EXPECT_FLOAT_EQ(steps.Angle(0.5f), 3.5f * QuarterTurn);
    steps.Turn();
    EXPECT_EQ(steps.Angle(), 0);

    const Vec3 centre{5, 0, 5};
    TurnDrag drag;
    drag.Begin(centre, {5, 0, 15});
    // The centre gives no direction, so the answer is 0 and the old direction stays. Later answers
    // are the turn since the previous call, hence a quarter twice.
    EXPECT_EQ(drag.Delta(centre, centre), 0);
    EXPECT_FLOAT_EQ(drag.Delta(centre, {-5, 0, 5}), QuarterTurn);
    EXPECT_FLOAT_EQ(drag.Delta(centre, {5, 0, -5}), QuarterTurn); // across the angle at which half a turn ends
}

TEST(PuzzleRules, AFigureIsDrawnInOneStrokeOrGetsStuck)
{
    using enum LineFigure::Result;
    constexpr std::pair<int, int> kite[] = {{0, 1}, {1, 2}, {2, 0}, {2, 3}}; // a triangle with a tail
    LineFigure figure(4, kite);
    const auto stroke = [&](std::initializer_list<int> points) {
        figure.Clear();
        std::vector<LineFigure::Result> results;
        std::ranges::for_each(points, [&](int point) { results.push_back(figure.Click(point)); });
        return results;
    };
    EXPECT_EQ(stroke({3, 2, 1, 0, 2}), (std::vector{Point, Line, Line, Line, Complete}));
    EXPECT_EQ(stroke({4, 0, 0, 3, 2, 0, 3}), (std::vector{None, Point, None, None, Line, None, Stuck}));
    EXPECT_TRUE(figure.IsLit(0) && figure.IsDrawn(2));
    EXPECT_FALSE(figure.IsLit(1) || figure.IsDrawn(0));
    figure.ShowAll();
    EXPECT_TRUE(figure.IsLit(1) && figure.IsDrawn(0));
    EXPECT_FALSE(figure.CanClick(1));
}
