#pragma once

#include "Levels/SceneKit/Puzzle.h"
#include "Levels/SceneKit/PuzzleFrame.h"

// A close-up with buttons that stay down until they are pressed again. It is solved when those of its code are down,
// and no other. Where mistakes have lists, as many wrong ones run one. Until the story has come to it, two may be tried;
// they then stay down. A skip shows the code, and leaves the win to the script.
class CRegionButtons : public CRegionPuzzle
{
protected:
    struct Rule
    {
        int Count;
        const wchar_t *Up, *Down = nullptr, *Meshes; // patterns, counted from 1; without Down the scene shows that look
        std::span<const int> Code;                   // counted from 0
        bool InOrder = false;
        bool LastOnTop = false;                  // which of two meshes that overlap takes the click
        const wchar_t* Active;                   // logic value; active: can be solved, done: is solved
        const wchar_t *Win, *TooEarly = nullptr; // lists of the script
        const wchar_t* Mistake = nullptr;        // a pattern of lists: how many were right, from the first on
        const wchar_t *PressSound, *ReleaseSound, *ResetSound, *SkipSound = nullptr;
        const wchar_t* Voices = nullptr; // a pattern of sounds: what each button rings when it goes down
    };

    CRegionButtons(std::vector<Anchor> anchors, const Rule& rule);

    void Start() override;
    void Reset() override { Pressed.Clear(); }
    void Skip() override { ShowCode(); }
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override; // all of them

    void DrawButton(int button) const;

private:
    struct SButton
    {
        kvtgame::CStaticObject3D *Up, *Down;
        kvtgame::CTriangleObject3D* HitMesh;
        float OverlayAmount = 0; // of its glow
    };

    void ShowCode();
    int Pick(const Pointer& pointer) const; // -1: none
    void Press(int button);

    Rule Rules;
    std::vector<SButton> Buttons;
    CodeEntry Pressed;
};
