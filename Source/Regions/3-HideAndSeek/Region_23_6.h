#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The scarecrow: three feathers in his hat, which a click leans left, stands up or leans right. It is solved when each
// looks towards the bird that has lost it.
class CRegion_23_6 : public CRegionPuzzle
{
public:
    CRegion_23_6();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Event(Str name) override;
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static constexpr int Positions = 3;

    struct SFeather : LookRing
    {
        std::array<kvtgame::CTriangleObject3D*, Positions> HitMeshes{};
        int Target = 0;
        float Highlight = 0;
    };
    enum class EState
    {
        Bald, // no hat, so no feathers
        Playing,
        Won // or skipped
    };

    void BuildFeathers();
    void PutOnHat();

    void Touch(SFeather& feather);
    void JudgeTurn();
    void EndSkip();

    void ShowTargets();
    bool AllFeathersOnTarget() const;

    std::array<SFeather, 3> Feathers;
    kvtgame::CStaticObject3D* Fader = nullptr; // the anchor: the feathers fade with it
    EState State = EState::Bald;
    bool Ready = false; // the story had come to it when the hat was put on, or at the start
    int TurnsInVain = 0;
    int PointedAt = 0; // the bird, by the feather that was turned last
    FreeTries Tries;
    Timer Pause; // between a click or a skip and what comes of it
};
