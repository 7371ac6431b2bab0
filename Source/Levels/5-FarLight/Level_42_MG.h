#pragma once

#include "Levels/5-FarLight/LensPanes.h"
#include "Levels/5-FarLight/LensSpark.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// The great lens, the last of the story's puzzles, is two in a row: first its panes are put in order, then a spark is
// led through the cracks of its glass. To the frame each is a puzzle of its own, with a start, a skip and a win.
class CLevel_42_MG : public CLevelPuzzle
{
public:
    CLevel_42_MG();

private:
    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void OnWin() override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;
    void Event(Str name) override;
    bool IsActive() const override;

    void CompleteLens();
    void CommentOnSpark();

    LensPanes Panes;
    LensSpark Spark;
    bool SparksTurn = false; // else that of the panes
};
