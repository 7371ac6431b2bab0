#pragma once

#include "Interface/WindowKit/MenuWindow.h"

namespace kvtgame {
class CGUIEditBox;
}

// Asks a new player for her name and makes her the current one. CGame opens it in three screen states: from the player
// list, and, while there is no player, from Play, which then goes on to the difficulty, and from the name tag.
class CUserNameMenu : public CMenuWindow
{
public:
    CUserNameMenu();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Open();
    void Close() override;

private:
    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override;

    std::wstring GetTypedName() const; // as it would be kept
    void EnableOk();
    void Accept();

    kvtgame::CGUIEditBox* Edit = nullptr;
};

inline CUserNameMenu* g_pUserNameMenu = nullptr;
