#include "DrawModels/Drawing.h"
#include "DrawModels/Hits.h"
#include "DrawModels/Models.h"
#include "DrawModels/Painter.h"
#include "Support/Problems.h"

#include <cstdlib>
#include <malloc.h>

// Loose picture files, named by their elements.
static void OrderPictures(const CDrawing& drawing, CPainter& painter, const std::filesystem::path& folder)
{
    for (const CElement& element : drawing.GetChildren("pictures"))
    {
        if (element.IsSeries())
        {
            element.Report("pictures have no series: each needs an element with an id");
            continue;
        }
        const std::vector<double> size = element.Numbers("data-size", 2);
        SPictureOrder order{element, folder / element.GetName()};
        if (!size.empty() && !element.Area())
            element.Report("data-size is for a data-area");
        else if (!size.empty())
            order.Width = size[0], order.Height = size[1];
        painter.Order(std::move(order));
    }
}

int main(int count, char** arguments)
{
    if (count != 3)
    {
        std::cerr << "Turns a drawing into models, hit meshes, point sets and pictures.\n"
                     "Usage: DrawModels <drawing.svg> <output folder>\n";
        return 2;
    }
    // Filters take and free large pictures all the time; the system's memory must not come and go with them.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    setenv("RAYON_NUM_THREADS", "1", 0); // librsvg's own threads: the painter's processes use all cores already

    const std::filesystem::path file = arguments[1], folder = arguments[2];
    std::error_code error;
    std::filesystem::create_directories(folder, error);

    CProblems problems(file);
    const CDrawing drawing(file, problems);
    if (problems.Any())
        return 1;

    CPainter painter(drawing);
    CModels models(drawing, painter, folder);
    OrderPictures(drawing, painter, folder);
    painter.Draw();

    models.Write(problems);
    WriteMeshes(drawing, models, folder, problems);
    WritePoints(drawing, folder, problems);
    return problems.Any() ? 1 : 0;
}
