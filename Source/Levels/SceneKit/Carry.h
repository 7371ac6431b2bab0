#pragma once

#include "Levels/SceneKit/Pointer.h"

// How the player moves a piece of a puzzle. A press takes it. Moved far enough, it is dragged and drops where the
// button comes up; else it was clicked, hangs on the pointer and drops with a later click. What follows is the puzzle's
// affair.

struct CarryRule
{
    float Threshold;                 // dragged when the pointer is farther than this from the press, in x and z
    bool Latched = true;             // once far enough it stays dragged; false: measured at the release
    bool AtOnce = true;              // follows from the press on; false: when it is clear what the press was
    int DropPhase = Mouse::Released; // of the click that drops a clicked piece; or Mouse::Pressed
    enum
    {
        No,
        Clicked,
        Always
    } Cancel = Always;   // which pieces the right button takes back
    bool Grip = true;    // keeps the point where it was gripped; false: its origin jumps to the pointer
    kvtmath::Vec3 Shift; // a finger drags it this much aside, so that it can be seen; a tap puts it where it points
};

// Of things that are lifted out of their place: a click alone does not move them, the next press sets them down, and
// nothing takes that back.
constexpr CarryRule LiftedPiece(bool grip)
{
    return {.Threshold = 5,
            .AtOnce = false,
            .DropPhase = Mouse::Pressed,
            .Cancel = CarryRule::No,
            .Grip = grip,
            .Shift = {0, 0, 50}};
}

enum class CarryEvent
{
    None,
    Clicked, // it hangs on the pointer from now on
    Drop,
    Cancel
};

class Carry
{
public:
    explicit Carry(const CarryRule& rule) : Rule(rule) {}

    void Take(const kvtmath::Vec3& place, const Pointer& pointer); // in the frame of the press
    // In the frames after it. After Drop and Cancel nothing is held, but the places can still be asked.
    CarryEvent Step(const Pointer& pointer);
    void Reset() { State = EState::Empty; }

    bool Holds() const { return State != EState::Empty; }
    bool Hangs() const { return State == EState::Hangs; } // it was clicked, and waits for the next click
    bool Dragged() const { return Far; }
    kvtmath::Vec3 Place() const { return Now; }
    kvtmath::Vec3 Home() const { return TakenFrom; }

private:
    enum class EState
    {
        Empty,
        Pressed,
        Hangs
    };

    CarryEvent StepPressed(const Pointer& pointer);
    CarryEvent StepHanging(const Pointer& pointer);
    void Follow(const Pointer& pointer);
    CarryEvent End(CarryEvent event);

    CarryRule Rule;
    EState State = EState::Empty;
    bool Far = false;
    kvtmath::Vec3 TakenFrom, Now, PressedAt;
};
