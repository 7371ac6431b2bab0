#pragma once

#include "Support/TestFolder.h"

// The folder of the game as it was built beside the tests: program and data. Tests only read there.
std::filesystem::path BuiltGameFolder();
void LinkFile(const std::filesystem::path& from, const std::filesystem::path& to);

// Links to all files of the built game, so that a test can put others in their place.
class CAlteredGame : public CTestFolder
{
public:
    CAlteredGame();

    void Remove(const std::filesystem::path& file) const { std::filesystem::remove(Get() / file); }
    void Write(const std::filesystem::path& file, std::string_view content) const; // never through a link
    void Replace(const std::filesystem::path& file, std::string_view from, std::string_view to) const;
};
