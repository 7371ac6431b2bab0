#include "Interface/Menus/OptionsMenu.h"

#include "App/Source/AppConfig.h"
#include "App/Source/BaseAppSettings.h"
#include "GameState.h"
#include "Interface/Menus/BadWindowModeMenu.h"
#include "Interface/WindowKit/FormControls.h"
#include "Players/PlayerOptions.h"
#include "Players/PlayerSaver.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUIListBox.h"
#include "Tavo/Gui/GUISlider.h"

#include <algorithm>

namespace {

struct SVolumeSlider
{
    const wchar_t* Name;
    EChannel Channel;
};

constexpr SVolumeSlider Sliders[] = {{L"SlayderSound", ChannelSound},
                                     {L"SlayderSreda", ChannelEffects},
                                     {L"SlayderMusik", ChannelMusic},
                                     {L"SlayderVoiceover", ChannelVoiceover}};

constexpr auto FullScreenBox = L"CheckFull", CursorBox = L"CheckCursor";
constexpr auto ModeLabel = L"LSet", LanguageList = L"ListLanguage";
constexpr float DisabledAlpha = 0.5f; // of the window's

int GetLastModeIndex()
{
    return std::max(int(BaseAppSettings.VideoModes.size()) - 1, 0);
}

const kvtcore::SVideoMode* FindMode(int index) // null: the display has named none
{
    return size_t(index) < BaseAppSettings.VideoModes.size() ? &BaseAppSettings.VideoModes[size_t(index)] : nullptr;
}

void ExplainFullScreenOnly()
{
    if (g_pBadWindowModeMenu)
    {
        g_pBadWindowModeMenu->Open();
    }
}

}

COptionsMenu::COptionsMenu() : CMenuWindow(EKind::Screen, MenuWay::FromRight)
{
    Commands.Add(L"OptionsBCApply", [this] { Apply(); });
    Commands.Add(L"OptionsBCCancel", [this] { Cancel(); });
    Commands.Add(L"OptionsBCCredits", [this] { OpenCredits(); });
    Commands.Add(L"OptionsBCLeft", [this] { StepMode(-1); });
    Commands.Add(L"OptionsBCRight", [this] { StepMode(1); });
    Commands.Add(L"OptionsCheckFullClickDisable", ExplainFullScreenOnly);
}

// ---- Opening

void COptionsMenu::Open(bool fromPause)
{
    ShowVolumes();
    FindPlayerMode();
    ListLanguages();
    SetTicked(*this, FullScreenBox, BaseAppSettings.Video.FullScreen);
    OldCursor = TempPlayer.CursorWindows;
    SetTicked(*this, CursorBox, OldCursor);
    Tween = fromPause ? MenuWay::OverPause : MenuWay::FromRight;
    Show();
}

void COptionsMenu::ShowVolumes()
{
    UsePlayerVolumes();
    for (const auto& [name, channel] : Sliders)
    {
        if (auto* slider = GetChild<kvtgame::CGUISlider>(name))
        {
            slider->SetPos(g_Volumes[channel]);
        }
    }
}

// A player who has no size yet, or one of another screen, sees the desktop's.
void COptionsMenu::FindPlayerMode()
{
    const int own = FindVideoModeIndex(TempPlayer.Width, TempPlayer.Height);
    const int desktop = FindVideoModeIndex(BaseAppSettings.DesktopWidth, BaseAppSettings.DesktopHeight);
    ModeIndex = std::max(own == kvt::None ? desktop : own, 0);
}

// Only languages for which the form has a flag are offered.
void COptionsMenu::ListLanguages()
{
    Languages.clear();
    auto* list = GetChild<kvtgame::CGUIListBox>(LanguageList);
    if (!list || !GetAppConfig())
    {
        return;
    }
    list->Clear();
    for (const std::wstring& code : GetAppConfig()->GetLanguages())
    {
        const int flag = list->FindIndexImage(L"Lang_" + code);
        if (flag < 0)
        {
            continue;
        }
        Languages.push_back(code);
        const int line = list->AddLine(L" ", flag);
        if (code == g_CurrentLanguage)
        {
            list->SetSelIndex(line);
        }
    }
}

// ---- While it is open

int COptionsMenu::UpdateShown(float dt, Cursor cursor)
{
    const int result = CMenuWindow::UpdateShown(dt, cursor);
    UpdateFullScreenControls();
    if (!IsMoving()) // else Cancel may just have taken these back
    {
        TempPlayer.CursorWindows = IsTicked(*this, CursorBox, TempPlayer.CursorWindows);
        FollowSliders();
    }
    return result;
}

void COptionsMenu::FollowSliders()
{
    for (const auto& [name, channel] : Sliders)
    {
        const auto* slider = GetChild<kvtgame::CGUISlider>(name);
        if (slider && slider->GetPos() != g_Volumes[channel])
        {
            SetVolume(channel, slider->GetPos());
        }
    }
}

void COptionsMenu::StepMode(int by)
{
    ModeIndex = std::clamp(ModeIndex + by, 0, GetLastModeIndex());
}

void COptionsMenu::SetAlpha(float alpha)
{
    CMenuWindow::SetAlpha(alpha);
    UpdateFullScreenControls(); // what is greyed stays so while the window fades
}

// A size can be chosen only for the full screen: a window always has that of the configuration.
void COptionsMenu::UpdateFullScreenControls()
{
    const bool windowPossible = BaseAppSettings.WindowedWidth != 0;
    const bool fullScreen = !windowPossible || IsTicked(*this, FullScreenBox, true);
    SetTicked(*this, FullScreenBox, fullScreen);
    SetEnabled(*this, FullScreenBox, windowPossible);
    SetFaint(*this, FullScreenBox, windowPossible ? 1 : DisabledAlpha);

    const kvtcore::SVideoMode window{false, BaseAppSettings.WindowedWidth, BaseAppSettings.WindowedHeight};
    const kvtcore::SVideoMode* mode = fullScreen ? FindMode(ModeIndex) : &window;
    SetLabel(*this, ModeLabel, mode ? kvt::Format(L"%i × %i", mode->Width, mode->Height) : L"");
    SetFaint(*this, ModeLabel, fullScreen ? 1 : DisabledAlpha);
    SetEnabled(*this, L"BMinus", fullScreen && ModeIndex > 0);
    SetEnabled(*this, L"BPlus", fullScreen && ModeIndex < GetLastModeIndex());
}

// ---- Closing

void COptionsMenu::Close()
{
    SaveVolumeSettings();
    CMenuWindow::Close();
}

void COptionsMenu::Apply()
{
    ChooseDisplay();
    const bool same = IsSameDisplay(BaseAppSettings.VideoPending, BaseAppSettings.Video);
    CloseToState(same ? g_ReturnGameState : GameState::ApplyMode);
    KeepPlayerVolumes();
    ChooseLanguage();
    SavePlayerInfo();
}

void COptionsMenu::ChooseDisplay()
{
    constexpr kvtcore::SVideoMode desktop{.FullScreen = true, .Width = 0, .Height = 0}; // on any later screen, too
    const kvtcore::SVideoMode* mode = FindMode(ModeIndex);
    BaseAppSettings.VideoPending = !mode ? BaseAppSettings.Video : IsSameDisplay(*mode, desktop) ? desktop : *mode;
    BaseAppSettings.VideoPending.FullScreen = IsTicked(*this, FullScreenBox, true);
}

void COptionsMenu::ChooseLanguage()
{
    const auto* list = GetChild<kvtgame::CGUIListBox>(LanguageList);
    if (list && size_t(list->GetSelIndex()) < Languages.size())
    {
        ChangeLanguage(Languages[size_t(list->GetSelIndex())]);
    }
}

void COptionsMenu::Cancel()
{
    UsePlayerVolumes(); // first: closing saves what is heard
    CloseToState(g_ReturnGameState);
    TempPlayer.CursorWindows = OldCursor;
}

void COptionsMenu::OpenCredits()
{
    CloseToState(GameState::Credits);
    KeepPlayerVolumes();
    SavePlayerInfo();
}
