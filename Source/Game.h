#pragma once

#include "App/Source/BaseGameApp.h"
#include "GameWindows.h"

#include <memory>

class CLogic;
class CPlayerSaver;

// The game as the application sees it: it loads everything, then gives each frame to the screen that is on - title,
// main menu, a menu window, the story. Which one that is, and which is wanted next, stands in GameState.h.
//
// The sources are cut by task: Game (life), GameScreens (the screens and what leads from one to another).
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
    bool LoadStory(); // false ends the start: something has failed, or the player has closed the program

    // The frame of a screen
    void FollowTouch();
    void UpdateScreen(float dt, kvtgame::CMouseCursor* cursor);
    void UpdateMainMenu(float dt, kvtgame::CMouseCursor* cursor);
    void UpdateWindowScreen(float dt, kvtgame::CMouseCursor* cursor);
    void UpdateInGame(float dt, kvtgame::CMouseCursor* cursor);
    void UpdatePause(float dt, kvtgame::CMouseCursor* cursor);
    void TellOfFailedSave();
    void RenderScreen();

    // From one screen to another
    void ChangeState();
    int Enter(int state);
    int EnterMainMenu();
    int EnterGame();
    int EnterWindowScreen(int state);
    void UsePlayerSettings();
    bool ChangeDisplay(const kvtcore::SVideoMode& mode);

    std::unique_ptr<CLogic> Logic;
    std::unique_ptr<CPlayerSaver> Saver;
    CGameWindows Windows;
    bool WasTouch = false; // the pointer was a finger in the frame before
};

inline CGame* g_pGame = nullptr;
