#pragma once

#include "App/Source/AppConfig.h"
#include "Tavo/Render/Window.h"

#include <cstdint>
#include <filesystem>
#include <memory>
#include <string>

namespace kvtgame {
class CMouseCursor;
}

class CDevConsole;

// What the application runs: all that a player sees in the window.
class CBaseGame
{
public:
    virtual ~CBaseGame() = default; // stores the player's game and deletes everything

    virtual void Init() = 0;                                         // players, volumes
    virtual bool Start() = 0;                                        // loads; false ends the program
    virtual int Update(float dt, kvtgame::CMouseCursor* cursor) = 0; // 0: the player leaves the program
    virtual void Render() = 0;

    virtual void ReInit() = 0;               // after a change of display mode
    virtual void ReInitChangeFov() = 0;      // after a change of the view's size
    virtual void ReLoadTexts() = 0;          // after a change of language
    virtual void Pause() = 0;                // the window has lost the focus: no frame comes until UnPause
    virtual void UnPause() = 0;              // the window has the focus again
    virtual bool IsSystemCursor() const = 0; // the player prefers the system's pointer
};

// The program around the game: starts the engine's services one after the other, runs the frames and ends everything
// in the reverse order. What belongs to the desktop (window, events, display modes) is the derived class's.
class CBaseGameApp
{
public:
    explicit CBaseGameApp(std::filesystem::path folder); // the one that holds the data folders
    virtual ~CBaseGameApp();
    CBaseGameApp(const CBaseGameApp&) = delete;
    CBaseGameApp& operator=(const CBaseGameApp&) = delete;

    bool Init();             // services and game; false: the program cannot run
    bool Start();            // loads the game; false: it cannot be played, or the player has closed the window
    bool RunFrame(float dt); // false: the program ends
    void Render();           // the picture of a frame; changes nothing but the screen that is on
    void Release();          // stores the game and deletes everything

    virtual bool PumpEvents() = 0;                                   // false: the program is asked to end
    virtual bool ChangeDisplay(const kvtcore::SVideoMode& mode) = 0; // false: the display refuses
    void UpdateLayout();                                             // after each change of the window's size
    void SelectCursor(bool system);                                  // for the rest of the frame

    CBaseGame* GetGame() const { return Game.get(); }
    bool IsDebugKeyDown(int phase) const; // F1; phases as for all keys
    bool ShowCheatList(bool show);

protected:
    virtual std::unique_ptr<CBaseGame> MakeGame() = 0;
    virtual kvtcore::CWindow* OpenWindow() = 0; // null: there is no display
    virtual void CloseWindow() = 0;
    void ShowPicture();
    void SetActive(bool active); // the window has got or lost the focus
    bool IsActive() const { return Active; }

    std::wstring StartProblem; // in the player's words, when Init knows them

private:
    struct SServices;

    bool InitFiles();
    bool InitInputAndPicture();
    void InitSoundAndTools();

    std::filesystem::path Folder;
    std::unique_ptr<SServices> Services;
    std::unique_ptr<CBaseGame> Game;
    bool Active = true;
    bool HasCursor = false; // the game's own pointers are there
};

CBaseGameApp* GetGameApp(); // null before the start and in tests without an application
