#pragma once

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The greenhouse: seven glow-caps grow among others that look just like them. Which ones glow can only be seen in the
// dark, and the lamp never stays out for long. One that is clicked fades from its place and comes up in the basket. The
// ordinary ones stay where they are.
class CLevel_23_MG : public CLevelPuzzle
{
public:
    CLevel_23_MG();

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    struct SMushroom : SOverlayPiece
    {
        SPiece Light; // seen in the dark
        SPiece InBasket;
        bool IsPicked = false;
        float Way = 0; // 0: it grows, 0.5: it is nowhere, 1: it lies in the basket

        void Show() const;
    };

    void DrawGrowing() const;
    void DrawLights() const;
    void DrawBasket() const;

    std::array<SMushroom, 7> GlowCaps;
    std::array<SOverlayPiece, 18> OrdinaryCaps;
    SPiece Front; // what lies over the mushrooms in the basket
};
