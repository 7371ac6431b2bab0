#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Volumes, display, pointer and language.
// Until it joins the game it does nothing.
class COptionsMenu : public CBaseWindowAnimation
{
};

inline COptionsMenu* g_pOptionsMenu = nullptr;
