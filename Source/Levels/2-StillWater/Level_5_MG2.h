#pragma once

#include "Levels/2-StillWater/MothFlight.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

class CSimpleFrameAnim;

// Moon-moths round the torch on the sea wall: while the button is held a net follows the pointer. It is won when all
// fifteen are caught.
class CLevel_5_MG2 : public CBaseLevel
{
public:
    struct SButterfly : MothFlight
    {
        float Scale = 1, Alpha = 1;
        bool Alive = true, FadingIn = false;
    };

    int OnActionEvent(Str name, int type) override;
    int Update(float dt, Cursor cursor) override; // not UpdateLogic: the net follows over the panel too
    void RenderEntry(SBackObject& entry) override;

    const std::vector<SButterfly>& GetButterflies() const { return Butterflies; }

private:
    struct SNet
    {
        void Update(float dt, const Pointer& pointer);
        void Render() const;

        std::array<kvtgame::CStaticObject3D*, 2> Models{};
        kvtmath::Vec3 Position, CatchPoint;
        float Facing = 1;     // 1: to the left, -1: to the right
        bool Blocked = false; // the button went down on the panel
    };
    struct SLook // all moths that fly in one direction share it
    {
        kvtgame::CStaticObject3D* Body = nullptr;
        CSimpleFrameAnim* Wings = nullptr;
    };

    void Start();
    void BuildButterflies(bool lit);
    void TakeNet();
    void Skip();
    void Reset();
    void FadeIn();
    void StartClock();
    void SetAllAlive(bool alive);

    void Step(float dt, Cursor cursor);
    void StepMoths(float dt, const kvtmath::Vec3& danger);
    void CatchAround(const kvtmath::Vec3& point);
    void SetCaught(int count);
    bool AllCaught() const;
    void Win();

    void RenderButterfly(const SButterfly& moth) const;

    SNet Net;
    std::vector<SButterfly> Butterflies; // none before the first start
    std::array<SLook, MothFlight::DirectionCount> Looks;
    int Caught = 0;
    float PlayTime = 0, SinceCatch = 0; // seconds
    float Tameness = 0;                 // 0 to 1: they fear the net no more
    bool NetActive = false;
    bool Over = false; // won or skipped
};
