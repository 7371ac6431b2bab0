#pragma once

#include "Tavo/Gui/GUIForm.h"

using Cursor = kvtgame::CMouseCursor*;

// The satchel of further buttons beside the panel: tasks, collections, the Engine.
// Until it joins the game its pointer stays null, and everybody does without it.
class CGPSubMenuVH : public kvtgame::CGUIForm
{
public:
    virtual void Open() {}
    virtual void Close() {}
    virtual bool IsCursorOver(Cursor) const { return false; }
};

inline CGPSubMenuVH* g_pGPSubMenuVH = nullptr;
