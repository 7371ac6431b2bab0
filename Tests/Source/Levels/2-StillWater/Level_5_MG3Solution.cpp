#include "Benches/Solution.h"

namespace {

// Red and yellow wait at the lower edge until blue hangs low enough for both.
const Solution BlueComesFirst(L"Back_5_MG3.xml", [](CHand& hand) {
    for (const kvtmath::Vec3 turn :
         {kvtmath::Vec3{0, 0, -210}, {0, 0, -210}, {0, 0, 134}, {0, 0, 134}, {43, 0, 0}, {0, 0, -30}, {-27, 0, 0}})
    {
        hand.DragBy(turn.x != 0 ? L"T_MGDisk_gor" : L"T_MGDisk_vert", turn);
    }
});

}
