#include "Benches/Solution.h"

namespace {

const Solution Jars(L"Back_16_Hog_reg_3.xml", [](CHand& hand) {
    constexpr auto Three = L"T_H16Jar3", Five = L"T_H16Jar5", Tub = L"T_H16Pot";
    for (const auto& [jar, to] :
         {std::pair(Five, Tub), {Five, Three}, {Three, Tub}, {Five, Three}, {Five, Tub}, {Five, Three}})
    {
        hand.Drag(jar, to);
    }
    hand.Wait(1.6f); // the last pour
});

}
