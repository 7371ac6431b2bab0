#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The strategy guide.
// Until it joins the game its pointer stays null, and everybody does without it.
class CGuideWnd : public CBaseWindowAnimation
{
public:
    virtual void Open() {}
};

inline CGuideWnd* g_pGuideWnd = nullptr;
