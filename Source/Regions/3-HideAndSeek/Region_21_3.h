#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/3-HideAndSeek/KegFloor.h"

#include <array>

// The cellar under Customs Lane: seven kegs, seen from above, are dragged to and fro. It is solved when the black one
// has a clear way to the ramp; it goes there by itself.
class CRegion_21_3 : public CRegionPuzzle
{
public:
    CRegion_21_3();

protected:
    void Start() override;
    void Skip() override;
    bool IsActive() const override;
    bool Move(float dt) override { return FlyAll(Kegs, dt); }
    bool IsSolved() const override { return Floor.IsWayOutClear(); } // she may still hold the last keg
    void OnWin() override { SendTarOut(0); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SKeg : CFlyingPiece
    {
        SPiece Shadow;
    };

    void Reach(const Pointer& pointer);
    void Drag(const Pointer& pointer);
    void SendTarOut(float hop);
    bool IsDrawn(const SKeg& keg) const;

    KegFloor Floor;
    std::array<SKeg, KegFloor::Count> Kegs;
    int Lit = kvt::None, Dragged = kvt::None;
    kvtmath::Vec3 LastAt; // the pointer in the frame before
    float TarStays = 0;   // seconds on the ramp, until the script has taken it over
};
