#include "Support/Plane.h"

#include "Support/Numbers.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <numeric>

namespace {
// Twice the area of the triangle; its sign tells which way the corners run.
double Cross(Point a, Point b, Point c)
{
    return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
}

std::optional<Transform> ReadStep(std::string_view name, const std::vector<double>& n)
{
    const auto radians = [](double degrees) { return degrees * std::numbers::pi / 180; };

    if (name == "translate" && (n.size() == 1 || n.size() == 2))
        return Transform{.e = n[0], .f = n.size() == 2 ? n[1] : 0};
    if (name == "scale" && (n.size() == 1 || n.size() == 2))
        return Transform{.a = n[0], .d = n.back()};
    if (name == "rotate" && n.size() == 1)
    {
        const double cosine = std::cos(radians(n[0])), sine = std::sin(radians(n[0]));
        return Transform{cosine, sine, -sine, cosine, 0, 0};
    }
    if (name == "rotate" && n.size() == 3)
        return Transform{.e = n[1], .f = n[2]} * *ReadStep(name, {n[0]}) * Transform{.e = -n[1], .f = -n[2]};
    if (name == "skewX" && n.size() == 1)
        return Transform{.c = std::tan(radians(n[0]))};
    if (name == "skewY" && n.size() == 1)
        return Transform{.b = std::tan(radians(n[0]))};
    if (name == "matrix" && n.size() == 6)
        return Transform{n[0], n[1], n[2], n[3], n[4], n[5]};
    return std::nullopt;
}

bool IsInside(Point p, Point a, Point b, Point c)
{
    const double ab = Cross(a, b, p), bc = Cross(b, c, p), ca = Cross(c, a, p);
    return (ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0);
}
}

std::vector<Point> Box::Corners() const
{
    return {{left, top}, {left + width, top}, {left + width, top + height}, {left, top + height}};
}

Transform Transform::operator*(const Transform& inner) const
{
    return {a * inner.a + c * inner.b, b * inner.a + d * inner.b,     a * inner.c + c * inner.d,
            b * inner.c + d * inner.d, a * inner.e + c * inner.f + e, b * inner.e + d * inner.f + f};
}

std::optional<Transform> ReadTransform(std::string_view text)
{
    constexpr std::string_view blanks = " \t\r\n,";
    Transform all;
    for (;;)
    {
        text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
        if (text.empty())
            return all;

        const std::size_t open = text.find('('), close = text.find(')');
        if (open == text.npos || close == text.npos || close < open)
            return std::nullopt;
        const std::string_view name = text.substr(0, text.find_first_of(" \t(", 0));
        const auto numbers = ReadNumbers(text.substr(open + 1, close - open - 1));
        const auto step = numbers ? ReadStep(name, *numbers) : std::nullopt;
        if (!step)
            return std::nullopt;
        all = all * *step;
        text.remove_prefix(close + 1);
    }
}

Box BoxAround(const std::vector<Point>& points)
{
    if (points.empty())
        return {};
    const auto [left, right] = std::ranges::minmax(points, {}, &Point::x);
    const auto [top, bottom] = std::ranges::minmax(points, {}, &Point::y);
    return {left.x, top.y, right.x - left.x, bottom.y - top.y};
}

std::vector<Point> ConvexOutline(std::vector<Point> points, std::size_t most)
{
    std::ranges::sort(points, [](Point a, Point b) { return a.x != b.x ? a.x < b.x : a.y < b.y; });

    // The upper chain from left to right, then the lower one back.
    std::vector<Point> outline;
    for (int chain = 0; chain < 2; ++chain)
    {
        const std::size_t begin = outline.size();
        for (const Point& point : points)
        {
            while (outline.size() >= begin + 2 && Cross(outline[outline.size() - 2], outline.back(), point) <= 0)
                outline.pop_back();
            outline.push_back(point);
        }
        if (!outline.empty())
            outline.pop_back();
        std::ranges::reverse(points);
    }

    while (outline.size() > most)
    {
        const std::size_t count = outline.size();
        std::size_t least = 0;
        double leastArea = HUGE_VAL;
        for (std::size_t i = 0; i < count; ++i)
        {
            const double area = std::abs(Cross(outline[(i + count - 1) % count], outline[i], outline[(i + 1) % count]));
            if (area < leastArea)
                leastArea = area, least = i;
        }
        outline.erase(outline.begin() + least);
    }
    return outline;
}

bool IsConvex(const std::vector<Point>& outline)
{
    const std::size_t count = outline.size();
    bool left = false, right = false;
    for (std::size_t i = 0; i < count; ++i)
    {
        const double turn = Cross(outline[i], outline[(i + 1) % count], outline[(i + 2) % count]);
        left |= turn < 0;
        right |= turn > 0;
    }
    return !(left && right);
}

std::vector<int> Triangulate(const std::vector<Point>& outline)
{
    double area = 0;
    for (std::size_t i = 0; i < outline.size(); ++i)
        area += Cross({}, outline[i], outline[(i + 1) % outline.size()]);

    if (area == 0)
        return {};

    std::vector<int> left(outline.size());
    std::iota(left.begin(), left.end(), 0);

    // Cuts off one ear after the other: a corner whose triangle lies inside and holds no other corner.
    const auto isEar = [&](std::size_t i) {
        const int before = left[(i + left.size() - 1) % left.size()], tip = left[i],
                  after = left[(i + 1) % left.size()];
        const double turn = Cross(outline[before], outline[tip], outline[after]) * area;
        if (turn <= 0)
            return turn == 0; // a corner on a straight edge: an empty triangle does no harm
        return std::ranges::none_of(left, [&](int other) {
            return other != before && other != tip && other != after &&
                   IsInside(outline[other], outline[before], outline[tip], outline[after]);
        });
    };

    std::vector<int> triangles;
    while (left.size() >= 3)
    {
        std::size_t ear = 0;
        while (ear < left.size() && !isEar(ear))
            ++ear;
        if (ear == left.size())
            return {};
        triangles.insert(triangles.end(),
                         {left[(ear + left.size() - 1) % left.size()], left[ear], left[(ear + 1) % left.size()]});
        left.erase(left.begin() + ear);
    }
    return triangles;
}
