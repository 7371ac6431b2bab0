#pragma once

#include "Levels/3-HideAndSeek/TallyRack.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

// The clerk's tally boards: a click lends a tally to the fifth board, or sends it back. When the four that fit their
// nailed halves are there the other boards slide away, and a click on the hollow tally lets the slip out.
class CLevel_18_MG : public CLevelPuzzle
{
public:
    CLevel_18_MG();

private:
    void Start() override;
    void Reset() override;
    void Skip() override { LetSlipOut(); }
    bool Move(float dt) override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void RefusePress(const Pointer& pointer);
    void MoveTally(int chip);
    void SendToPlace(int chip);
    void Clear();
    void LetSlipOut();
    void SlideBoard(int board, float x);
    void ShowShadows(int visible, Str fade = {});

    TallyRack Rack;
    std::array<CFlyingPiece, TallyRack::BoardCount> Planks;
    std::array<CFlyingPiece, TallyRack::ChipCount> Chips;
    std::array<kvtmath::Vec3, TallyRack::BoardCount * TallyRack::PerBoard> Places;
    CFlyingPiece Slip;
    float Unrolled = 0;       // it comes out of its tally small: 0 to 1
    int Selected = kvt::None; // the chip under the pointer, or on its way
    bool Cleared = false;     // the four are found, and the other boards have gone
    bool Rattles = false;     // and the tray has come: she has been told to knock
};
