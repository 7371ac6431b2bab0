#pragma once

#include <set>
#include <string>

// All that the player has found, used and finished for good.
using CDeeds = std::set<std::wstring>;

CDeeds GetDeeds();

std::string FindLost(const CDeeds& before, const CDeeds& now); // empty: nothing is lost
