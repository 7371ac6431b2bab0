#include "Benches/Solution.h"

namespace {

const Solution Whereabouts(L"Back_38_reg_2.xml", [](CHand& hand) {
    const std::pair<const wchar_t*, kvtmath::Vec3> ways[] = {{L"T_Fishka1", {0, 0, -230}},
                                                             {L"T_Fishka1", {-120, 0, 0}},
                                                             {L"T_Fishka2", {0, 0, -230}},
                                                             {L"T_Fishka3", {0, 0, -115}}};
    for (const auto& [token, way] : ways)
    {
        hand.DragBy(token, way);
    }
    hand.Wait(0.35f);
});

}
