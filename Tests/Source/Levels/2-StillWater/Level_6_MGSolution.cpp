#include "Benches/Solution.h"

namespace {

// The long timber is first a gangway to the last stranded one, which waits on the cart meanwhile.
const Solution Timbers(L"Back_6_MG.xml", [](CHand& hand) {
    const std::pair<const wchar_t*, const wchar_t*> moves[] = {
        {L"T_B6mgTimber01Panel", L"TM_B6mgPathPlace01"}, {L"T_B6mgTimber05Find", L"TM_B6mgPathPlace02"},
        {L"T_B6mgTimber02Panel", L"TM_B6mgPathPlace03"}, {L"T_B6mgTimber03Panel", L"TM_B6mgPathPlace04"},
        {L"T_B6mgTimber04Find", L"TM_B6mgPathPlace11"},  {L"T_B6mgTimber06Find", L"T_B6mgTimber06Panel"},
        {L"TM_B6mgPathPlace11", L"TM_B6mgPathPlace06"},  {L"T_B6mgTimber06Panel", L"TM_B6mgPathPlace07"},
    };
    for (const auto& [from, to] : moves)
    {
        hand.Drag(from, to);
        hand.Wait(0.3f);
    }
});

}
