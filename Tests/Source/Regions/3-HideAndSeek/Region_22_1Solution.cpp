#include "Benches/Solution.h"
#include "Levels/BaseBack.h"

namespace {

const Solution MoonAnchorBell(L"Back_22_reg_1.xml", [](CHand& hand) {
    hand.Scene().RunAction(L"a_reload_minigame"); // she may have turned them before
    hand.ClickEach(L"TM_B22Simvoli%d", {1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3}, 0.05f);
    hand.Wait(0.3f);
});

}
