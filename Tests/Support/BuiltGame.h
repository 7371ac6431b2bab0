#pragma once

#include <filesystem>

// The folder of the game as it was built beside the tests: program and data. Tests only read there.
std::filesystem::path BuiltGameFolder();
