#pragma once

#include "Tavo/Gui/GUIForm.h"

// Other games of ours, from a list.
// Until it joins the game its pointer stays null, and everybody does without it.
class CMoreGames : public kvtgame::CGUIForm
{
public:
    virtual void Open() {}
};

inline CMoreGames* g_pMoreGames = nullptr;
