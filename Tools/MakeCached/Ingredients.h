#pragma once

#include <filesystem>
#include <string>
#include <vector>

// A source and all files that it names, also through others: the drawings that it uses (href="Back_4.svg#S_Gate"),
// and the notes of its music ("Waltz.abc"). They are found by their bare names, anywhere below `content`.
std::vector<std::filesystem::path> FindIngredients(const std::filesystem::path& source,
                                                   const std::filesystem::path& content);

// Stands for the names and contents of the files, wherever they lie, and for the text.
std::string MakeKey(const std::vector<std::filesystem::path>& files, const std::string& text);
