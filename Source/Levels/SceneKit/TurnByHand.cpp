#include "Levels/SceneKit/TurnByHand.h"

TurnEvent TurnByHand::Step(const Pointer& pointer, int under, const kvtmath::Vec3& centre, const wchar_t* look)
{
    Delta = 0;
    if (!Held)
    {
        Reached = under;
        Held = under != kvt::None && pointer.OfferPress(look);
        Drag.Begin(centre, pointer.At);
        return Held ? TurnEvent::Taken : TurnEvent::None;
    }
    if (pointer.DragEnds)
    {
        Held = false;
        return TurnEvent::LetGo;
    }
    pointer.Look(look);
    Delta = Drag.Delta(centre, pointer.At);
    return TurnEvent::Turned;
}
