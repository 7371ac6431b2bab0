#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Logic/LogicDefine.h"

// A message with one button. The second one is for the running game.
// Until it joins the game it does nothing.
class CGameMsgWnd : public CBaseWindowAnimation
{
public:
    virtual void Open(Str /*section*/, Str /*titleKey*/, Str /*messageKey*/) {}
};

inline CGameMsgWnd* g_pGameMsgWnd = nullptr;
inline CGameMsgWnd* g_pGameMsgWnd2 = nullptr;
