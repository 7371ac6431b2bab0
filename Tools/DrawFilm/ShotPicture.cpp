#include "DrawFilm/ShotPicture.h"

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <stdexcept>

#include <csignal>
#include <librsvg/rsvg.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr double FrayedEdge = 20;     // units beyond what is shown: filters fray at the edge of a picture
constexpr double Halo = 60;           // units round an element: so far its strokes and filters may reach
constexpr double LargestLayer = 8192; // pixels wide or high
constexpr Box Everywhere{-10000, -10000, 20000, 20000}; // where the parts of a film may lie
constexpr std::size_t MostLayers = 1000, MostBytes = std::size_t(1) << 30;

struct SFree
{
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
};
using Handle = std::unique_ptr<RsvgHandle, SFree>;

Box Widen(const Box& box, double by)
{
    return {box.left - by, box.top - by, box.width + 2 * by, box.height + 2 * by};
}

Box Overlap(const Box& a, const Box& b)
{
    const double left = std::max(a.left, b.left), top = std::max(a.top, b.top);
    return {left, top, std::max(std::min(a.left + a.width, b.left + b.width) - left, 0.0),
            std::max(std::min(a.top + a.height, b.top + b.height) - top, 0.0)};
}

Box GetShownArea(const SShot& shot)
{
    std::vector<Point> corners = shot.From.Corners();
    const std::vector<Point> last = shot.To.Corners();
    corners.insert(corners.end(), last.begin(), last.end());
    return Widen(BoxAround(corners), FrayedEdge);
}

void Check(bool success, const GError* error)
{
    if (!success)
        throw std::runtime_error(error ? error->message : "cannot be drawn");
}

Handle Open(CFilm& film, const Box& view)
{
    const std::string text = film.GetText(view);
    GError* error = nullptr;
    Handle svg(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
    Check(svg != nullptr, error);
    return svg;
}

// The bounds of an element, without its strokes and what its filters add. The drawing was opened with a view of
// Everywhere, and is measured small, since its filters are run for it.
Box Measure(RsvgHandle* svg, const std::string& id)
{
    constexpr double units = 40; // for each pixel
    const RsvgRectangle view{0, 0, Everywhere.width / units, Everywhere.height / units};
    RsvgRectangle bounds{};
    GError* error = nullptr;
    Check(rsvg_handle_get_geometry_for_layer(svg, ('#' + id).c_str(), &view, nullptr, &bounds, &error), error);
    return {bounds.x * units + Everywhere.left, bounds.y * units + Everywhere.top, bounds.width * units,
            bounds.height * units};
}

void DrawElement(CFilm& film, const std::string& id, const Box& area, cairo_surface_t* surface)
{
    const RsvgRectangle view{0, 0, double(cairo_image_surface_get_width(surface)),
                             double(cairo_image_surface_get_height(surface))};
    const Handle svg = Open(film, area);
    const Context context(cairo_create(surface));
    GError* error = nullptr;
    Check(rsvg_handle_render_layer(svg.get(), context.get(), ('#' + id).c_str(), &view, &error), error);
    if (const cairo_status_t status = cairo_status(context.get()); status != CAIRO_STATUS_SUCCESS)
        throw std::runtime_error(cairo_status_to_string(status));
}
}

struct CShotPicture::SLayer
{
    Box Area; // of the drawing
    int Width, Height;
    std::size_t Pixels;    // where they begin
    cairo_filter_t Filter; // how it is laid: many copies that move need no care
};

// Memory comes page by page when it is first written, so the room costs nothing.
struct CShotPicture::SShared
{
    char Problem[200];
    SLayer Layers[MostLayers]; // by the numbers of the parts
    std::size_t UsedBytes;
    unsigned char Pixels[MostBytes];

    Surface GetSurface(const SLayer& layer)
    {
        return Surface(cairo_image_surface_create_for_data(Pixels + layer.Pixels, CAIRO_FORMAT_ARGB32, layer.Width,
                                                           layer.Height, layer.Width * 4));
    }
};

CShotPicture::CShotPicture(CFilm& film, const SShot& shot) : Picture(shot.Picture)
{
    void* memory =
        mmap(nullptr, sizeof(SShared), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
    Shared = memory == MAP_FAILED ? nullptr : static_cast<SShared*>(memory); // all zero
    Process = Shared ? fork() : -1;
    if (Process != 0)
        return;
    try
    {
        // Measured here, not before the fork: librsvg's threads would be missing in the process.
        const Handle svg = Picture.Parts.empty() ? nullptr : Open(film, Everywhere);
        const double scale = std::max(film.GetSize().Width / std::min(shot.From.width, shot.To.width),
                                      film.GetSize().Height / std::min(shot.From.height, shot.To.height));
        Draw(film, Picture, GetShownArea(shot), scale, svg.get());
    }
    catch (const std::exception& problem)
    {
        std::string_view(problem.what()).copy(Shared->Problem, sizeof Shared->Problem - 1);
    }
    _exit(0);
}

CShotPicture::~CShotPicture()
{
    if (Process > 0)
        kill(Process, SIGKILL);
    Finish();
    Layers.clear();
    if (Shared)
        munmap(Shared, sizeof(SShared));
}

// `shown` is what the views see. A part that moves may come from anywhere, so it is drawn whole.
void CShotPicture::Draw(CFilm& film, const SFilmPart& part, std::optional<Box> shown, double scale, RsvgHandle* svg)
{
    if (part.Motion)
    {
        shown.reset();
        scale *= part.Motion->GetLargest();
    }
    for (const SFilmPart& inner : part.Parts)
        Draw(film, inner, shown, scale, svg);
    if (!part.Parts.empty())
        return;

    Box area = shown.value_or(Box{});
    if (svg)
    {
        const Box painted = Widen(Measure(svg, part.Id), Halo);
        area = shown ? Overlap(*shown, painted) : painted;
    }
    scale = std::min(scale, LargestLayer / std::max(area.width, area.height));
    const SLayer layer{area, int(std::ceil(area.width * scale)), int(std::ceil(area.height * scale)), Shared->UsedBytes,
                       shown ? CAIRO_FILTER_GOOD : CAIRO_FILTER_BILINEAR};
    Shared->UsedBytes += std::size_t(layer.Width) * layer.Height * 4;
    if (part.Number >= MostLayers || Shared->UsedBytes > MostBytes)
        throw std::runtime_error("has too many or too large parts that move");
    Shared->Layers[part.Number] = layer;
    if (layer.Width && layer.Height)
        DrawElement(film, part.Id, area, Shared->GetSurface(layer).get());
}

std::string CShotPicture::Finish()
{
    if (!Shared)
        return "there is no memory left for its picture";
    int status = 0;
    if (Process > 0)
        while (waitpid(Process, &status, 0) < 0 && errno == EINTR)
        {}
    const bool success = Process >= 0 && status == 0;
    if (Process > 0)
        for (const SLayer& layer : Shared->Layers)
            Layers.push_back(layer.Width && layer.Height ? Shared->GetSurface(layer) : nullptr);
    Process = 0;
    return success ? Shared->Problem : "could not be drawn: its process broke off";
}

void CShotPicture::Lay(cairo_t* context, double time) const
{
    Lay(context, Picture, time, 1);
}

void CShotPicture::Lay(cairo_t* context, const SFilmPart& part, double time, double strength) const
{
    const auto poses = part.Motion ? part.Motion->GetPoses(time) : std::vector{SPose{{}, 1}};
    for (const SPose& pose : poses)
    {
        if (pose.Strength * strength < .004) // less than one step of a colour
            continue;
        const Transform& t = pose.Place;
        const cairo_matrix_t place{t.a, t.b, t.c, t.d, t.e, t.f};
        cairo_save(context);
        cairo_transform(context, &place);
        for (const SFilmPart& inner : part.Parts)
            Lay(context, inner, time, strength * pose.Strength);
        if (cairo_surface_t* pixels = part.Parts.empty() ? Layers[part.Number].get() : nullptr)
        {
            const SLayer& layer = Shared->Layers[part.Number];
            cairo_translate(context, layer.Area.left, layer.Area.top);
            cairo_scale(context, layer.Area.width / layer.Width, layer.Area.height / layer.Height);
            cairo_set_source_surface(context, pixels, 0, 0);
            cairo_pattern_set_filter(cairo_get_source(context), layer.Filter);
            cairo_paint_with_alpha(context, strength * pose.Strength);
        }
        cairo_restore(context);
    }
}
