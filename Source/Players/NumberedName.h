#pragma once

#include <string_view>

// Goals, notes and pages become file names and text keys: "g001", "p017".
inline bool IsNumberedName(std::wstring_view name, wchar_t letter)
{
    return name.size() == 4 && name[0] == letter && name.find_first_not_of(L"0123456789", 1) == name.npos;
}
