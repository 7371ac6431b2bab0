#include "Benches/Solution.h"

namespace {

// The hats stay, and the rest goes under them. Nothing is taken while it still flies from the swap before.
const Solution UnderTheHats(L"Back_21_MG.xml", [](CHand& hand) {
    constexpr struct
    {
        const wchar_t* Kind;
        int Taken, Onto;
    } swaps[] = {{L"Verx", 4, 1},   {L"Shtanu", 3, 2}, {L"Verx", 1, 2},   {L"Sapogi", 5, 1}, {L"Verx", 5, 3},
                 {L"Sapogi", 4, 3}, {L"Verx", 3, 2},   {L"Sapogi", 1, 3}, {L"Shtanu", 5, 4}};
    for (const auto& swap : swaps)
    {
        const auto mesh = [&](int n) { return kvt::Format(L"TM_B21MG%s%d", swap.Kind, n); };
        hand.Drag(mesh(swap.Taken), mesh(swap.Onto));
    }
    hand.Wait(1.1f);
});

}
