/*
 * Derives the player's name from the file name and fills the window before showing it; without
 * BaseP, or when it does not have that name, the text for a file set aside is used.
 */
#include "Interface/Menus/UserDestroyMenu.h"

#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Players/BasePlayers.h"
#include "Tavo/Gui/GUILabel.h"

void CUserDestroyMenu::Open(const std::wstring& fileName)
{
    const std::wstring name = CPlayerCopies::PlayerNameOf(fileName);
    const bool kept = BaseP && BaseP->HasPlayerName(name); // else the file lies aside, and the name is free
    ShowText(GetChild<kvtgame::CGUILabel>(L"Text"), GetDefaultKeyText(), kept ? L"t_text_kept" : L"t_text");
    SetLabel(*this, L"Name", name);
    Show();
}
