#pragma once

#include "Levels/3-HideAndSeek/HullNet.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

class CMaxAnim2;

// The hull of the Maybe: the mallet taps from one chalk circle to the next, and the knock tells how thick the plank is.
// What was heard stays written on the planks. It is solved by a tap on the thin spot.
class CLevel_15_MG : public CLevelPuzzle
{
public:
    CLevel_15_MG();

private:
    void Start() override;
    void Skip() override { StopHammer(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void Tap(int circle, const kvtmath::Vec3& place);
    void StopHammer();
    void DrawKnock(int circle) const;

    HullNet Net;
    std::array<SOverlayPiece, HullNet::CircleCount> Circles;
    std::array<SPiece, HullNet::StickCount> Sticks;
    std::array<SPiece, HullNet::KnockCount> Knocks; // drawn into each circle that has answered so
    CMaxAnim2* Hammer = nullptr;
    kvtmath::Vec3 Struck; // where the last tap was
};
