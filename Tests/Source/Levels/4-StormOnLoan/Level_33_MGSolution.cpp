#include "Benches/Solution.h"

#include <sstream>

namespace {

// A and B are the mittens, a and b the boots; then the zone, and its left or right point.
constexpr auto Moves = "a1l b5l a5l A4l B12r A9l b13l a12l A20l B14l b14r a15l B24l A22l a21l b22r A27l B31l a27r "
                       "b28l B32r A35l B34l a32r b34r A36l B36r a34l";

const Solution ShortestClimb(L"Back_33_MG.xml", [](CHand& hand) {
    std::istringstream moves(Moves);
    char limb = 0, side = 0;
    for (int zone = 0; moves >> limb >> zone >> side;)
    {
        const std::wstring mesh =
            kvt::Format(L"T_B33mgPerson%s%.2d", limb < 'a' ? L"Hand" : L"Foot", limb == 'A' || limb == 'a' ? 1 : 2);
        hand.WaitForPuzzle(); // the view follows, and the tree sinks
        const kvtmath::Vec3 stub = hand.PivotOf(kvt::Format(L"T_B33mgActiveZone%.2d", zone));
        hand.Drag(hand.PivotOf(mesh), stub + kvtmath::Vec3{side == 'l' ? -22.5f : 22.5f, 0, 0}, 4);
    }
    hand.WaitForPuzzle();
});

}
