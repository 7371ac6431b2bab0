#include "Regions/2-StillWater/Region_3_3.h"

using kvt::None;

namespace {

const SceneClass<CRegion_3_3> Joins{L"Back_3_reg_3.xml"};

constexpr const wchar_t* Active = L"active_mg_B3R3"; // active: the story has come to it

constexpr SymbolRings::Rule Keepers{.Pictures = L"O_Kadr%d_%.2d",
                                    .Meshes = L"TM_B3R3Povernut_%.2d",
                                    .Start = {0, 0, 0},
                                    .Target = {6, 4, 10},
                                    .Seconds = 0.1f,
                                    .OddAfter = 0};

}

CRegion_3_3::CRegion_3_3() : CRegionPuzzle({{L"Back_3_reg_3"}}), Frames(Keepers) {}

void CRegion_3_3::Start()
{
    Frames.BuildRings(*this);
    Tries = {};
    Won = false;
}

void CRegion_3_3::Skip()
{
    if (!Won)
    {
        Play(L"B3_Skip");
        Frames.ShowTarget();
        Win();
    }
}

void CRegion_3_3::Reset()
{
    if (!Won)
    {
        Play(L"B3_Reset");
        Frames.ShowStart();
    }
}

void CRegion_3_3::Step(float dt, const Pointer& pointer)
{
    if (Won)
    {
        return;
    }
    if (const int frame = Frames.Pick(pointer); frame != None && !Frames.IsTurning())
    {
        Touch(frame, pointer);
    }
    if (Frames.Step(dt) && Frames.IsSolved())
    {
        Win();
    }
}

void CRegion_3_3::Touch(int frame, const Pointer& pointer)
{
    const bool active = FindValue(Active) == ZoneActive;
    if (active)
    {
        pointer.Look(L"cur_click");
    }
    if (!pointer.Pressed)
    {
        return;
    }
    if (!Tries.Take(active))
    {
        RunAction(L"a_ne_znayu_kod_B3R3");
        return;
    }
    Play(L"B3_Vraschaem_simvoly");
    Frames.Turn(frame);
}

void CRegion_3_3::Win()
{
    Won = true;
    RunAction(L"a_win_minigame_B3R3");
}

void CRegion_3_3::DrawPieces(const Anchor&)
{
    for (int frame = 0; frame < SymbolRings::Count; frame++)
    {
        Frames.Render(frame);
    }
}
