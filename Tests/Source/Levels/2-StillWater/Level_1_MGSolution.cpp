#include "Benches/Solution.h"

namespace {

const Solution LogByLog(L"Back_1_MG.xml", [](CHand& hand) {
    int step = 1;
    for (const int board : {1, 7, 2, 8, 3, 9, 4, 10, 5, 11, 6, 12})
    {
        hand.Drag(kvt::Format(L"T_Doska%d", board), kvt::Format(L"T_Stupen_%.2d", step++));
    }
    hand.Wait(0.1f);
});

}
