#include "Regions/5-FarLight/Region_37_4.h"

namespace {

const SceneClass<CRegion_37_4> Joins{L"Back_37_reg_4.xml"};

// The rooms go counter-clockwise from the top; 4 is the hinge. Only 2 and 6 have an odd number of doors: a way through
// all of them leads from one to the other.
constexpr int RoomCount = 8;
constexpr std::pair<int, int> Doors[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {2, 4}, {4, 5}, {5, 6},
                                         {4, 6}, {1, 4}, {4, 7}, {1, 7}, {7, 6}, {0, 7}};

}

CRegion_37_4::CRegion_37_4()
    : CRegionPuzzle(
          {{L"S_Traektoriya"}},
          {.ResetSound = L"B37_Reset", .WinLists = {L"a_complite_minigame_B37_reg_4", L"a_final_minigame_B37_reg_4"}}),
      Scallop(RoomCount, Doors,
              {.Point = L"S_Tochka%d",
               .Mesh = L"T_Tochka%d",
               .Line = L"S_Liniya%d",
               .ClickSound = L"B37_Vydelyaem_tochku_ili_provodim_liniyu%d",
               .StuckSound = L"B37_Error",
               .End = L"S_Chalk"})
{}

void CRegion_37_4::Step(float /*dt*/, const Pointer& pointer)
{
    Scallop.Step(pointer);
    if (Scallop.IsStuck())
    {
        Comment(*this, L"wrong");
    }
}

void CRegion_37_4::DrawPieces(const Anchor&)
{
    Scallop.RenderLines(GetOpenAlpha());
    Scallop.RenderPoints(GetOpenAlpha());
}
