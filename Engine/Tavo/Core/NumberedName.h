#pragma once

#include <string>
#include <string_view>

namespace kvt {

// One name of a series whose pattern comes from data: "A_Ptica_%.2d" and 7 give "A_Ptica_07". The number goes into
// every %d, %i, %.2d, %02i ...; whatever else the pattern holds stays as it is, so a damaged file can do no harm.
std::wstring NumberedName(std::wstring_view pattern, int number);

}
