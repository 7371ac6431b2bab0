#include "Levels/5-FarLight/Level_38.h"

#include "Levels/SceneKit/Scene.h"

namespace {

const SceneClass<CLevel_38> Joins{L"Back_38.xml"};

constexpr auto Active = L"active_minigame_b38_back";     // active: the atlas takes input
constexpr auto Shown = L"fake_active_minigame_b38_back"; // active: the figure is drawn; it outlasts the win
constexpr auto Anchor = L"S_Tochka_stat_01";

// From stars 5 and 8 an odd number of lines leave: a stroke through all of them leads from one to the other.
constexpr int StarCount = 9;
constexpr std::pair<int, int> Lines[] = {{7, 8}, {7, 4}, {4, 6}, {5, 6}, {4, 5}, {4, 8}, {8, 5}, {5, 3},
                                         {6, 3}, {2, 6}, {7, 2}, {1, 7}, {1, 8}, {8, 0}, {0, 5}};

}

CLevel_38::CLevel_38()
    : Stars(StarCount, Lines,
            {.Point = L"S_Tochka_prisodinit_%.2d",
             .Mesh = L"T_B38Tochka_%.2d",
             .Line = L"S_Linija_%.2d",
             .ClickSound = L"B38_Vydelyaem_tochku_ili_provodim_liniyu%d",
             .StuckSound = L"B37_Error",
             .End = L"S_Ring"})
{}

int CLevel_38::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetDrawing(); }}});
}

void CLevel_38::Start()
{
    TapCamera(*this);
    Stars.Start(*this);
    CloseButton = {Mesh(*this, L"T_B38CloseBook"), Model(*this, L"S_B38CloseBook_sel"),
                   Model(*this, L"S_B38CloseBook_def")};
    SetCustomRender(Anchor, 1);
}

// The script goes on from there.
void CLevel_38::Skip()
{
    if (IsOpen(Shown))
    {
        Stars.ShowSolved();
    }
}

void CLevel_38::ResetDrawing()
{
    if (IsOpen(Active))
    {
        PlaySound(L"B38_Reset");
        Stars.Wipe();
    }
}

void CLevel_38::UpdateLogic(float dt, Cursor cursor)
{
    if (IsOpen(Active))
    {
        HandleInput(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_38::HandleInput(float dt, const Pointer& pointer)
{
    if (Stars.Move(dt))
    {
        return;
    }
    if (CloseButton.Update(pointer))
    {
        Stars.Wipe();
        RunAction(L"a_out_of_mg_b38");
    }
    else if (Stars.Step(pointer))
    {
        RunAction(L"a_win_minigame_b38_back");
    }
    else if (Stars.IsStuck())
    {
        Comment(*this, L"wrong");
    }
}

void CLevel_38::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (!kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        return;
    }
    CloseButton.Render();
    if (IsOpen(Shown))
    {
        Stars.RenderLines();
        Stars.RenderPoints();
    }
}
