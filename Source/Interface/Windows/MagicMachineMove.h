#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

// Announces a part of the Returning Engine. The game panel steps and draws it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CMagicMachineMove : public kvtgame::CGUIForm
{
public:
    virtual void Hide() {}
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ClearEpisode() {}
};

inline CMagicMachineMove* g_pMagicMachineMove = nullptr;
