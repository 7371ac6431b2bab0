#include "Regions/5-FarLight/Region_37_4.h"

namespace {

const SceneClass<CRegion_37_4> Joins{L"Back_37_reg_4.xml"};

// The points go counter-clockwise from the top; 4 is the hinge, 2 and 6 have the limpets.
constexpr int PointCount = 8;
constexpr std::pair<int, int> Lines[] = {{0, 1}, {1, 2}, {2, 3}, {3, 4}, {2, 4}, {4, 5}, {5, 6},
                                         {4, 6}, {1, 4}, {4, 7}, {1, 7}, {7, 6}, {0, 7}};

}

CRegion_37_4::CRegion_37_4()
    : CRegionPuzzle({{L"S_Traektoriya"}}), Scallop(PointCount, Lines,
                                                   {.Point = L"S_Tochka%d",
                                                    .Mesh = L"T_Tochka%d",
                                                    .Line = L"S_Liniya%d",
                                                    .ClickSound = L"B37_Vydelyaem_tochku_ili_provodim_liniyu%d"})
{}

void CRegion_37_4::Reset()
{
    Play(L"B37_Reset");
    Scallop.Wipe();
}

void CRegion_37_4::Step(float dt, const Pointer& pointer)
{
    if (Scallop.Step(dt, pointer))
    {
        RunAction(L"a_complite_minigame_B37_reg_4");
        RunAction(L"a_final_minigame_B37_reg_4");
    }
}
