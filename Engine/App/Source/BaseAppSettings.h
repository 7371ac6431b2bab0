#pragma once

#include "Tavo/Render/Window.h"

#include <string>
#include <vector>

namespace kvtgame {
class CBaseObject;
class CCamera;
class CMouseCursor;
template <class T> class CFabrikObject;
}

// What everybody may know of the running program: the visible area, the display, pointer and camera, volumes and
// language. The application keeps it up to date; windows and scenes read it.
struct SBaseAppSettings
{
    float ScreenWidth = 1024, ScreenHeight = 768;     // visible area, units of the design area
    float InterfaceOffsetX = 0, InterfaceOffsetY = 0; // what is visible beyond the design area on each side
    float InterfaceMaxSize[2] = {1366, 900};
    int DesktopWidth = 0, DesktopHeight = 0;
    int WindowedWidth = 1024, WindowedHeight = 768; // width 0: full screen only
    kvtcore::SVideoMode Video, VideoPending;        // last accepted; wanted by the next change of the display
    std::vector<kvtcore::SVideoMode> VideoModes;    // one for each size, with its highest refresh rate
    kvtgame::CMouseCursor* MouseCursor = nullptr;   // never null while the program runs
    kvtgame::CCamera* Camera = nullptr;
    kvtgame::CFabrikObject<kvtgame::CBaseObject>* ObjectFactory = nullptr;
};
inline SBaseAppSettings BaseAppSettings;

int FindVideoModeIndex(int width, int height); // in VideoModes; None: it has none of this size
// Windows are alike, and so are full screens of one size; size 0 is the desktop's.
bool IsSameDisplay(const kvtcore::SVideoMode& a, const kvtcore::SVideoMode& b);
void SaveVideoSettings(); // Video goes to the settings file

void ResetCamera(); // the camera that sees the design area from the front; scenes call it after drawing with their own
void RestoreMouseCursor(); // the game's own pointer for the rest of the frame, whatever the player has chosen

enum EChannel : int
{
    ChannelSound = 0,
    ChannelMusic = 1,
    ChannelEffects = 2,
    ChannelVoiceover = 3
};
inline float g_Volumes[4] = {0.8f, 0.8f, 0.8f, 0.8f}; // by channel
void SetVolume(EChannel channel, float volume);       // and lets them be heard

inline std::wstring g_CurrentLanguage;
// Files, texts and all windows change to it, and the next start begins with it. Nothing for the current language and
// for codes that the configuration does not offer.
void ChangeLanguage(const std::wstring& code);
