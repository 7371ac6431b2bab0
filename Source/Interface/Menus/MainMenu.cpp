/*
 * Loads the first screen and runs its frame. Update() offers the frame to an open hosted window
 * first; buttons and scenery get it only when there is none and the phase is Shown. Show() brings
 * the menu from Returning to Shown and opens the windows that announce an ending. Whatever covers
 * the menu pauses its films. Drawing goes from back to front: scenery, frame and logo, buttons,
 * intro, hosted windows.
 */
#include "Interface/Menus/MainMenu.h"

#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Helpers/source/ScreenEdges.h"
#include "Helpers/source/TextTools.h"
#include "Interface/Menus/ExitMenu.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/NoSoundMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Menus/UserDestroyMenu.h"
#include "Interface/Menus/WinMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/FormControls.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Interface/Windows/MoreGames.h"
#include "Players/BasePlayers.h"
#include "Players/Ending.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <array>
#include <utility>

namespace {

constexpr float NameWidth = 254; // units that the tag has for the player's name

// The first that is open takes the whole frame.
kvtgame::CGUIForm* GetHostedWindow()
{
    // The order is the priority when several are open. The notice about sound and the exit menu
    // are missing because they do not get their frames from here; IsCovered() asks for them
    // separately.
    const std::array<kvtgame::CGUIForm*, 6> windows = {g_pExtrasMenuExt,   g_pWinMenu,   g_pPlayMenu,
                                                       g_pUserDestroyMenu, g_pMoreGames, g_pGameMsgWnd};
    const auto* open = kvt::FindIf(windows, IsShown);
    return open ? *open : nullptr;
}

void RenderHostedWindows()
{
    const bool extras = IsShown(g_pExtrasMenuExt); // they draw these two themselves
    // A null in the list stands for a window to pass over. Later entries lie over earlier ones,
    // with the notice about sound on top.
    kvtgame::CGUIForm* playMenu = extras ? nullptr : g_pPlayMenu;
    kvtgame::CGUIForm* message = extras ? nullptr : g_pGameMsgWnd;
    for (kvtgame::CGUIForm* window : std::array<kvtgame::CGUIForm*, 7>{
             g_pWinMenu, g_pExtrasMenuExt, playMenu, g_pUserDestroyMenu, g_pMoreGames, message, g_pNoSoundMenu})
    {
        RenderShown(window);
    }
}

// A requested change of state counts as well: in the frame of a click that leaves the menu, the
// films stop and the menu key no longer asks about quitting.
bool IsCovered()
{
    return GetHostedWindow() || IsShown(g_pNoSoundMenu) || IsShown(g_pExitMenu) ||
           g_NextGameState != GameState::MainMenu;
}

}

CMainMenu::CMainMenu()
{
    AddCommands();
}

// ---- Life

int32_t CMainMenu::Load(const std::wstring& file, unsigned flags)
{
    // A negative result is a failure, and then neither logo nor scenery is loaded.
    const int32_t result = CGUIForm::Load(file, flags);
    if (result >= 0)
    {
        LoadLogo(flags);
        Scenery.Load(flags);
        ReInitLayout();
    }
    return result;
}

int32_t CMainMenu::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    LoadTitle(form);
    return result;
}

// Made anew for each call, since the pieces of the title come from the form and are gone after
// Release(). The pointers own nothing and must not outlive LoaderComponents.
std::vector<kvtgame::CBaseObject*> CMainMenu::GetPictures()
{
    std::vector<kvtgame::CBaseObject*> pictures = {&Frame, &Logo, &LogoGlint};
    for (const SLoaderComponent& piece : LoaderComponents)
    {
        pictures.push_back(piece.Object.get());
    }
    return pictures;
}

int CMainMenu::Load(unsigned flags)
{
    for (kvtgame::CBaseObject* picture : GetPictures())
    {
        picture->Load(flags);
    }
    StartLine.Load(flags);
    Scenery.LoadResources(flags);
    return CGUIForm::Load(flags);
}

int CMainMenu::UnLoad(unsigned flags)
{
    for (kvtgame::CBaseObject* picture : GetPictures())
    {
        picture->UnLoad(flags);
    }
    Scenery.UnLoad(flags);
    return CGUIForm::UnLoad(flags);
}

void CMainMenu::Release()
{
    // The pieces are released through the list before clear() destroys them.
    std::ranges::for_each(GetPictures(), &kvtgame::CBaseObject::Release);
    LoaderComponents.clear();
    IntroVideo.Release();
    StartLine.Release();
    Scenery.Release();
    CGUIForm::Release();
}

int CMainMenu::ReInitLayout()
{
    for (const SLoaderComponent& piece : LoaderComponents)
    {
        AlignToScreenEdges(piece.Object.get(), 0, 1);
    }
    return 1;
}

void CMainMenu::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    // Has to follow the base class, so that name, visibility and scale are set on the reloaded
    // texts.
    UpdateGreeting();
}

// ---- Coming into view

void CMainMenu::PrepareScreen()
{
    HideDeadEnds();
    CentreBoards();
    LoadIntro();
    Scenery.Reset();
}

int CMainMenu::Show()
{
    ClearState();
    UpdateGreeting();
    const kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    // Only the title screen brings this notice, so coming back from the story does not repeat it.
    // Without a sound system there is none either.
    if (Phase == Title && sound && !sound->IsDevice())
    {
        g_pNoSoundMenu->Open();
    }
    // The phase moves on to Shown here, so another call of Show() does not announce the same
    // ending twice.
    if (Phase == Returning)
    {
        ShowEnding();
        Phase = Shown;
        if (g_GameState == GameState::Title || g_GameState == GameState::InGame) // behind windows they only pause
        {
            Scenery.PlayVideos();
        }
        Scenery.PauseVideos(); // until the menu's own frame
    }
    return 1;
}

// A part of the story that has just ended is announced; after the main story the play menu then offers the bonus.
void CMainMenu::ShowEnding()
{
    const bool storyEnded = TempPlayer.MainStoryEnded == Ending::JustReached;
    if (storyEnded || TempPlayer.BonusChapterEnded == Ending::JustReached)
    {
        g_pWinMenu->Open();
    }
    if (storyEnded)
    {
        // After the main story both windows are open at once. GetHostedWindow() lists the win menu
        // earlier, so the play menu gets its first frame when that one has closed.
        g_pPlayMenu->Open(CPlayMenu::Main);
    }
    else
    {
        g_pPlayMenu->SetVisible(false);
    }
}

void CMainMenu::UpdateGreeting()
{
    const bool known = !TempPlayer.Name.empty();
    SetShown(*this, L"Privet", known);
    SetShown(*this, L"NotYou", known);
    SetShown(*this, L"NoName", !known);
    if (auto* label = GetChild<kvtgame::CGUILabel>(L"NameUser"))
    {
        label->SetText(TempPlayer.Name);
        const kvtgame::AABBox3 box = label->GetAABBoxPr();
        // A name 508 units wide is scaled to 254 / 508 = 0.5, while one of 100 units keeps 254 /
        // 254 = 1. Short names are thus never stretched, and an empty one does not divide by zero.
        // Scaling x and z alike keeps the shape of the letters.
        const float scale = NameWidth / std::max(NameWidth, box.max.x - box.min.x);
        label->SetScale({scale, 1, scale});
    }
}

void CMainMenu::WarmUpScenery()
{
    Load(KVT_LM_TEXTURES);
    Scenery.Reset();
    RunSceneryAhead();
    Scenery.DeleteMarked();
    Scenery.ResetClickVideo();
}

void CMainMenu::RunSceneryAhead()
{
    // Ten steps of 0.1 make one second of movement. There is no cursor, so nothing reacts to the
    // mouse meanwhile.
    constexpr int steps = 10;
    constexpr float step = 0.1f; // seconds
    Scenery.PauseVideos(); // a second of films takes a long frame to decode, and they begin again with the menu
    for (int i = 0; i < steps; ++i)
    {
        Scenery.Update(step, nullptr);
    }
    Scenery.UnPauseVideos();
    Scenery.EnableClickVideo();
    UpdateButtons(step);
}

// ---- The frame

int CMainMenu::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    // Taken and cleared before anything can return: if a window has this frame, the press is
    // dropped and cannot set off a button later.
    const bool pressWaits = std::exchange(PressWaits, false);
    // Hosted windows get their frames in every phase, the menu itself only in Shown.
    if (UpdateHostedWindow(dt, cursor) || Phase != Shown)
    {
        return 0;
    }
    if (pressWaits)
    {
        RepeatPress();
    }
    RunCheatCommand();
    const int result = CGUIForm::Update(dt, cursor);
    UpdateScenery(dt, cursor);
    if (KeyPressed(Key::Menu) && !IsCovered()) // a click of the same frame has the first word
    {
        AskToQuit();
    }
    // Asked again rather than remembered, because the update and AskToQuit() may have covered the
    // menu in this very frame.
    IsCovered() ? Scenery.PauseVideos() : Scenery.UnPauseVideos();
    return result;
}

void CMainMenu::UpdateScenery(float dt, kvtgame::CMouseCursor* cursor)
{
    Scenery.Update(dt, cursor);
    UpdateButtons(dt);
}

// True: one of them has had the frame. Player files that cannot be read are announced one by one, when the logo has
// come to rest.
bool CMainMenu::UpdateHostedWindow(float dt, kvtgame::CMouseCursor* cursor)
{
    if (CGUIForm* window = GetHostedWindow())
    {
        window->Update(dt, cursor);
        // The window was visible when it was chosen, so being invisible now means that it has
        // closed during this update. Its file is then removed, and the next broken one can be
        // announced in a later frame.
        if (window == g_pUserDestroyMenu && !window->GetVisible() && BaseP)
        {
            BaseP->DeleteFirstBrokenFile();
        }
        return true;
    }
    // The film lasts 10.2 seconds, so the announcement waits until PhaseTime is past 11.2.
    if (BaseP && BaseP->HasBrokenFiles() && PhaseTime > IntroEnd + 1)
    {
        g_pUserDestroyMenu->Open(BaseP->GetFirstBrokenFile());
        return true;
    }
    return false;
}

// There is a command only while the developers' console exists.
void CMainMenu::RunCheatCommand()
{
    std::vector<std::wstring> words;
    SplitString(g_CheatCommand, L" ", words);
    if (words.empty())
    {
        return;
    }
    // "gpoff" hides the panel and "gpon" shows it, in capitals or not. Any other first word goes
    // to the scenery; further words are ignored.
    const bool hide = kvt::EqualNoCase(words[0], L"gpoff");
    if (hide || kvt::EqualNoCase(words[0], L"gpon"))
    {
        g_pGamePanel->SetHidden(hide);
        return;
    }
    Scenery.RunDebugCommand(words[0]);
}

int CMainMenu::Render()
{
    const bool extrasFilm = g_pExtrasMenuExt && g_pExtrasMenuExt->IsVideoPlaying();
    // Relies on the order of EPhase: from IntroFades on the menu is drawn, and RenderIntro() comes
    // later so that the film can fade over it. A film of the extras leaves no need for the menu
    // behind it.
    if (Phase >= IntroFades && !extrasFilm)
    {
        // With the panel hidden by command only the scenery remains of the menu. Intro and hosted
        // windows are drawn all the same.
        const bool withInterface = !g_pGamePanel || !g_pGamePanel->IsHidden();
        Scenery.Render(withInterface);
        if (withInterface)
        {
            Frame.Render();
            RenderLogo();
            CGUIForm::Render();
        }
    }
    RenderIntro();
    RenderHostedWindows();
    return 0;
}
