#pragma once

#include "Levels/3-HideAndSeek/HullNet.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>

class CMaxAnim2;

// The hull of the Maybe: the mallet taps from one chalk circle to the next, and the knock tells how thick the plank is.
// It is solved by a tap on the thin spot.
class CLevel_15_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    using SCircle = SOverlayPiece;

    void Start();
    void Skip();
    void ResetGraph();
    void BuildGraph();

    void UpdateTaps(const Pointer& pointer, float dt);
    void Tap(int circle, const kvtmath::Vec3& place);
    void CheckThinSpot(int circle);
    void Win();

    void MoveHammer();
    void StopHammer();
    void RenderPieces() const;
    void RenderCircle(int circle) const;

    HullNet Net;
    std::array<SCircle, HullNet::CircleCount> Circles;
    std::array<SPiece, HullNet::StickCount> Sticks;
    std::array<SPiece, HullNet::KnockCount> Signs; // drawn into each circle: how it sounds
    CMaxAnim2* Hammer = nullptr;
    kvtmath::Vec3 Struck; // where the last tap was
    bool Over = false;    // won or skipped: no input until the next start
};
