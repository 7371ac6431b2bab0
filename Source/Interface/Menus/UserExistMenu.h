#pragma once

#include "Interface/Menus/UserNotice.h"

// Tells that the name just typed belongs to another player. CGame opens it; it leads to the player list, where that
// one can be chosen.
class CUserExistMenu : public CUserNotice
{
public:
    CUserExistMenu() : CUserNotice(MenuWay::FromRight, L"UserEBCOk") { Tween.opens = nullptr; }
};

inline CUserExistMenu* g_pUserExistMenu = nullptr;
