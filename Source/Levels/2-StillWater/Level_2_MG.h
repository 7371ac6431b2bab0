#pragma once

#include "Levels/2-StillWater/RoundDance.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

class CROLuchi;
namespace ParticleEngine {
class CParticleEffect;
}

// The music box of the Lending Hall: nine clay dancers are carried from their shelves to a ring of studs. It is solved
// when they all hold hands.
class CLevel_2_MG : public CLevelPuzzle
{
public:
    CLevel_2_MG();

private:
    // What is seen of a figurine. Lights and effect shine on its leading hand while that is held.
    struct SLook
    {
        kvtgame::CStaticObject3D *Object = nullptr, *Shadow = nullptr;
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        CROLuchi *LightNorm = nullptr, *LightOver = nullptr;
        ParticleEngine::CParticleEffect* Effect = nullptr;
        float Pulse = 0; // of its glow, while it waits for a finger's second tap

        void Follow(const RoundDance::SFigurine& figurine) const;
        void Update(float dt, bool highlighted);
        void Render(const RoundDance::SFigurine& figurine) const;
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    void Event(Str name) override;
    bool Move(float dt) override;
    bool IsActive() const override { return Playing; }
    bool IsSolved() const override { return Dance.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void TakeFigurine(const Pointer& pointer);
    void CarryFigurine(const Pointer& pointer);
    void EndCarry();
    void SortDrawList();

    RoundDance Dance;
    std::array<SLook, RoundDance::Count> Looks;
    std::array<int, RoundDance::Count> DrawList{};

    Carry Hand{LiftedPiece(true)};
    int Carried = RoundDance::Nobody;
    bool Highlighted = false; // the carried one: it was tapped, and stays where it is
    bool Playing = false;     // they are on show, also after the win
};
