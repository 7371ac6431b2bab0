#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The baker's cake book. Its ribbon is a button: letting go of the mouse over it shuts the book.
class CLevel_101_reg_SupNabor : public CRegionPuzzle
{
public:
    CLevel_101_reg_SupNabor();

protected:
    void Start() override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    enum ELook
    {
        Up,
        Hovered,
        Pressed
    };

    kvtgame::CStaticObject3D* Book = nullptr;
    kvtgame::CTriangleObject3D* RibbonMesh = nullptr;
    std::array<SPiece, 3> Ribbons; // by ELook
    ELook Look = Up;
};
