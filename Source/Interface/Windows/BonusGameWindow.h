#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

// The way into the Returning Engine's own game, beside the panel.
// Until it joins the game its pointer stays null, and everybody does without it.
class CBonusGameWindow : public kvtgame::CGUIForm
{
public:
    virtual void UpdateTexts() {}
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void Show() {}
};

inline CBonusGameWindow* g_pBonusGameWindow = nullptr;
