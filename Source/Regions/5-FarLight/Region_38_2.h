#pragma once

#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Regions/5-FarLight/TokenSlot.h"

// The whereabouts board: the ferry, the moon and the keeper slide in a slot each. It is solved when all three rest
// where they belong.
class CRegion_38_2 : public CRegionPuzzle
{
public:
    CRegion_38_2();

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SPathToken : CFlyingPiece
    {
        TokenSlot Slot;
        int Goal;
        SPiece Light; // shines while it rests there
    };

    bool IsHome(const SPathToken& token) const;
    void Grab(const Pointer& pointer);
    void UpdateDrag(const Pointer& pointer);
    void AnswerKeeper(int node);

    std::vector<SPathToken> Tokens; // without those whose model, mesh or points are missing
    SPathToken* Held = nullptr;
    Carry Hand;
};
