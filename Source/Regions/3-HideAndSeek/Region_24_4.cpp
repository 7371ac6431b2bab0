#include "Regions/3-HideAndSeek/Region_24_4.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CRegion_24_4> Joins{L"Back_24_Hog_reg_4.xml"};

constexpr const wchar_t* WinAction = L"a_win_mg_B24_hog";

bool IsInPlay()
{
    return FindValue(L"start_mg_b24_r2_hog") == ZoneActive;
}

bool IsCodeKnown()
{
    return FindValue(L"wait_find_code_b24_hog") == ZoneDone;
}

}

bool KeypadLock::Press(int key)
{
    if (IsDown(key))
    {
        return false;
    }
    constexpr int mostWithoutCode = 2;
    Entry.Toggle(key);
    if (Entry.Count() > (CodeKnown ? int(Code.size()) : mostWithoutCode))
    {
        Entry.Clear();
    }
    return true;
}

void KeypadLock::EnterCode()
{
    Entry.Clear();
    for (const int key : Code)
    {
        Entry.Toggle(key);
    }
}

CRegion_24_4::CRegion_24_4() : CRegionPuzzle({{L"Back_24_Hog_reg_4_1"}}) {}

void CRegion_24_4::Start()
{
    BuildButtons();
    ClearEntry();
}

void CRegion_24_4::BuildButtons()
{
    for (int key = 1; key <= KeypadLock::KeyCount; key++)
    {
        const bool ofCode = std::ranges::count(KeypadLock::Code, key) > 0;
        Buttons[size_t(key - 1)] = {.Up = {Model(*this, L"S_Knopka_%.2i", key)},
                                    .Down = {Model(*this, L"S_Knopka_Najataja_%.2i", key)},
                                    .Lit = {ofCode ? Model(*this, L"S_Knopka_podsvechena_%.2i", key) : nullptr},
                                    .HitMesh = Mesh(*this, L"TM_Najat_%.2i", key)};
    }
}

void CRegion_24_4::ClearEntry()
{
    Lock = KeypadLock(IsCodeKnown());
}

void CRegion_24_4::Skip()
{
    if (!Lock.IsOpen())
    {
        Play(L"B24Hog_Skip");
        Lock.EnterCode();
        RunAction(WinAction);
    }
}

void CRegion_24_4::Reset()
{
    if (!Lock.IsOpen())
    {
        Play(L"B24Hog_Otzhimaetsya_ili_reset");
        ClearEntry();
    }
}

void CRegion_24_4::Step(float, const Pointer& pointer)
{
    const int button = PickFirst(Buttons, pointer);
    if (button != None && !Lock.IsOpen() && IsInPlay() && pointer.OfferPress(L"cur_click"))
    {
        Press(button + 1);
    }
}

void CRegion_24_4::Press(int key)
{
    if (!Lock.Press(key))
    {
        return;
    }
    Play(L"B24Hog_Nazhimaem");
    if (Lock.IsOpen())
    {
        RunAction(WinAction);
    }
    else if (!Lock.IsDown(key))
    {
        ClearEntry(); // all have sprung up; she may have seen the code meanwhile
    }
}

void CRegion_24_4::DrawPieces(const Anchor&)
{
    if (!IsInPlay())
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
