#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Regions/RegionPuzzle.h"

#include <array>
#include <optional>

// A close-up with an eye of ten points and twelve lines, to be drawn in one stroke from point to point. A stroke that
// is stuck flashes red for two seconds, and is wiped. The stroke itself is a LineFigure, which serves any other figure.
class CRegionFigure : public CRegionPuzzle
{
protected:
    struct Names
    {
        const wchar_t* PointAnchor;
        const wchar_t* Meshes;     // pattern, counted from 1
        const wchar_t* Active;     // logic value; the stroke is shown and goes on only while it is 1
        const wchar_t* Win;        // list of the script, also after a skip
        const wchar_t* ClickSound; // may have a place for the number of the point
    };

    explicit CRegionFigure(const Names& names);

    void Start() override;
    void Skip() override;
    void Reset() override; // a win outlasts it
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SPoint : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
    };

    void Wipe();
    void Click(int point);
    void Win();
    void Draw(const SPiece& piece) const;

    Names Own;
    std::array<SPoint, 10> Points;
    std::array<SPiece, 12> Lines;
    LineFigure Stroke;
    std::optional<float> StuckFor; // seconds
    bool AllLit = false;           // by a skip
    bool Won = false;
};
