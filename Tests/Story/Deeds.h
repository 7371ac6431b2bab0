#pragma once

#include <set>
#include <string>

// All that the player has found, used and finished for good.
using CDeeds = std::set<std::wstring>;

CDeeds GetDeeds();

// With what she holds, and with what she is told to do.
CDeeds GetGains();
inline const std::wstring ItemMark = L"item:"; // before the names of what she holds, and may yet give away

std::string FindLost(const CDeeds& before, const CDeeds& now); // empty: nothing is lost
