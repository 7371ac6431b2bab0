/*
 * Follows one piece from the press to its drop, click or cancel. Take starts it, then Step runs
 * once a frame and hands over to StepPressed or, after a click, to StepHanging; Follow moves the
 * piece and End lets go of it.
 */
#include "Levels/SceneKit/Carry.h"

void Carry::Take(const kvtmath::Vec3& place, const Pointer& pointer)
{
    State = EState::Pressed;
    Far = false;
    TakenFrom = Now = place;
    PressedAt = pointer.At;
    if (Rule.AtOnce)
    {
        Follow(pointer);
    }
}

CarryEvent Carry::Step(const Pointer& pointer)
{
    if (!Holds() || !pointer)
    {
        return CarryEvent::None;
    }
    if (pointer.Cancelled && (Rule.Cancel == CarryRule::Always || (Rule.Cancel == CarryRule::Clicked && Hangs())))
    {
        return End(CarryEvent::Cancel);
    }
    return Hangs() ? StepHanging(pointer) : StepPressed(pointer);
}

CarryEvent Carry::StepPressed(const Pointer& pointer)
{
    // Without Latched this is measured anew each frame, so a piece brought back to the press
    // counts as clicked.
    Far = (Far && Rule.Latched) || kvtmath::Distance2D(pointer.At, PressedAt) > Rule.Threshold;
    if (Rule.AtOnce || Far)
    {
        Follow(pointer);
    }
    if (!pointer.DragEnds)
    {
        return CarryEvent::None;
    }
    if (Far)
    {
        return End(CarryEvent::Drop);
    }
    State = EState::Hangs;
    return CarryEvent::Clicked;
}

CarryEvent Carry::StepHanging(const Pointer& pointer)
{
    const bool lifted = pointer.Finger && !pointer.Down && !pointer.Released; // there is nothing to follow
    if (!lifted)
    {
        Follow(pointer);
    }
    // A pointer that leaves the window counts as a release.
    const bool drops = Rule.DropPhase == Mouse::Pressed ? pointer.Pressed : pointer.Released || pointer.Gone;
    return drops ? End(CarryEvent::Drop) : CarryEvent::None;
}

void Carry::Follow(const Pointer& pointer)
{
    // Taken at x 100, pressed at 103 and now pointed at 110, a gripped piece stands at 107, any
    // other at 110.
    Now = Rule.Grip ? TakenFrom + (pointer.At - PressedAt) : pointer.At;
    Now.y = TakenFrom.y;
    if (pointer.Finger && Far)
    {
        Now += Rule.Shift;
    }
}

CarryEvent Carry::End(CarryEvent event)
{
    Reset();
    return event;
}
