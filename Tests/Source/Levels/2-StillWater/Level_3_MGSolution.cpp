#include "Benches/Solution.h"

#include <string_view>

namespace {

// Two discs of the wave, and those in which a figure can be seen: the others follow them.
const Solution RowByRow(L"Back_3_MG.xml", [](CHand& hand) {
    constexpr std::string_view clicks = "012000000"
                                        "133311012"
                                        "021010130"
                                        "000000000"
                                        "332021020"
                                        "112013021"
                                        "000000000";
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
