#pragma once

#include "Interface/WindowKit/MenuWindow.h"

namespace kvtgame {
class CGUIListBox;
}

// The list of players: says who plays, and leads on to a new name or to a deletion. CGame opens it and gives it the
// frames while its screen state is on.
class CUserMenu : public CMenuWindow
{
public:
    CUserMenu();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Open();

private:
    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { Leave(); }

    void RefreshList();
    std::wstring GetSelectedName() const; // empty: none
    void TakeSelected();
    void Leave();
    void AskToDelete();

    kvtgame::CGUIListBox* List = nullptr;
};

inline CUserMenu* g_pUserMenu = nullptr;
