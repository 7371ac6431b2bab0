#include "Regions/4-StormOnLoan/Region_32_2.h"

namespace {

const SceneClass<CRegion_32_2> Joins{L"Back_32_reg_2.xml"};

}

CRegion_32_2::CRegion_32_2()
    : CRegionFigure({.PointAnchor = L"S_KrugMG_01",
                     .Meshes = L"T_B32_KrugMG_%.2d",
                     .Active = L"B32_start_mg",
                     .Win = L"B32_win_mg",
                     .ClickSound = L"B32_Klik_po_tochke%d"})
{}
