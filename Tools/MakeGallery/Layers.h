#pragma once

#include "Support/Plane.h"

#include <filesystem>
#include <string>

// One picture of a scene, and where it lies in the drawing.
struct SLayer
{
    std::filesystem::path File;
    Box Place;
    Box Part{0, 0, 1, 1}; // of the file, in fractions of its size
};

// Names of models, with * and ? as in a shell.
struct SChoice
{
    std::vector<std::string> Show, Hide; // Show holds over Hide
};

// The pictures of a scene at rest, back to front. Left out are what its file hides, effects, things to take, arrows
// and fidgets. What is to be shown and has no entry in the scene's file lies on top. Throws when a file cannot be read.
std::vector<SLayer> ReadLayers(const std::filesystem::path& scene, const std::filesystem::path& container,
                               const SChoice& choice);
