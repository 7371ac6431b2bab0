#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

// Barnaby's log books: a click on one and then on another makes the two change places. It is solved when all nine
// stand in order. Only then is each picture whole that two neighbours share.
class CRegion_29_3 : public CRegionPuzzle
{
public:
    CRegion_29_3();

protected:
    void Start() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    static constexpr int Count = 9;
    using Order = std::array<int, Count>; // the book in each place, from 1 as in the drawing

    void Arrange(const Order& order);
    void Pick(int place);
    void ShowOnItsWay(int from, int to);

    SOverlayPiece& BookAt(int place) { return Books[Shelf[place] - 1]; }
    kvtmath::Vec3 GetPlacePosition(int place) const;

    std::array<kvtgame::CTriangleObject3D*, Count> Places{};
    std::array<SOverlayPiece, Count> Books;
    SPiece ClothCorner;
    Order Shelf{};
    int Picked = kvt::None;
    std::array<int, 2> Swapped{}; // places whose books are on their way to each other
    Timer Swap;
};
