#include "DrawModels/Picture.h"

#include <algorithm>
#include <csetjmp>
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include <gdk-pixbuf/gdk-pixbuf.h>
#include <png.h>

namespace {
constexpr std::uint32_t OpaqueEnough = 170; // two thirds of 255
constexpr std::size_t OutlineCorners = 16;

std::uint32_t Alpha(std::uint32_t pixel)
{
    return pixel >> 24;
}

std::string SaveTga(const std::filesystem::path& file, std::vector<std::uint8_t> colours, SPart part)
{
    for (std::size_t i = 0; i < colours.size(); i += 4)
        std::swap(colours[i], colours[i + 2]);
    const auto low = [](int size) { return char(size & 255); };
    const auto high = [](int size) { return char(size >> 8); };
    // True colour without compression; 32 bits, 8 of them alpha, upper row first.
    const char head[18] = {
        0,  0,   2, 0, 0, 0, 0, 0, 0, 0, 0, 0, low(part.Width), high(part.Width), low(part.Height), high(part.Height),
        32, 0x28};
    std::ofstream stream(file, std::ios::binary);
    stream.write(head, sizeof head).write(reinterpret_cast<const char*>(colours.data()), colours.size());
    stream.close();
    return stream ? "" : "cannot write " + file.string();
}

// In a faint pixel many colours look the same. It takes that of its neighbour where this changes what is seen by one
// step of 255 at most. No noise of rounding is left then, which would be most of the file of a veil over a whole scene.
void CalmFaintPixels(std::vector<std::uint8_t>& colours)
{
    for (std::size_t at = 4; at < colours.size(); at += 4)
    {
        std::uint8_t* pixel = &colours[at];
        const auto looksSame = [alpha = pixel[3]](int a, int b) { return std::abs(a - b) * alpha <= 255; };
        if (pixel[3] < OpaqueEnough && std::equal(pixel, pixel + 3, pixel - 4, looksSame))
            std::copy_n(pixel - 4, 3, pixel);
    }
}

// Without the Paeth and average filters: the game reads such pictures a quarter faster, and they are smaller too.
std::string SavePng(const std::filesystem::path& file, const std::vector<std::uint8_t>& colours, SPart part)
{
    const std::unique_ptr<std::FILE, decltype(&std::fclose)> stream(std::fopen(file.c_str(), "wb"), std::fclose);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    if (!stream || setjmp(png_jmpbuf(png)))
    {
        png_destroy_write_struct(&png, &info);
        return "cannot write " + file.string();
    }
    png_init_io(png, stream.get());
    png_set_IHDR(png, info, part.Width, part.Height, 8, PNG_COLOR_TYPE_RGB_ALPHA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_NONE | PNG_FILTER_SUB | PNG_FILTER_UP);
    png_write_info(png, info);
    for (int y = 0; y < part.Height; ++y)
        png_write_row(png, &colours[std::size_t(y) * part.Width * 4]);
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return std::fflush(stream.get()) == 0 ? "" : "cannot write " + file.string();
}

std::string SaveJpeg(const std::filesystem::path& file, const std::vector<std::uint8_t>& colours, SPart part)
{
    const std::unique_ptr<GdkPixbuf, decltype(&g_object_unref)> pixels(
        gdk_pixbuf_new_from_data(colours.data(), GDK_COLORSPACE_RGB, true, 8, part.Width, part.Height, part.Width * 4,
                                 nullptr, nullptr),
        g_object_unref);
    GError* error = nullptr;
    if (gdk_pixbuf_save(pixels.get(), file.c_str(), "jpeg", &error, "quality", "92", nullptr))
        return {};
    const std::string reason = error->message;
    g_error_free(error);
    return reason;
}
}

CPicture::CPicture(int width, int height)
    : Surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, width, height)), Width(width), Height(height)
{}

const std::uint32_t* CPicture::Row(int row) const
{
    return reinterpret_cast<const std::uint32_t*>(cairo_image_surface_get_data(Surface.get()) +
                                                  row * cairo_image_surface_get_stride(Surface.get()));
}

SPart CPicture::FindVisible() const
{
    int left = Width, top = Height, right = 0, bottom = 0;
    for (int y = 0; y < Height; ++y)
    {
        const std::uint32_t* row = Row(y);
        const auto visible = [](std::uint32_t pixel) { return Alpha(pixel) != 0; };
        const std::uint32_t* first = std::find_if(row, row + Width, visible);
        if (first == row + Width)
            continue;
        const std::uint32_t* last = row + Width - 1;
        while (!visible(*last))
            --last;
        left = std::min(left, int(first - row));
        right = std::max(right, int(last - row) + 1);
        top = std::min(top, y);
        bottom = y + 1;
    }
    return right ? SPart{left, top, right - left, bottom - top} : SPart{};
}

SPart CPicture::FindGround(SPart part) const
{
    constexpr int large = 256 * 256;                                 // pixels
    constexpr std::uint32_t half = 128, quarter = 64, covered = 250; // a corner may be half of a half
    const int size = part.Width * part.Height;
    if (size < large || part.Left < 0 || part.Top < 0 || part.Left + part.Width > Width ||
        part.Top + part.Height > Height)
        return {};

    const int middleX = part.Left + part.Width / 2, middleY = part.Top + part.Height / 2;
    const int left = Alpha(Row(middleY)[part.Left]) < half, top = Alpha(Row(part.Top)[middleX]) < half;
    const int right = Alpha(Row(middleY)[part.Left + part.Width - 1]) < half;
    const int bottom = Alpha(Row(part.Top + part.Height - 1)[middleX]) < half;
    part = {part.Left + left, part.Top + top, part.Width - left - right, part.Height - top - bottom};

    int seams = 0;
    for (int y = part.Top; y < part.Top + part.Height; ++y)
        for (int x = part.Left; x < part.Left + part.Width; ++x)
        {
            const std::uint32_t alpha = Alpha(Row(y)[x]);
            if (alpha < quarter)
                return {};
            seams += alpha < covered;
        }
    return seams < size / 50 ? part : SPart{};
}

std::vector<Point> CPicture::FindOutline(SPart part) const
{
    std::vector<Point> ends;
    for (int y = std::max(part.Top, 0); y < std::min(part.Top + part.Height, Height); ++y)
    {
        const std::uint32_t* row = Row(y);
        int left = std::max(part.Left, 0), right = std::min(part.Left + part.Width, Width);
        while (left < right && Alpha(row[left]) < OpaqueEnough)
            ++left;
        while (left < right && Alpha(row[right - 1]) < OpaqueEnough)
            --right;
        if (left < right)
            for (const double x : {left, right})
                ends.insert(ends.end(), {{x, double(y)}, {x, double(y + 1)}});
    }
    return ConvexOutline(std::move(ends), OutlineCorners);
}

// Red, green, blue, alpha. Cairo keeps colours multiplied by their alpha, files do not; what lies outside the
// drawing is transparent.
std::vector<std::uint8_t> CPicture::ReadColours(SPart part) const
{
    std::vector<std::uint8_t> colours(std::size_t(part.Width) * part.Height * 4);
    for (int y = 0; y < part.Height; ++y)
        for (int x = 0; x < part.Width; ++x)
        {
            const int fromX = part.Left + x, fromY = part.Top + y;
            if (fromX < 0 || fromY < 0 || fromX >= Width || fromY >= Height)
                continue;
            const std::uint32_t pixel = Row(fromY)[fromX], alpha = Alpha(pixel);
            if (alpha == 0)
                continue;
            std::uint8_t* colour = &colours[(std::size_t(y) * part.Width + x) * 4];
            for (int channel = 0; channel < 3; ++channel)
                colour[channel] = std::min(255u, ((pixel >> (16 - 8 * channel) & 255) * 255 + alpha / 2) / alpha);
            colour[3] = alpha;
        }
    return colours;
}

std::string CPicture::Save(const std::filesystem::path& file, SPart part) const
{
    std::vector<std::uint8_t> colours = ReadColours(part);
    const std::string ending = file.extension();
    if (ending == ".png")
    {
        CalmFaintPixels(colours);
        return SavePng(file, colours, part);
    }
    if (ending == ".tga")
        return SaveTga(file, std::move(colours), part);
    if (ending == ".jpg")
        return SaveJpeg(file, colours, part);
    return "its name must end in .png, .tga or .jpg";
}
