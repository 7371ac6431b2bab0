#pragma once

#include "Support/Element.h"

#include <filesystem>

class CDrawing;

// A picture file that the drawing asks for.
struct SPictureOrder
{
    CElement Element;
    std::filesystem::path File;
    int Columns = 1, Rows = 1;    // of the pieces it is cut into, each with an outline of its own
    double Width = 0, Height = 0; // in pixels of the file; 0: as fine as the models
    bool MayBeJpeg = false;       // when it is large and has no gap: the game reads that four times as fast
};

struct SDrawnPicture
{
    std::filesystem::path File;
    Box Area;                                 // where it lies in the drawing; empty when it could not be drawn
    std::vector<std::vector<Point>> Outlines; // of each piece, row by row, in the drawing's units
};

// Draws single elements of a drawing, each alone and in its place, with its filters. Several processes share the
// work, the largest elements first: threads would share cairo's caches and take three times as long.
class CPainter
{
public:
    explicit CPainter(const CDrawing& drawing) : Drawing(drawing) {}

    std::size_t Order(SPictureOrder order); // its number for GetPicture
    void Draw();
    const SDrawnPicture& GetPicture(std::size_t number) const { return Pictures[number]; }

private:
    const CDrawing& Drawing;
    std::vector<SPictureOrder> Orders;
    std::vector<SDrawnPicture> Pictures;
};
