#include "Benches/Solution.h"

namespace {

const Solution Cordial(L"Back_26_MG.xml", [](CHand& hand) {
    for (const wchar_t* thing : {L"Jug", L"Berries", L"Bellows", L"Honey", L"Cinnamon", L"Ladle"})
    {
        hand.Click(std::wstring(L"TM_B26") + thing);
        hand.Wait(1.5f);
    }
});

}
