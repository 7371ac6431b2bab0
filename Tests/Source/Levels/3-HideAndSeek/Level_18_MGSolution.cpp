#include "Benches/Solution.h"

namespace {

const Solution Tallies(L"Back_18_MG.xml", [](CHand& hand) {
    for (const wchar_t* tally : {L"1_04", L"2_04", L"3_03", L"4_01"})
    {
        hand.Click(std::wstring(L"TM_B18Fishka") + tally);
    }
    hand.Wait(1.1f); // the tray comes to her
    hand.Click(L"TM_B18Fishka2_04");
});

}
