#pragma once

#include "Support/Element.h"

// The outline of a hit mesh as it was drawn, in the drawing's units. Shapes that are not convex bring triangles.
struct SShape
{
    std::vector<Point> Outline;
    std::vector<int> Triangles;
};

// A polygon, rect, circle or ellipse; anything else is a problem of the drawing and reads as an empty shape.
SShape ReadShape(const CElement& element);
std::vector<Point> ReadRect(const CElement& element); // its corners from the element's own upper left, clockwise
std::vector<Point> ReadPolyline(const CElement& element);
