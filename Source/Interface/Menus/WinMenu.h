#pragma once

#include "Interface/WindowKit/OkWindow.h"

// Thanks the player, once, for the end of the story and for that of the bonus chapter. The main menu opens it when she
// comes back from such an end, and steps and draws it.
class CWinMenu : public COkWindow
{
public:
    void Open(); // the ending counts as announced from now on

private:
    void Announce(int& ended, std::wstring_view text);
};

inline CWinMenu* g_pWinMenu = nullptr;
