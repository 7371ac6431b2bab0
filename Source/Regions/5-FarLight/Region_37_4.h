#pragma once

#include "Levels/SceneKit/FlyingPiece.h"
#include "Levels/SceneKit/PuzzleFrame.h"
#include "Levels/SceneKit/TracedFigure.h"

// The scallop on the post of the scales: a hermit crab goes through its eight rooms, and each of the thirteen doors
// shuts behind it. In one room stands a house with a chimney. The crab moves in at once, and from then on it fits only
// through the wide doors. To the class rooms and doors are points and lines, to be traced in one stroke.
class CRegion_37_4 : public CRegionPuzzle
{
public:
    CRegion_37_4();

protected:
    void Start() override;
    void Skip() override { Scallop.ShowSolved(); } // the script goes on from there
    bool IsSolved() const override { return Scallop.IsSolved(); }
    bool Move(float dt) override { return Scallop.Move(dt); }
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

private:
    void Send(int to, int room, float rate);
    int FindBehindShut(const Pointer& pointer) const;
    kvtmath::Vec3 GetRoomPlace(int room) const;

    TracedFigure Scallop;
    CFlyingPiece Crab; // in its old shell; the one in the house goes with it
    SPiece CrabInHouse, House, OldShell;
    int Room = 0;   // the crab's. While it walks, it comes there next, or after it has been in the door
    float Rate = 0; // of its walk
    bool InDoor = false;
    bool HasMoved = false;
};
