#pragma once

#include "Cursor.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// Announces a found page of the book and flies it there.
// Until it joins the game its pointer stays null, and everybody does without it.
class CBookVHMove : public kvtgame::CGUIForm
{
public:
    virtual void AddPart(Str /*part*/) {}
    virtual void StartNotice(CBaseEpisod*) {}
    virtual void StartFly(CBaseEpisod*, Str /*part*/, Str /*from*/, Str /*to*/) {}
    virtual bool IsCursorOver(Cursor) const { return false; }
    virtual void ForgetOwner() {}
    virtual void UpdateFly(float /*dt*/) {}
    virtual void RenderFly() {}
    virtual void EndFly() {}
    virtual void Hide() {}
};

inline CBookVHMove* g_pBookVHMove = nullptr;
