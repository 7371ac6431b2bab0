#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <span>
#include <utility>
#include <vector>

namespace kvtgame {
class CStaticObject3D;
}

// Rules that several puzzles share. They are small values that know nothing of the mouse, of sounds or of scripts: a
// class turns the pointer into their moves, and their state into its picture.

// Buttons that stay down, in the order in which they were pressed.
class CodeEntry
{
public:
    bool Toggle(int button); // true: it is down now
    void Clear() { Down.clear(); }

    bool Has(int button) const;
    int Count() const { return int(Down.size()); }
    bool SameOrder(std::span<const int> code) const;
    bool SameSet(std::span<const int> code) const;
    bool PrefixOk(std::span<const int> code) const;  // right so far
    int CountRight(std::span<const int> code) const; // from the first on

private:
    std::vector<int> Down;
};

// Before a puzzle is active the player may try it a little.
struct FreeTries
{
    int Left = 2;

    bool Take(bool active); // false: refused
};

// One of several pictures is shown; a click shows the next.
struct LookRing
{
    std::vector<kvtgame::CStaticObject3D*> Looks;
    int Shown = 0;

    void Turn(int by = 1); // also backwards
    void Render(float glow = 0) const;
};

// A thing that turns in whole steps of a circle.
struct StepTurn
{
    int Step = 0, Steps = 4;

    void Turn();                    // the running step is done
    float Angle(float t = 0) const; // radians; t: how far the running step is, 0 to 1
};

// A thing that is dragged round its centre.
struct TurnDrag
{
    kvtmath::Vec3 Last; // from the centre to the pointer

    void Begin(const kvtmath::Vec3& centre, const kvtmath::Vec3& at) { Last = at - centre; }
    // Since the last call: radians, counter-clockwise.
    float Delta(const kvtmath::Vec3& centre, const kvtmath::Vec3& at);
};

// A figure that is to be drawn in one stroke, every line once. Points and lines count from 0.
class LineFigure
{
public:
    enum class Result
    {
        None,  // the click does nothing
        Point, // the stroke begins
        Line,
        Stuck, // a line, after which lines are left but none leads on
        Complete
    };

    LineFigure(int points, std::span<const std::pair<int, int>> lines);

    bool CanClick(int point) const; // the first point, or joined to the stroke's end by a line not yet drawn
    Result Click(int point);
    void Clear();
    void ShowAll();

    bool IsLit(int point) const;
    bool IsDrawn(int line) const;
    int End() const { return StrokeEnd; } // None: the stroke has not begun

private:
    struct SLine
    {
        int A, B;
        bool Drawn = false;

        bool Ends(int point) const { return A == point || B == point; }
    };

    int FindLineTo(int point) const; // from the stroke's end, not yet drawn

    int Points;
    std::vector<SLine> Lines;
    int StrokeEnd = kvt::None;
};
