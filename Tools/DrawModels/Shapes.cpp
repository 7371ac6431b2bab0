#include "DrawModels/Shapes.h"

#include <cmath>
#include <numbers>

namespace {
constexpr int RoundCorners = 24;

std::vector<Point> ToDrawing(const CElement& element, std::vector<Point> points)
{
    for (Point& point : points)
        point = element.ToDrawing()(point);
    return points;
}

std::vector<Point> Ellipse(Point middle, double width, double height)
{
    std::vector<Point> points;
    for (int i = 0; i < RoundCorners; ++i)
    {
        const double angle = 2 * std::numbers::pi * i / RoundCorners;
        points.push_back(middle + Point{width * std::cos(angle), height * std::sin(angle)});
    }
    return points;
}

SShape ReadRound(const CElement& element)
{
    const Point middle{element.Number("cx", 0), element.Number("cy", 0)};
    const double radius = element.Number("r", 0);
    const double width = element.Number("rx", radius), height = element.Number("ry", radius);
    const double hole = element.Number("data-hole", 0);
    if (width <= 0 || height <= 0 || hole < 0 || hole >= width)
    {
        element.Report("has no area");
        return {};
    }

    SShape shape{ToDrawing(element, Ellipse(middle, width, height)), {}};
    if (hole == 0)
        return shape;

    // The hole of an ellipse is as flat as the ellipse itself.
    const std::vector<Point> inside = ToDrawing(element, Ellipse(middle, hole, height * hole / width));
    shape.Outline.insert(shape.Outline.end(), inside.begin(), inside.end());
    for (int i = 0; i < RoundCorners; ++i)
    {
        const int next = (i + 1) % RoundCorners;
        shape.Triangles.insert(shape.Triangles.end(),
                               {i, next, RoundCorners + i, next, RoundCorners + next, RoundCorners + i});
    }
    return shape;
}

SShape ReadPolygon(const CElement& element)
{
    SShape shape{ReadPolyline(element), {}};
    if (shape.Outline.size() < 3)
    {
        element.Report("needs at least three corners");
        return {};
    }
    if (IsConvex(shape.Outline))
        return shape;
    shape.Triangles = Triangulate(shape.Outline);
    if (shape.Triangles.empty())
        element.Report("its outline crosses itself");
    return shape;
}
}

std::vector<Point> ReadPolyline(const CElement& element)
{
    const std::vector<double> numbers = element.Numbers("points");
    if (numbers.empty() || numbers.size() % 2)
    {
        element.Report("needs points, each with x and y");
        return {};
    }
    std::vector<Point> points;
    for (std::size_t i = 0; i < numbers.size(); i += 2)
        points.push_back({numbers[i], numbers[i + 1]});
    return ToDrawing(element, points);
}

std::vector<Point> ReadRect(const CElement& element)
{
    const Box box{element.Number("x", 0), element.Number("y", 0), element.Number("width", 0),
                  element.Number("height", 0)};
    if (box.width <= 0 || box.height <= 0)
    {
        element.Report("has no area");
        return {};
    }
    return ToDrawing(element, box.Corners());
}

SShape ReadShape(const CElement& element)
{
    const std::string kind = element.GetKind();
    if (kind == "rect")
        return {ReadRect(element), {}};
    if (kind == "polygon")
        return ReadPolygon(element);
    if (kind == "circle" || kind == "ellipse")
        return ReadRound(element);
    element.Report("is neither a polygon, rect, circle or ellipse nor has data-of");
    return {};
}
