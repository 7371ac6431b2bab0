#pragma once

#include "Tavo/Gui/GUIForm.h"

class CBaseEpisod;

// The book of the Returning Engine. Opened over its scene.
// Until it joins the game its pointer stays null, and everybody does without it.
class CBookVH : public kvtgame::CGUIForm
{
public:
    virtual void Init(CBaseEpisod*, int /*open*/, int /*frozen*/) {}
    virtual bool IsBusy() const { return false; }
    virtual void ForgetOwner() {}
};

inline CBookVH* g_pBookVH = nullptr;
