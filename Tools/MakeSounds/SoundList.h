#pragma once

#include <filesystem>
#include <optional>
#include <ostream>
#include <string>
#include <vector>

// A sound file that a list asks to be made. Each layer is what follows `sox -n <file>`, word by word; the layers
// sound together.
struct SSoundRecipe
{
    std::string Sound;
    std::string File; // a plain name: the file lies beside the list
    std::vector<std::vector<std::string>> Layers;
    int Row = 0;
};

// The sounds of a list that have a recipe; those without one have a ready file. Nothing when the list has a
// fault: each fault is one line on `errors`.
std::optional<std::vector<SSoundRecipe>> ReadSoundList(const std::filesystem::path& list, std::ostream& errors);
