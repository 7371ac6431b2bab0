#include "Benches/Solution.h"

namespace {

const Solution EachOnItsOwn(L"Back_29_MG.xml", [](CHand& hand) {
    for (int n = 1; n <= 8; n++)
    {
        hand.Put(kvt::Format(L"TM_B29MG1Polojenie%d", n), kvt::Format(L"S_Kronshteinu%d", n));
    }
});

}
