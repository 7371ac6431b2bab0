#include "Interface/Menus/UserDestroyMenu.h"

#include "Interface/WindowKit/FormControls.h"
#include "Players/PlayerCopies.h"

void CUserDestroyMenu::Open(const std::wstring& fileName)
{
    SetLabel(*this, L"Name", CPlayerCopies::PlayerNameOf(fileName));
    Show();
}
