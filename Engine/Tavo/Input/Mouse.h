#pragma once

// The words in which the mouse is asked for its buttons.
namespace Mouse {

enum EButton : int
{
    Left = 0,
    Right = 1
};

enum EPhase : int // each in this frame
{
    Pressed = 1,
    Down = 2,
    Released = 4
};

}
