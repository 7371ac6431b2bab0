/*
 * Pins down how the text helpers and the random numbers of the engine behave. The Text tests cover
 * formatting, comparing without case, number parsing and the conversion between wide text, UTF-8
 * and UTF-16, with bad input beside good. The Random tests seed the shared generator before they
 * draw, so their results repeat in each run.
 */
#include "Tavo/Core/Text.h"
#include "Tavo/Core/NumberedName.h"
#include "Tavo/Core/Random.h"

#include <set>

#include <gtest/gtest.h>

namespace {

TEST(Text, FormatsMessagesAndObjectNames)
{
    const std::wstring name = L"Back_1";
    EXPECT_EQ(kvt::Format(L"Load %s: %d of %u", name, -3, 7u), L"Load Back_1: -3 of 7");
    EXPECT_EQ(kvt::Format(L"%.2d %.2i %02i %03i %i%%", 3, 4, 5, 6, 7), L"03 04 05 006 7%");
    // 0.25 has an exact binary form, so one decimal is a true tie, and it goes to the even digit
    // 2.
    EXPECT_EQ(kvt::Format(L"%.1f %s", 0.25f, L"я"), L"0.2 я");
    EXPECT_EQ(kvt::Format(L"%d %x", int64_t(5000000000), 255u), L"5000000000 ff");
    EXPECT_EQ(kvt::Format(L"%s", name.c_str() + 5), L"1");
}

TEST(Text, WrongArgumentsGiveTheFormat)
{
    EXPECT_EQ(kvt::Format(L"%s", 5), L"%s");
    EXPECT_EQ(kvt::Format(L"%d", 0.5f), L"%d");
    EXPECT_EQ(kvt::Format(L"%d", L"five"), L"%d");
    // One argument is missing, so not even the first %d is filled in.
    EXPECT_EQ(kvt::Format(L"%d and %d", 1), L"%d and %d");
    EXPECT_EQ(kvt::Format(L"100%"), L"100%");
    EXPECT_EQ(kvt::Format(L"%s", static_cast<const wchar_t*>(nullptr)), L"");
}

TEST(Text, ComparesWithoutCaseInAnyAlphabet)
{
    EXPECT_TRUE(kvt::EqualNoCase(L"Ключ_A", L"кЛЮЧ_a"));
    EXPECT_FALSE(kvt::EqualNoCase(L"ab", L"abc"));
    EXPECT_TRUE(kvt::LessNoCase(L"a", L"B"));
    EXPECT_FALSE(kvt::LessNoCase(L"b", L"A"));
    EXPECT_EQ(kvt::ToLower(L"Ёж.PNG"), L"ёж.png");
}

TEST(Text, ReadsNumbersFromData)
{
    // ToInt stops at the first character that cannot belong to an integer, so 1e3 gives 1 where
    // ToFloat gives 1000. Only ToInt reads hexadecimal, and 0xFFFFFFFF fills all 32 bits, which is
    // -1. A float out of range, such as 1e99, gives 0 and not infinity.
    const struct
    {
        const wchar_t* Text;
        int Int;
        float Float;
    } cases[] = {
        {L"12", 12, 12},
        {L" -7 ", -7, -7},
        {L"+5", 5, 5},
        {L"1.5", 1, 1.5f},
        {L"-.25", 0, -0.25f},
        {L"1e3", 1, 1000},
        {L"0x2100FF", 0x2100FF, 0},
        {L"0xFFFFFFFF", -1, 0},
        {L"", 0, 0},
        {L"-", 0, 0},
        {L"abc", 0, 0},
        {L"пять", 0, 0},
        {L"nan", 0, 0},
        {L"inf", 0, 0},
        {L"1e99", 1, 0},
    };
    for (const auto& [text, asInt, asFloat] : cases)
    {
        EXPECT_EQ(kvt::ToInt(text), asInt) << kvt::ToUtf8(text);
        EXPECT_EQ(kvt::ToFloat(text), asFloat) << kvt::ToUtf8(text);
    }
    EXPECT_EQ(kvt::ToInt(L"99999999999"), 2147483647);
    EXPECT_EQ(kvt::ToInt(L"99999999999999999999999"), 2147483647);
}

TEST(Text, ConvertsEveryCharacterBothWays)
{
    const std::wstring text = L"aßж€\U0001F319";
    EXPECT_EQ(kvt::ToUtf8(text), "a\xC3\x9F\xD0\xB6\xE2\x82\xAC\xF0\x9F\x8C\x99");
    EXPECT_EQ(kvt::FromUtf8(kvt::ToUtf8(text)), text);
    EXPECT_EQ(kvt::ToUtf16(text), u"aßж€\U0001F319");
    EXPECT_EQ(kvt::FromUtf16(kvt::ToUtf16(text)), text);
}

TEST(Text, MarksWhatIsNoCharacter)
{
    // a lone following byte, a cut character, a form that is too long, half a pair, beyond the last character
    for (const char* bytes : {"a\x80z", "a\xE2\x82z", "a\xC0\xAFz", "a\xED\xA0\x80z", "a\xF7\xBF\xBF\xBFz"})
    {
        // A whole broken sequence gets one mark, not one for each byte, and the z behind it
        // survives.
        EXPECT_EQ(kvt::FromUtf8(bytes), L"a\xFFFDz");
    }
    EXPECT_EQ(kvt::FromUtf8("a\xE2\x82"), L"a\xFFFD");
    // The first half is followed by z instead of its partner; the last two stand in the wrong
    // order, so each gets its own mark.
    const char16_t halves[] = {0xD800, u'z', 0xDC00, 0xD800};
    EXPECT_EQ(kvt::FromUtf16(halves), L"\xFFFDz\xFFFD\xFFFD");
    const wchar_t surrogate = 0xD800;
    EXPECT_EQ(kvt::ToUtf8({&surrogate, 1}), "\xEF\xBF\xBD");
}

TEST(Random, OneSeedGivesOneGame)
{
    const auto draw = [] {
        kvt::SeedRandom(5);
        // Braces evaluate their items from left to right, so the order of the draws is fixed.
        return std::vector<int>{kvt::Rand(), kvt::Rand(), kvt::PickRandom(1000)};
    };
    EXPECT_EQ(draw(), draw());
}

TEST(Random, StaysInItsLimitsAndReachesThem)
{
    kvt::SeedRandom(1);
    std::set<int> picks;
    int least = 32767;
    int most = 0;
    // A million draws over 32768 values meet each about 30 times, enough to reach both ends.
    for (int i = 0; i < 1'000'000; ++i)
    {
        const int value = kvt::Rand();
        least = std::min(least, value);
        most = std::max(most, value);
        picks.insert(kvt::PickRandom(3));
    }
    EXPECT_EQ(least, 0);
    EXPECT_EQ(most, 32767);
    EXPECT_EQ(picks, (std::set<int>{0, 1, 2}));
    EXPECT_EQ(kvt::PickRandom(0), 0);
    EXPECT_EQ(kvt::PickRandom(-4), 0);
}

}
