#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Congratulates during the game.
// Until it joins the game it does nothing.
class CCongratulationsMenu : public CBaseWindowAnimation
{
};

inline CCongratulationsMenu* g_pCongratulationsMenu = nullptr;
