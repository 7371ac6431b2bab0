#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The tea caddy: four buttons, each of which lets one claw of the lid go. It is solved when they are pressed in the
// order in which the moon grows; a wrong one brings them all up again.
class CRegion_3_7 : public CRegionPuzzle
{
public:
    CRegion_3_7();

protected:
    void Start() override;
    void Skip() override;
    void Reset() override;
    void Event(Str name) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static constexpr int ButtonCount = 4;

    struct SCodeButton
    {
        SPiece Up, Highlight, Down;
        SPiece Holding, LetGo; // its claw
        kvtgame::CTriangleObject3D* Mesh = nullptr;
        float Glow = 0; // 0 to 1
    };

    void BuildButtons();
    void LightAll();
    void PutDown(int count); // the first so many, whatever the code
    void UpdateButtons(float dt, const Pointer& pointer);
    void Press(int button);
    void CheckSequence();
    void UpdateSkip(float dt);
    void Win();

    std::array<SCodeButton, ButtonCount> Buttons;
    CodeEntry Presses;
    FreeTries Tries;
    Flight Pressing, Skipping;
    bool Started = false; // the buttons answer
    bool Active = false;  // and count
    bool Over = false;    // won or skipped
};
