#include "Benches/Solution.h"
#include "Interface/Windows/ExtrasMenuExt.h"

namespace {

const Solution PairByPair(L"Back_Extras_Puzzle.xml", [](CHand& hand) {
    const int poster = g_pExtrasMenuExt ? g_pExtrasMenuExt->GetPuzzleNumber() : 1;
    hand.Wait(0.2f); // until the script starts it
    hand.ClickEach(kvt::Format(L"Puzzle_%d_%%.2d_T", poster).c_str(),
                   {1,  4,  2,  5,  3,  6,  7,  10, 8,  11, 9,  12, 13, 16, 14, 17, 15, 18, 19, 20,
                    21, 23, 22, 24, 25, 26, 27, 28, 29, 32, 30, 33, 31, 34, 35, 36, 37, 39, 38, 40},
                   0);
    hand.Wait(0.4f);
});

}
