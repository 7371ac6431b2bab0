#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The small window between the main menu and the game: the main story or the bonus chapter.
// Until it joins the game its pointer stays null, and everybody does without it.
class CPlayMenu : public CBaseWindowAnimation
{
public:
    virtual void Open(int /*replay*/) {} // 1: the two parts that the extras offer again
};

inline CPlayMenu* g_pPlayMenu = nullptr;
