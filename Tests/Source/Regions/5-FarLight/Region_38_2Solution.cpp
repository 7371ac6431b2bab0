#include "Benches/Solution.h"

namespace {

const Solution Whereabouts(L"Back_38_reg_2.xml", [](CHand& hand) {
    const std::pair<const wchar_t*, CHand::SSpot> ways[] = {
        {L"T_Fishka3", {0, -164}}, // the keeper clears his bedroom
        {L"T_Fishka4", {0, 64}},   // for the whale, or the ferry can't pass
        {L"T_Fishka1", {310, -50}}, {L"T_Fishka1", {-190, -50}}, {L"T_Fishka4", {310, 64}},
        {L"T_Fishka3", {0, 64}},    {L"T_Fishka3", {170, 64}}, // now he lets the moon pass
        {L"T_Fishka2", {0, -164}},  {L"T_Fishka3", {0, 64}},     {L"T_Fishka3", {0, -50}}};
    for (const auto& [token, place] : ways)
    {
        hand.Drag(token, place);
    }
    hand.Wait(0.35f);
});

}
