#include "Regions/4-StormOnLoan/Region_32_2.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_32_2> Joins{L"Back_32_reg_2.xml"};

constexpr auto StarOfTheEye = L"T_B32_KrugMG_%.2d", LoneStar = L"T_B32_LoneStar_%.2d";
constexpr int StarsOfTheEye = 10, LoneStars = 13;

}

CRegion_32_2::CRegion_32_2()
    : CRegionFigure({.PointAnchor = L"S_KrugMG_01",
                     .Meshes = StarOfTheEye,
                     .Active = L"B32_start_mg",
                     .Win = L"B32_win_mg",
                     .ClickSound = L"B32_Klik_po_tochke%d"})
{}

void CRegion_32_2::Start()
{
    CRegionFigure::Start();
    Stars.clear();
    for (const auto& [name, count] : {std::pair(StarOfTheEye, StarsOfTheEye), {LoneStar, LoneStars}})
    {
        for (int number = 1; number <= count; number++)
        {
            Stars.push_back(Mesh(*this, name, number));
        }
    }
}

void CRegion_32_2::Step(float dt, const Pointer& pointer)
{
    CRegionFigure::Step(dt, pointer);
    const bool onAStar = std::ranges::any_of(Stars, [&](const auto* star) { return pointer.Over(star); });
    if (onAStar && !GetFigure().EndsUnder(pointer) && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B32_WrongStar");
    }
}
