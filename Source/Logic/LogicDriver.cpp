#include "Logic/Logic.h"

#include "GameState.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/ExtrasMenuExt.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/Picture.h"

// ---- Into the game, and out of it

int CLogic::StartSteps()
{
    StopCurrentStep();
    if (Steps.empty())
    {
        kvtcore::LogError(L"Empty steps logic.");
        TellOfMissingFiles();
        return 0;
    }
    CurrentStep = BeginOrResumePart();
    RunState = Entering;
    Blackout.Reset();
    Blackout.Come();
    return 1;
}

void CLogic::ExitToMainMenu()
{
    if (Rolik)
    {
        StopCurrentStep(); // it begins anew the next time
    }
    RunState = Leaving;
    if (Episod)
    {
        Episod->OnLeave();
    }
    Blackout.Come();
}

// The menu comes out of the black, which hides the reading of its pictures. Its windows open when CGame shows it.
void CLogic::ReturnToMenu()
{
    RunState = BackToMenu;
    Started = false;
    const kvtcore::CPictureBatch together;
    if (g_pMainMenu)
    {
        g_pMainMenu->SetPhase(CMainMenu::Returning);
        g_pMainMenu->WarmUpScenery();
    }
    if (IsShown(g_pExtrasMenuExt)) // the album, from which she had gone
    {
        g_pExtrasMenuExt->ShowWhatIsNew();
    }
    if (g_pPlayMenu)
    {
        g_pPlayMenu->Load(KVT_LM_TEXTURES);
    }
    Blackout.Go();
}

void CLogic::SaveProgress()
{
    if (Episod)
    {
        Episod->SaveState();
    }
    if (const SLogicStep* step = GetStep(CurrentStep))
    {
        TempPlayer.GetCurrentProgress().StepName = step->NameStep;
    }
}

// The last episode still exists in the main menu, where another player may have been chosen.
void CLogic::NoteOpenEnds()
{
    if (Started && Episod)
    {
        TempPlayer.GetCurrentProgress().OpenEnds = Episod->GetOpenEnds();
    }
}

bool CLogic::IsSettled() const
{
    return !Started || !Episod || Episod->IsSettled();
}

// ---- Frame

void CLogic::Update(float dt, Cursor cursor)
{
    if (RunDebugCommand())
    {
        return;
    }
    switch (RunState)
    {
    case RolikPlays:
        UpdateRolik(dt, cursor);
        break;
    case EpisodRuns:
        UpdateEpisod(dt, cursor);
        break;
    case Paused:
        Episod->UpdatePaused(dt);
        break;
    case Entering:
        UpdateEntering(dt, cursor);
        break;
    case Leaving:
        UpdateLeaving(dt);
        break;
    case BackToMenu:
        UpdateBackToMenu(dt, cursor);
        break;
    case Nothing:
        break;
    }
}

void CLogic::UpdateRolik(float dt, Cursor cursor)
{
    Rolik->Update(dt, cursor);
    if (Rolik->IsEnd())
    {
        StartNextStep();
    }
}

void CLogic::UpdateEpisod(float dt, Cursor cursor)
{
    switch (Episod->Update(dt, cursor))
    {
    case CBaseEpisod::Over:
        StartNextStep();
        break;
    case CBaseEpisod::Broken:
        TellOfMissingFiles();
        ExitToMainMenu();
        break;
    case CBaseEpisod::OpenMenu:
        PauseForWindow();
        g_NextGameState = GameState::PauseMenu;
        break;
    case CBaseEpisod::OpenGuide:
        PauseForWindow();
        g_NextGameState = GameState::Guide;
        break;
    }
}

void CLogic::UpdateEntering(float dt, Cursor cursor)
{
    if (g_pMainMenu)
    {
        g_pMainMenu->UpdateBackground(dt, cursor);
    }
    if (Blackout.Update(dt))
    {
        return;
    }
    if (g_pMainMenu)
    {
        g_pMainMenu->UnLoad(KVT_LM_TEXTURES);
    }
    if (g_pPlayMenu)
    {
        g_pPlayMenu->SetVisible(false);
        g_pPlayMenu->UnLoad(KVT_LM_TEXTURES);
    }
    StartStep();
    if (RunState != BackToMenu)
    {
        Blackout.Reset(); // scenes and films come out of their own black
    }
}

void CLogic::UpdateLeaving(float dt)
{
    if (Blackout.Update(dt))
    {
        return;
    }
    SaveProgress();
    StopCurrentStep();
    ReturnToMenu();
}

void CLogic::UpdateBackToMenu(float dt, Cursor cursor)
{
    if (g_pMainMenu)
    {
        g_pMainMenu->UpdateBackground(dt, cursor);
    }
    if (!Blackout.Update(dt))
    {
        g_NextGameState = GameState::MainMenu;
    }
}

void CLogic::Render()
{
    if (RunState == RolikPlays)
    {
        Rolik->Render();
    }
    else if (RunState == Entering || RunState == BackToMenu)
    {
        if (g_pMainMenu)
        {
            g_pMainMenu->Render();
        }
    }
    else if (Episod)
    {
        Episod->Render();
    }
    Blackout.Render();
}

void CLogic::PauseForWindow()
{
    if (RunState == RolikPlays)
    {
        Rolik->Pause();
    }
    else if (RunState == EpisodRuns)
    {
        RunState = Paused;
        Episod->PauseForWindow();
    }
}

void CLogic::ResumeAfterWindow()
{
    if (RunState == RolikPlays)
    {
        Rolik->UnPause();
    }
    else if (RunState == Paused)
    {
        RunState = EpisodRuns;
        Episod->ResumeAfterWindow();
    }
}
