#include "Tavo/Core/Text.h"

#include "Tavo/Core/Letters.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cwctype>
#include <limits>

#include <fmt/args.h>
#include <fmt/printf.h>

namespace kvt {
namespace {

wchar_t Lower(wchar_t c)
{
    if (c < 0x80)
    {
        return c >= L'A' && c <= L'Z' ? wchar_t(c + 32) : c;
    }
    return wchar_t(std::towlower(wint_t(c)));
}

// The ASCII start of a text without blanks before it and without a plus: what std::from_chars reads.
struct SNumberText
{
    explicit SNumberText(std::wstring_view text)
    {
        const size_t start = text.find_first_not_of(L" \t\r\n");
        text.remove_prefix(start == text.npos ? text.size() : start);
        if (text.starts_with(L'+'))
        {
            text.remove_prefix(1);
        }
        while (Length < text.size() && Length < sizeof Chars && text[Length] > 0 && text[Length] < 0x80)
        {
            Chars[Length] = char(text[Length]);
            ++Length;
        }
    }
    const char* End() const { return Chars + Length; }

    char Chars[64];
    size_t Length = 0;
};

}

std::wstring FormatArguments(const wchar_t* format, std::span<const SFormatArgument> arguments)
{
    fmt::dynamic_format_arg_store<fmt::wprintf_context> store;
    for (const SFormatArgument& argument : arguments)
    {
        switch (argument.Kind)
        {
        case SFormatArgument::EKind::Int:
            store.push_back(int(argument.Int));
            break;
        case SFormatArgument::EKind::Unsigned:
            store.push_back(unsigned(argument.Int));
            break;
        case SFormatArgument::EKind::Int64:
            store.push_back(argument.Int);
            break;
        case SFormatArgument::EKind::Unsigned64:
            store.push_back(uint64_t(argument.Int));
            break;
        case SFormatArgument::EKind::Float:
            store.push_back(argument.Float);
            break;
        case SFormatArgument::EKind::Text:
            store.push_back(argument.Text);
            break;
        }
    }
    try
    {
        return fmt::vsprintf(fmt::basic_string_view<wchar_t>(format), fmt::wprintf_args(store));
    }
    catch (const fmt::format_error&)
    {
        return format;
    }
}

bool EqualNoCase(std::wstring_view a, std::wstring_view b)
{
    return std::ranges::equal(a, b, {}, Lower, Lower);
}

bool LessNoCase(std::wstring_view a, std::wstring_view b)
{
    return std::ranges::lexicographical_compare(a, b, {}, Lower, Lower);
}

std::wstring ToLower(std::wstring_view text)
{
    std::wstring lower(text);
    std::ranges::transform(lower, lower.begin(), Lower);
    return lower;
}

int ToInt(std::wstring_view text)
{
    const SNumberText number(text);
    const bool negative = number.Length > 0 && number.Chars[0] == '-';
    const char* digits = number.Chars + negative;
    const bool hex = number.End() - digits > 2 && digits[0] == '0' && (digits[1] == 'x' || digits[1] == 'X');
    uint64_t value = 0;
    const auto [end, error] = std::from_chars(hex ? digits + 2 : digits, number.End(), value, hex ? 16 : 10);
    if (error == std::errc::result_out_of_range)
    {
        value = std::numeric_limits<uint64_t>::max();
    }
    if (hex)
    {
        return int(uint32_t(negative ? 0 - value : value)); // colours and flags use all 32 bits
    }
    const auto limit = uint64_t(std::numeric_limits<int>::max());
    return negative ? -int(std::min(value, limit)) : int(std::min(value, limit));
}

float ToFloat(std::wstring_view text)
{
    const SNumberText number(text);
    float value = 0;
    std::from_chars(number.Chars, number.End(), value);
    return std::isfinite(value) ? value : 0; // "inf" and "nan" are numbers for from_chars
}

std::string ToUtf8(std::wstring_view text)
{
    std::string bytes;
    bytes.reserve(text.size());
    for (size_t i = 0; i < text.size();)
    {
        const char32_t c = ReadLetter(text, i);
        if (c < 0x80)
        {
            bytes += char(c);
            continue;
        }
        constexpr uint8_t First[] = {0, 0xC0, 0xE0, 0xF0};
        const int following = c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
        bytes += char(First[following] | c >> 6 * following);
        for (int left = following - 1; left >= 0; --left)
        {
            bytes += char(0x80 | (c >> 6 * left & 0x3F));
        }
    }
    return bytes;
}

std::wstring FromUtf8(std::string_view text)
{
    std::wstring wide;
    wide.reserve(text.size());
    for (size_t i = 0; i < text.size();)
    {
        const auto first = uint8_t(text[i++]);
        if (first < 0x80)
        {
            wide += wchar_t(first);
            continue;
        }
        const int following = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
        char32_t c = first & 0x3F >> following;
        int read = 0;
        while (read < following && i < text.size() && (text[i] & 0xC0) == 0x80)
        {
            c = c << 6 | (text[i++] & 0x3F);
            ++read;
        }
        constexpr char32_t Least[] = {0, 0x80, 0x800, 0x10000}; // a longer form than needed is no character
        const bool good = first >= 0xC0 && first < 0xF8 && read == following && c >= Least[following] && IsLetter(c);
        AddLetter(wide, good ? c : UnreadableLetter);
    }
    return wide;
}

std::wstring FromUtf16(std::span<const char16_t> units)
{
    return ConvertLetters<std::wstring>(units);
}

std::u16string ToUtf16(std::wstring_view text)
{
    return ConvertLetters<std::u16string>(text);
}

}
