#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>

// Texts are std::wstring in memory, UTF-8 in XML and UTF-16 in binary files.
namespace kvt {

// One argument of Format: a number or a wide text. A narrow text does not compile.
struct SFormatArgument
{
    enum class EKind
    {
        Int,
        Unsigned,
        Int64,
        Unsigned64,
        Float,
        Text
    };

    template <std::signed_integral T>
    SFormatArgument(T value) : Kind(sizeof(T) > 4 ? EKind::Int64 : EKind::Int), Int(value)
    {}
    template <std::unsigned_integral T>
    SFormatArgument(T value) : Kind(sizeof(T) > 4 ? EKind::Unsigned64 : EKind::Unsigned), Int(int64_t(value))
    {}
    template <std::floating_point T> SFormatArgument(T value) : Kind(EKind::Float), Float(value) {}
    SFormatArgument(const wchar_t* value) : Kind(EKind::Text), Text(value ? value : L"") {}
    SFormatArgument(std::wstring_view value) : Kind(EKind::Text), Text(value) {}
    SFormatArgument(const std::wstring& value) : Kind(EKind::Text), Text(value) {}

    EKind Kind;
    int64_t Int = 0;
    double Float = 0;
    std::wstring_view Text;
};

std::wstring FormatArguments(const wchar_t* format, std::span<const SFormatArgument> arguments);

// printf with %s for wide texts. The format is always a literal of the program. Wrong arguments give the format
// itself, never an exception.
template <class... A> std::wstring Format(const wchar_t* format, const A&... a)
{
    const std::array<SFormatArgument, sizeof...(A)> arguments{SFormatArgument(a)...};
    return FormatArguments(format, arguments);
}

bool EqualNoCase(std::wstring_view a, std::wstring_view b);
bool LessNoCase(std::wstring_view a, std::wstring_view b);
std::wstring ToLower(std::wstring_view text);
int ToInt(std::wstring_view text);     // decimal or 0x...; 0 when it is no number
float ToFloat(std::wstring_view text); // always with a point, whatever the system's language

std::string ToUtf8(std::wstring_view text);
std::wstring FromUtf8(std::string_view text);
std::wstring FromUtf16(std::span<const char16_t> units);
std::u16string ToUtf16(std::wstring_view text);

}
