#pragma once

#include "Levels/3-HideAndSeek/TallyRack.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/FlyingPiece.h"
#include "Tavo/Core/Find.h"

#include <array>

// The clerk's tally boards: a click lends a tally to the fifth board, or sends it back. When the four that fit their
// nailed halves are there the other boards slide away, and a click on the hollow tally lets the slip out.
class CLevel_18_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    enum class EState
    {
        Waiting, // for the story
        Playing,
        Hopping,   // a chip, to the top of its new board
        Settling,  // and down it
        Gathering, // the tray comes to the middle, the other boards go
        Solved,    // waits for the click on the hollow tally
        Finished   // all goes, and the slip hops out
    };

    void Start();
    void Skip();
    void BuildBoard();
    void ResetBoard();

    void HandleInput(float dt, const Pointer& pointer);
    void Hop(int chip);
    void Settle();
    void Gather();
    void Finish();
    void ClaimSolution();
    void ShowShadows(int visible, Str fade = {});
    void SlideBoard(int board, float x);
    bool StepFlights(float dt); // true: nothing flies any more
    void Arrive();
    void Land(); // all that flies, at once

    void RenderPieces() const;

    TallyRack Rack;
    std::array<CFlyingPiece, TallyRack::BoardCount> Planks;
    std::array<CFlyingPiece, TallyRack::ChipCount> Chips;
    std::array<kvtmath::Vec3, TallyRack::BoardCount * TallyRack::PerBoard> Places;
    CFlyingPiece Slip;
    EState State = EState::Waiting;
    int Selected = kvt::None; // the chip under the pointer, or on its way
    bool ResetWanted = false; // served when nothing moves
};
