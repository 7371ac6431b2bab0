#include "Benches/Solution.h"

namespace {

const Solution EachToItsSign(L"Back_39_MG.xml", [](CHand& hand) {
    int axle = 0;
    for (const int place : {15, 8, 11, 9, 7, 4, 16, 19, 3, 14, 2, 12, 1, 13, 18, 5, 17, 20, 6, 10})
    {
        hand.Drag(kvt::Format(L"TM_B39MG1_%d", ++axle), kvt::Format(L"TM_B39MGKryg%d", place));
    }
});

}
