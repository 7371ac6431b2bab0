#include "Regions/6-ThirteenthStroke/Level_102_reg_Svechi.h"

#include <algorithm>

namespace {

const SceneClass<CLevel_102_reg_Svechi> Joins{L"Back_102_reg_Svechi.xml"};

// Candles 0 to 7 go round from the farthest to the left; 8 and 9 stand in the middle, 8 behind 9. Each figure has one
// beginning only: the candle from which one thread more leaves than comes.
constexpr std::pair<int, int> Mint[] = {{4, 9}, {9, 6}, {6, 5}, {5, 4}, {4, 3}, {3, 2},
                                        {2, 1}, {1, 8}, {8, 0}, {0, 7}, {7, 8}, {8, 2}};
constexpr std::pair<int, int> Pink[] = {{0, 7}, {7, 6}, {6, 8}, {8, 0}, {0, 1}, {1, 2}, {2, 3},
                                        {3, 9}, {9, 5}, {5, 4}, {4, 9}, {9, 2}, {2, 8}, {8, 7}};
constexpr OneWayFigure Further[] = {{Mint, L"S_Connect2_%.2d"}, {Pink, L"S_Connect3_%.2d"}};

constexpr float IcingRate = 1 / 3.2f;                            // in a second
constexpr float BlownOut = 0.45f, Dark = 0.5f, IcedAnew = 0.85f; // parts of that time

}

CLevel_102_reg_Svechi::CLevel_102_reg_Svechi()
    : CRegionFigure({.PointAnchor = L"S_KrugMG_01A",
                     .Meshes = L"T_KrugMG_%.2d",
                     .Active = L"active_MG_svechi_B102Svechi",
                     .Win = L"a_win_minigame_B102Svechi",
                     .ClickSound = L"B102_Svechi_Klik_po_tochke",
                     .End = L"S_Spark",
                     .Further = Further})
{}

void CLevel_102_reg_Svechi::Start()
{
    CRegionFigure::Start();
    Icing = {};
    for (int number = 2; SPiece & icing : Icings)
    {
        icing = {Model(*this, L"S_Icing_%d", number++)};
    }
}

void CLevel_102_reg_Svechi::Skip()
{
    Icing = {};
    CRegionFigure::Skip();
}

bool CLevel_102_reg_Svechi::Move(float dt)
{
    if (Icing.Step(dt))
    {
        ShowNext();
    }
    return Icing.Running() || CRegionFigure::Move(dt);
}

void CLevel_102_reg_Svechi::Step(float dt, const Pointer& pointer)
{
    CRegionFigure::Step(dt, pointer);
    if (GetFigure().IsSolved())
    {
        BlowOut();
    }
    else if (GetFigure().IsStuck())
    {
        RunAction(L"a_stuck_B102Svechi");
    }
    else if (pointer.Pressed && GetFigure().FindPointUnder(pointer) != kvt::None && !GetFigure().EndsUnder(pointer))
    {
        RunAction(L"a_no_way_B102Svechi");
    }
}

void CLevel_102_reg_Svechi::BlowOut()
{
    if (!IsLast())
    {
        RunAction(kvt::Format(L"a_blown_out_%d_B102Svechi", GetNumber() + 1));
        Icing.Start(IcingRate);
    }
}

float CLevel_102_reg_Svechi::GetBrightness() const
{
    const float burning = Icing.Running() ? 1 - Part(BlownOut, Dark) : 1;
    return burning * CRegionFigure::GetBrightness();
}

// How much of what happens between these two moments of the icing is done.
float CLevel_102_reg_Svechi::Part(float from, float to) const
{
    return std::clamp((Icing.T() - from) / (to - from), 0.f, 1.f);
}

void CLevel_102_reg_Svechi::DrawPieces(const Anchor& anchor)
{
    if (anchor.Is(LineAnchor) && GetNumber() > 0)
    {
        RenderIcing(GetNumber(), 1);
    }
    CRegionFigure::DrawPieces(anchor);
    if (anchor.Is(LineAnchor) && Icing.Running())
    {
        RenderIcing(GetNumber() + 1, Part(Dark, IcedAnew));
    }
}

void CLevel_102_reg_Svechi::RenderIcing(size_t number, float alpha) const
{
    const SPiece& icing = Icings[number - 1];
    icing.SetAlpha(alpha * GetOpenAlpha());
    icing.Render();
}
