#include "Levels/3-HideAndSeek/Level_23_MG.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CLevel_23_MG> Joins{L"Back_23_MG.xml"};

constexpr auto Room = L"Back_1", Darkness = L"S_Dark", BasketBack = L"S_Korzina";

constexpr int BasketOrder[] = {6, 4, 5, 2, 0, 1, 3}; // from the back of the basket to its front
constexpr GlowRule Glow{2, 2, 0.5f};

}

void CLevel_23_MG::SMushroom::Show() const
{
    SetAlpha(std::max(1 - 2 * Way, 0.f));
    InBasket.SetAlpha(std::max(2 * Way - 1, 0.f));
}

CLevel_23_MG::CLevel_23_MG()
    : CLevelPuzzle({{Room}, {Darkness}, {BasketBack}}, {.Active = L"active_mg_b23_mg",
                                                        .ResetSound = L"B23MG_Reset",
                                                        .ResetWaits = true,
                                                        .WinLists = {L"a_win_mg_b23_mg"},
                                                        .ViewHeight = 800})
{}

void CLevel_23_MG::Start()
{
    for (int n = 1; SMushroom & cap : GlowCaps)
    {
        cap = {{{Model(*this, L"S_GribiSobiraem%d", n)}, Mesh(*this, L"T_GribiSobiraem%d", n)},
               {Model(*this, L"S_Mebel%d", n)},
               {Model(*this, L"S_GribKorzina%d", n)}};
        cap.Show();
        n++;
    }
    for (int n = 1; SOverlayPiece & cap : OrdinaryCaps)
    {
        cap = {{Model(*this, L"S_Ordinary%d", n)}, Mesh(*this, L"T_Ordinary%d", n)};
        n++;
    }
    Front = {GetStaticObject(L"S_MebelGribi")};
    if (IsDone())
    {
        Skip();
        Move(1);
    }
}

void CLevel_23_MG::Skip()
{
    for (SMushroom& cap : GlowCaps)
    {
        cap.IsPicked = true;
    }
}

bool CLevel_23_MG::IsSolved() const
{
    return std::ranges::all_of(GlowCaps, &SMushroom::IsPicked);
}

bool CLevel_23_MG::Move(float dt)
{
    constexpr float rate = 1; // ways a second
    bool moves = false;
    for (SMushroom& cap : GlowCaps)
    {
        const float end = cap.IsPicked ? 1 : 0;
        Approach(cap.Way, end, rate * dt);
        cap.Show();
        moves |= cap.Way != end;
    }
    return moves;
}

void CLevel_23_MG::Step(float dt, const Pointer& pointer)
{
    const int glowCap =
        LightNearest(GlowCaps, pointer, dt, Glow, [this](int cap) { return !GlowCaps[size_t(cap)].IsPicked; });
    const int ordinary = LightNearest(OrdinaryCaps, pointer, dt, Glow);
    if ((glowCap == None && ordinary == None) || !pointer.OfferPress(L"cur_click"))
    {
        return;
    }
    if (glowCap != None)
    {
        PlaySound(L"B23MG_Sryvaem_grib");
        GlowCaps[size_t(glowCap)].IsPicked = true;
    }
    else
    {
        RunAction(L"a_ordinary_B23Glass");
    }
}

// ---- Its picture

void CLevel_23_MG::DrawPieces(const Anchor& anchor)
{
    anchor.Is(Room) ? DrawGrowing() : anchor.Is(Darkness) ? DrawLights() : DrawBasket();
}

void CLevel_23_MG::DrawGrowing() const
{
    std::ranges::for_each(OrdinaryCaps, &SOverlayPiece::Render);
    std::ranges::for_each(GlowCaps, &SOverlayPiece::Render);
}

void CLevel_23_MG::DrawLights() const
{
    const kvtgame::CStaticObject3D* dark = GetStaticObject(Darkness);
    for (const SMushroom& cap : GlowCaps)
    {
        cap.Light.SetAlpha(dark ? dark->GetAlpha() * std::max(1 - 2 * cap.Way, 0.f) : 0);
        cap.Light.Render();
    }
}

void CLevel_23_MG::DrawBasket() const
{
    for (const SMushroom& cap : GlowCaps)
    {
        if (cap.Way > 0 && cap.Way < 1) // it comes out from behind whatever hid it
        {
            cap.SPiece::Render();
        }
    }
    for (const int cap : BasketOrder)
    {
        GlowCaps[size_t(cap)].InBasket.Render();
    }
    Front.Render();
}
