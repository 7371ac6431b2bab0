#pragma once

#include "Benches/Hand.h"

// How a puzzle is solved. It is written once, in a source "...Solution.cpp" beside the test of its class:
//
//   const Solution Knobs(L"Back_4_MG.xml", [](CHand& hand) {
//       hand.ClickEach(L"TM_Krutilka_%.2d", {13, 19, 12, 1, 20, 18, 14, 17, 11, 3, 9, 2, 10, 4}, 1.1f);
//   });
//
// That test plays it (SceneBench::Solve), and so does whoever plays the whole story. It begins with the puzzle as a
// visit finds it, and ends when the win has been told. Where a class keeps what was done at earlier visits, or has
// stages, the solution looks first (FindValue, the hand's eyes).
struct Solution
{
    using FPlay = void (*)(CHand& hand);

    Solution(const wchar_t* file, FPlay play);
    static FPlay Find(const std::wstring& file); // null: nobody has written one
};
