#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TracedFigure.h"

// A close-up with an eye of ten points and twelve lines, all of them lights, to be drawn in one stroke.
class CRegionFigure : public CRegionPuzzle
{
protected:
    struct Names
    {
        const wchar_t* PointAnchor;
        const wchar_t* Meshes;     // pattern, counted from 1
        const wchar_t* Active;     // logic value; the stroke is shown and goes on only while it is open
        const wchar_t* Win;        // list of the script, also after a skip
        const wchar_t* ClickSound; // may have a place for the number of the point
    };

    explicit CRegionFigure(const Names& names);

    void Start() override { Eye.Start(*this); }
    void Reset() override { Eye.Wipe(); }
    void Skip() override { Eye.ShowSolved(); }
    bool IsSolved() const override { return Eye.IsSolved(); }
    bool Move(float dt) override { return Eye.Move(dt); }
    void Step(float /*dt*/, const Pointer& pointer) override { Eye.Step(pointer); }
    void DrawPieces(const Anchor& anchor) override;

private:
    TracedFigure Eye;
};
