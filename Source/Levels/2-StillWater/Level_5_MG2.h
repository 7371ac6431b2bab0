#pragma once

#include "Levels/2-StillWater/MothFlight.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

class CSimpleFrameAnim;

// Moon-moths round the torch on the sea wall: while the button is held a net follows the pointer. They dart away from
// it, and it is won when all fifteen are caught.
class CLevel_5_MG2 : public CLevelPuzzle
{
public:
    struct SMoth : MothFlight
    {
        float Scale = 1;
        bool Alive = true;
    };

    CLevel_5_MG2();

    const std::vector<SMoth>& GetMoths() const { return Moths; }

private:
    struct SNet
    {
        void Update(float dt, const Pointer& pointer);
        void Render() const;

        std::array<kvtgame::CStaticObject3D*, 2> Models{};
        kvtmath::Vec3 Position, CatchPoint;
        float Facing = 1;     // 1: to the left, -1: to the right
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
    bool IsSolved() const override { return !Moths.empty() && CountCaught() == std::ssize(Moths); }
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;
    bool IsActive() const override { return HasNet || CLevelPuzzle::IsActive(); }

    void Gather();
    void SetAllAlive(bool alive);
    void StartClock();
    void CatchAround(const kvtmath::Vec3& point);
    int CountCaught() const;
    void ShowCatch();
    void DrawMoth(const SMoth& moth) const;

    SNet Net;
    std::vector<SMoth> Moths; // none before the first start
    std::array<SLook, MothFlight::DirectionCount> Looks;
    kvtmath::Vec3 Danger; // for the moths
    float Alpha = 1;      // of them all
    bool FadingIn = false;
    float PlayTime = 0, SinceCatch = 0; // seconds
    float Tameness = 0;                 // 0 to 1: they fear the net no more
    bool HasNet = false;                // she brings it just now, before the value says so
};
