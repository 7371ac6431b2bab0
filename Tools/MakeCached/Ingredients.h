#pragma once

#include <filesystem>
#include <optional>
#include <set>
#include <string>

// All that a result is made from. Of a drawing: itself and the parts that it borrows, but nothing else of their
// drawings. Of a list of sounds: itself and the notes of its music. Where the files lie does not count.
struct SIngredients
{
    std::set<std::filesystem::path> Files;
    std::string Content;
};

// None: the drawing has a mistake, which is told.
std::optional<SIngredients> ReadIngredients(const std::filesystem::path& source);

std::string MakeKey(const std::string& content);
