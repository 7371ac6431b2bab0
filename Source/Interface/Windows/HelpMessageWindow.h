#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// Somebody speaks up from the corner: portrait, text and voice. The game panel steps and draws it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CHelpMessageWindow : public kvtgame::CGUIForm
{
public:
    virtual void Show(CBaseEpisod*, int /*number*/, Str /*key*/, Str /*section*/, Str /*voice*/, Str /*dialog*/,
                      int /*blocking*/)
    {}
    virtual bool IsSameMessage(int /*number*/, Str /*key*/, Str /*section*/) const { return false; }
    virtual bool IsBlocking() const { return false; }
    virtual void Close() {}
    virtual void StopVoice() {}
    virtual void StartDialog(Str /*file*/) {}
    virtual void ResumeDialog() {}
    virtual void ResumeDialogClearGuard() {}
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ClearEpisode() {}
};

inline CHelpMessageWindow* g_pHelpMessageWindow = nullptr;
