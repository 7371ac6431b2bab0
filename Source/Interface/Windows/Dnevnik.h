#pragma once

#include "Tavo/Gui/GUIForm.h"

#include <string>
#include <vector>

class CBaseEpisod;

// The diary. The episode opens and steps it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CDnevnik : public kvtgame::CGUIForm
{
public:
    virtual void Open(CBaseEpisod*) {}
    virtual void Close() {}
    virtual int UpdateAnimations(float /*dt*/) { return 1; }
    virtual float GetOpenProgress() const { return 0; } // 0 shut, 1 open
    virtual void SetOpenProgress(float) {}
    virtual void ForgetEpisod() {}
    virtual bool ExecuteDebugCommand(const std::vector<std::wstring>& /*words*/) { return false; }
};

inline CDnevnik* g_pDnevnik = nullptr;
