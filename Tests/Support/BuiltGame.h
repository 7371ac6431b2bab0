#pragma once

#include <filesystem>

// The folder of the game as it was built beside the tests: program and data. Tests only read there.
std::filesystem::path BuiltGameFolder();
// Fills an empty folder with links to its files. Remove a link before writing a file of that name.
void LinkBuiltGame(const std::filesystem::path& folder);
void LinkFile(const std::filesystem::path& from, const std::filesystem::path& to);
