#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The honey door: a bee is painted across a disc and two rings, which spring round when the key is turned. They are
// dragged round their middle, and it is solved when she lets go with all three nearly at home.
class CRegion_34_2 : public CRegionPuzzle
{
public:
    CRegion_34_2();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SDisc : SOverlayPiece
    {
        float Angle = 0; // radians, counter-clockwise, between -pi and pi; 0 is home
    };
    enum class EState
    {
        Locked,
        Opening, // they turn from home to their start angles
        Playing,
        Settling, // they ease home
        Solved
    };

    void SetStartAngles();
    void Begin(EState motion);
    void ShowAngles(float part) const; // each disc at this part of its angle
    void UpdateOpening(float dt);
    void UpdateHover(float dt, const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void UpdateSettle(float dt);

    std::array<SDisc, 3> Discs;
    EState State = EState::Locked;
    SDisc* Dragged = nullptr;
    TurnDrag Drag;
    Flight Motion; // the time of the opening and of the settling
};
