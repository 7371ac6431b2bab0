#include "Regions/4-StormOnLoan/Region_34_5.h"

namespace {

const SceneClass<CRegion_34_5> Joins{L"Back_34_Hog_reg_5.xml"};

constexpr int Fears[] = {1, 3, 5, 7, 8}; // umbrella, kite, snuffed candle, goose, broom

}

CRegion_34_5::CRegion_34_5()
    : CRegionButtons({{L"S_Ramka"}}, {.Count = 9,
                                      .Up = L"S_KnopkaUp%d",
                                      .Down = L"S_KnopkaDown%d",
                                      .Meshes = L"TM_KnopkaUp%d",
                                      .Code = Fears,
                                      .Active = L"active_mg_H34_reg5",
                                      .Win = L"a_win_mg_H34_reg5",
                                      .Mistake = L"a_wrong_B31Cupboard",
                                      .PressSound = L"B34Hog_Nazhimaem_knopku",
                                      .ReleaseSound = L"B34Hog_Otzhimaem_knopku",
                                      .ResetSound = L"B34Hog_Otzhimaem_knopku"})
{}
