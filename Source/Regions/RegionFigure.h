#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TracedFigure.h"

// Lines between the same ten points, each to be taken from its first end to its second. Points count from 0.
struct OneWayFigure
{
    std::span<const std::pair<int, int>> Lines;
    const wchar_t* Line; // pattern of their models, counted from 1
};

// A close-up with an eye of ten points and twelve lines, all of them lights, to be drawn in one stroke. Further figures
// may follow it.
class CRegionFigure : public CRegionPuzzle
{
protected:
    struct Names
    {
        const wchar_t* PointAnchor;
        const wchar_t* Meshes;        // pattern, counted from 1
        const wchar_t* Active;        // logic value; the stroke is shown and goes on only while it is open
        const wchar_t* Win;           // list of the script, also after a skip
        const wchar_t* ClickSound;    // may have a place for the number of the point
        const wchar_t* End = nullptr; // model that stands on the end of the stroke
        std::span<const OneWayFigure> Further = {};
    };

    static constexpr auto LineAnchor = L"S_Line_04";

    explicit CRegionFigure(const Names& names);

    void Start() override;
    void Reset() override { GetFigure().Wipe(); }
    void Skip() override;
    bool IsSolved() const override { return IsLast() && Figures[Shown].IsSolved(); }
    bool Move(float dt) override { return GetFigure().Move(dt); }
    void Step(float /*dt*/, const Pointer& pointer) override { GetFigure().Step(pointer); }
    void DrawPieces(const Anchor& anchor) override;
    virtual float GetBrightness() const { return GetOpenAlpha(); } // of all its lights

    TracedFigure& GetFigure() { return Figures[Shown]; }
    size_t GetNumber() const { return Shown; } // from 0
    bool IsLast() const { return Shown + 1 == Figures.size(); }
    void ShowNext() { Shown++; }

private:
    std::vector<TracedFigure> Figures;
    size_t Shown = 0;
};
