#include "DrawModels/Painter.h"

#include "DrawModels/Drawing.h"
#include "DrawModels/Picture.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <functional>
#include <numeric>
#include <thread>

#include <librsvg/rsvg.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
constexpr double LargestPicture = 16384; // pixels wide or high
constexpr int MostPieces = 4096;         // of one picture that is cut

struct SOutline
{
    int Count;
    Point Corners[16];
};

// What a process reports about one picture, in memory that all of them share. Memory comes page by page when it is
// first written, so the room for many outlines costs nothing.
struct SReport
{
    bool Done;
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

// Draws elements on behalf of one process. Pictures begin with the size of the whole drawing, so that a filter
// sees at the edge of an element what it sees in the whole.
class CBrush
{
public:
    CBrush(RsvgHandle& svg, const Box& viewBox) : Svg(svg), ViewBox(viewBox) {}

    void Draw(const SPictureOrder& order, SReport& report) const
    {
        const std::string problem = TryToDraw(order, report);
        problem.copy(report.Problem, sizeof report.Problem - 1);
        report.Done = true;
    }

private:
    static std::string GetId(const CElement& element) { return '#' + element.Text("id"); }

    // Empty, or what went wrong.
    std::string TryToDraw(const SPictureOrder& order, SReport& report) const
    {
        if (order.Columns * order.Rows > MostPieces)
            return "is cut into too many pieces";
        const CPicture picture(std::ceil(ViewBox.width), std::ceil(ViewBox.height));
        if (std::string problem = DrawElement(order.Element, picture, 1, 1); !problem.empty())
            return problem;
        const auto wanted = order.Element.Area();
        const SPart part = wanted ? ToPixels(*wanted, 1, 1) : picture.FindVisible();
        if (part.Width == 0)
            return "shows nothing";

        report.Area = {ViewBox.left + part.Left, ViewBox.top + part.Top, double(part.Width), double(part.Height)};
        FindOutlines(order, picture, part, report.Outlines);
        return order.Width > 0 ? SaveResized(order, report.Area) : picture.Save(order.File, part);
    }

    SPart ToPixels(const Box& area, double scaleX, double scaleY) const
    {
        return {int(std::lround((area.left - ViewBox.left) * scaleX)),
                int(std::lround((area.top - ViewBox.top) * scaleY)), int(std::lround(area.width * scaleX)),
                int(std::lround(area.height * scaleY))};
    }

    std::string DrawElement(const CElement& element, const CPicture& picture, double scaleX, double scaleY) const
    {
        const Context context(cairo_create(picture.GetSurface()));
        cairo_scale(context.get(), scaleX, scaleY);
        const RsvgRectangle view{0, 0, ViewBox.width, ViewBox.height};
        GError* error = nullptr;
        if (!rsvg_handle_render_layer(&Svg, context.get(), GetId(element).c_str(), &view, &error))
            return TakeMessage(error);
        cairo_surface_flush(picture.GetSurface());
        const cairo_status_t status = cairo_status(context.get());
        return status == CAIRO_STATUS_SUCCESS ? "" : cairo_status_to_string(status);
    }

    // Drawn anew in the size of the file, so that it stays sharp.
    std::string SaveResized(const SPictureOrder& order, const Box& area) const
    {
        const double scaleX = order.Width / area.width, scaleY = order.Height / area.height;
        if (ViewBox.width * scaleX > LargestPicture || ViewBox.height * scaleY > LargestPicture)
            return "data-size is too large for such a small part of the drawing";
        const CPicture picture(std::ceil(ViewBox.width * scaleX), std::ceil(ViewBox.height * scaleY));
        if (std::string problem = DrawElement(order.Element, picture, scaleX, scaleY); !problem.empty())
            return problem;
        return picture.Save(order.File, ToPixels(area, scaleX, scaleY));
    }

    void FindOutlines(const SPictureOrder& order, const CPicture& picture, SPart part, SOutline* outlines) const
    {
        for (int row = 0; row < order.Rows; ++row)
            for (int column = 0; column < order.Columns; ++column)
            {
                const int left = part.Width * column / order.Columns, top = part.Height * row / order.Rows;
                const SPart piece{part.Left + left, part.Top + top, part.Width * (column + 1) / order.Columns - left,
                                  part.Height * (row + 1) / order.Rows - top};
                SOutline& outline = *outlines++;
                for (const Point corner : picture.FindOutline(piece))
                    outline.Corners[outline.Count++] = corner + Point{ViewBox.left, ViewBox.top};
            }
    }

    RsvgHandle& Svg;
    const Box& ViewBox;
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
    const CBrush brush(*svg, Drawing.GetViewBox());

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
        Pictures[i].Area = reports[i].Area;
        for (int piece = 0; piece < Orders[i].Columns * Orders[i].Rows && piece < MostPieces; ++piece)
        {
            const SOutline& outline = reports[i].Outlines[piece];
            Pictures[i].Outlines.emplace_back(outline.Corners, outline.Corners + outline.Count);
        }
    }
}
