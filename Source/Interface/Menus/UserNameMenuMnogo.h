#pragma once

#include "Interface/Menus/UserNotice.h"

// Tells that there is no room for another player. CGame opens it; it leads to the player list, where one can be
// deleted.
class CUserNameMenuMnogo : public CUserNotice
{
public:
    CUserNameMenuMnogo() : CUserNotice(MenuWay::InPlace, L"UserNameMenuMnogoBCOk") {}
};

inline CUserNameMenuMnogo* g_pUserNameMenuMnogo = nullptr;
