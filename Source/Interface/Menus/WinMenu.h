#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// Congratulates at the end of a part of the story.
// Until it joins the game it does nothing.
class CWinMenu : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CWinMenu* g_pWinMenu = nullptr;
