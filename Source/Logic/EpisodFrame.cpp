/*
 * Moves the episode on by one frame and draws it. Update drives the clock, due actions, music and
 * the owner of the mouse, then hands the frame to the method for the current State. Render draws
 * that same State and calls NextState at the end. Most wishes only set RequestedState, while diary
 * and map go through their phases with EnterNow. Closing levels and films report through
 * PictureEnded that nothing is left to see.
 */
#include "Logic/BaseEpisod.h"

#include "Interface/Panel/ClearPlace.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackSounds.h"
#include "Players/InfoPlayer.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

#include <utility>

int CBaseEpisod::Update(float dt, Cursor cursor)
{
    constexpr float lit = 10; // seconds: the screen stays on while a scene is new
    Time += dt;
    if (kvtcore::CDeviceBackLightWinPC* light = CGlobalDeviceBackLightGetInstance2(); light && Time < lit)
    {
        light->KeepOn();
    }
    if (State != MenuWanted && State != GuideWanted && !IsDiaryOrMapState()) // the story stands still behind a window
    {
        RunDueActions(dt);
    }
    UpdateGlobalAmbientSounds(dt);
    UpdateMusic(dt);
    // The owner has to be settled before the next line passes the cursor on. The level can compete
    // for it only while State is Playing.
    g_MouseOwner.Decide(State == Playing ? Level : nullptr, cursor, dt);
    ClearPlace::Update(dt, g_MouseOwner.Pass(cursor, EMouseOwner::Scene));

    switch (State)
    {
    case NoLevel:
        return IsBroken ? Broken : Over;
    case MenuWanted:
        // The wish is answered once: both fields go back to the state from before, so the next
        // frame carries on there and does not ask for the menu again.
        State = RequestedState = ReturnState;
        return OpenMenu;
    case GuideWanted:
        State = RequestedState = ReturnState;
        return OpenGuide;
    case Playing:
        UpdatePlaying(dt, cursor);
        break;
    case LevelStarts:
        UpdateLevelStarts(dt, cursor);
        break;
    case LevelCloses:
        UpdateLevelCloses(dt, cursor);
        break;
    case RolikPlays:
        UpdateRolik(dt, cursor);
        break;
    default:
        UpdateWindowState(dt, cursor);
        break;
    }
    return GoOn;
}

// ---- A level is on show

void CBaseEpisod::UpdatePlaying(float dt, Cursor cursor)
{
    // The order matters: pieces that lists queue while level and region update are served in the
    // same frame, and only then is the episode checked for completeness.
    UpdateSounds(dt);
    RunPendingAction();
    Level->Update(dt, cursor);
    UpdateGlobalRegion(dt, cursor);
    ProcessComplexPieces(RunType::Run);
    EndIfComplete();
}

bool CBaseEpisod::RunPendingAction()
{
    // The name is taken out before its list runs, so the list can leave a new pending action
    // without having it wiped afterwards.
    const std::wstring name = std::exchange(TempPlayer.GetCurrentProgress().PendingAction, {});
    if (!name.empty())
    {
        RunAction(name);
    }
    return !name.empty();
}

void CBaseEpisod::UpdateLevelStarts(float dt, Cursor cursor)
{
    if (RunPendingAction())
    {
        EndIfComplete();
    }
    if (Change.Ends) // the film was all that was left: its scene stays in the dark
    {
        return;
    }
    Level->UpdateAnimations(dt, cursor);
    UpdatePlotTime(dt);
    UpdateSounds(dt);
    const bool dark = Blackout.Update(dt);
    // Play begins when the dark has gone, the change of plot time is over and no other change is
    // under way; otherwise Playing would overwrite the state that change asked for.
    if (!dark && !TempPlayer.IsPlotTimeChangePending() && !IsChanging())
    {
        RequestedState = Playing;
    }
}

// The panel shows the player that it is another time of the story.
void CBaseEpisod::UpdatePlotTime(float dt)
{
    // Without a panel the player's plot time is not updated here, so this starts no change that
    // nobody could show.
    if (g_pGamePanel && TempPlayer.UpdatePlotTime(Level->GetPlotTime()))
    {
        g_pGamePanel->StartPlotTimeChange();
    }
    if (TempPlayer.IsPlotTimeChangePending())
    {
        g_pGamePanel->UpdatePlotTimeChange(dt);
    }
    else if (TempPlayer.IsPlotTimeChangeDone())
    {
        TempPlayer.SetPlotTimeChangeState(SInfoPlayer::PlotTimeSteady);
    }
}

// ---- It is being left

void CBaseEpisod::UpdateLevelCloses(float dt, Cursor cursor)
{
    // The level is still drawn beneath the blackout, so it keeps moving until the dark is
    // complete.
    Level->UpdateInBackground(dt, cursor);
    UpdateSounds(dt);
    PictureEnded = !Blackout.Update(dt);
}

void CBaseEpisod::EndIfComplete()
{
    // Ends makes this happen once, and a film that has been asked for comes first.
    if (Change.Film || Change.Ends || !IsEpisodComplete())
    {
        return;
    }
    constexpr float fade = 1; // seconds
    StopSounds(fade);
    UnlockReplay();
    RunAction(L"end_episod");
    Change.Ends = true;
}

// ---- A cut-scene

void CBaseEpisod::UpdateRolik(float dt, Cursor cursor)
{
    Blackout.Update(dt);
    Rolik->Update(dt, cursor);
    // Here the film alone decides; the answer of the blackout is not used.
    PictureEnded = Rolik->IsEnd();
}

// ---- Windows over the level

bool CBaseEpisod::RequestPause(int state)
{
    if (IsChanging() || !IsLevelView() || State == LevelStarts || State == LevelCloses)
    {
        return false; // a level that was asked for must not be forgotten
    }
    // Update returns to this state when it answers the wish: from Playing to MenuWanted, then back
    // to Playing with OpenMenu as the result.
    ReturnState = State;
    RequestedState = state;
    return true;
}

bool CBaseEpisod::RequestInGameMenu()
{
    return RequestPause(MenuWanted);
}

bool CBaseEpisod::RequestGuide()
{
    return RequestPause(GuideWanted);
}

bool CBaseEpisod::OpenWindow(int state, bool exists)
{
    if (!exists || State != Playing || IsChanging())
    {
        return false;
    }
    // Forgets an earlier wish for a second window, which ResumeOrOpen would otherwise follow when
    // this one closes.
    NextWindowState = 0;
    PauseForWindow();
    Level->ClearTips(true); // a remark about the scene would lie over the page
    RequestedState = state;
    return true;
}

void CBaseEpisod::OpenDiary()
{
    OpenWindow(DiaryOpens, g_pDnevnik);
}

void CBaseEpisod::OpenMap()
{
    OpenWindow(MapOpens, g_pMap);
}

void CBaseEpisod::CloseDiary()
{
    // Only a fully open diary can be closed, so a second call during the closing phase changes
    // nothing.
    if (State == DiaryOpen)
    {
        g_pDnevnik->Close();
        EnterNow(DiaryCloses);
    }
}

void CBaseEpisod::CloseMap()
{
    if (State == MapOpen)
    {
        g_pMap->Close();
        EnterNow(MapCloses);
    }
}

void CBaseEpisod::UpdateWindowState(float dt, Cursor cursor)
{
    // The level itself is not updated behind a window; only the sounds go on.
    Ambience->UpdateSounds(dt);
    Music->UpdateSounds(dt);
    Level->GetSounds().UpdateBackSounds(dt);
    IsDiaryState() ? UpdateDiary(dt, cursor) : UpdateMap(dt, cursor);
    if (g_pGamePanel)
    {
        g_pGamePanel->Update(dt, cursor);
    }
}

void CBaseEpisod::UpdateDiary(float dt, Cursor cursor)
{
    // The diary goes through DiaryOpens, DiaryOpen and DiaryCloses, each lasting until its update
    // says it is over. After the last one the episode is Playing again, and the map opens if it
    // was wished for.
    const bool over = State == DiaryOpen ? g_pDnevnik->Update(dt, cursor) : g_pDnevnik->UpdateOpenClose(dt);
    if (over && State == DiaryCloses)
    {
        EnterNow(Playing);
        ResumeOrOpen(MapOpens, g_pMap);
    }
    else if (over)
    {
        EnterNow(State == DiaryOpens ? DiaryOpen : DiaryCloses);
    }
}

void CBaseEpisod::UpdateMap(float dt, Cursor cursor)
{
    const bool over = State == MapOpen ? g_pMap->Update(dt, cursor) : g_pMap->UpdateAnimations(dt);
    if (over && State == MapCloses)
    {
        EnterNow(Playing);
        // Comes after Playing is entered and before the diary may open: if the journey starts a
        // change, OpenWindow refuses and the pause simply ends.
        g_pMap->RunPendingTravel();
        ResumeOrOpen(DiaryOpens, g_pDnevnik);
    }
    else if (over)
    {
        EnterNow(State == MapOpens ? MapOpen : MapCloses);
    }
}

void CBaseEpisod::ResumeOrOpen(int state, bool exists)
{
    // The pause ends unless the other window was wished for and really opens.
    if (NextWindowState != state || !OpenWindow(state, exists))
    {
        ResumeAfterWindow();
    }
}

// ---- Drawing

void CBaseEpisod::Render()
{
    switch (State)
    {
    case Playing:
    case MenuWanted: // a window may come between the wish and its answer
    case GuideWanted:
        RenderLevel();
        break;
    case LevelStarts:
        Level->RenderBackAndPanel();
        if (Level->GetLevelFlag())
        {
            Blackout.Render();
        }
        break;
    case LevelCloses:
        RenderLevel();
        Blackout.Render();
        break;
    case RolikPlays:
        Rolik->Render();
        Blackout.Render();
        break;
    case DiaryOpens:
    case DiaryOpen:
    case DiaryCloses:
        RenderWindow(g_pDnevnik, State != DiaryOpen);
        break;
    case MapOpens:
    case MapOpen:
    case MapCloses:
        RenderWindow(g_pMap, State != MapOpen);
        break;
    }
    // Comes last, so that a requested state takes over only after the old one has been drawn.
    NextState();
}

void CBaseEpisod::RenderLevel()
{
    // Drawn from back to front: the region covers the level, the overlay covers both, and the hint
    // markers lie on top.
    Level->Render();
    RenderGlobalRegion();
    Level->RenderOverlay();
    if (g_pGamePanel)
    {
        g_pGamePanel->RenderHintMarkers();
    }
}

// The panel lies over diary and map; once open, these cover the whole scene.
void CBaseEpisod::RenderWindow(kvtgame::CGUIForm* window, bool overLevel)
{
    if (overLevel)
    {
        Level->RenderWithoutPanel();
        RenderGlobalRegion();
        Level->RenderOverlayWithoutPanel();
        if (g_pGamePanel)
        {
            g_pGamePanel->RenderSceneNotes();
        }
    }
    window->Render();
    if (g_pGamePanel)
    {
        g_pGamePanel->Render();
        g_pGamePanel->RenderPopups();
        g_pGamePanel->RenderPointer();
    }
}
