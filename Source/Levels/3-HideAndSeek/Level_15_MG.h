#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

class CMaxAnim2;

// The rules of sounding the hull: a net of circles and sticks, of which only the last two tapped circles, their sticks
// and their neighbours are seen. Circles and sticks count from 0.
class HullNet
{
public:
    static constexpr int CircleCount = 56, StickCount = 134;
    static constexpr int KnockCount = 4;
    static constexpr int FirstCircle = 7, ThinSpot = 47;
    static constexpr int Gap = 39; // no circle has this number

    void Tap(int circle); // one of the last two changes nothing

    bool ShowsCircle(int circle) const;
    bool ShowsStick(int stick) const;
    static int GetKnock(int circle); // 1 thud, 2 tock, 3 tink, 4 clank

private:
    bool IsSelected(int circle) const;

    std::vector<int> Selection; // at most two, the older first
};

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
