#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"

// A LineFigure with its models and sounds: points that are joined in one stroke, by clicks or with the button held. The
// stroke begins with a press on any point, unless the figure has its own beginning. One that is stuck turns red, and is
// wiped after a moment; until then no press is read. What marks its end stays where it got stuck: mostly that is a good
// place to begin.
class TracedFigure
{
public:
    struct Look
    {
        const wchar_t *Point, *Mesh, *Line; // patterns, counted from 1
        const wchar_t* ClickSound;          // may have a place for the number of the point
        const wchar_t* StuckSound;
        // Of lights, which are seen only where the stroke has come; a stuck one flashes for two seconds. Else the
        // points always show, those that the stroke has reached in gold; a stuck one fades within a second.
        bool Lights = false;
        bool OneWay = false;
        const wchar_t* End = nullptr; // model that stands on the end of the stroke
        int Begin = kvt::None;        // point where each stroke begins by itself
    };

    TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Look& look);

    void CloseAfter(int point, std::span<const int> lines) { Stroke.CloseAfter(point, lines); } // see there

    void Start(const CBaseBack& scene);
    void Wipe();
    void ShowSolved();                 // lights only light all their points
    bool Move(float dt);               // true: a stuck stroke is still seen. Until it is gone no press is read
    bool Step(const Pointer& pointer); // true: this click has solved it
    bool IsSolved() const { return Solved; }
    bool IsStuck() const { return Stuck.Running(); }
    int GetEnd() const { return Stroke.End(); }
    bool HasReached(int point) const { return Stroke.IsLit(point); }
    int FindClosed(const Pointer& pointer) const; // point under it to which only a closed line leads, or None
    bool EndsAtClosed() const;                    // such a line leads on from its end
    bool EndsUnder(const Pointer& pointer) const; // the pointer is on the stroke's end
    int FindPointUnder(const Pointer& pointer) const; // or None
    bool IsDrawn(int line) const { return Stroke.IsDrawn(line); }

    void RenderLines(float alpha = 1) const;
    void RenderPoints(float alpha = 1) const;

private:
    void Clear();
    void Click(int point);
    void FollowStroke();
    float GetStrength() const; // of a stuck stroke

    Look Own;
    LineFigure Stroke;
    std::vector<SLinePoint> Points;
    std::vector<SLineSegment> Lines;
    SPiece EndMark;
    int EndPoint = kvt::None; // where that stands
    Timer Stuck;
    bool Solved = false;
};
