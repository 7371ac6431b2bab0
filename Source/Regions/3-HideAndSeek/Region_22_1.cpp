#include "Regions/3-HideAndSeek/Region_22_1.h"

using kvt::None;

namespace {

const SceneClass<CRegion_22_1> Joins{L"Back_22_reg_1.xml"};

constexpr auto Active = L"fake_active_minigame_b22_mg_reg_1";         // active: she has seen the flags
constexpr auto MayBeTried = L"for_neaktivnaya_igra_prokrutka_b22_r1"; // active: before that, the wheels turn twice
constexpr auto Drawn = L"for_render_b22_mg_reg_1";

constexpr SymbolRings::Rule Lock{.Pictures = L"O_Simvoli%d_%.2d",
                                 .Meshes = L"TM_B22Simvoli%d",
                                 .Start = {0, 2, 4},
                                 .Target = {10, 0, 6},
                                 .Seconds = 0.25f,
                                 .OddAfter = 0.5f};
constexpr GlowRule Glow{4, 4, 0.4f};
constexpr SymbolRings::Places InTheMastsOrder{0, 6, 10}; // the right signs, from the top of the mast down

}

// After a skip the wheels stay as they are: the script lays the solved lock over them.
CRegion_22_1::CRegion_22_1()
    : CRegionPuzzle({{L"Back2"}}, {.Active = Active,
                                   .TriedEarly = true,
                                   .ResetSound = L"B22_Reset",
                                   .WinLists = {L"a_complite_minigame_b22_mg_reg_1", L"a_final_minigame_b22_mg_reg_1"},
                                   .WinsAfterSkip = true}),
      Wheels(Lock)
{}

void CRegion_22_1::Start()
{
    Wheels.BuildRings(*this);
    Glows = {};
    Tries = {};
}

bool CRegion_22_1::Move(float dt)
{
    if (Wheels.Step(dt) && IsActive() && Wheels.Shows(InTheMastsOrder))
    {
        RunAction(L"a_mast_order_B11Locker");
    }
    return Wheels.IsTurning();
}

void CRegion_22_1::Step(float dt, const Pointer& pointer)
{
    const int wheel = Wheels.Pick(pointer);
    for (int i = 0; i < SymbolRings::Count; i++)
    {
        StepGlow(Glows[i], IsActive() && i == wheel, dt, Glow);
    }
    if (wheel == None || (!IsActive() && !IsOpen(MayBeTried)))
    {
        return;
    }
    if (IsActive())
    {
        pointer.Look(L"cur_click");
    }
    if (pointer.Pressed || pointer.Cancelled)
    {
        Turn(wheel, pointer.Pressed ? 1 : -1);
    }
}

void CRegion_22_1::Turn(int wheel, int way)
{
    if (Tries.Take(IsActive()))
    {
        PlaySound(L"B22_Vraschaem_simvol");
        Wheels.Turn(wheel, way);
    }
    else
    {
        RunAction(L"a_vis_toptext_for_mg_b22_r1");
    }
}

void CRegion_22_1::DrawPieces(const Anchor&)
{
    if (!IsOpen(Drawn))
    {
        return;
    }
    for (const int wheel : {2, 0, 1}) // the middle one lies on top
    {
        Wheels.Render(wheel, Glows[wheel]);
    }
}
