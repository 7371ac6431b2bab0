/*
 * Describes a five-button puzzle to CRegionButtons, which does the work; this class adds only the
 * names, the sounds and the code.
 */
#include "Regions/3-HideAndSeek/Region_14_1.h"

namespace {

const SceneClass<CRegion_14_1> Joins{L"Back_14_reg_1.xml"};

// Positions count from 0, so 3 is the fourth button. Each of 0 to 4 stands here once, and with
// InOrder set the sequence matters too.
constexpr int Tea[] = {3, 4, 1, 0, 2}; // these ring for kettle, teapot, cup, jug, spoon

}

CRegion_14_1::CRegion_14_1()
    : CRegionButtons({{L"S_Wires"}}, {.Count = 5,
                                      .Up = L"S_B14Button0%d_01",
                                      .Down = L"S_B14Button0%d_02",
                                      .Meshes = L"TM_B14Button0%d",
                                      .Code = Tea,
                                      .InOrder = true,
                                      .Active = L"active_mg_b14_reg1",
                                      .Win = L"a_win_mg_b14_reg1",
                                      .Mistake = L"a_wrong_%d_B14Bells",
                                      .PressSound = L"B14_Nazhimaem_knopku",
                                      .ReleaseSound = L"B14_Otzhimaem_knopku",
                                      .ResetSound = L"B14_Reset",
                                      .Voices = L"B14_Bell_%d"})
{}
