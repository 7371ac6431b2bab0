#include "Regions/4-StormOnLoan/Region_27_2.h"

namespace {

const SceneClass<CRegion_27_2> Joins{L"Back_27_reg_2.xml"};

constexpr auto Wall = L"Reg_____1", Handle = L"S_Ruchka_01_alfa";
constexpr int Blocks = 46;
constexpr int BlocksOverHandle = 20;       // the first ones; the others lie under it
constexpr int Forecast[] = {3, 7, 27, 42}; // rain 1, star 1, lightning 4, snow 6

}

CRegion_27_2::CRegion_27_2()
    : CRegionButtons({{Wall}, {Handle}}, {.Count = Blocks,
                                          .Up = L"S_Kubik%d_01",
                                          .Down = L"S_Kubik%d_02",
                                          .Meshes = L"T_Kubik_%.2d",
                                          .Code = Forecast,
                                          .LastOnTop = true,
                                          .Active = L"active_mg_b27_reg2",
                                          .Win = L"a_win_mg_b27_reg2",
                                          .TooEarly = L"a_toptext_knopka_b27_reg2",
                                          .Mistake = L"a_wrong_B31Wall",
                                          .PressSound = L"B27_Nazhimaem",
                                          .ReleaseSound = L"B27_Otzhimaem",
                                          .ResetSound = L"B27_Reset",
                                          .SkipSound = L"B27_Skip"})
{}

void CRegion_27_2::DrawPieces(const Anchor& anchor)
{
    const bool overHandle = kvt::EqualNoCase(anchor.Name, Handle);
    for (int block = Blocks - 1; block >= 0; block--)
    {
        if ((block < BlocksOverHandle) == overHandle)
        {
            DrawButton(block);
        }
    }
}
