#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// Numbers as they stand in drawings and containers, separated by blanks or commas.
std::optional<std::vector<double>> ReadNumbers(std::string_view text);
std::string WriteNumber(double number); // to a thousandth, as short as possible
std::string WriteNumbers(std::span<const double> numbers);

// Names of a series: "S_Fishka%d", "TM_Krutilka_%.2d", "S_Doska%d_%.2d".
int CountPlaceholders(std::string_view pattern);
std::string PutNumbers(std::string_view pattern, std::span<const int> numbers);
