#include "Benches/Solution.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const Solution PanesThenSpark(L"Back_42_MG.xml", [](CHand& hand) {
    if (FindValue(L"active_mg_B42_MG_1") == 1)
    {
        for (const int slot : {7, 6, 2, 5, 4, 8, 3})
        {
            hand.ClickEach(L"TM_B42MGSector%02i", {1, slot}, 0);
        }
        hand.Wait(14); // the finished disc is shown first
    }
    if (const auto points = OwnPoints(L"Back_42_MG.KVTP", L"P_B42MG"); points && FindValue(L"active_mg_B42_MG_2") == 1)
    {
        for (const int point : {68, 59, 103, 90, 42, 35, 20, 19, 61, 110, 128, 138})
        {
            hand.Click(points->GetPoint(point));
        }
        hand.Wait(0.5f);
    }
});

}
