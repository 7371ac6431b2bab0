#pragma once

#include <cstdlib>
#include <filesystem>
#include <random>
#include <string>
#include <string_view>

// What the tests' helpers use, and Windows calls otherwise.

inline int setenv(const char* name, const char* value, int)
{
    const bool known = std::string_view(name) != "SDL_VIDEODRIVER"; // no driver does without a screen here
    return known ? _putenv_s(name, value) : 0;
}

inline int unsetenv(const char* name)
{
    return _putenv_s(name, "");
}

// A new folder, whose name replaces the X at the end of the pattern.
inline char* mkdtemp(char* pattern)
{
    std::string path = pattern;
    do
    {
        path.replace(path.size() - 6, 6, std::to_string(100000 + std::random_device()() % 900000));
    } while (!std::filesystem::create_directory(path));
    return path.copy(pattern, path.size()) ? pattern : nullptr;
}
