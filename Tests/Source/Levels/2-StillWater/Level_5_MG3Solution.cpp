#include "Benches/Solution.h"

namespace {

const Solution FourTurns(L"Back_5_MG3.xml", [](CHand& hand) {
    const float gearing = 50 * hand.GetFrameTime(); // in the first frame of a drag
    for (const kvtmath::Vec3 turn : {kvtmath::Vec3{0, 0, -233}, {82, 0, 0}, {0, 0, 188}, {-37, 0, 0}})
    {
        hand.DragBy(turn.x != 0 ? L"T_MGDisk_gor" : L"T_MGDisk_vert", turn / gearing, 1);
    }
});

}
