#pragma once

#include "Levels/6-ThirteenthStroke/RibbonFigure.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <memory>

// The late parcel: two clicks swap two wax seals, and the ribbons follow them. It is tied three times over; a knot
// comes off when every ribbon lies as its label shows.
class CLevel_36_MG : public CLevelPuzzle
{
public:
    CLevel_36_MG();

private:
    using OwnedModel = std::unique_ptr<kvtgame::CStaticObject3D>;

    struct SLabel
    {
        OwnedModel Unlit, Lit;
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Figure.IsLast() && Figure.IsComplete(); }
    void OnWin() override { LoosenKnot(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void TieKnot(int number);
    void ShowKnot(const RibbonFigure& figure);
    void ShowSolved();
    void LoosenKnot();
    void ShowEffect();
    void Select(int point);

    bool IsFaint(const RibbonFigure::SRibbon& ribbon, const RibbonFigure::Pair& strip) const;
    void RenderOwn(const OwnedModel& model);
    void RenderStrips(const RibbonFigure::SRibbon& ribbon, float alpha);
    void RenderPoints(float alpha) const;

    SPiece String; // from the lid to its labels
    RibbonFigure::Slots Slots;
    RibbonFigure Figure;
    std::array<CFlyingPiece, RibbonFigure::PointCount> Points;
    std::array<OwnedModel, RibbonFigure::ColourCount> Strips; // one serves all strips of its colour
    std::array<SLabel, RibbonFigure::ColourCount> Labels;     // of the knot on show
    int First = kvt::None, Second = kvt::None;                // the selected points
    int Touched = kvt::None;                                  // the point under the pointer
    int ReadLabel = kvt::None;                                // the colour of the label under the pointer
    Timer Pause, Fading;                                      // before the next knot; after a skip
};
