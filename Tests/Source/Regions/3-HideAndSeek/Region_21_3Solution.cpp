#include "Benches/Solution.h"

namespace {

const Solution ShortestWay(L"Back_21_Hog_reg_3.xml", [](CHand& hand) {
    constexpr float flagstone = 74;
    constexpr struct
    {
        int Keg;
        float Right, Up;
    } moves[] = {{7, 0, 1},  {4, -2, 0}, {5, 0, -1}, {6, 4, 0},  {3, 0, 3}, {4, -1, 0},
                 {1, -1, 0}, {7, 0, -4}, {6, -2, 0}, {2, -2, 0}, {5, 0, 3}};
    for (const auto& move : moves)
    {
        hand.DragBy(kvt::Format(L"T_Keg0%d", move.Keg), {move.Right * flagstone, 0, move.Up * flagstone});
    }
});

}
