#pragma once

#include "Levels/2-StillWater/MothSwarm.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>
#include <vector>

class CSimpleFrameAnim;

// Moon-moths round the torch on the sea wall: while the button is held a net follows the pointer. They flee from a
// hasty one, some have better company than the torch, and it is won when all fifteen are caught.
class CLevel_5_MG2 : public CLevelPuzzle
{
public:
    CLevel_5_MG2();

    const MothSwarm& GetSwarm() const { return Swarm; }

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
        bool Held = false;    // has been in her hand
        float Slack = 0;      // to 1 after it was let go: it pales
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
    void CommentOnce(const wchar_t* list);
    void CommentOnSeats();
    void TurnOutSock();
    void WakeGull(float seconds); // 0: he sleeps
    void AddCatch(int count);
    void ShowCatch();
    void DrawButterfly(const MothSwarm::SMoth& moth) const;

    SNet Net;
    MothSwarm Swarm;
    std::array<SLook, MothFlight::DirectionCount> Looks;
    kvtgame::CTriangleObject3D *Sock = nullptr, *Gull = nullptr;
    kvtmath::Vec3 Danger; // for the moths
    float Alpha = 1;      // of them all
    bool FadingIn = false, SockFull = false;
    float PlayTime = 0, SinceCatch = 0; // seconds
    float GullAwake = 0;                // seconds left
    float Alarm = 0;                    // 0 to 1: from how far away they see the net
    float Tameness = 0;                 // 0 to 1: they fear the net no more
    std::vector<const wchar_t*> Said;
    bool HasNet = false; // she brings it just now, before the value says so
};
