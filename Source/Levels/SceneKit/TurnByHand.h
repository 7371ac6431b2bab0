#pragma once

#include "Levels/SceneKit/Pointer.h"
#include "Levels/SceneKit/Puzzle.h"
#include "Tavo/Core/Find.h"

// How the player turns a ring, a disc or the hand of a dial. A press takes it, it follows the pointer round its centre,
// and stays as it is when the button comes up. What follows is the puzzle's affair.

enum class TurnEvent
{
    None,
    Taken,
    Turned, // in every frame in which it is held
    LetGo
};

class TurnByHand
{
public:
    // under: the piece under the pointer, or None. They may be many, if they turn round the same centre.
    TurnEvent Step(const Pointer& pointer, int under, const kvtmath::Vec3& centre, const wchar_t* look = L"cur_vzat");
    void Reset() { *this = {}; }

    bool Holds() const { return Held; }
    int Piece() const { return Reached; } // held, let go in this frame, or in reach: it glows
    float Turn() const { return Delta; }  // radians, counter-clockwise, in this frame

private:
    int Reached = kvt::None;
    bool Held = false;
    TurnDrag Drag;
    float Delta = 0;
};
