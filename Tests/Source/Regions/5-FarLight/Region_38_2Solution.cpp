#include "Benches/Solution.h"

namespace {

const Solution Whereabouts(L"Back_38_reg_2.xml", [](CHand& hand) {
    const std::pair<const wchar_t*, CHand::SSpot> ways[] = {
        {L"T_Fishka3", {170, -164}},                             // the keeper takes the boat
        {L"T_Fishka2", {-190, -164}}, {L"T_Fishka4", {0, 64}},   // the moon goes home, and its way is the whale's
        {L"T_Fishka1", {310, -164}},  {L"T_Fishka4", {310, 64}}, // the ferry is past the whale
        {L"T_Fishka3", {0, 64}},                                 // he lets it through his house
        {L"T_Fishka1", {-190, -50}},  {L"T_Fishka3", {0, -50}}};
    for (const auto& [token, place] : ways)
    {
        hand.Drag(token, place);
    }
    hand.Wait(0.35f);
});

}
