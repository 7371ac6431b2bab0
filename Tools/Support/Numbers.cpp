#include "Support/Numbers.h"

#include <charconv>
#include <cmath>

namespace {
struct SPlaceholder
{
    std::size_t At = std::string_view::npos, Length = 0;
    std::size_t Digits = 1;
};

// "%d", "%.2d" or "%02d", as the program's own look-ups write them.
SPlaceholder FindPlaceholder(std::string_view pattern, std::size_t from)
{
    const std::size_t at = pattern.find('%', from);
    if (at == pattern.npos)
        return {};
    const std::string_view rest = pattern.substr(at + 1);
    if (rest.starts_with('d'))
        return {at, 2, 1};
    if (rest.size() >= 3 && (rest[0] == '.' || rest[0] == '0') && rest[1] >= '1' && rest[1] <= '9' && rest[2] == 'd')
        return {at, 4, std::size_t(rest[1] - '0')};
    return FindPlaceholder(pattern, at + 1);
}
}

std::optional<std::vector<double>> ReadNumbers(std::string_view text)
{
    std::vector<double> numbers;
    const char* at = text.data();
    const char* const end = at + text.size();
    for (;;)
    {
        while (at != end && (*at == ' ' || *at == ',' || *at == '\t' || *at == '\r' || *at == '\n'))
            ++at;
        if (at == end)
            return numbers;
        if (*at == '+')
            ++at;
        double number = 0;
        const auto [next, error] = std::from_chars(at, end, number);
        if (error != std::errc() || !std::isfinite(number))
            return std::nullopt;
        numbers.push_back(number);
        at = next;
    }
}

std::string WriteNumber(double number)
{
    const double rounded = std::round(number * 1000) / 1000;
    char text[64];
    const auto result = std::to_chars(text, text + sizeof text, rounded + 0.0, std::chars_format::fixed); // no "-0"
    return {text, result.ptr};
}

std::string WriteNumbers(std::span<const double> numbers)
{
    std::string text;
    for (const double number : numbers)
    {
        if (!text.empty())
            text += ' ';
        text += WriteNumber(number);
    }
    return text;
}

int CountPlaceholders(std::string_view pattern)
{
    int count = 0;
    for (auto found = FindPlaceholder(pattern, 0); found.Length;
         found = FindPlaceholder(pattern, found.At + found.Length))
        ++count;
    return count;
}

std::string PutNumbers(std::string_view pattern, std::span<const int> numbers)
{
    std::string name;
    std::size_t done = 0;
    for (const int number : numbers)
    {
        const SPlaceholder found = FindPlaceholder(pattern, done);
        if (!found.Length)
            break;
        const std::string digits = std::to_string(number);
        name += pattern.substr(done, found.At - done);
        name.append(found.Digits > digits.size() ? found.Digits - digits.size() : 0, '0');
        name += digits;
        done = found.At + found.Length;
    }
    return name.append(pattern.substr(done));
}
