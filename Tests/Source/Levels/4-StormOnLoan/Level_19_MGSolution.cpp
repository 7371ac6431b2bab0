#include "Benches/Solution.h"

#include <vector>

namespace {

struct SWeighing
{
    std::vector<const wchar_t*> Left, Right; // the cup to fill comes first
    const wchar_t* Jar;
};

constexpr auto Three = L"T_Girja3", Eight = L"T_Girja8", LeftPan = L"T_TarelkaL", RightPan = L"T_TarelkaR";

const SWeighing Weighings[] = {{{L"T_Piala5_stol", Three}, {Eight}, L"T_Banka_Sinij"},
                               {{L"T_Piala2_stol", Three}, {L"T_Piala5_stol"}, L"T_Banka_Yellow"},
                               {{L"T_Piala7_stol"}, {L"T_Piala5_stol", L"T_Piala2_stol"}, L"T_Banka_Blue"},
                               {{L"T_Piala6_stol", L"T_Piala5_stol"}, {Three, Eight}, L"T_Banka_Green"},
                               {{L"T_Piala4_stol", Three}, {L"T_Piala7_stol"}, L"T_Banka_Red"}};

// The jar of a cup that is full from an earlier visit does not come along, and no harm is done.
const Solution FiveWeighings(L"Back_19_MG.xml", [](CHand& hand) {
    const auto move = [&](const CHand::SSpot& from, const CHand::SSpot& to, float pause) {
        hand.Drag(from, to, 4);
        hand.Wait(pause);
    };
    for (const SWeighing& weighing : Weighings)
    {
        for (const auto& [pan, loads] : {std::pair{LeftPan, weighing.Left}, std::pair{RightPan, weighing.Right}})
        {
            for (const wchar_t* load : loads)
            {
                move(load, pan, 0.4f);
            }
        }
        move(weighing.Jar, LeftPan, 2.4f);
        for (const wchar_t* pan : {LeftPan, LeftPan, RightPan, RightPan})
        {
            if (&weighing != std::end(Weighings) - 1)
            {
                move(pan, {0, 0}, 0.4f);
            }
        }
    }
});

}
