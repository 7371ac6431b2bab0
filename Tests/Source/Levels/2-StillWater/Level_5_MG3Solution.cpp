#include "Benches/Solution.h"

namespace {

const Solution FourTurns(L"Back_5_MG3.xml", [](CHand& hand) {
    for (const kvtmath::Vec3 turn : {kvtmath::Vec3{0, 0, -174}, {58, 0, 0}, {0, 0, 188}, {-36, 0, 0}})
    {
        hand.DragBy(turn.x != 0 ? L"T_MGDisk_gor" : L"T_MGDisk_vert", turn);
    }
});

}
