#include "Benches/Solution.h"

#include <sstream>
#include <utility>

namespace {

// A and B are the mittens, a and b the boots; then the zone, and its left or right point.
constexpr auto Moves = "a2l A5l b2r B6l a5l A9l b5r B10l a9l A12l b10l A15l B16l a12l b15r A17l a15l A20r B21l "
                       "b18l a20l A25l B27l b24l a25l A32l B29l a28l b29l B34l a32l A35l b34r B36l a34l A36l";

const Solution ShortestClimb(L"Back_33_MG.xml", [](CHand& hand) {
    std::istringstream moves(Moves);
    char limb = 0, side = 0;
    for (int zone = 0; moves >> limb >> zone >> side;)
    {
        const std::wstring mesh =
            kvt::Format(L"T_B33mgPerson%s%.2d", limb < 'a' ? L"Hand" : L"Foot", limb == 'A' || limb == 'a' ? 1 : 2);
        hand.WaitFor([&hand, &mesh, last = kvtmath::Vec3()]() mutable { // the view may follow, and the tree sinks
            return std::exchange(last, hand.PivotOf(mesh)) == hand.PivotOf(mesh);
        });
        const kvtmath::Vec3 stub = hand.PivotOf(kvt::Format(L"T_B33mgActiveZone%.2d", zone));
        hand.Drag(hand.PivotOf(mesh), stub + kvtmath::Vec3{side == 'l' ? -22.5f : 22.5f, 0, 0}, 4);
    }
    hand.Wait(1);
});

}
