#pragma once

#include "Levels/4-StormOnLoan/ChalkTray.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

// The quarrymen's tray at the Kiln Steps: a drag tips it, and two coals and a chalk slide through its maze together.
// It is solved when the chalk is in the hole; if it stops beside a coal, all starts again.
class CLevel_25_MG : public CLevelPuzzle
{
public:
    CLevel_25_MG();

private:
    struct SStone : CFlyingPiece
    {
        SPiece Middle, Bottom; // the layers under it; the chalk has no bottom

        void Render() const;
    };

    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override { return Tray.IsSolved(); }
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

    void SlideStones(ChalkTray::SCell step);
    void StopStones();
    kvtmath::Vec3 GetPlace(ChalkTray::SCell cell, const SStone& stone) const;

    ChalkTray Tray; // during a slide it is ahead of the picture
    std::array<kvtgame::CTriangleObject3D*, ChalkTray::Rows * ChalkTray::Columns> Places{}; // row by row
    std::array<SStone, ChalkTray::StoneCount> Stones;
    bool Pressed = false; // a press on the tray waits to become a drag
    kvtmath::Vec3 PressPoint;
};
