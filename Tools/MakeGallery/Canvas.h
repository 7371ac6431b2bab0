#pragma once

#include "DrawModels/Picture.h"
#include "MakeGallery/Layers.h"

// An opaque picture in the making. Whatever fails throws.
class CCanvas
{
public:
    CCanvas(const std::vector<SLayer>& layers, const Box& area); // this part of a drawing
    explicit CCanvas(const std::filesystem::path& file);

    // As much of its middle as has this shape, brought to this size.
    void Save(const std::filesystem::path& file, int width, int height) const;

private:
    CPicture Picture;
};
