/*
 * Sets up the tips of the first scene and asks whether the player wants them. The constructor
 * describes each tip by its place and its condition; UpdateTutorial opens the question after a
 * short delay, and CloseChoice settles it, either on an event or at once when the tutorial is off.
 */
#include "Levels/1-Ledger/Level_1.h"

#include "Interface/Menus/SelectHintMenu.h"
#include "Logic/Logic.h"

namespace {

const SceneClass<CLevel_1> Joins{L"Back_1.xml"};

constexpr const wchar_t* Choice = L"HintStartMenuSelect";

// Every tip below, and the question itself, waits for this.
bool HasBegun()
{
    return IsOpen(L"start_select_hint_menu_B1");
}

}

CLevel_1::CLevel_1() : Tutored(L"a_HintReloadTutorial_Back_1")
{
    Tips.Add({.Name = L"HintRegionDelia",
              .Point = At(-362, 45),
              .AlignH = CHintMenu::Left,
              .AlignV = CHintMenu::Middle,
              .When = [] { return HasBegun() && IsOpen(L"region", L"B1R3"); },
              .Target = {L"region", L"B1R3", L"TR_"},
              .EndedBy = L"a_CloseRegionDeliaTutorial_Back_1"});
    Tips.Add({.Name = L"HintVzatSovok",
              .Point = At(235, -64),
              .AlignH = CHintMenu::Right,
              .When = [] { return HasBegun() && IsOpen(L"B1Sovok"); },
              .Target = {L"find", L"B1Sovok", L"TF_", L"del_"}});
    Tips.Add({.Name = L"HintRegionKamin",
              .Point = At(320, 0),
              .AlignH = CHintMenu::Right,
              .When = [] { return HasBegun() && IsOpen(L"region", L"B1R1"); },
              .Target = {L"region", L"B1R1", L"TR_"},
              .EndedBy = L"a_CloseRegionKaminTutorial_Back_1"});
    Tips.Add({.Name = L"HintHintButton",
              .Point = AtCorner(-70, 35),
              .AlignH = CHintMenu::Right,
              .When = [] { return HasBegun() && TempPlayer.Hint && IsOpen(L"start_hint_b1"); },
              .EndedBy = L"a_hide_HintHintButton",
              .UsesUp = {L"HintHintButton"}});
    Tips.Add({.Name = L"HintOpenPortal",
              .Point = At(20, 200),
              .AlignV = CHintMenu::Top,
              .When = [] { return HasBegun() && IsOpen(L"portal", L"B1B2"); },
              .Target = {L"portal", L"B1B2", L"TPO_"},
              .EndedBy = L"a_CloseOpenPortalTutorial_Back_1"});
}

int CLevel_1::OnActionEvent(Str name, int type)
{
    // The choice is closed before the base handles the same event.
    RunEvent(name, type, {{L"a_HintTotalEndTutorial_Back_1", [this] { CloseChoice(); }}});
    return Tutored::OnActionEvent(name, type);
}

void CLevel_1::InitTutorial()
{
    Tutored::InitTutorial();
    SelectMenuTimer = 0;
    // Set before the test, since CloseChoice clears it again; the other way round, the question
    // would stay pending with the tutorial off.
    SelectMenuPending = true;
    if (!TempPlayer.Tutorial)
    {
        CloseChoice();
    }
}

void CLevel_1::UpdateTutorial(float dt)
{
    constexpr float delay = 1 / 3.f; // seconds
    // The delay counts only while the choice is open; in frames of 0.1 s the fourth one passes it.
    if (!SelectMenuPending || !HasBegun() || !IsOpen(Choice))
    {
        return;
    }
    SelectMenuTimer += dt;
    if (SelectMenuTimer > delay && TempPlayer.Tutorial && g_pSelectHintMenu && g_pLogic)
    {
        // Cleared so that the window opens once. The choice itself stays open until CloseChoice,
        // so an InitTutorial before that asks again. Without the menu or the logic the question
        // stays pending and is tried in the next frame.
        SelectMenuPending = false;
        g_pSelectHintMenu->Open();
        g_pLogic->PauseForWindow();
    }
}

void CLevel_1::CloseChoice()
{
    Tips.Hide();
    SetDone(Choice);
    SelectMenuPending = false;
}
