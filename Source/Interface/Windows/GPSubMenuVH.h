#pragma once

#include "Cursor.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// The satchel of further buttons beside the panel: tasks, collections, the Engine.
// Until it joins the game its pointer stays null, and everybody does without it.
class CGPSubMenuVH : public kvtgame::CGUIForm
{
public:
    virtual void Open(CBaseEpisod*) {}
    virtual void Close() {}
    virtual void FoldAway() {}         // with its next update, as if it had been left alone for long enough
    virtual void SetEnabled(bool) {}   // its buttons take input
    virtual void SetAutoClose(bool) {} // it folds away when it is left alone
    virtual void ClearOpenValue() {}   // forgets the episode
    virtual void RenderCycleBottom() {}
    virtual void RenderShadowLayers() {}
    virtual bool IsCursorOver(Cursor) const { return false; }
};

inline CGPSubMenuVH* g_pGPSubMenuVH = nullptr;
