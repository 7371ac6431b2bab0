#include "Regions/3-HideAndSeek/Region_14_1.h"

namespace {

const SceneClass<CRegion_14_1> Joins{L"Back_14_reg_1.xml"};

constexpr int Tea[] = {3, 4, 1, 0, 2}; // kettle, teapot, cup, jug, spoon

}

// The pressed looks are plain entries of the scene; the raised ones are drawn over them, after the last.
CRegion_14_1::CRegion_14_1()
    : CRegionButtons({{L"S_B14Button01_02"}}, {.Count = 5,
                                               .Up = L"S_B14Button0%d_01",
                                               .Meshes = L"TM_B14Button0%d",
                                               .Code = Tea,
                                               .InOrder = true,
                                               .Active = L"active_mg_b14_reg1",
                                               .Win = L"a_win_mg_b14_reg1",
                                               .Mistake = L"a_wrong_%d_B14Bells",
                                               .PressSound = L"B14_Nazhimaem_knopku",
                                               .ReleaseSound = L"B14_Otzhimaem_knopku",
                                               .ResetSound = L"B14_Reset"})
{}
