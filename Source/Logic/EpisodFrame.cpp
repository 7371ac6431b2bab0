#include "Logic/BaseEpisod.h"

#include "BasePlayers.h"
#include "InfoPlayer.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Render/DeviceServices.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <utility>

int CBaseEpisod::Update(float dt, Cursor cursor)
{
    constexpr float lit = 10; // seconds: the screen stays on while a scene is new
    g_EpisodTime += dt;
    if (kvtcore::CDeviceBackLightWinPC* light = CGlobalDeviceBackLightGetInstance2(); light && g_EpisodTime < lit)
    {
        light->KeepOn();
    }
    if (State <= RolikPlays) // the story stands still behind a window
    {
        RunDueActions(dt);
    }
    UpdateGlobalAmbientSounds(dt);
    UpdateMusic(dt);

    switch (State)
    {
    case NoLevel:
        return IsBroken ? Broken : Over;
    case Playing:
        return UpdatePlaying(dt, cursor);
    case LevelStarts:
        return UpdateLevelStarts(dt, cursor);
    case LevelCloses:
        return UpdateLevelCloses(dt, cursor);
    case RolikPlays:
        return UpdateRolik(dt, cursor);
    case MenuWanted:
        State = RequestedState = ReturnState;
        return OpenMenu;
    case GuideWanted:
        State = RequestedState = ReturnState;
        return OpenGuide;
    default:
        return UpdateWindowState(dt, cursor);
    }
}

// ---- A level is on show

int CBaseEpisod::UpdatePlaying(float dt, Cursor cursor)
{
    UpdateSounds(dt);
    RunPendingAction();
    Level->Update(dt, cursor);
    UpdateGlobalRegion(dt, cursor);
    ProcessComplexPieces(RunType::Run);
    if (Rolik)
    {
        EnterNow(RolikPlays);
    }
    else if (IsEpisodComplete())
    {
        EndEpisod();
    }
    return GoOn;
}

void CBaseEpisod::RunPendingAction()
{
    const std::wstring name = std::exchange(TempPlayer.GetCurrentProgress().PendingAction, {});
    if (!name.empty())
    {
        RunAction(name);
    }
}

int CBaseEpisod::UpdateLevelStarts(float dt, Cursor cursor)
{
    RunPendingAction();
    Level->UpdateAnimations(dt, cursor);
    UpdatePlotTime(dt);
    UpdateSounds(dt);
    const bool dark = UpdateBlack(dt);
    if (Rolik)
    {
        EnterNow(RolikPlays);
    }
    else if (!dark && !TempPlayer.IsPlotTimeChangePending() && !IsChanging())
    {
        RequestedState = Playing;
    }
    return GoOn;
}

// The panel shows the player that it is another time of the story.
void CBaseEpisod::UpdatePlotTime(float dt)
{
    if (TempPlayer.UpdatePlotTime())
    {
        g_pGamePanel->StartPlotTimeChange();
    }
    if (TempPlayer.IsPlotTimeChangePending())
    {
        g_pGamePanel->UpdatePlotTimeChange(dt);
    }
    else if (TempPlayer.IsPlotTimeChangeDone())
    {
        TempPlayer.SetPlotTimeChangeState(0);
    }
}

// ---- It is being left

int CBaseEpisod::UpdateLevelCloses(float dt, Cursor cursor)
{
    Level->UpdateInBackground(dt, cursor);
    UpdateSounds(dt);
    if (UpdateBlack(dt))
    {
        return GoOn;
    }
    SaveState(); // what still waited may have prepared a cut-scene
    if (Rolik)
    {
        CurrentLogic().CurrentBack = Level->IsFromOtherBack() ? Level->GetPrevBackName() : Level->GetName();
    }
    SaveAtLevelEnd();
    DropLevel();
    EnterNow(Rolik ? int(RolikPlays) : std::exchange(ReturnState, NoLevel));
    return GoOn;
}

void CBaseEpisod::SaveAtLevelEnd()
{
    constexpr int worthSaving = 3; // things found or done
    if (g_SaveRequested || g_FoundSinceSave >= worthSaving)
    {
        g_SaveRequested = g_FoundSinceSave = 0;
        SavePlayerInfo();
    }
}

void CBaseEpisod::EndEpisod()
{
    StopSounds(1);
    RunAction(L"end_episod");
    const auto keepParts = [](int& replayable, size_t from, size_t to) {
        replayable = 1;
        TempPlayer.Progress[to].BonusParts = TempPlayer.Progress[from].BonusParts;
        TempPlayer.Progress[to].BookPage = TempPlayer.Progress[from].BookPage;
    };
    if (EpisodName == L"0")
    {
        keepParts(TempPlayer.MainPartsReplayable, 0, 3);
    }
    else if (EpisodName == L"1")
    {
        keepParts(TempPlayer.BonusPartsReplayable, 3, 4);
    }
    g_SaveRequested = 1; // when it has faded out
    ReturnState = NoLevel;
    EnterNow(LevelCloses);
}

// ---- A cut-scene

int CBaseEpisod::UpdateRolik(float dt, Cursor cursor)
{
    UpdateBlack(dt);
    Rolik->Update(dt, cursor);
    if (!Rolik->IsEnd())
    {
        return GoOn;
    }
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    slot.PendingAction = L"a_end_rolik_" + Rolik->GetName();
    slot.PendingRolik.clear();
    slot.MusicPause = 0; // it goes on with the level
    DropRolik();
    Ambience->StartSounds();
    Music->StartSounds();
    g_EpisodTime = 0;

    PendingLevel = FindOwnLevel(CurrentLogic().CurrentBack);
    IsBroken = !PendingLevel;
    EnterNow(PendingLevel ? LevelStarts : NoLevel);
    return GoOn;
}

// ---- Windows over the level

bool CBaseEpisod::RequestPause(int state)
{
    if (IsChanging() || !IsLevelView() || State == LevelStarts || State == LevelCloses)
    {
        return false; // a level that was asked for must not be forgotten
    }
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
    NextWindowState = 0;
    PauseForWindow();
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

int CBaseEpisod::UpdateWindowState(float dt, Cursor cursor)
{
    Ambience->UpdateSounds(dt);
    Music->UpdateSounds(dt);
    Level->UpdateBackSounds(dt);

    const auto goOn = [this](int next, bool exists) { // with the level, or with the other window
        if (NextWindowState != next || !OpenWindow(next, exists))
        {
            ResumeAfterWindow();
        }
    };
    switch (State)
    {
    case DiaryOpens:
        RequestedState = g_pDnevnik->UpdateAnimations(dt) ? DiaryOpen : DiaryOpens;
        break;
    case DiaryOpen:
        if (g_pDnevnik->Update(dt, cursor))
        {
            EnterNow(DiaryCloses);
        }
        break;
    case DiaryCloses:
        if (g_pDnevnik->UpdateAnimations(dt))
        {
            EnterNow(Playing);
            goOn(MapOpens, g_pMap);
        }
        break;
    case MapOpens:
        RequestedState = g_pMap->UpdateAnimations(dt) ? MapOpen : MapOpens;
        break;
    case MapOpen:
        if (g_pMap->Update(dt, cursor))
        {
            EnterNow(MapCloses);
        }
        break;
    case MapCloses:
        if (g_pMap->UpdateAnimations(dt))
        {
            EnterNow(Playing);
            g_pMap->RunPendingTravel();
            goOn(DiaryOpens, g_pDnevnik);
        }
        break;
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->Update(dt, cursor);
    }
    return GoOn;
}

// ---- Drawing

void CBaseEpisod::Render()
{
    switch (State)
    {
    case Playing:
        RenderLevel();
        break;
    case LevelStarts:
        Level->RenderBackAndPanel();
        if (Level->GetLevelFlag())
        {
            RenderBlack();
        }
        break;
    case LevelCloses:
        RenderLevel();
        RenderBlack();
        break;
    case RolikPlays:
        Rolik->Render();
        RenderBlack();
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
    NextState();
}

void CBaseEpisod::RenderLevel()
{
    Level->Render();
    RenderGlobalRegion();
    Level->RenderOverlay();
    if (g_pGamePanel)
    {
        g_pGamePanel->RenderHintMarkers();
    }
}

void CBaseEpisod::RenderLevelWithoutPanel()
{
    Level->RenderWithoutPanel();
    RenderGlobalRegion();
    Level->RenderOverlayWithoutPanel();
}

// The panel lies over diary and map; once open, these cover the whole scene.
void CBaseEpisod::RenderWindow(kvtgame::CGUIForm* window, bool overLevel)
{
    if (overLevel)
    {
        RenderLevelWithoutPanel();
    }
    window->Render();
    if (g_pGamePanel)
    {
        g_pGamePanel->Render();
        g_pGamePanel->RenderPopups();
        g_pGamePanel->RenderCarriedItem();
    }
}

// ---- The black between two scenes

void CBaseEpisod::StartBlack(float speed)
{
    BlackSpeed = speed;
    BlackDirection = -1;
    BlackAlpha = 1;
}

void CBaseEpisod::EndBlack(float speed)
{
    BlackSpeed = speed;
    BlackDirection = 1;
    BlackAlpha = 0;
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(L"I_Kollektciya_open");
    }
}

bool CBaseEpisod::UpdateBlack(float dt)
{
    if (BlackDirection == 0)
    {
        return false;
    }
    const float end = BlackDirection > 0 ? 1 : 0;
    BlackAlpha = std::clamp(BlackAlpha + float(BlackDirection) * BlackSpeed * dt, 0.f, 1.f);
    if (BlackAlpha == end)
    {
        BlackDirection = 0;
    }
    return BlackDirection != 0;
}

void CBaseEpisod::RenderBlack()
{
    if (BlackDirection != 0 && DarkScreen)
    {
        DarkScreen->SetAlpha(BlackAlpha); // others borrow it too
        DarkScreen->Render();
    }
}
