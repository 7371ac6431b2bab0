#include "App/Source/BaseAppSettings.h"

#include "App/Source/AppConfig.h"
#include "App/Source/BaseGameApp.h"
#include "App/Source/SettingsFile.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/TextManager.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <utility>

int FindVideoModeIndex(int width, int height)
{
    return kvt::IndexIf(BaseAppSettings.VideoModes,
                        [=](const kvtcore::SVideoMode& mode) { return mode.Width == width && mode.Height == height; });
}

bool IsSameDisplay(const kvtcore::SVideoMode& a, const kvtcore::SVideoMode& b)
{
    const auto sizeOf = [](const kvtcore::SVideoMode& mode) {
        return mode.Width > 0 ? std::pair(mode.Width, mode.Height)
                              : std::pair(BaseAppSettings.DesktopWidth, BaseAppSettings.DesktopHeight);
    };
    return a.FullScreen == b.FullScreen && (!a.FullScreen || sizeOf(a) == sizeOf(b));
}

void SaveVideoSettings()
{
    const kvtcore::SVideoMode& video = BaseAppSettings.Video;
    SettingsFile settings;
    settings.SetInt(L"Video", L"FullScreen", video.FullScreen);
    settings.SetInt(L"Video", L"Width", video.Width);
    settings.SetInt(L"Video", L"Height", video.Height);
    settings.SetInt(L"Video", L"RefreshRate", video.RefreshRate);
}

void ResetCamera()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render)
    {
        return;
    }
    kvtgame::CCamera camera;
    camera.FovX = render->GetViewWidth();
    camera.FovY = render->GetViewHeight();
    camera.Update();
    render->SetCamera(camera);
    if (BaseAppSettings.Camera)
    {
        *BaseAppSettings.Camera = camera;
    }
}

void RestoreMouseCursor()
{
    if (CBaseGameApp* app = GetGameApp())
    {
        app->SelectCursor(false);
    }
}

void SetVolume(EChannel channel, float volume)
{
    g_Volumes[channel] = volume;
    if (kvtgame::CGameSoundSystem* system = CGlobalGameSoundSystemGetInstance())
    {
        constexpr float usual = 0.8f;                               // where all sliders begin
        system->SetChannelVolume(channel, volume * volume / usual); // so half the way sounds about half as loud
    }
}

void ChangeLanguage(const std::wstring& code)
{
    const CAppConfig* config = GetAppConfig();
    if (kvt::EqualNoCase(code, g_CurrentLanguage) || !config || !std::ranges::count(config->GetLanguages(), code))
    {
        return;
    }
    g_CurrentLanguage = code;
    CGlobalFileSystemGetInstance2()->SetLanguage(code);
    CGlobalTextManagerGetInstance()->Load(code);
    if (const CBaseGameApp* app = GetGameApp(); app && app->GetGame())
    {
        app->GetGame()->ReLoadTexts();
    }
    SettingsFile().SetString(L"Language", L"TempLanguage", code);
}
