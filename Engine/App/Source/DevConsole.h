#pragma once

#include "Tavo/Math/Math.h"

#include <memory>
#include <string>

namespace kvtgame {
class CGUIEditBox;
class CGUIForm;
class CGUILabel;
class CGUIListBox;
class CMouseCursor;
}

// Automatic play, for long tests and for developers: 0 off; with any other value windows, panel and dialogs press their
// own buttons. Three values do more, see below.
inline int g_AutoPlayMode = 0;
inline int g_AutoPlayTargetPending = 0; // 1: the next frame clicks on the target
inline kvtmath::Vec3 g_AutoPlayTarget;
void ClickAutoPlayTarget(); // once a frame: when something waits there, the mouse goes there and clicks

namespace AutoPlay {
enum EMode : int
{
    Unmarked = 2, // its hints are not seen
    UntilNextScene = 3,
    Watching = 5 // unmarked too, and sees dialogs and films to their end
};

inline bool SkipsTalk()
{
    return g_AutoPlayMode != 0 && g_AutoPlayMode != Watching;
}

inline bool HidesHints()
{
    return g_AutoPlayMode == Unmarked || g_AutoPlayMode == Watching;
}
}

bool AreCheatsOn();    // the configuration lets developers in
bool IsDebugKeyHeld(); // F1, which goes with most of their keys; never for a player

inline std::wstring g_CheatCommand; // the line entered in the console during this frame; everybody reads it
inline std::wstring g_InfoBackName, g_InfoRegionName; // scene and close-up on show, for the overlay
inline kvtgame::CGUIListBox* CheatListBox = nullptr;  // a list for developers to choose from; null without a console

// Frame rate, names of scene and close-up, and a line for commands, all over the game's picture. Only developers see
// it: F1 with C opens and closes the line.
class CDevConsole
{
public:
    CDevConsole();
    ~CDevConsole();

    int32_t Load(const std::wstring& file);
    void Update(float dt, kvtgame::CMouseCursor* cursor); // g_CheatCommand is that of this frame afterwards
    void Render();
    bool ShowCheatList(bool show);

private:
    void UpdateRate(float dt);

    std::unique_ptr<kvtgame::CGUIForm> Form;
    kvtgame::CGUILabel *Fps = nullptr, *Info = nullptr;
    kvtgame::CGUIEditBox* Line = nullptr;
    float Time = 0; // seconds since the rate was shown
    int Frames = 0; // in that time
};
