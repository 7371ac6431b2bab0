#pragma once

#include "DrawFilm/Film.h"

#include <cairo.h>
#include <memory>

#include <sys/types.h>

struct SFreeSurface
{
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
};
using Surface = std::unique_ptr<cairo_surface_t, SFreeSurface>;

// A shot as it is drawn: once, large enough for all of its views. A process of its own draws it, so several shots
// are drawn at once while the film is written; threads would share cairo's caches and take three times as long.
class CShotPicture
{
public:
    CShotPicture(CFilm& film, const SShot& shot);
    ~CShotPicture();
    CShotPicture(const CShotPicture&) = delete;
    CShotPicture& operator=(const CShotPicture&) = delete;

    std::string Finish(); // waits for the drawing. Empty, or what went wrong

    cairo_surface_t* GetPixels() const { return Pixels.get(); }
    cairo_matrix_t GetMatrix(const Box& view, SFilmSize size) const; // from the pixels of a frame to ours

private:
    std::string Draw(CFilm& film, const SShot& shot) const;

    Box Area; // of the drawing
    double ScaleX, ScaleY;
    int Width, Height;
    std::size_t Bytes;
    char* Memory; // shared with the process: the pixels, then what went wrong
    Surface Pixels;
    pid_t Process = -1;
};
