#include "Benches/Solution.h"
#include "Levels/BackObject.h"
#include "Players/InfoPlayer.h"

namespace {

// Lids that were put on at an earlier visit are still there.
const Solution Lids(L"Back_24_Hog_2.xml", [](CHand& hand) {
    for (int lid = 1; lid <= 5; lid++)
    {
        const std::wstring zone = kvt::Format(L"B24Lid%d", lid);
        if (CurrentLogic().GetLogicValue(L"spush", zone) == ZoneActive)
        {
            hand.Click(L"TSF_" + zone);
            hand.Wait(0.3f);
            hand.Click(L"TSP_" + zone);
            hand.Wait(0.3f);
        }
    }
});

}
