#pragma once

#include "Support/Plane.h"

#include <cairo.h>
#include <filesystem>
#include <memory>

// Whole pixels of a picture.
struct SPart
{
    int Left = 0, Top = 0, Width = 0, Height = 0;
};

// The pixels of one element, drawn alone: finds what of them can be seen and writes picture files.
class CPicture
{
public:
    CPicture(int width, int height);

    cairo_surface_t* GetSurface() const { return Surface.get(); }

    SPart GetWhole() const { return {0, 0, Width, Height}; }
    SPart FindVisible() const; // empty when nothing can be seen
    // The part, its edges moved to the nearest pixel, when it is large and has no gap; else empty. Seams between its
    // shapes may be half see-through: a JPEG closes them.
    SPart FindGround(SPart part) const;
    // The convex outline, in pixels, of what is at least two thirds opaque in this part.
    std::vector<Point> FindOutline(SPart part) const;
    // The file's ending decides the form: png, tga or jpg. Empty, or what went wrong.
    std::string Save(const std::filesystem::path& file, SPart part) const;

private:
    const std::uint32_t* Row(int row) const;
    std::vector<std::uint8_t> ReadColours(SPart part) const;

    struct SFree
    {
        void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    };
    std::unique_ptr<cairo_surface_t, SFree> Surface;
    int Width, Height;
};
