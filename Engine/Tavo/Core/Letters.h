#pragma once

#include <string>
#include <string_view>

// For whoever looks at single letters of a text: on Windows the rare ones, such as emoji, fill two wchar_t.
namespace kvt {

inline constexpr char32_t UnreadableLetter = 0xFFFD;

constexpr bool IsLetter(char32_t c)
{
    return c < 0xD800 || (c > 0xDFFF && c <= 0x10FFFF);
}

// The letter at `i`, which then stands behind it.
template <class T> char32_t ReadLetter(const T& text, size_t& i)
{
    const auto c = char32_t(text[i++]);
    if (c >= 0xD800 && c < 0xDC00 && i < text.size() && char32_t(text[i]) >> 10 == 0xDC00 >> 10)
    {
        return 0x10000 + ((c & 0x3FF) << 10 | (char32_t(text[i++]) & 0x3FF));
    }
    return IsLetter(c) ? c : UnreadableLetter;
}

template <class T> void AddLetter(T& text, char32_t c)
{
    using Unit = typename T::value_type;
    if (sizeof(Unit) > 2 || c < 0x10000)
    {
        text += Unit(c);
        return;
    }
    text += Unit(0xD800 | (c - 0x10000) >> 10);
    text += Unit(0xDC00 | (c & 0x3FF));
}

// Between texts of 16 and of 32 bits, wchar_t among them.
template <class Out, class In> Out ConvertLetters(const In& text)
{
    Out converted;
    converted.reserve(text.size());
    for (size_t i = 0; i < text.size();)
    {
        AddLetter(converted, ReadLetter(text, i));
    }
    return converted;
}

inline std::u32string ToLetters(std::wstring_view text)
{
    return ConvertLetters<std::u32string>(text);
}

inline std::wstring FromLetters(std::u32string_view letters)
{
    return ConvertLetters<std::wstring>(letters);
}

}
