#include "Benches/Solution.h"

#include <sstream>

namespace {

// A and B are the mittens, a and b the boots; then the zone, and its left or right point.
constexpr auto Moves = "a1r b2r B4l a2l A5r b4r B7l a5l A9l b7r B10l a9r A12l b10r B13l a12r A15l b13r B16l a15r A23l "
                       "b16r B18r a23r A20r b18l B24r a20l A25l b24l B28l a25r A30l b28r B32l a30r A33l b32r B34l a33r "
                       "A35l b34r B36r a34l A36l";

const Solution ShortestClimb(L"Back_33_MG.xml", [](CHand& hand) {
    std::istringstream moves(Moves);
    char limb = 0, side = 0;
    for (int zone = 0; moves >> limb >> zone >> side;)
    {
        const std::wstring mesh =
            kvt::Format(L"T_B33mgPerson%s%.2d", limb < 'a' ? L"Hand" : L"Foot", limb == 'A' || limb == 'a' ? 1 : 2);
        const kvtmath::Vec3 stub = hand.PivotOf(kvt::Format(L"T_B33mgActiveZone%.2d", zone));
        hand.Drag(hand.PivotOf(mesh), stub + kvtmath::Vec3{side == 'l' ? -22.5f : 22.5f, 0, 0}, 4);
        hand.Wait(1.15f); // it settles, and the view may follow
    }
});

}
