#pragma once

#include "Support/Element.h"

#include <filesystem>
#include <map>

class CContainer;
class CDrawing;
class CPainter;
class CProblems;

// A model as it stands in the drawing. Hit meshes take their outline from it.
struct SModel
{
    std::string Name;
    std::vector<int> Numbers; // in a series
    Point Pivot;
    std::vector<Point> Outline;
};

// The models of a drawing: asks the painter for their pictures, and writes their containers once these are drawn.
class CModels
{
public:
    CModels(const CDrawing& drawing, CPainter& painter, const std::filesystem::path& folder);

    void Write(CProblems& problems);

    const SModel* Find(const std::string& name) const;
    std::vector<const SModel*> FindSeries(const std::string& pattern) const;

private:
    struct SSource
    {
        CElement Element;
        std::vector<SPiece> Pieces;
        std::size_t Picture = 0; // the painter's number
    };

    SModel AddPiece(CContainer& container, const SSource& source, const SPiece& piece) const;
    SModel AddColour(CContainer& container, const CElement& element, const SPiece& piece) const;
    SModel AddPicture(CContainer& container, const SSource& source, const SPiece& piece) const;
    SModel AddWalls(CContainer& container, const SSource& source, const SPiece& piece) const;

    const CDrawing& Drawing;
    CPainter& Painter;
    std::filesystem::path Folder;
    std::vector<SSource> Sources;
    std::map<std::string, SModel> Models;
};
