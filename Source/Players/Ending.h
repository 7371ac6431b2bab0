#pragma once

// What the player's record says of the end of the main story, and of the bonus chapter.
namespace Ending {
enum : int
{
    NotReached = 0,
    JustReached = 1,
    Announced = 2,
    BonusOffered = 3 // main story only: the play menu has pointed to the bonus chapter
};
}
