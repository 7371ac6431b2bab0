#include "DrawFilm/ShotPicture.h"

#include <algorithm>
#include <cerrno>
#include <cmath>

#include <csignal>
#include <librsvg/rsvg.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr double FrayedEdge = 20; // units beyond what is shown: filters fray at the edge of a picture
constexpr std::size_t ProblemBytes = 200;

Box GetDrawnArea(const SShot& shot)
{
    std::vector<Point> corners = shot.From.Corners();
    const std::vector<Point> last = shot.To.Corners();
    corners.insert(corners.end(), last.begin(), last.end());
    const Box shown = BoxAround(corners);
    return {shown.left - FrayedEdge, shown.top - FrayedEdge, shown.width + 2 * FrayedEdge,
            shown.height + 2 * FrayedEdge};
}
}

CShotPicture::CShotPicture(CFilm& film, const SShot& shot)
    : Area(GetDrawnArea(shot)), ScaleX(film.GetSize().Width / std::min(shot.From.width, shot.To.width)),
      ScaleY(film.GetSize().Height / std::min(shot.From.height, shot.To.height)), Width(std::ceil(Area.width * ScaleX)),
      Height(std::ceil(Area.height * ScaleY)), Bytes(std::size_t(Width) * Height * 4)
{
    void* memory = mmap(nullptr, Bytes + ProblemBytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    Memory = memory == MAP_FAILED ? nullptr : static_cast<char*>(memory); // all zero
    if (!Memory)
        return;
    Pixels.reset(cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(Memory), CAIRO_FORMAT_ARGB32,
                                                     Width, Height, Width * 4));
    Process = fork();
    if (Process != 0)
        return;
    Draw(film, shot).copy(Memory + Bytes, ProblemBytes - 1);
    _exit(0);
}

CShotPicture::~CShotPicture()
{
    if (Process > 0)
        kill(Process, SIGKILL);
    Finish();
    Pixels.reset();
    if (Memory)
        munmap(Memory, Bytes + ProblemBytes);
}

std::string CShotPicture::Finish()
{
    if (!Memory)
        return "there is no memory left for its picture";
    int status = 0;
    if (Process > 0)
        while (waitpid(Process, &status, 0) < 0 && errno == EINTR)
        {}
    const bool success = Process >= 0 && status == 0;
    Process = 0;
    cairo_surface_mark_dirty(Pixels.get());
    return success ? Memory + Bytes : "could not be drawn: its process broke off";
}

std::string CShotPicture::Draw(CFilm& film, const SShot& shot) const
{
    const std::string text = film.GetText(Area);
    const RsvgRectangle view{0, 0, double(Width), double(Height)};
    GError* error = nullptr;
    RsvgHandle* svg = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error);
    cairo_t* context = cairo_create(Pixels.get());
    if (!svg || !rsvg_handle_render_layer(svg, context, ('#' + shot.Id).c_str(), &view, &error))
        return error ? error->message : "cannot be drawn";
    const cairo_status_t status = cairo_status(context);
    return status == CAIRO_STATUS_SUCCESS ? "" : cairo_status_to_string(status);
}

cairo_matrix_t CShotPicture::GetMatrix(const Box& view, SFilmSize size) const
{
    return {.xx = view.width / size.Width * ScaleX,
            .yx = 0,
            .xy = 0,
            .yy = view.height / size.Height * ScaleY,
            .x0 = (view.left - Area.left) * ScaleX,
            .y0 = (view.top - Area.top) * ScaleY};
}
