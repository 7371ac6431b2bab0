#pragma once

#include <optional>
#include <string_view>
#include <vector>

// Pixels for each unit of the scene: those of a screen of 1920 by 1080, so that there nothing is enlarged.
constexpr double ScreenFineness = 1080.0 / 768;

// The plane of a drawing: x to the right, y downwards.
struct Point
{
    double x = 0, y = 0;

    Point operator+(Point b) const { return {x + b.x, y + b.y}; }
    Point operator-(Point b) const { return {x - b.x, y - b.y}; }
    Point operator*(double factor) const { return {x * factor, y * factor}; }
};

struct Box
{
    double left = 0, top = 0, width = 0, height = 0;

    Point Middle() const { return {left + width / 2, top + height / 2}; }
    std::vector<Point> Corners() const; // from the upper left one, clockwise
};

// The transform attribute of an element, and those of all groups round it.
struct Transform
{
    double a = 1, b = 0, c = 0, d = 1, e = 0, f = 0;

    Point operator()(Point p) const { return {a * p.x + c * p.y + e, b * p.x + d * p.y + f}; }
    Transform operator*(const Transform& inner) const;
};

std::optional<Transform> ReadTransform(std::string_view text);

Box BoxAround(const std::vector<Point>& points);

// The convex outline of the points; of a rounder one only the `most` corners that matter.
std::vector<Point> ConvexOutline(std::vector<Point> points, std::size_t most);
bool IsConvex(const std::vector<Point>& outline);

// Corner numbers, three for each triangle; nothing when the outline crosses itself.
std::vector<int> Triangulate(const std::vector<Point>& outline);
