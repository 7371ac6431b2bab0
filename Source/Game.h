#pragma once

#include "App/Source/BaseGameApp.h"

// The game as the application sees it: it loads everything, then gives each frame to the screen that is on - title,
// main menu, a menu window, the story. Which one that is, and which is wanted next, stands in GameState.h.
class CGame : public CBaseGame
{
public:
    CGame();
    ~CGame() override;

    void Init() override;
    bool Start() override;
    int Update(float dt, kvtgame::CMouseCursor* cursor) override;
    void Render() override;

    void ReInit() override;
    void ReInitChangeFov() override;
    void ReLoadTexts() override;
    void Pause() override;
    void UnPause() override;
    bool IsSystemCursor() const override;

private:
    bool LoadTables();
    bool LoadInterface();
    void ChangeState();
};

inline CGame* g_pGame = nullptr;
