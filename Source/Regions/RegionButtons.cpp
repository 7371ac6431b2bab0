#include "Regions/RegionButtons.h"

#include "Tavo/Core/Find.h"

using kvt::None;

namespace {

constexpr int FreePresses = 2;
constexpr GlowRule Glow{2, 2, 0.5f};

}

CRegionButtons::CRegionButtons(std::vector<Anchor> anchors, const Rule& rule)
    : CRegionPuzzle(std::move(anchors), {.Active = rule.Active,
                                         .TriedEarly = true,
                                         .ResetSound = rule.ResetSound,
                                         .SkipSound = rule.SkipSound,
                                         .WinLists = {rule.Win}}),
      Rules(rule)
{}

void CRegionButtons::Start()
{
    Buttons.clear();
    for (int number = 1; number <= Rules.Count; number++)
    {
        Buttons.push_back({Model(*this, Rules.Up, number), Rules.Down ? Model(*this, Rules.Down, number) : nullptr,
                           Mesh(*this, Rules.Meshes, number)});
    }
    Pressed.Clear();
    if (IsDone())
    {
        ShowCode();
    }
}

void CRegionButtons::ShowCode()
{
    Pressed.Clear();
    for (const int button : Rules.Code)
    {
        Pressed.Toggle(button);
    }
}

bool CRegionButtons::IsSolved() const
{
    return Rules.InOrder ? Pressed.SameOrder(Rules.Code) : Pressed.SameSet(Rules.Code);
}

void CRegionButtons::Step(float dt, const Pointer& pointer)
{
    const bool locked = !IsActive() && Pressed.Count() >= FreePresses;
    const int hovered = locked ? None : Pick(pointer);
    LightOnly(Buttons, hovered, dt, Glow, pointer.Finger);
    if (hovered != None && pointer.OfferPress(L"cur_click"))
    {
        Press(hovered);
    }
}

int CRegionButtons::Pick(const Pointer& pointer) const
{
    const int count = int(Buttons.size());
    for (int i = 0; i < count; i++)
    {
        const int button = Rules.LastOnTop ? count - 1 - i : i;
        if (pointer.Over(Buttons[button].HitMesh))
        {
            return button;
        }
    }
    return None;
}

void CRegionButtons::Press(int button)
{
    if (Rules.TooEarly && !IsActive())
    {
        RunAction(Rules.TooEarly);
    }
    const bool isDown = Pressed.Toggle(button);
    PlaySound(isDown ? Rules.PressSound : Rules.ReleaseSound);
    if (isDown && Rules.Voices)
    {
        PlaySound(kvt::Format(Rules.Voices, button + 1).c_str());
    }
    if (Rules.Mistake && Pressed.Count() == std::ssize(Rules.Code) && !IsSolved())
    {
        RunAction(kvt::Format(Rules.Mistake, Pressed.CountRight(Rules.Code)));
    }
}

void CRegionButtons::DrawPieces(const Anchor&)
{
    for (int i = 0; i < std::ssize(Buttons); i++)
    {
        DrawButton(i);
    }
}

void CRegionButtons::DrawButton(int button) const
{
    if (button < std::ssize(Buttons))
    {
        DrawGlowing(Pressed.Has(button) ? Buttons[button].Down : Buttons[button].Up, Buttons[button].OverlayAmount);
    }
}
