#pragma once

#include <filesystem>
#include <optional>
#include <ostream>
#include <string>
#include <vector>

using Words = std::vector<std::string>; // what sox is told, word by word

// A sound file that a list asks to be made.
struct SSoundRecipe
{
    std::string Sound;
    std::string File;          // a plain name: the file lies beside the list
    std::vector<Words> Layers; // each is what follows `sox -n <file>`; they sound together
    Words Effects;             // on all layers at once, such as the room in which they sound
    std::string Notes;         // for music, in place of layers: the name of a file beside the list
    double Loop = 0;           // seconds of one round of these notes; 0: they are played once
    int Row = 0;

    bool IsReadyFile() const { return Layers.empty() && Notes.empty(); } // nothing to make
};

// The sounds of a list that have a recipe; those without one have a ready file. Nothing when the list has a
// fault: each fault is one line on `errors`.
std::optional<std::vector<SSoundRecipe>> ReadSoundList(const std::filesystem::path& list, std::ostream& errors);
