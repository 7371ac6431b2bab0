#include "Benches/Solution.h"

#include <vector>

namespace {

struct SWeighing
{
    std::vector<int> Left, Right; // the cup to fill comes first
    const wchar_t* Jar;
};

constexpr auto LeftPan = L"T_TarelkaL", RightPan = L"T_TarelkaR";

const SWeighing Weighings[] = {{{5, 3}, {8}, L"T_Banka_Sinij"},
                               {{2, 3}, {5}, L"T_Banka_Yellow"},
                               {{7}, {5, 2}, L"T_Banka_Blue"},
                               {{6, 5}, {3, 8}, L"T_Banka_Green"},
                               {{4, 3}, {7}, L"T_Banka_Red"}};

bool IsWeight(int load)
{
    return load == 3 || load == 8;
}

// The jar of a cup that is full from an earlier visit does not come along, and no harm is done.
const Solution FiveWeighings(L"Back_19_MG.xml", [](CHand& hand) {
    const auto put = [&](const std::vector<int>& loads, const wchar_t* pan) {
        for (const int load : loads)
        {
            hand.Drag(kvt::Format(IsWeight(load) ? L"T_Girja%d" : L"T_Piala%d_stol", load), pan, 4);
        }
    };
    const auto putBack = [&](const std::vector<int>& loads) {
        for (const int load : loads)
        {
            hand.Drag(kvt::Format(IsWeight(load) ? L"S_Girja%d_02" : L"S_Piala%d_meb", load), {0, 0}, 4);
        }
    };
    for (const SWeighing& weighing : Weighings)
    {
        put(weighing.Left, LeftPan);
        put(weighing.Right, RightPan);
        hand.Wait(0.4f); // the balance does not answer before the last has landed
        hand.Drag(weighing.Jar, LeftPan, 4);
        if (&weighing != std::end(Weighings) - 1)
        {
            putBack(weighing.Left);
            putBack(weighing.Right);
        }
    }
    hand.Wait(3.5f); // the last powder
});

}
