#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Puzzle.h"

// A LineFigure with its models and sounds: points that are joined in one stroke, by clicks or with the button held. The
// stroke begins with a press on any point. One that is stuck turns red, and is wiped after a moment; until then no
// press is read.
class TracedFigure
{
public:
    struct Look
    {
        const wchar_t *Point, *Mesh, *Line; // patterns, counted from 1
        const wchar_t* ClickSound;          // may have a place for the number of the point
        const wchar_t* StuckSound;
        // Of lights, which are seen only where the stroke has come; a stuck one flashes for two seconds. Else the
        // points always show, those that the stroke has reached in green, and so do the lines once the figure is
        // solved. Of a stuck one only the stroke is drawn, and fades within a second.
        bool Lights = false;
        const wchar_t* End = nullptr; // model that stands on the end of the stroke; until one begins, at its own place
    };

    TracedFigure(int points, std::span<const std::pair<int, int>> lines, const Look& look);

    void Start(const CBaseBack& scene);
    void Wipe();
    void ShowSolved();                 // lights only light all their points
    bool Move(float dt);               // true: a stuck stroke is still seen. Until it is gone no press is read
    bool Step(const Pointer& pointer); // true: this click has solved it
    bool IsSolved() const { return Solved; }
    bool IsStuck() const { return Stuck.Running(); }

    void RenderLines(float alpha = 1) const;
    void RenderPoints(float alpha = 1) const;

private:
    void Click(int point);
    void FollowStroke();
    float GetStrength() const; // of a stuck stroke

    Look Own;
    LineFigure Stroke;
    std::vector<SLinePoint> Points;
    std::vector<SLineSegment> Lines;
    SPiece EndMark;
    Timer Stuck;
    bool Solved = false;
};
