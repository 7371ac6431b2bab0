#include "Regions/3-HideAndSeek/Region_14_1.h"

namespace {

const SceneClass<CRegion_14_1> Joins{L"Back_14_reg_1.xml"};

constexpr auto Active = L"active_mg_b14_reg1"; // 1: can be solved, 3: is solved
constexpr int Code[] = {3, 4, 1, 0, 2};        // kettle, teapot, cup, jug, spoon
constexpr int FreePresses = 2;                 // buttons that may be down before it can be solved
constexpr GlowRule Glow{2, 2, 0.5f};

}

// The pressed looks are plain entries of the scene; the raised ones are drawn over them, after the last.
CRegion_14_1::CRegion_14_1() : CRegionPuzzle({{L"S_B14Button01_02"}}) {}

void CRegion_14_1::Start()
{
    for (int i = 0; i < std::ssize(Buttons); i++)
    {
        Buttons[i] = {{Model(*this, L"S_B14Button0%d_01", i + 1)}, Mesh(*this, L"TM_B14Button0%d", i + 1)};
    }
    Pressed.Clear();
    Won = FindValue(Active) == 3;
}

// The script runs the win list.
void CRegion_14_1::Skip()
{
    Won = true;
}

void CRegion_14_1::Reset()
{
    Play(L"B14_Reset");
    Pressed.Clear();
}

void CRegion_14_1::Step(float dt, const Pointer& pointer)
{
    if (Won)
    {
        return;
    }
    const bool locked = FindValue(Active) != 1 && Pressed.Count() >= FreePresses;
    for (int i = 0; i < std::ssize(Buttons); i++)
    {
        const bool hovered = !locked && pointer.Over(Buttons[i].HitMesh);
        StepGlow(Buttons[i].OverlayAmount, hovered, dt, Glow, pointer.Finger);
        if (hovered)
        {
            pointer.Look(L"cur_click");
        }
        if (hovered && pointer.Pressed)
        {
            return Press(i);
        }
    }
}

void CRegion_14_1::Press(int button)
{
    const bool down = Pressed.Toggle(button);
    Play(down ? L"B14_Nazhimaem_knopku" : L"B14_Otzhimaem_knopku");
    if (down && Pressed.SameOrder(Code))
    {
        Won = true;
        RunAction(L"a_win_mg_b14_reg1");
    }
}

void CRegion_14_1::DrawPieces(const Anchor&)
{
    for (int i = 0; i < std::ssize(Buttons); i++)
    {
        if (!Won && !Pressed.Has(i))
        {
            Buttons[i].Render();
        }
    }
}
