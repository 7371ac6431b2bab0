#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

// The winch: eight parts are carried from the bench to their places in its frame. Four of them sit on others, and
// cannot be taken before those are in.
class CLevel_14_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    struct SPart
    {
        SPiece FreeShadow, Free, Mark; // on the bench; they never move
        SPiece Fitted;                 // while it is carried, and in the frame
        SPiece Shadow, Front;          // under and over it in the frame
        kvtgame::CTriangleObject3D *StartMesh = nullptr, *TargetMesh = nullptr;
        const SPart* Base = nullptr; // the part that it sits on
        kvtmath::Vec3 Home, Target, Place;
        Flight Flying;
        float Glow = 0;
        bool Held = false, Placed = false;

        bool IsAvailable() const { return !Placed && (!Base || Base->Placed); }
        void SetPosition(const kvtmath::Vec3& place);
        void FlyTo(const kvtmath::Vec3& to, float rate, float hop = 0);
        bool Fly(float dt); // true in the step that arrives
    };
    enum class EState
    {
        Idle,
        Carrying,
        Inserting,
        Detour, // to a finger's tap that was refused, and then home
        Returning,
        Skipping,
        Won
    };

    void Start();
    void Skip();
    void BuildParts();
    void ReloadParts();
    SPart& GetPart(int number);

    void Step(float dt, const Pointer& pointer);
    void UpdateHover(const Pointer& pointer);
    void UpdateCarry(const Pointer& pointer);
    void Drop(const Pointer& pointer);
    void FlyHome();
    void Arrive();
    void UpdateGlow(float dt);
    void UpdateSkip(float dt);
    void Win();

    void RenderFrame();
    void RenderBench() const;

    std::array<SPart, 8> Parts;
    std::vector<SPart*> DrawOrder; // the last lies on top
    SPart* Current = nullptr;      // hovered, carried or flying
    Carry Hand{{.Threshold = 5, .Latched = false, .Cancel = CarryRule::Clicked, .Shift = {-40, 0, 40}}};
    EState State = EState::Idle;
    bool ResetWanted = false;
    bool Blinking = false, GlowRises = true; // a part that a finger has tapped blinks until the second tap
};
