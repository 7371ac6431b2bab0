#include "Benches/Solution.h"

namespace {

void Pack(CHand& hand, int set, std::initializer_list<int> cells) // for each box, the cell of its upper left corner
{
    int box = 0;
    for (const int cell : cells)
    {
        hand.Put(kvt::Format(L"TM_B20MG_Box_%d_%d", set, ++box), kvt::Format(L"TM_B20MG_Setka%d_%.2d", set, cell));
    }
}

const Solution WithoutAGap(L"Back_20_MG.xml", [](CHand& hand) {
    Pack(hand, 2, {75, 21, 69, 77, 72, 61, 51, 27, 1, 43, 26, 33, 4, 44, 49, 17});
    Pack(hand, 1, {29, 27, 13, 28, 7, 22, 17, 15, 1});
    hand.Wait(0.6f);
});

}
