#include "Benches/Solution.h"

#include <string_view>

namespace {

const Solution RowByRow(L"Back_3_MG.xml", [](CHand& hand) {
    constexpr std::string_view clicks = "012313120"
                                        "133311312"
                                        "321111131"
                                        "201203202"
                                        "332321121"
                                        "112313321"
                                        "021121130";
    for (int disc = 0; disc < std::ssize(clicks); disc++)
    {
        for (char click = '0'; click < clicks[disc]; click++)
        {
            hand.Click(kvt::Format(L"S_Fishka%d", disc + 1));
        }
    }
    hand.Wait(1);
});

}
