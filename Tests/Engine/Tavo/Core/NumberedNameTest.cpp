/*
 * Checks that NumberedName puts a number into a pattern such as "A_Ptica_%.2d" and leaves other
 * text as it is.
 */
#include "Tavo/Core/NumberedName.h"

#include <gtest/gtest.h>

TEST(NumberedNameTest, PutsTheNumberInAndLeavesTheRest)
{
    const struct
    {
        const wchar_t* Pattern;
        int Number;
        const wchar_t* Name;
    } cases[] = {
        {L"A_Ptica_%.2d", 7, L"A_Ptica_07"},
        {L"S_%d_%03i", 12, L"S_12_012"},
        {L"%.2d", 123, L"123"},
        {L"S_Fon", 3, L"S_Fon"},
        {L"100%", 3, L"100%"},
        {L"%s%n%.2", 3, L"%s%n%.2"},
    };
    for (const auto& [pattern, number, name] : cases)
    {
        EXPECT_EQ(name, kvt::NumberedName(pattern, number));
    }
}
