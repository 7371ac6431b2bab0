#include "Regions/RegionFigure.h"

namespace {

constexpr auto LineAnchor = L"S_Line_04";

// A ring of eight, and two ways across it from corner to corner.
constexpr int PointCount = 10;
constexpr std::pair<int, int> Lines[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {4, 5}, {5, 6},
                                         {6, 7}, {7, 0}, {8, 2}, {9, 2}, {6, 8}, {6, 9}};

}

CRegionFigure::CRegionFigure(const Names& names)
    : CRegionPuzzle({{LineAnchor}, {names.PointAnchor}}, {.Active = names.Active,
                                                          .ResetSound = L"B102_Svechi_Reset",
                                                          .SkipSound = L"B102_Svechi_Skip",
                                                          .WinLists = {names.Win},
                                                          .WinsAfterSkip = true}),
      Eye(PointCount, Lines,
          {.Point = L"S_KrugMG_sel_%.2d",
           .Mesh = names.Meshes,
           .Line = L"S_Connect_%.2d",
           .ClickSound = names.ClickSound,
           .StuckSound = L"B102_Svechi_Error",
           .Lights = true})
{}

void CRegionFigure::DrawPieces(const Anchor& anchor)
{
    if (IsActive())
    {
        anchor.Is(LineAnchor) ? Eye.RenderLines(GetOpenAlpha()) : Eye.RenderPoints(GetOpenAlpha());
    }
}
