#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/2-StillWater/BridgeSite.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The bridge over the Mill Gorge: timbers are carried from the cart, or from where they lie, to the gaps between the
// posts. It is solved when the far bank and the lamb can be reached at once.
class CLevel_6_MG : public CLevelPuzzle
{
public:
    CLevel_6_MG();

protected:
    void Start() override;
    void Reset() override { Rearrange({}); }
    void Skip() override { Rearrange(BridgeSite::Finished()); }
    void Event(Str name) override;
    bool IsActive() const override { return Shown; }
    bool IsSolved() const override { return Site.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static constexpr float BlendRate = 5; // in a second

    struct Precipice // a node
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr; // also tells how a timber lies there
        SPiece PathLine;
        float LitBlend = 0;
    };

    struct STimber : SPiece
    {
        kvtgame::CTriangleObject3D* Slot = nullptr; // its place on the cart
        SPiece SlotShadow;
        kvtmath::Vec3 Place;
        Flight Move;
        float Angle = 0, TargetAngle = 0; // radians from upright
        float Pulse = 0, LooseBlend = 0;  // 0 to 1
        float Lift = 0;                   // 1: in her hand, over its shadow
        const kvtgame::CTriangleObject3D* RejectedBy = nullptr;
        float RejectTime = 0; // seconds for which it is still seen there, in red

        void TurnLike(const kvtgame::CTriangleObject3D* mesh);
        void SendTo(const kvtgame::CTriangleObject3D* mesh);
        void Arrive();
        void Update(float dt, bool loose, bool lifted, bool pulses);
        bool Rests() const { return !Move.Running() && Angle == TargetAngle; }
        void Render() const;
    };

    void BuildBridge();
    void Rearrange(const BridgeSite& site);
    void ShowReach();

    void TakeTimber(const Pointer& pointer);
    int PickTimber(const Pointer& pointer) const;
    void CarryTimber(const Pointer& pointer);
    int FindFreePlace(const kvtmath::Vec3& at) const;
    void DropTimber(int place);
    void SendHome(int timber);

    void RenderResting() const;
    void RenderMoving() const;

    BridgeSite Site;
    BridgeSite::Nodes Lit; // as it is shown
    std::array<Precipice, BridgeSite::NodeCount> Nodes;
    std::array<STimber, BridgeSite::TimberCount> Timbers;

    Carry Hand{LiftedPiece(false)};
    int Carried = kvt::None;
    bool Tapped = false; // a finger has chosen the carried timber: it pulses where it lies, until the second tap

    bool Shown = false; // else only the stranded timbers are
};
