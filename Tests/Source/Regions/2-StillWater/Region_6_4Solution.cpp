#include "Benches/Solution.h"

namespace {

const Solution Logs(L"Back_6_Hog_reg_4.xml", [](CHand& hand) {
    const auto turn = [&](int times, std::initializer_list<int> logs) {
        for (int i = 0; i < times; i++)
        {
            hand.ClickEach(L"T_H6Zona_%.2d", logs, 0.1f);
        }
    };
    turn(1, {1, 7, 14, 15, 19, 23, 24});
    turn(2, {2, 4, 8, 12, 17, 21});
    turn(3, {10, 13, 16, 18, 20, 22});
    hand.Wait(0.3f);
});

}
