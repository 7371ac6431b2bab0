#include "DrawModels/Hits.h"

#include "DrawModels/Container.h"
#include "DrawModels/Drawing.h"
#include "DrawModels/Models.h"
#include "DrawModels/Shapes.h"
#include "Support/Numbers.h"
#include "Support/Problems.h"

#include <algorithm>

namespace {
// Writes the meshes of one drawing, in document order.
class CMeshWriter
{
public:
    CMeshWriter(const CDrawing& drawing, const CModels& models) : Drawing(drawing), Models(models) {}

    void Add(const CElement& element)
    {
        if (element.Has("data-of"))
            return AddOutlines(element, element.Text("data-of"));

        const SShape shape = ReadShape(element);
        if (shape.Outline.empty())
            return;
        const Point pivot = element.Pivot(BoxAround(shape.Outline).Middle());
        for (const SPiece& piece : element.Pieces())
            Write(element, piece.Name, pivot + element.WayTo(piece, pivot), shape, pivot);
    }
    bool Save(const std::filesystem::path& file) const { return Container.Save(file); }

private:
    void AddOutlines(const CElement& element, const std::string& of)
    {
        if (!element.IsSeries())
            return AddOutline(element, element.GetName(), Models.Find(of));

        const std::vector<const SModel*> series = Models.FindSeries(of);
        if (series.empty())
            element.Report("there is no series " + of + " among the models");
        for (const SModel* model : series)
            AddOutline(element, model ? PutNumbers(element.GetName(), model->Numbers) : "", model);
    }

    void AddOutline(const CElement& element, const std::string& name, const SModel* model)
    {
        if (!model)
            return element.Report("there is no model " + element.Text("data-of"));
        if (model->Outline.empty())
            return element.Report("nothing in " + element.Text("data-of") + " is two thirds opaque");
        const Point pivot = element.Pivot(model->Pivot);
        Write(element, name, pivot, {model->Outline, {}}, pivot);
    }

    void Write(const CElement& element, const std::string& name, Point place, const SShape& shape, Point pivot)
    {
        if (!Names.insert(name).second)
            element.Report("the name " + name + " is used twice");

        const double depth = Drawing.IsStacked() && !element.Has("data-y") ? double(Names.size()) : element.Depth();
        TiXmlElement& mesh = Container.Add("Mesh", name, place, depth);
        SetNumber(mesh, "Angle", element.Number("data-angle", 0));
        const Box area = BoxAround(shape.Outline);
        if (IsRectangle(shape.Outline, area))
            return Container.SetRectangle(mesh, area, pivot);

        std::vector<double> points;
        for (const Point corner : shape.Outline)
        {
            const Point seen = Container.ToScene(corner - pivot);
            points.insert(points.end(), {seen.x, seen.y});
        }
        mesh.SetAttribute("Points", WriteNumbers(points));
        if (!shape.Triangles.empty())
            mesh.SetAttribute("Triangles",
                              WriteNumbers(std::vector<double>(shape.Triangles.begin(), shape.Triangles.end())));
    }

    static bool IsRectangle(const std::vector<Point>& outline, const Box& area)
    {
        return outline.size() == 4 && std::ranges::all_of(outline, [&](Point p) {
                   return (p.x == area.left || p.x == area.left + area.width) &&
                          (p.y == area.top || p.y == area.top + area.height);
               });
    }

    const CDrawing& Drawing;
    const CModels& Models;
    CContainer Container{"Meshes", Drawing.GetScale()};
    std::set<std::string> Names;
};

std::string WriteList(const CElement& element, const CContainer& container, const std::vector<Point>& line, Point pivot)
{
    std::vector<double> depths = element.Numbers("data-y");
    if (depths.empty())
        depths = {0};
    if (depths.size() != 1 && depths.size() != line.size())
        element.Report("data-y needs one depth, or one for each point");
    depths.resize(line.size(), depths[0]);

    std::vector<double> list;
    for (std::size_t i = 0; i < line.size(); ++i)
    {
        const Point seen = container.ToScene(line[i] - pivot);
        list.insert(list.end(), {seen.x, depths[i], seen.y});
    }
    return WriteNumbers(list);
}
}

void WriteMeshes(const CDrawing& drawing, const CModels& models, const std::filesystem::path& folder,
                 CProblems& problems)
{
    CMeshWriter writer(drawing, models);
    for (const CElement& element : drawing.GetChildren("meshes"))
        writer.Add(element);
    if (!writer.Save(folder / (drawing.GetStem() + ".KVTT")))
        problems.Add("cannot write its hit meshes");
}

void WritePoints(const CDrawing& drawing, const std::filesystem::path& folder, CProblems& problems)
{
    CContainer container("Points", drawing.GetScale());
    std::set<std::string> names;
    for (const CElement& element : drawing.GetChildren("points"))
    {
        const std::vector<Point> line = ReadPolyline(element);
        const Point pivot = element.Pivot({});
        for (const SPiece& piece : element.Pieces())
        {
            if (!names.insert(piece.Name).second)
                element.Report("the name " + piece.Name + " is used twice");
            TiXmlElement& set = container.Add("Set", piece.Name, pivot + element.WayTo(piece, pivot), 0);
            set.SetAttribute("List", WriteList(element, container, line, pivot));
        }
    }
    if (!container.Save(folder / (drawing.GetStem() + ".KVTP")))
        problems.Add("cannot write its point sets");
}
