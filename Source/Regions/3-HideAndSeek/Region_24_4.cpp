#include "Regions/3-HideAndSeek/Region_24_4.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_24_4> Joins{L"Back_24_Hog_reg_4.xml"};

constexpr const wchar_t* ReleaseSound = L"B24Hog_Otzhimaetsya_ili_reset";

}

// ---- The lock

bool KeypadLock::Press(int key, bool codeKnown)
{
    constexpr int mostWithoutCode = 2;
    Entry.Toggle(key);
    if (Entry.Count() <= (codeKnown ? int(Code.size()) : mostWithoutCode))
    {
        return true;
    }
    Entry.Clear();
    return false;
}

void KeypadLock::EnterCode()
{
    Entry.Clear();
    for (const int key : Code)
    {
        Entry.Toggle(key);
    }
}

// ---- The door

CRegion_24_4::CRegion_24_4()
    : CRegionPuzzle({{L"Back_24_Hog_reg_4_1"}}, {.Active = L"start_mg_b24_r2_hog",
                                                 .ResetSound = ReleaseSound,
                                                 .SkipSound = L"B24Hog_Skip",
                                                 .WinLists = {L"a_win_mg_B24_hog"},
                                                 .WinsAfterSkip = true})
{}

void CRegion_24_4::Start()
{
    for (int key = 1; key <= KeypadLock::KeyCount; key++)
    {
        const bool ofCode = std::ranges::count(KeypadLock::Code, key) > 0;
        Buttons[size_t(key - 1)] = {.Up = {Model(*this, L"S_Knopka_%.2i", key)},
                                    .Down = {Model(*this, L"S_Knopka_Najataja_%.2i", key)},
                                    .Lit = {ofCode ? Model(*this, L"S_Knopka_podsvechena_%.2i", key) : nullptr},
                                    .HitMesh = Mesh(*this, L"TM_Najat_%.2i", key)};
    }
    Reset();
}

void CRegion_24_4::Step(float, const Pointer& pointer)
{
    const int button = PickFirst(Buttons, pointer);
    if (button != None && pointer.OfferPress(L"cur_click") && !Lock.IsDown(button + 1))
    {
        Press(button + 1);
    }
}

// The script says why it has not opened.
void CRegion_24_4::Press(int key)
{
    const bool codeKnown = FindValue(L"wait_find_code_b24_hog") == ZoneDone;
    PlaySound(L"B24Hog_Nazhimaem");
    if (!Lock.Press(key, codeKnown))
    {
        PlaySound(ReleaseSound);
        RunAction(codeKnown ? L"a_fifth_B24Pantry" : L"a_guess_B24Pantry");
    }
    else if (Lock.IsFull() && !Lock.IsOpen())
    {
        RunAction(Lock.HasItsKeys() ? L"a_wrong_order_B24Pantry" : L"a_wrong_B24Pantry");
    }
}

void CRegion_24_4::DrawPieces(const Anchor&)
{
    if (!IsActive())
    {
        return;
    }
    for (int key = KeypadLock::KeyCount; key >= 1; key--)
    {
        const SKeypadButton& button = Buttons[size_t(key - 1)];
        (Lock.IsDown(key) ? button.Down : button.Up).Render();
        if (Lock.IsOpen())
        {
            button.Lit.Render();
        }
    }
}
