#pragma once

#include "App/Source/BaseGameApp.h"

// The program on a desktop: its window, the player's input, display modes, and at most as many frames a second as the
// configuration says.
class CGameAppWinPC : public CBaseGameApp
{
public:
    using CBaseGameApp::CBaseGameApp;
    ~CGameAppWinPC() override;

    int Run(); // from start to end; the program's exit code

    const kvtcore::CWindow* GetWindow() const { return Window.get(); }
    bool PumpEvents() override;
    bool ChangeDisplay(const kvtcore::SVideoMode& mode) override;

protected:
    kvtcore::CWindow* OpenWindow() override;
    void CloseWindow() override;

private:
    void RunFrames();
    void FollowWindow();
    void LookAtDisplay();

    std::unique_ptr<kvtcore::CWindow> Window;
    int Width = 0, Height = 0; // pixels, as the layout knows them
    int Display = 0;           // that the window is on
    bool Closing = false;
};

// The folder of the program, else the current one, whichever holds the data. Empty: neither does.
std::filesystem::path FindGameFolder();
