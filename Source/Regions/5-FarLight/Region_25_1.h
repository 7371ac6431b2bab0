#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The signal board: eight keys that must be pressed in the order of the ferry's call, which she flies as flags. A right
// key stays down green, a wrong one turns red and lets all keys up again. A ninth key lets them up too, and plays the
// whole call.
class CRegion_25_1 : public CRegionPuzzle
{
public:
    CRegion_25_1();

protected:
    void Start() override;
    void Reset() override;
    void Skip() override; // the script goes on from there
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SOrderButton : SOverlayPiece // Object: the key as it stands ready
    {
        SPiece Right, Wrong, Dark;
    };
    struct SLooks // how much of each is seen, 0 to 1
    {
        float Ready = 0, Right = 0, Wrong = 0, Dark = 0;
    };

    void Press(int button);
    void Refuse();
    void PlayCall();
    SLooks GetLooks(int button) const;
    void DrawButton(int button) const;

    std::array<SOrderButton, 8> Buttons;
    SOverlayPiece CallKey;
    CodeEntry Pressed;
    int Last = 0; // the key that was pressed last
    Timer Sinking, Refusal, Calling;
};
