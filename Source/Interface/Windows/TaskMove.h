#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

// Announces a new or finished task. The game panel steps and draws it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CTaskMove : public kvtgame::CGUIForm
{
public:
    virtual void Show(Str /*goal*/, int /*isNew*/) {}
    virtual void Hide() {}
    virtual float GetTimer() const { return 0; } // above 0: on show
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ClearEpisode() {}
};

inline CTaskMove* g_pTaskMove = nullptr;
