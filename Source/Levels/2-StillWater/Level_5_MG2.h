#pragma once

#include "Levels/2-StillWater/MothFlight.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

class CSimpleFrameAnim;

// Moon-moths round the torch on the sea wall: while the button is held a net follows the pointer. They flee from a
// hasty one, and it is won when all fifteen are caught.
class CLevel_5_MG2 : public CLevelPuzzle
{
public:
    struct SButterfly : MothFlight
    {
        float Scale = 1, Alpha = 1;
        bool Alive = true, FadingIn = false;
    };

    CLevel_5_MG2();

    const std::vector<SButterfly>& GetButterflies() const { return Butterflies; }

private:
    struct SNet
    {
        void Update(float dt, const Pointer& pointer);
        void Render() const;

        std::array<kvtgame::CStaticObject3D*, 2> Models{};
        kvtmath::Vec3 Position, CatchPoint;
        float Facing = 1;     // 1: to the left, -1: to the right
        float Haste = 0;      // 0: it rests or creeps, 1: it is swung
        bool InHand = false;  // else it catches nothing
        bool Blocked = false; // the button went down too low
    };
    struct SLook // all moths that fly in one direction share it
    {
        kvtgame::CStaticObject3D* Body = nullptr;
        CSimpleFrameAnim* Wings = nullptr;
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool IsSolved() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;
    bool IsActive() const override { return HasNet || CLevelPuzzle::IsActive(); }

    void LetFly();
    void FadeIn();
    void StartClock();
    void GrowTame(float dt);
    void CatchAround(const kvtmath::Vec3& point);
    void GatherAtTheTorch();
    void LureTheLast();
    void SetCaught(int count);
    void DrawButterfly(const SButterfly& moth) const;

    SNet Net;
    std::vector<SButterfly> Butterflies; // none before the first start
    std::array<SLook, MothFlight::DirectionCount> Looks;
    kvtmath::Vec3 Danger; // for the moths
    int Caught = 0;
    float PlayTime = 0, SinceCatch = 0; // seconds
    float Alarm = 0;                    // 0 to 1: from how far away they see the net
    float Tameness = 0;                 // 0 to 1: they fear the net no more
    int RemarksMade = 0;
    bool HasNet = false; // she brings it just now, before the value says so
};
