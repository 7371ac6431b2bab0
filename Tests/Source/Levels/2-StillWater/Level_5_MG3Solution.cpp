#include "Benches/Solution.h"

namespace {

// First red comes down on blue, then yellow up on both.
const Solution RowByRow(L"Back_5_MG3.xml", [](CHand& hand) {
    for (const kvtmath::Vec3 turn : {kvtmath::Vec3{0, 0, -234}, {156, 0, 0}, {0, 0, 188}, {-39, 0, 0}})
    {
        hand.DragBy(turn.x != 0 ? L"T_MGDisk_gor" : L"T_MGDisk_vert", turn);
    }
});

}
