#pragma once

#include "DrawFilm/Film.h"

#include <cairo.h>
#include <librsvg/rsvg.h>
#include <memory>

#include <sys/types.h>

struct SFreeCairo
{
    void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};
using Surface = std::unique_ptr<cairo_surface_t, SFreeCairo>;
using Context = std::unique_ptr<cairo_t, SFreeCairo>;

// A shot as it is drawn: all that moves as one is drawn once, large enough for all of its views, and then laid where it
// is at each moment. A process of its own draws it, so several shots are drawn at once while the film is written;
// threads would share cairo's caches and take three times as long.
class CShotPicture
{
public:
    CShotPicture(CFilm& film, const SShot& shot);
    ~CShotPicture();
    CShotPicture(const CShotPicture&) = delete;
    CShotPicture& operator=(const CShotPicture&) = delete;

    std::string Finish(); // waits for the drawing. Empty, or what went wrong

    // `context` is in the units of the drawing; seconds since the shot began.
    void Lay(cairo_t* context, double time) const;

private:
    struct SLayer; // what is drawn of a part that is not taken apart
    struct SShared;

    void Draw(CFilm& film, const SFilmPart& part, std::optional<Box> shown, double scale, RsvgHandle* svg);
    void Lay(cairo_t* context, const SFilmPart& part, double time, double strength) const;

    const SFilmPart& Picture;
    SShared* Shared; // with the process that draws
    std::vector<Surface> Layers;
    pid_t Process;
};
