/*
 * Puts a picture together from layers and saves it at a wanted size. Files are read into cairo's
 * pixel format, each layer is painted at whole pixels onto a black canvas, and Save cuts and
 * scales the outcome. Paint does the copying both for the layers and for the final size.
 */
#include "MakeGallery/Canvas.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <span>

#include <gdk-pixbuf/gdk-pixbuf.h>

namespace fs = std::filesystem;

namespace {
Point SizeOf(const CPicture& picture)
{
    return {double(cairo_image_surface_get_width(picture.GetSurface())),
            double(cairo_image_surface_get_height(picture.GetSurface()))};
}

// A view into the surface's own memory, so it is valid while the picture lives. It counts on rows
// without gaps, and whoever writes through it must mark the surface dirty afterwards.
std::span<std::uint32_t> PixelsOf(const CPicture& picture)
{
    const Point size = SizeOf(picture);
    return {reinterpret_cast<std::uint32_t*>(cairo_image_surface_get_data(picture.GetSurface())),
            std::size_t(size.x * size.y)};
}

// Whole ones, so that nothing is blurred.
double ToPixel(double units)
{
    return std::round(units * ScreenFineness);
}

// PNG or JPEG.
CPicture ReadPicture(const fs::path& file)
{
    using Pixels = std::unique_ptr<GdkPixbuf, decltype(&g_object_unref)>;
    const Pixels read(gdk_pixbuf_new_from_file(file.c_str(), nullptr), g_object_unref);
    if (!read)
        throw std::runtime_error("cannot read " + file.string());
    // Brings every picture to four bytes per pixel, opaque if it had no alpha, so that the loop
    // can walk straight through the rows.
    const Pixels pixels(gdk_pixbuf_add_alpha(read.get(), false, 0, 0, 0), g_object_unref);
    CPicture picture(gdk_pixbuf_get_width(pixels.get()), gdk_pixbuf_get_height(pixels.get()));
    const guint8* colour = gdk_pixbuf_read_pixels(pixels.get());
    for (std::uint32_t& pixel : PixelsOf(picture))
    {
        const std::uint32_t alpha = colour[3]; // cairo wants the others multiplied by it
        // Alpha 128 with red 200, green 0 and blue 255 gives 100, 0 and 128, thus 0x80640080.
        pixel = alpha << 24 | colour[0] * alpha / 255 << 16 | colour[1] * alpha / 255 << 8 | colour[2] * alpha / 255;
        colour += 4;
    }
    cairo_surface_mark_dirty(picture.GetSurface());
    return picture;
}

// Both boxes are in pixels.
void Paint(const CPicture& source, const Box& from, const CPicture& target, const Box& to)
{
    cairo_t* pen = cairo_create(target.GetSurface());
    cairo_set_antialias(pen, CAIRO_ANTIALIAS_NONE); // no seams between pieces
    // The rectangle is set before the scaling and so stays in target pixels, while the source is
    // set after it and gets scaled. From left 50, width 100 to left 10, width 200 the scale is 2,
    // and source pixel 50 lands on 10.
    cairo_rectangle(pen, to.left, to.top, to.width, to.height);
    cairo_translate(pen, to.left, to.top);
    cairo_scale(pen, to.width / from.width, to.height / from.height);
    cairo_set_source_surface(pen, source.GetSurface(), -from.left, -from.top);
    // Repeats the edge pixels outward, or scaling would blend the picture's border with
    // transparency.
    cairo_pattern_set_extend(cairo_get_source(pen), CAIRO_EXTEND_PAD);
    cairo_fill(pen);
    cairo_destroy(pen);
}
}

CCanvas::CCanvas(const std::vector<SLayer>& layers, const Box& area)
    : Picture(ToPixel(area.width), ToPixel(area.height))
{
    // Opaque black, which remains wherever no layer paints.
    std::ranges::fill(PixelsOf(Picture), 0xFF000000);
    cairo_surface_mark_dirty(Picture.GetSurface());

    std::optional<CPicture> source;
    fs::path loaded; // the pieces of a series share a file
    for (const auto& [file, place, part] : layers)
    {
        // Only neighbouring layers share one reading, as just the last file is kept.
        if (file != loaded)
            source = ReadPicture(loaded = file);
        const Point size = SizeOf(*source);
        const double left = ToPixel(place.left), top = ToPixel(place.top);
        // `part` is in fractions of the picture: 0.5 of 400 pixels is 200. The width is the
        // distance of two rounded edges, so neighbours meet. At one pixel per unit, pieces from 0
        // to 1.4 and 1.4 to 2.8 get the edges 0, 1 and 3; rounding their widths would give 1 and 1
        // and leave a gap.
        Paint(*source, {part.left * size.x, part.top * size.y, part.width * size.x, part.height * size.y}, Picture,
              {left - ToPixel(area.left), top - ToPixel(area.top), ToPixel(place.left + place.width) - left,
               ToPixel(place.top + place.height) - top});
    }
}

CCanvas::CCanvas(const fs::path& file) : Picture(ReadPicture(file)) {}

void CCanvas::Save(const fs::path& file, int width, int height) const
{
    const Point size = SizeOf(Picture), wanted{double(width), double(height)};
    // Takes the largest centred cut with the wanted proportions: 1600 by 900 saved as 400 by 400
    // uses the factor 2.25, a cut of 900 by 900 and the corner 350, 0.
    const Point cut = wanted * std::min(size.x / width, size.y / height), corner = (size - cut) * 0.5;
    const CPicture result(width, height);
    Paint(Picture, {corner.x, corner.y, cut.x, cut.y}, result, {0, 0, wanted.x, wanted.y});
    if (const std::string fault = result.Save(file, {0, 0, width, height}); !fault.empty())
        throw std::runtime_error(fault);
}
