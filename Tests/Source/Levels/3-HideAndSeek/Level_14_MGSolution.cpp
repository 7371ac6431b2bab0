#include "Benches/Solution.h"

namespace {

const Solution AxlesFirst(L"Back_14_MG.xml", [](CHand& hand) {
    for (const int part : {2, 4, 7, 8, 3, 5, 6, 9})
    {
        hand.Drag(kvt::Format(L"TSF_B14MG_Detal%d", part), kvt::Format(L"TSP_B14MG_Detal%d", part));
    }
    hand.Wait(0.45f);
});

}
