#pragma once

#include "Levels/6-ThirteenthStroke/RibbonFigure.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Tavo/Core/Find.h"

#include <memory>

// The late parcel: two clicks swap two wax seals, and the ribbons follow them. It is tied three times over; a knot
// comes off when every ribbon lies as its label shows.
class CLevel_36_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    using OwnedModel = std::unique_ptr<kvtgame::CStaticObject3D>;

    struct SGuide // a label
    {
        OwnedModel Unlit, Lit;
    };
    enum class EState
    {
        Waiting,
        Swapping,
        Pausing, // before the next figure
        Fading,  // after a skip
        Solved
    };

    void StartPuzzle();
    void Skip();
    void ResetFigure();
    void LoadPoints();
    void CreateGuides();
    void SetFigure(int number, EState state);
    void ShowSolved();

    void Step(float dt, const Pointer& pointer);
    void HandleClick(const Pointer& pointer);
    void Select(int point);
    void UpdateSwap(float dt);
    void CheckFigure();
    void ShowEffect();

    bool IsFaint(const RibbonFigure::Pair& strip) const;
    void RenderOwn(const OwnedModel& model);
    void RenderStrips(const RibbonFigure::SRibbon& ribbon, float alpha);
    void RenderPoints(float alpha) const;

    RibbonFigure::Slots Slots;
    RibbonFigure Figure;
    std::array<CFlyingPiece, RibbonFigure::PointCount> Points;
    std::array<OwnedModel, RibbonFigure::ColourCount> Strips; // one serves all strips of its colour
    std::array<SGuide, RibbonFigure::ColourCount> Guides;     // of the figure on show
    int First = kvt::None, Second = kvt::None;                // the selected points
    int Touched = kvt::None;                                  // the point under the cursor
    EState State = EState::Solved;
    Flight Progress; // of the pause and the fade
};
