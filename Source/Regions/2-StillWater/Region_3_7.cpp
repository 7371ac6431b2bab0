/*
 * Runs a four-button code lock: Step finds the button under the pointer, Press enters it in
 * Presses, and Move has the order checked once the press has played out. Presses is the one record
 * of what is down, shared by the check, the skip and the drawing. Started, set by a script event
 * or by an active puzzle, must be true before Step looks at the buttons. The skip puts them down
 * on a timer of its own and bypasses the order check.
 */
#include "Regions/2-StillWater/Region_3_7.h"

#include <algorithm>

namespace {

const SceneClass<CRegion_3_7> Joins{L"Back_3_Hog_reg_7.xml"};

constexpr auto Completed = L"a_complite_minigame_Back_3_Hog_reg_7";
constexpr auto NotReady = L"a_minigame_not_ready_Back_3_Hog_reg_7";

// Indices into Buttons, so by the numbers in the model names button 3 goes first, then 4, 2 and 1.
constexpr int Code[] = {2, 3, 1, 0};
constexpr float PressRate = 5, SkipRate = 2; // in a second
constexpr float Darkness = 0.43f;            // of a button that does not answer
constexpr GlowRule Glow{2, 3, 1};

void Draw(const SPiece& piece, float alpha)
{
    piece.SetAlpha(alpha);
    piece.Render();
}

}

CRegion_3_7::CRegion_3_7()
    : CRegionPuzzle({{L"S_MebGeksagon_02"}}, {.Active = L"active_minigame_Back_3_Hog_reg_7",
                                              .TriedEarly = true,
                                              .ResetSound = L"B3Hog_Reset",
                                              .SkipSound = L"B3Hog_Skip",
                                              .WinLists = {Completed, L"a_final_minigame_Back_3_Hog_reg_7"}})
{}

void CRegion_3_7::Start()
{
    BuildButtons();
    Presses.Clear();
    Tries = {};
    Pressing = Skipping = {};
    Started = IsActive();
    // A puzzle already won opens with every button down, entered as 0 to 3 and not in the order of
    // the code.
    if (IsDone())
    {
        PutDown(ButtonCount);
    }
}

void CRegion_3_7::BuildButtons()
{
    for (int n = 1; n <= ButtonCount; n++)
    {
        Buttons[n - 1] = {.Up = {Model(*this, L"B_Button%d_def", n)},
                          .Highlight = {Model(*this, L"B_Button%d_sel", n)},
                          .Down = {Model(*this, L"B_Button%d_down", n)},
                          .Holding = {Model(*this, L"S_Derjak%d_01", n)},
                          .LetGo = {Model(*this, L"S_Derjak%d_02", n)},
                          .Mesh = Mesh(*this, L"B_Button%d_T", n)};
    }
}

void CRegion_3_7::Event(Str name)
{
    const bool starts = kvt::EqualNoCase(name, L"a_start_minigame_Back_3_Hog_reg_7");
    // Set even while the puzzle is inactive, so that early presses can reach Tries.
    Started |= starts;
    if ((starts && IsActive()) || kvt::EqualNoCase(name, L"a_render_select_minigame_Back_3_Hog_reg_7"))
    {
        LightAll();
    }
}

void CRegion_3_7::LightAll()
{
    for (SCodeButton& button : Buttons)
    {
        button.Glow = Glow.Cap;
    }
}

// ---- Pressing

void CRegion_3_7::Step(float dt, const Pointer& pointer)
{
    for (int i = 0; Started && i < ButtonCount; i++)
    {
        const bool hovered = !Presses.Has(i) && pointer.Over(Buttons[i].Mesh);
        StepGlow(Buttons[i].Glow, hovered && (IsActive() || Tries.Left > 0) && !pointer.Finger, dt, Glow);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            return Press(i);
        }
    }
}

void CRegion_3_7::Press(int button)
{
    if (!Tries.Take(IsActive()))
    {
        RunAction(NotReady);
        return;
    }
    PlaySound(L"B3Hog_Knopku_nazhimaem");
    Buttons[button].Glow = 0;
    Presses.Toggle(button);
    Pressing.Start(PressRate);
}

bool CRegion_3_7::Move(float dt)
{
    if (Pressing.Step(dt))
    {
        EndPress();
    }
    if (Skipping.Running())
    {
        const bool ends = Skipping.Step(dt);
        // The first button drops as the skip begins: at T 0.3 the count is int(1.2) + 1 = 2. At 1
        // it would be 5, which PutDown cuts to 4.
        PutDown(int(Skipping.T() * ButtonCount) + 1);
        if (ends)
        {
            RunAction(Completed); // once more
        }
    }
    return Pressing.Running() || Skipping.Running();
}

void CRegion_3_7::EndPress()
{
    // Before the puzzle is active a press is not held against the code, right or wrong; it only
    // gets the refusal.
    if (!IsActive())
    {
        RunAction(NotReady);
    }
    else if (!Presses.PrefixOk(Code))
    {
        PlaySound(L"B3Hog_Knopka_otzhimaetsya");
        Presses.Clear();
        Comment(*this, L"wrong");
    }
}

bool CRegion_3_7::IsSolved() const
{
    return Presses.SameOrder(Code);
}

// The script hears of the win at once, while the buttons still go down one by one.
void CRegion_3_7::Skip()
{
    // A press still under way must not reach EndPress, which could find the order wrong and clear
    // the buttons that the skip puts down.
    Pressing = {};
    Skipping.Start(SkipRate);
    Win();
}

void CRegion_3_7::PutDown(int count)
{
    for (int i = 0; i < std::min(count, ButtonCount); i++)
    {
        // Toggle would lift a button that is already down, and Move calls this again in each frame
        // of the skip.
        if (!Presses.Has(i))
        {
            Presses.Toggle(i);
        }
    }
}

// ---- The picture

void CRegion_3_7::DrawPieces(const Anchor&)
{
    const float alpha = GetOpenAlpha();
    for (int i = 0; i < ButtonCount; i++)
    {
        const SCodeButton& button = Buttons[i];
        const bool down = Presses.Has(i);
        const SPiece& face = down ? button.Down : button.Up;
        Draw(face, alpha);
        if (down || !(Started || Skipping.Running()))
        {
            face.RenderShadow(0, 0, Darkness * alpha);
        }
        if (!down)
        {
            Draw(button.Highlight, alpha * button.Glow);
        }
        Draw(down ? button.LetGo : button.Holding, alpha);
    }
}
