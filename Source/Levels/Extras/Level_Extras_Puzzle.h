#pragma once

#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Tavo/Core/Find.h"

#include <array>

// A torn poster on the notice board: two pieces that are clicked change places, and one that is home stays home. The
// extras screen says which of the seven posters is played.
class CLevel_Extras_Puzzle : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    static constexpr int PieceCount = 40;

    struct SJigsawPiece : CFlyingPiece
    {
        int Slot = 0; // the piece on whose home it lies, or is about to land
        bool Placed = false;
        Flight Arc;
        kvtmath::Vec3 Bulge; // how far the middle of the arc lies beside the straight way
    };

    void Start();
    void Skip();
    void Reload();
    void Scramble();

    void HandleInput(const Pointer& pointer);
    void ClickPiece(int piece);
    void SendTo(int piece, int slot);
    void BringToFront(int piece);
    void UpdatePiece(int piece, float dt);
    void CheckWin();

    void RenderLying() const;
    void RenderLifted() const;

    std::array<SJigsawPiece, PieceCount> Pieces;
    std::array<int, PieceCount> DrawOrder{};
    SPiece Frame; // round the selected piece
    int Selected = kvt::None;
    bool Started = false, Skipped = false;
    bool Over = false; // the win has been told
};
