#pragma once

#include "Engine/Tavo/TestEngine.h"
#include "MainFiles/WinPC/GameApp.h"
#include "Tavo/Core/Log.h"

#include <filesystem>
#include <functional>
#include <random>
#include <string>
#include <vector>

class CBaseBack;
class CMenuWindow;

namespace kvtgame {
class CGUIForm;
}

// Plays the whole program, from the title on, frame by frame and by clicks and keys alone.
//
//   CTestFolder home("Players");
//   CGameBench game(home.Get());                          // the game as the build has made it
//   ASSERT_TRUE(game.GoToMainMenu());
//   game.Click(g_pMainMenu, L"B_play");
//   game.Picture().Save("menu.png");                      // for looking at it
//
// Players, settings and logs lie below `home`. The end of the bench closes the program as a player does; the next one
// over the same folder is its next start.
class CGameBench
{
public:
    static constexpr float FrameTime = 1 / 60.0f;

    struct SOptions
    {
        int Width = 1024, Height = 768;            // of the screen
        std::filesystem::path Data;                // the folder with the data folders; empty: the built game
        bool Paints = false;                       // every frame, for measuring its time; else only Picture does
        bool ReadsPictures = true;                 // false: only Picture does, and the game takes half the time
        std::function<void()> BeforeStart = [] {}; // the program has its window, and reads the game next
    };

    explicit CGameBench(const std::filesystem::path& home);
    CGameBench(const std::filesystem::path& home, const SOptions& options);
    ~CGameBench();

    bool IsRunning() const { return Running; } // false: it could not start, or has ended
    int GetFrameCount() const { return Frames; }
    double GetTime() const { return Time; } // seconds that have been stepped
    void Step(); // a frame of about FrameTime: real ones are never equally long, and these the same in each run
    void Step(float dt);
    void Run(float seconds);
    bool WaitFor(const std::function<bool()>& condition, float seconds = 20); // of the game's time
    bool WaitForState(int state, float seconds = 20);                         // a word of GameState

    void Move(const kvtmath::Vec3& point);
    void Click(const kvtmath::Vec3& point);
    void Click(const kvtgame::CGUIForm* window, const wchar_t* widget); // on its middle
    void WaitUntilOpen(const CMenuWindow* window);                      // until it has flown in
    void ClickWhenOpen(const CMenuWindow* window, const wchar_t* widget);
    void SetFocus(bool on) { App.SetActive(on); }
    void Key(int code);
    void Type(const std::wstring& text);

    // The usual ways from the title screen on, by clicks. False, and a failure of the test: the way ends too early.
    bool GoToMainMenu();
    bool GoToGameAsNewPlayer(const std::wstring& name = L"Anna"); // with the difficulty that is offered
    bool GoToGameAsKnownPlayer();                                 // who played last; also from the main menu
    bool GoToGame();                                              // as the known player, if there is one

    STestPicture Picture();
    std::vector<std::wstring> Drawn();              // models and texts of the next frame
    kvtcore::CLogCapture& Log() { return Entries; } // its warnings and errors also go to the error stream in the end

    std::function<void()> AfterFrame = [] {};

private:
    bool TakeOfferedDifficulty();

    kvtcore::CLogCapture Entries;
    struct SApp : CGameApp
    {
        using CGameApp::CGameApp;
        using CGameApp::SetActive;
    } App;
    std::minstd_rand Chance;
    bool Paints;
    bool Running = false;
    int Frames = 0;
    double Time = 0;
};

CBaseBack* GetView(); // what the player looks at: the foremost close-up, else the scene; null: neither
void CopySavedGames(const std::filesystem::path& home, const std::filesystem::path& to); // over what is there
