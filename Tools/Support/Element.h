#pragma once

#include "Support/Plane.h"

#include <string>
#include <vector>

class CProblems;
class TiXmlElement;

// One piece of a series: its name, the numbers in it, and its place among the others.
struct SPiece
{
    std::string Name;
    std::vector<int> Numbers;
    int Column = 0, Row = 0, Index = 0;
};

// An element of a drawing that becomes something in the game: a model, a hit mesh, a point set or a picture.
// Reads its attributes; a value of a wrong form is a problem of the drawing and reads as if it were missing.
class CElement
{
public:
    CElement(const TiXmlElement& xml, const Transform& groups, CProblems& problems);

    std::string GetKind() const; // "rect", "g", "use" ...
    std::string GetName() const; // its name, or the pattern of its series
    bool IsSeries() const { return Has("data-name"); }

    bool Has(const char* attribute) const { return Find(attribute) != nullptr; }
    std::string Text(const char* attribute, const char* missing = "") const;
    double Number(const char* attribute, double missing) const;
    std::vector<double> Numbers(const char* attribute, std::size_t count) const; // so many, or none
    std::vector<double> Numbers(const char* attribute) const;
    std::optional<Box> Area() const;
    double Depth() const;

    // The pivot in the drawing; `missing` is the middle of what the element shows.
    Point Pivot(Point missing) const;
    const Transform& ToDrawing() const { return Place; }

    // The pieces that the element stands for: itself, or its series.
    std::vector<SPiece> Pieces() const;
    // The way from the drawn element to one of its pieces. `pivot` is that of the drawn element.
    Point WayTo(const SPiece& piece, Point pivot) const;

    int CountFilters() const; // in it and all its parts
    void Report(const std::string& reason) const;

private:
    const char* Find(const char* attribute) const;

    const TiXmlElement* Xml;
    CProblems* Problems;
    Transform Place;
};
