#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The tea caddy: four buttons, each of which lets one claw of the lid go. They show one cup on four days: what breaks
// is mended with gold, so the days have an order, and in that order they go down. A wrong one brings them all up.
class CRegion_3_7 : public CRegionPuzzle
{
public:
    CRegion_3_7();

private:
    static constexpr int ButtonCount = 4;

    struct SCodeButton
    {
        SPiece Up, Highlight, Down;
        SPiece Holding, LetGo; // its claw
        kvtgame::CTriangleObject3D* Mesh = nullptr;
        float Glow = 0; // 0 to 1
    };

    void Start() override;
    void Reset() override {} // there is nothing to put back: any wrong button does that
    void Skip() override;
    void Event(Str name) override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void BuildButtons();
    void LightAll();
    void PutDown(int count); // the first so many, whatever the code
    void Press(int button);
    void EndPress();

    std::array<SCodeButton, ButtonCount> Buttons;
    CodeEntry Presses;
    FreeTries Tries;
    Timer Pressing, Skipping;
    bool Started = false; // the buttons answer
};
