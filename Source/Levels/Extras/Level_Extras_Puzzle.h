#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Tavo/Core/Find.h"

#include <array>

// A torn poster on the notice board: two pieces that are clicked change places, and one that is home stays home. The
// extras screen says which of the seven posters is played.
class CLevel_Extras_Puzzle : public CLevelPuzzle
{
public:
    CLevel_Extras_Puzzle();

private:
    static constexpr int PieceCount = 40;

    struct SJigsawPiece : CFlyingPiece
    {
        int Slot = 0; // the piece on whose home it lies, or is about to land
        bool Placed = false;
        Flight Arc;
        kvtmath::Vec3 Bulge; // how far the middle of the arc lies beside the straight way
    };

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
    bool IsActive() const override { return Started; }

    void ClickPiece(int piece);
    void SendTo(int piece, int slot);
    void BringToFront(int piece);
    void MovePiece(int piece, float dt);

    void DrawLying() const;
    void DrawLifted() const;

    std::array<SJigsawPiece, PieceCount> Pieces;
    std::array<int, PieceCount> DrawOrder{};
    SPiece Frame; // round the selected piece
    int Selected = kvt::None;
    bool Started = false; // by the script
};
