#include "DrawModels/Models.h"

#include "DrawModels/Container.h"
#include "DrawModels/Drawing.h"
#include "DrawModels/Painter.h"
#include "DrawModels/Shapes.h"
#include "Support/Numbers.h"
#include "Support/Problems.h"

namespace {
// A net of quadrilaterals, each with the whole picture on it.
class CNet
{
public:
    void AddCorner(double x, double y, double z)
    {
        constexpr const char* picture[] = {" 0 0", " 1 0", " 1 1", " 0 1"}; // clockwise from the upper left
        const double place[] = {x, y, z};
        Vertices.append(Corners ? "  " : "").append(WriteNumbers(place)).append(picture[Corners % 4]);
        if (++Corners % 4 == 0)
            for (const int corner : {0, 1, 2, 0, 2, 3})
                Triangles.append(Triangles.empty() ? "" : " ").append(std::to_string(Corners - 4 + corner));
    }
    void Write(TiXmlElement& model) const
    {
        model.SetAttribute("Vertices", Vertices);
        model.SetAttribute("Triangles", Triangles);
    }

private:
    std::string Vertices, Triangles;
    int Corners = 0;
};

bool IsUpright(const std::vector<Point>& corners)
{
    const std::vector<Point> upright = BoxAround(corners).Corners();
    for (std::size_t i = 0; i < corners.size(); ++i)
        if (WriteNumber(corners[i].x - upright[i].x) != "0" || WriteNumber(corners[i].y - upright[i].y) != "0")
            return false;
    return true;
}

void CopyLooks(const CElement& element, TiXmlElement& model)
{
    constexpr const char* looks[][2] = {{"data-cells", "Cells"}, {"data-wrap", "Wrap"}, {"data-render", "Render"}};
    for (const auto& [from, to] : looks)
        if (element.Has(from))
            model.SetAttribute(to, element.Text(from));
}

std::vector<Point> Move(std::vector<Point> points, Point way)
{
    for (Point& point : points)
        point = point + way;
    return points;
}
}

CModels::CModels(const CDrawing& drawing, CPainter& painter, const std::filesystem::path& folder)
    : Drawing(drawing), Painter(painter), Folder(folder)
{
    for (const CElement& element : drawing.GetChildren("models"))
    {
        SSource source{element, element.Pieces()};
        if (source.Pieces.empty())
            continue;
        if (!element.Has("data-color"))
        {
            const std::string& name = source.Pieces[0].Name;
            SPictureOrder order{element,
                                folder / ((drawing.IsSplit() ? name : drawing.GetStem()) + '.' + name + ".png")};
            order.MayBeJpeg = true;
            if (element.Has("data-cut"))
                order.Columns = source.Pieces.back().Column + 1, order.Rows = source.Pieces.back().Row + 1;
            source.Picture = painter.Order(std::move(order));
        }
        Sources.push_back(std::move(source));
    }
}

void CModels::Write(CProblems& problems)
{
    CContainer all("Models", Drawing.GetScale());
    const auto save = [&](const CContainer& container, const std::string& name) {
        if (!container.Save(Folder / (name + ".KVTM")))
            problems.Add("cannot write " + (Folder / (name + ".KVTM")).string());
    };

    for (const SSource& source : Sources)
        for (const SPiece& piece : source.Pieces)
        {
            CContainer single("Models", Drawing.GetScale());
            SModel model = AddPiece(Drawing.IsSplit() ? single : all, source, piece);
            if (Drawing.IsSplit())
                save(single, piece.Name);
            if (!Models.emplace(piece.Name, std::move(model)).second)
                source.Element.Report("the name " + piece.Name + " is used twice");
        }
    save(all, Drawing.GetStem());
}

SModel CModels::AddPiece(CContainer& container, const SSource& source, const SPiece& piece) const
{
    if (source.Element.Has("data-color"))
        return AddColour(container, source.Element, piece);
    if (Painter.GetPicture(source.Picture).Area.width == 0)
        return {}; // the painter has told why
    return source.Element.Has("data-corners") ? AddWalls(container, source, piece)
                                              : AddPicture(container, source, piece);
}

SModel CModels::AddColour(CContainer& container, const CElement& element, const SPiece& piece) const
{
    if (element.GetKind() != "rect")
    {
        element.Report("data-color is for a rect");
        return {};
    }
    const std::vector<Point> corners = ReadRect(element);
    const Box area = BoxAround(corners);
    const Point pivot = element.Pivot(area.Middle()), way = element.WayTo(piece, pivot);

    TiXmlElement& model = container.Add("Model", piece.Name, pivot + way, element.Depth());
    model.SetAttribute("Color", element.Text("data-color"));
    if (IsUpright(corners))
        container.SetRectangle(model, area, pivot);
    else
    {
        CNet net;
        for (const Point corner : corners)
        {
            const Point place = container.ToScene(corner - pivot);
            net.AddCorner(place.x, 0, place.y);
        }
        net.Write(model);
    }
    CopyLooks(element, model);
    return {piece.Name, piece.Numbers, pivot + way, Move(corners, way)};
}

SModel CModels::AddPicture(CContainer& container, const SSource& source, const SPiece& piece) const
{
    const CElement& element = source.Element;
    const SDrawnPicture& picture = Painter.GetPicture(source.Picture);
    Box area = picture.Area;
    std::string part;
    if (element.Has("data-cut"))
    {
        const double columns = source.Pieces.back().Column + 1, rows = source.Pieces.back().Row + 1;
        area = {area.left + area.width / columns * piece.Column, area.top + area.height / rows * piece.Row,
                area.width / columns, area.height / rows};
        const double edges[] = {piece.Column / columns, piece.Row / rows, (piece.Column + 1) / columns,
                                (piece.Row + 1) / rows};
        part = WriteNumbers(edges);
    }
    const Point pivot = element.Pivot(area.Middle()), way = element.WayTo(piece, pivot);

    TiXmlElement& model = container.Add("Model", piece.Name, pivot + way, element.Depth());
    model.SetAttribute("Picture", picture.File.filename());
    container.SetRectangle(model, area, pivot);
    if (!part.empty())
        model.SetAttribute("Part", part);
    CopyLooks(element, model);
    return {piece.Name, piece.Numbers, pivot + way, Move(picture.Outlines[part.empty() ? 0 : piece.Index], way)};
}

// The picture lies on one or two walls, given by their corners in the scene.
SModel CModels::AddWalls(CContainer& container, const SSource& source, const SPiece& piece) const
{
    const CElement& element = source.Element;
    const std::vector<double> places = element.Numbers("data-corners");
    if ((places.size() != 12 && places.size() != 24) || element.IsSeries() || element.Has("data-cells"))
    {
        element.Report(
            "data-corners needs 4 or 8 places, each with x, y and z, and goes with neither series nor cells");
        return {};
    }

    TiXmlElement& model = container.Add("Model", piece.Name, {}, element.Depth());
    model.SetAttribute("Picture", Painter.GetPicture(source.Picture).File.filename());
    CNet net;
    for (std::size_t i = 0; i < places.size(); i += 3)
        net.AddCorner(places[i], places[i + 1], places[i + 2]);
    net.Write(model);
    CopyLooks(element, model);

    std::vector<Point> outline;
    const SDrawnPicture& picture = Painter.GetPicture(source.Picture);
    for (std::size_t wall = 0; wall < places.size(); wall += 12)
    {
        const auto corner = [&](int i) { return Point{places[wall + i * 3], places[wall + i * 3 + 2]}; };
        for (const Point p : picture.Outlines[0])
        {
            const double u = (p.x - picture.Area.left) / picture.Area.width;
            const double v = (p.y - picture.Area.top) / picture.Area.height;
            const Point upper = corner(0) * (1 - u) + corner(1) * u, lower = corner(3) * (1 - u) + corner(2) * u;
            outline.push_back(container.ToDrawing(upper * (1 - v) + lower * v));
        }
    }
    return {piece.Name, {}, {}, ConvexOutline(std::move(outline), 16)};
}

const SModel* CModels::Find(const std::string& name) const
{
    const auto found = Models.find(name);
    return found == Models.end() ? nullptr : &found->second;
}

std::vector<const SModel*> CModels::FindSeries(const std::string& pattern) const
{
    std::vector<const SModel*> models;
    for (const SSource& source : Sources)
        if (source.Element.GetName() == pattern)
            for (const SPiece& piece : source.Pieces)
                models.push_back(Find(piece.Name));
    return models;
}
