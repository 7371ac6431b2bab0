#include "Benches/Solution.h"
#include "Levels/SceneKit/Scene.h"

namespace {

// From the pot that nobody blows at to the one that blows at nobody. Lids that were put on at an earlier visit are
// still there.
const Solution Lids(L"Back_24_Hog_2.xml", [](CHand& hand) {
    for (const int lid : {2, 4, 5, 3, 1})
    {
        const std::wstring zone = kvt::Format(L"B24Lid%d", lid);
        if (IsOpen(L"spush", zone))
        {
            hand.Click(L"TSF_" + zone);
            hand.Wait(0.3f);
            hand.Click(L"TSP_" + zone);
            hand.Wait(0.3f);
        }
    }
});

}
