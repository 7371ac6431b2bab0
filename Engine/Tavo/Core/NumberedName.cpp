#include "Tavo/Core/NumberedName.h"

namespace kvt {

namespace {

bool IsDigit(wchar_t c)
{
    return c >= L'0' && c <= L'9';
}

}

std::wstring NumberedName(std::wstring_view pattern, int number)
{
    const std::wstring digits = std::to_wstring(number);
    std::wstring name;
    for (size_t i = 0; i < pattern.size(); ++i)
    {
        size_t end = i + 1;
        size_t width = 0;
        if (end < pattern.size() && (pattern[end] == L'.' || pattern[end] == L'0'))
        {
            ++end;
            if (end < pattern.size() && IsDigit(pattern[end]))
            {
                width = size_t(pattern[end++] - L'0');
            }
        }
        if (pattern[i] != L'%' || end >= pattern.size() || (pattern[end] != L'd' && pattern[end] != L'i'))
        {
            name += pattern[i];
            continue;
        }
        if (digits.size() < width)
        {
            name.append(width - digits.size(), L'0');
        }
        name += digits;
        i = end;
    }
    return name;
}

}
