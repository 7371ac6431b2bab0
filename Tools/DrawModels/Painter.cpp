#include "DrawModels/Painter.h"

#include "DrawModels/Drawing.h"
#include "DrawModels/Picture.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <functional>
#include <numeric>
#include <thread>

#include <librsvg/rsvg.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr int MostPieces = 4096; // of one picture that is cut

struct SOutline
{
    int Count;
    Point Corners[16];
};

// What a process reports about one picture, in memory that all of them share. Memory comes page by page when it is
// first written, so the room for many outlines costs nothing.
struct SReport
{
    bool Done, IsJpeg;
    char Problem[200];
    Box Area;
    SOutline Outlines[MostPieces];
};

template <class T> class CSharedArray
{
public:
    explicit CSharedArray(std::size_t count) : Bytes(std::max(count, std::size_t(1)) * sizeof(T))
    {
        void* memory = mmap(nullptr, Bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        Items = memory == MAP_FAILED ? nullptr : static_cast<T*>(memory); // all zero
    }
    ~CSharedArray()
    {
        if (Items)
            munmap(Items, Bytes);
    }
    CSharedArray(const CSharedArray&) = delete;
    CSharedArray& operator=(const CSharedArray&) = delete;

    explicit operator bool() const { return Items; }
    T& operator[](std::size_t i) const { return Items[i]; }

private:
    std::size_t Bytes;
    T* Items;
};

struct SFree
{
    void operator()(RsvgHandle* handle) const { g_object_unref(handle); }
    void operator()(cairo_t* context) const { cairo_destroy(context); }
};
using Handle = std::unique_ptr<RsvgHandle, SFree>;
using Context = std::unique_ptr<cairo_t, SFree>;

std::filesystem::path AsJpeg(std::filesystem::path file)
{
    return file.replace_extension(".jpg");
}

std::string TakeMessage(GError* error)
{
    const std::string message = error ? error->message : "unknown reason";
    g_clear_error(&error);
    return message;
}

// Runs `work` in several processes at once and waits for their end.
void RunProcesses(std::size_t count, const std::function<void()>& work)
{
    std::vector<pid_t> processes;
    for (std::size_t i = 0; i < count; ++i)
    {
        const pid_t process = fork();
        if (process == 0)
        {
            work();
            _exit(0);
        }
        if (process > 0)
            processes.push_back(process);
    }
    for (const pid_t process : processes)
        while (waitpid(process, nullptr, 0) < 0 && errno == EINTR)
        {}
}

// Draws elements on behalf of one process. Pictures begin with the size of the whole drawing, so that a filter sees at
// the edge of a part what it sees in the whole.
class CBrush
{
public:
    CBrush(RsvgHandle& svg, const CDrawing& drawing) : Svg(svg), Drawing(drawing) {}

    void Draw(const SPictureOrder& order, SReport& report) const
    {
        const std::string problem = TryToDraw(order, report);
        problem.copy(report.Problem, sizeof report.Problem - 1);
        report.Done = true;
    }

private:
    // Empty, or what went wrong.
    std::string TryToDraw(const SPictureOrder& order, SReport& report) const
    {
        if (order.Columns * order.Rows > MostPieces)
            return "is cut into too many pieces";
        const Box& all = Drawing.GetViewBox();
        const Transform toPixels = MakeGrid(order);
        const Point end = toPixels({all.left + all.width, all.top + all.height});
        const CPicture picture(std::ceil(end.x), std::ceil(end.y));
        for (const std::string& layer : Drawing.GetLayers(order.Element.Text("id")))
            if (std::string problem =
                    DrawLayer(layer, toPixels, picture, FindLayer(layer, toPixels, picture.GetWhole()));
                !problem.empty())
                return problem;

        const auto wanted = order.Element.Area();
        SPart part = wanted ? ToPart(*wanted, toPixels) : picture.FindVisible();
        if (const SPart ground = order.MayBeJpeg ? picture.FindGround(part) : SPart(); ground.Width > 0)
            part = ground, report.IsJpeg = true;
        if (part.Width == 0)
            return "shows nothing";
        const Point corner = ToUnits({double(part.Left), double(part.Top)}, toPixels);
        report.Area = {corner.x, corner.y, part.Width / toPixels.a, part.Height / toPixels.d};
        FindOutlines(order, picture, part, toPixels, report.Outlines);
        return picture.Save(report.IsJpeg ? AsJpeg(order.File) : order.File, part);
    }

    // From the drawing's units to pixels. A corner of these lies in the origin, which is the middle of the screen; a
    // picture of a given size begins with a whole one instead.
    Transform MakeGrid(const SPictureOrder& order) const
    {
        const Box& all = Drawing.GetViewBox();
        Transform grid{.a = Drawing.GetFineness(), .d = Drawing.GetFineness()};
        if (order.Width > 0)
        {
            const Box area = *order.Element.Area();
            const double x = order.Width / area.width, y = order.Height / area.height;
            grid = {x, 0, 0, y, -area.left * x, -area.top * y};
        }
        const Point start = grid({all.left, all.top});
        return Transform{.e = -std::floor(start.x), .f = -std::floor(start.y)} * grid;
    }

    static SPart ToPart(const Box& area, const Transform& toPixels)
    {
        const Point start = toPixels({area.left, area.top});
        return {int(std::lround(start.x)), int(std::lround(start.y)), int(std::lround(area.width * toPixels.a)),
                int(std::lround(area.height * toPixels.d))};
    }

    static Point ToUnits(Point pixel, const Transform& toPixels)
    {
        return {(pixel.x - toPixels.e) / toPixels.a, (pixel.y - toPixels.f) / toPixels.d};
    }

    // Where the layer shows anything, its filters included, as a small drawing of it tells. There is room round it,
    // since a relief takes the end of this part for an edge; beyond that of the picture, too, for filters that look
    // there.
    SPart FindLayer(const std::string& layer, const Transform& toPixels, SPart whole) const
    {
        constexpr int coarse = 4, room = 8; // pixels for each of the small drawing; how many of those
        const CPicture small(whole.Width / coarse + 1 + 2 * room, whole.Height / coarse + 1 + 2 * room);
        const Transform toSmall{1. / coarse, 0, 0, 1. / coarse, room, room};
        DrawLayer(layer, toSmall * toPixels, small, small.GetWhole());
        const SPart seen = small.FindVisible();
        return {(seen.Left - 2 * room) * coarse, (seen.Top - 2 * room) * coarse, (seen.Width + 2 * room) * coarse,
                (seen.Height + 2 * room) * coarse};
    }

    // Draws no more than this part of the picture: for each filter and each see-through group librsvg makes surfaces
    // that are as large.
    std::string DrawLayer(const std::string& layer, const Transform& toPixels, const CPicture& picture,
                          SPart part) const
    {
        const Context context(cairo_create(picture.GetSurface()));
        const RsvgRectangle view{double(part.Left), double(part.Top), double(part.Width), double(part.Height)};
        char style[200];
        const int length = std::snprintf(style, sizeof style, ":root{transform:matrix(%.9g,0,0,%.9g,%.9g,%.9g)}",
                                         toPixels.a, toPixels.d, toPixels.e - view.x, toPixels.f - view.y);
        GError* error = nullptr;
        if (!rsvg_handle_set_stylesheet(&Svg, reinterpret_cast<const guint8*>(style), length, &error) ||
            !rsvg_handle_render_layer(&Svg, context.get(), ('#' + layer).c_str(), &view, &error))
            return TakeMessage(error);
        cairo_surface_flush(picture.GetSurface());
        const cairo_status_t status = cairo_status(context.get());
        return status == CAIRO_STATUS_SUCCESS ? "" : cairo_status_to_string(status);
    }

    static void FindOutlines(const SPictureOrder& order, const CPicture& picture, SPart part, const Transform& toPixels,
                             SOutline* outlines)
    {
        for (int row = 0; row < order.Rows; ++row)
            for (int column = 0; column < order.Columns; ++column)
            {
                const int left = part.Width * column / order.Columns, top = part.Height * row / order.Rows;
                const SPart piece{part.Left + left, part.Top + top, part.Width * (column + 1) / order.Columns - left,
                                  part.Height * (row + 1) / order.Rows - top};
                SOutline& outline = *outlines++;
                for (const Point corner : picture.FindOutline(piece))
                    outline.Corners[outline.Count++] = ToUnits(corner, toPixels);
            }
    }

    RsvgHandle& Svg;
    const CDrawing& Drawing;
};
}

std::size_t CPainter::Order(SPictureOrder order)
{
    Orders.push_back(std::move(order));
    return Orders.size() - 1;
}

void CPainter::Draw()
{
    Pictures.resize(Orders.size());
    if (Orders.empty())
        return;

    const std::string text = Drawing.GetText();
    GError* error = nullptr;
    const Handle svg(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(text.data()), text.size(), &error));
    if (!svg)
        return Orders[0].Element.Report(TakeMessage(error));
    const CBrush brush(*svg, Drawing);

    // Filters take nearly all of the time: the elements that have most of them come first.
    std::vector<std::size_t> queue(Orders.size());
    std::iota(queue.begin(), queue.end(), std::size_t(0));
    std::ranges::stable_sort(queue, std::greater(), [&](std::size_t i) { return Orders[i].Element.CountFilters(); });

    const CSharedArray<SReport> reports(Orders.size());
    const CSharedArray<std::atomic<std::size_t>> next(1);
    if (!reports || !next)
        return Orders[0].Element.Report("there is no memory left");
    const auto work = [&] {
        for (std::size_t place; (place = next[0]++) < queue.size();)
            brush.Draw(Orders[queue[place]], reports[queue[place]]);
    };
    const std::size_t cores = std::max(std::thread::hardware_concurrency(), 1u); // 0: not known
    RunProcesses(std::min(Orders.size(), cores), work);

    for (std::size_t i = 0; i < Orders.size(); ++i)
    {
        if (!reports[i].Done)
            Orders[i].Element.Report("could not be drawn: its process broke off");
        else if (reports[i].Problem[0])
            Orders[i].Element.Report(reports[i].Problem);
        Pictures[i].File = reports[i].IsJpeg ? AsJpeg(Orders[i].File) : Orders[i].File;
        Pictures[i].Area = reports[i].Area;
        for (int piece = 0; piece < Orders[i].Columns * Orders[i].Rows && piece < MostPieces; ++piece)
        {
            const SOutline& outline = reports[i].Outlines[piece];
            Pictures[i].Outlines.emplace_back(outline.Corners, outline.Corners + outline.Count);
        }
    }
}
