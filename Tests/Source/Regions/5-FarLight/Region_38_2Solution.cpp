#include "Benches/Solution.h"

namespace {

const Solution Whereabouts(L"Back_38_reg_2.xml", [](CHand& hand) {
    const std::pair<const wchar_t*, CHand::SSpot> ways[] = {
        {L"T_Fishka1", {310, -50}}, {L"T_Fishka1", {-190, -50}}, // the ferry comes home first
        {L"T_Fishka3", {310, 64}},  {L"T_Fishka2", {0, -164}},   // the keeper lets the moon pass
        {L"T_Fishka3", {0, 64}},    {L"T_Fishka3", {0, -50}}};
    for (const auto& [token, place] : ways)
    {
        hand.Drag(token, place);
    }
    hand.Wait(0.35f);
});

}
