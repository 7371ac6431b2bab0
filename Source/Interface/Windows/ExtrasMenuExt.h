#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"

// The extras: pictures, music, films, and puzzles to play again.
// Until it joins the game its pointer stays null, and everybody does without it.
class CExtrasMenuExt : public CBaseWindowAnimation
{
public:
    virtual void SetOpenAnimated(int) {}
    virtual bool IsVideoPlaying() const { return false; } // a film covers the main menu
    virtual int GetMGStageIndex() const { return 0; }     // 0 to 19
    virtual void NextMGStage() {}
    virtual int GetPuzzleNumber() const { return 1; }
};

inline CExtrasMenuExt* g_pExtrasMenuExt = nullptr;
