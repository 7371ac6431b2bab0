#pragma once

#include "Tavo/Gui/GUIForm.h"

// Announces an achievement. CGame steps and draws it over everything.
// Until it joins the game its pointer stays null, and everybody does without it.
class CAchievementMove : public kvtgame::CGUIForm
{
public:
    virtual void Enqueue(int /*id*/) {}
    virtual void OnEpisodeClosed() {}
    virtual bool IsCursorOver(kvtgame::CMouseCursor*) const { return false; }
};

inline CAchievementMove* g_pAchievementMove = nullptr;
