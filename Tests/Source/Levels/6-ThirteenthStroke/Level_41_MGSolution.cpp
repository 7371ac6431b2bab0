#include "Benches/Solution.h"
#include "Levels/SceneKit/Scene.h"

namespace {

const Solution Sun(L"Back_41_MG.xml", [](CHand& hand) {
    hand.WaitFor([] { return FindValue(L"active_mg_b41_mg") == 1; });
    hand.ClickEach(L"T_Pitnashka_%.2d",
                   {1, 1, 2, 2, 3, 4, 6, 6, 7, 8, 8, 9, 10, 10, 12, 12, 13, 16, 17, 18, 20, 20, 23, 23}, 0);
    hand.Wait(1.1f);
});

}
