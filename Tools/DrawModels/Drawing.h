#pragma once

#include "Support/Element.h"

#include <filesystem>
#include <set>
#include <tinyxml.h>

// An SVG drawing as its author wrote it: the view box and the groups whose children go into the game.
class CDrawing
{
public:
    CDrawing(const std::filesystem::path& file, CProblems& problems);

    const std::string& GetStem() const { return Stem; }
    const Box& GetViewBox() const { return ViewBox; }
    // Models stand this much smaller in the game than they are drawn, and with them all that is drawn round them.
    double GetScale() const { return Scale; }
    double GetFineness() const;                // pixels for each unit
    bool IsSplit() const { return Split; }     // a container for each model
    bool IsStacked() const { return Stacked; } // hit meshes lie over each other as they are drawn

    std::vector<CElement> GetChildren(const char* group) const;
    // The parts that are this element when they are drawn one over the other.
    std::vector<std::string> GetLayers(const std::string& id) const;
    std::string GetText() const; // all that is drawn has an id here, and one unit is one pixel

private:
    void PrepareIds(TiXmlElement& element, std::set<std::string>& ids);
    void ReadHead();

    TiXmlDocument Document;
    CProblems& Problems;
    std::string Stem;
    Box ViewBox;
    double Scale = 1;
    bool Split = false, Stacked = false;
};
