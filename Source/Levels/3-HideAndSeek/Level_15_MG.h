#pragma once

#include "Levels/3-HideAndSeek/HullNet.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

class CMaxAnim2;

// The hull of the Maybe: the mallet taps from one chalk circle to the next, and the knock tells how thick the plank is.
// What was heard is written into the circle. A knock beside the circles sounds too, and makes them beckon. It is solved by
// a tap on the thin spot, whose circle is the largest.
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

    struct SChalk : SOverlayPiece
    {
        float Seen = 0; // it comes and goes within a moment

        void Fade(bool isShown, float dt);
    };

    void Tap(int circle);
    void KnockBeside();
    void Strike(const kvtmath::Vec3& place);
    void StopHammer();
    void DrawCircle(int circle) const;
    void DrawKnock(int circle) const;

    HullNet Net;
    std::array<SChalk, HullNet::CircleCount> Circles;
    std::array<SChalk, HullNet::StickCount> Sticks;
    std::array<SPiece, HullNet::KnockCount> Knocks; // drawn into each circle that has answered so
    SChalk Scuff;                                   // of a knock beside them
    kvtgame::CTriangleObject3D* Planks = nullptr;
    CMaxAnim2* Hammer = nullptr;
    float Beckoning = 0;  // the circles that are shown swell, 1 to 0
    kvtmath::Vec3 Struck; // where the last tap was
};
