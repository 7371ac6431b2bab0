#include "Regions/5-FarLight/Region_40_2.h"

#include "Levels/SceneKit/Scene.h"

#include <cmath>

namespace {

const SceneClass<CRegion_40_2> Joins{L"Back_40_reg_2.xml"};

constexpr float PipeEvery = 60, Reach = 10; // degrees

}

const CRegion_40_2::Rule CRegion_40_2::Burner{
    .Anchor = L"S_MebelKamen",
    .Value = L"start_B40R2_MG",
    .Parts = {{{L"S_B40Detal", L"TM_B40Detal", 90, 10}, {L"S_B40DetalCentr", L"TM_B40DetalCentr", -3600.f / 11, 10}}},
    .Glow = {2, 2, 0.7f},
    .Win = L"a_win_B40R2_MG",
    .WinsAfterSkip = true};

void CRegion_40_2::Released(int)
{
    if (IsUpright())
    {
        TurnHome();
    }
    else if (AllPipesMeet())
    {
        Comment(*this, L"wrong");
    }
}

bool CRegion_40_2::AllPipesMeet() const
{
    const auto stands = [this](int part) { return std::abs(std::remainder(GetAngle(part), PipeEvery)) < Reach; };
    return stands(0) && stands(1);
}
