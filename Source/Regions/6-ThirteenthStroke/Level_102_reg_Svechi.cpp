#include "Regions/6-ThirteenthStroke/Level_102_reg_Svechi.h"

namespace {

const SceneClass<CLevel_102_reg_Svechi> Joins{L"Back_102_reg_Svechi.xml"};

}

CLevel_102_reg_Svechi::CLevel_102_reg_Svechi()
    : CRegionFigure({.PointAnchor = L"S_KrugMG_01A",
                     .Meshes = L"T_KrugMG_%.2d",
                     .Active = L"active_MG_svechi_B102Svechi",
                     .Win = L"a_win_minigame_B102Svechi",
                     .ClickSound = L"B102_Svechi_Klik_po_tochke"})
{}
