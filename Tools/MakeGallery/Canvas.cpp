#include "MakeGallery/Canvas.h"

#include <algorithm>
#include <span>

namespace fs = std::filesystem;

namespace {
using Surface = std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)>;

Surface LoadPng(const fs::path& file)
{
    Surface surface(cairo_image_surface_create_from_png(file.c_str()), cairo_surface_destroy);
    if (cairo_surface_status(surface.get()) != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error("cannot read " + file.string());
    return surface;
}

Point SizeOf(cairo_surface_t* surface)
{
    return {double(cairo_image_surface_get_width(surface)), double(cairo_image_surface_get_height(surface))};
}

// Both boxes are in pixels.
void Paint(cairo_surface_t* source, const Box& from, const CPicture& target, const Box& to)
{
    cairo_t* pen = cairo_create(target.GetSurface());
    cairo_set_antialias(pen, CAIRO_ANTIALIAS_NONE); // no seams between pieces
    cairo_rectangle(pen, to.left, to.top, to.width, to.height);
    cairo_translate(pen, to.left, to.top);
    cairo_scale(pen, to.width / from.width, to.height / from.height);
    cairo_set_source_surface(pen, source, -from.left, -from.top);
    cairo_pattern_set_extend(cairo_get_source(pen), CAIRO_EXTEND_PAD);
    cairo_fill(pen);
    cairo_destroy(pen);
}

std::span<std::uint32_t> PixelsOf(const CPicture& picture)
{
    const Point size = SizeOf(picture.GetSurface());
    return {reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(picture.GetSurface())),
            std::size_t(size.x * size.y)};
}

CPicture ReadPicture(const fs::path& png)
{
    const Surface source = LoadPng(png);
    const Point size = SizeOf(source.get());
    CPicture picture(size.x, size.y);
    Paint(source.get(), {0, 0, size.x, size.y}, picture, {0, 0, size.x, size.y});
    return picture;
}
}

CCanvas::CCanvas(const std::vector<SLayer>& layers, const Box& area) : Picture(area.width, area.height)
{
    std::ranges::fill(PixelsOf(Picture), 0xFF000000);
    cairo_surface_mark_dirty(Picture.GetSurface());

    Surface source(nullptr, cairo_surface_destroy);
    fs::path loaded; // the pieces of a series share a file
    for (const auto& [file, place, part] : layers)
    {
        if (file != loaded)
            source = LoadPng(loaded = file);
        const Point size = SizeOf(source.get());
        Paint(source.get(), {part.left * size.x, part.top * size.y, part.width * size.x, part.height * size.y}, Picture,
              {place.left - area.left, place.top - area.top, place.width, place.height});
    }
}

CCanvas::CCanvas(const fs::path& png) : Picture(ReadPicture(png)) {}

void CCanvas::Save(const fs::path& file, int width, int height) const
{
    const Point size = SizeOf(Picture.GetSurface()), wanted{double(width), double(height)};
    const Point cut = wanted * std::min(size.x / width, size.y / height), corner = (size - cut) * 0.5;
    const CPicture result(width, height);
    Paint(Picture.GetSurface(), {corner.x, corner.y, cut.x, cut.y}, result, {0, 0, wanted.x, wanted.y});
    if (const std::string fault = result.Save(file, {0, 0, width, height}); !fault.empty())
        throw std::runtime_error(fault);
}
