#pragma once

#include "Tavo/Gui/GUIForm.h"

// The first screen: title, intro film, then the painted menu with its living scenery. It stays behind all menu windows,
// and the story fades out of it and back into it.
// Until it joins the game its pointer stays null, and everybody does without it.
class CMainMenu : public kvtgame::CGUIForm
{
public:
    enum EPhase : int
    {
        Title = 0,
        IntroStarts = 2,
        IntroPlays = 3,
        IntroFades = 4,
        Returning = 5, // the intro is over, or the player comes back from the game
        Shown = 6
    };

    virtual void SetPhase(int /*phase*/) {}
    virtual int Show() { return 1; }
    virtual void PrepareScreen() {}
    virtual void UpdateGreeting() {}
    virtual void WarmUpScenery() {} // it is moving already when it comes into view
    virtual int UpdateBackground(float /*dt*/, kvtgame::CMouseCursor*) { return 0; } // 0: the menu is shown
};

inline CMainMenu* g_pMainMenu = nullptr;
