#include "Benches/Solution.h"
#include "Levels/SceneKit/Scene.h"

// One for each room. What was done at an earlier try stays done.

namespace {

void Touch(CHand& hand, const std::wstring& zone)
{
    if (IsOpen(L"mouse", zone))
    {
        hand.Click(L"TM_" + zone);
        hand.Wait(0.7f);
    }
}

void Carry(CHand& hand, std::initializer_list<std::wstring> things)
{
    for (const std::wstring& thing : things)
    {
        if (IsOpen(L"sfind", thing))
        {
            hand.Click(L"TSF_" + thing);
            hand.Wait(0.3f);
            hand.Click(L"TSP_" + thing);
            hand.Wait(0.5f);
        }
    }
}

void GoOn(CHand& hand, const wchar_t* door)
{
    hand.Wait(1);
    hand.Click(door);
}

// Each weight is named after its spots, and fourteen are wanted.
const Solution Scales(L"Back_14_MG2_1.xml", [](CHand& hand) {
    for (const wchar_t* weight : {L"B14Back2", L"B14Back6", L"B14Weight3", L"B14Weight4", L"B14Weight7"})
    {
        Touch(hand, weight);
    }
    GoOn(hand, L"TPO_B14Room2");
});

const Solution Ropes(L"Back_14_MG2_2.xml", [](CHand& hand) {
    Touch(hand, L"B14Rope4");
    Touch(hand, L"B14Rope5"); // a mouse lives in the boot
    Carry(hand, {L"B14Mouse"});
    hand.Wait(1);
    GoOn(hand, L"TPO_B14Room3");
});

const Solution Sails(L"Back_14_MG2_3.xml", [](CHand& hand) {
    Touch(hand, L"B14Sail1");
    Touch(hand, L"B14Wool"); // the cat lies on the ring
    Touch(hand, L"B14Sail3");
    Carry(hand, {L"B14Ring"});
    GoOn(hand, L"TPO_B14Room4");
});

const Solution Parcel(L"Back_14_MG2_4.xml", [](CHand& hand) {
    Carry(hand, {L"B14Straw", L"B14Label", L"B14Stamp"});
    Touch(hand, L"B14Hide");
});

}
