#include "Logic/Logic.h"

#include "BasePlayers.h"
#include "GameState.h"
#include "Interface/Menus/MainMenu.h"
#include "Interface/Menus/PlayMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/AchievementMove.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/TaskMove.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"

#include <algorithm>

namespace {

constexpr unsigned GeometryAndPictures = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;
constexpr float CoverSpeed = 1; // alpha per second

SProgressInfo& Slot()
{
    return TempPlayer.GetCurrentProgress();
}

}

// ---- Into the game, and out of it

int CLogic::StartSteps()
{
    CloseEpisod();
    Rolik = nullptr;
    if (Steps.empty())
    {
        kvtcore::LogError(L"Empty steps logic.");
        return 0;
    }
    CurrentStep = FindSavedStep();
    Cover = g_pGamePanel ? g_pGamePanel->GetDarkScreen() : nullptr;
    RunState = Entering;
    StartCover(1);
    return 1;
}

int CLogic::FindSavedStep()
{
    const std::wstring name = Slot().StepName;
    const auto saved = std::ranges::find(Steps, name, &SLogicStep::NameStep);
    if (!name.empty() && saved != Steps.end())
    {
        return int(saved - Steps.begin());
    }
    if (!name.empty())
    {
        kvtcore::LogError(L"No find steps logic Name = %s", name);
        BaseP->KeepFile(TempPlayer.Name);
    }
    ResetProgress();
    const auto first = std::ranges::find(Steps, TempPlayer.ProgressIndex, &SLogicStep::GamePart);
    return first == Steps.end() ? 0 : int(first - Steps.begin());
}

void CLogic::ResetProgress()
{
    CurrentStep = -1;
    SProgressInfo& slot = Slot();
    slot.StepName.clear();
    slot.EpisodName.clear();
    slot.BackSaves.clear();
    slot.GlobalSaves.clear();
    slot.Predmets.clear();
}

void CLogic::ExitToMainMenu()
{
    RunState = Leaving;
    if (Episod)
    {
        Episod->OnLeave();
    }
    StartCover(1);
}

void CLogic::ReturnToMenu()
{
    RunState = BackToMenu;
    Started = false;
    if (g_pMainMenu)
    {
        g_pMainMenu->SetPhase(CMainMenu::Returning);
        g_pMainMenu->Show();
        g_pMainMenu->WarmUpScenery();
    }
    StartCover(-1);
}

void CLogic::SaveProgress(int)
{
    if (Episod && (RunState == EpisodRuns || RunState == Paused || RunState == Leaving))
    {
        Episod->SaveState();
    }
    if (const SLogicStep* step = GetStep(CurrentStep))
    {
        Slot().StepName = step->NameStep;
    }
}

bool CLogic::IsSettled() const
{
    return !Started || !Episod || Episod->IsSettled();
}

// ---- Steps

const SLogicStep* CLogic::GetStep(int index) const
{
    return index >= 0 && index < int(Steps.size()) ? &Steps[size_t(index)] : nullptr;
}

void CLogic::StartStep()
{
    while (const SLogicStep* step = GetStep(CurrentStep))
    {
        Slot().StepName = step->NameStep;
        const SProgressInfo before = Slot();
        switch (StartStep(*step))
        {
        case EStart::Plays:
            Started = true;
            return;
        case EStart::Failed:
            CloseEpisod();
            Slot() = before;
            ReturnToMenu();
            return;
        case EStart::Passed:
            if (!GoToNextStep())
            {
                return;
            }
        }
    }
    kvtcore::LogError(L"Invalid TempSteps.");
    ReturnToMenu();
}

void CLogic::StartNextStep()
{
    if (GoToNextStep())
    {
        StartStep();
    }
}

bool CLogic::GoToNextStep()
{
    if (IsLastOfPart(CurrentStep))
    {
        EndPart(GetStep(CurrentStep)->GamePart);
        return false;
    }
    CurrentStep++;
    return true;
}

CLogic::EStart CLogic::StartStep(const SLogicStep& step)
{
    if (step.Kind == SLogicStep::Rolik)
    {
        return StartRolik(step);
    }
    if (step.Kind == SLogicStep::Level && step.NameState == L"InitEpisod")
    {
        return InitEpisod(step);
    }
    if (step.Kind == SLogicStep::Level && step.NameState == L"CalculateEpisod")
    {
        return StartEpisod(step);
    }
    kvtcore::LogError(L"Step %s starts nothing", step.NameStep);
    return EStart::Passed;
}

CLogic::EStart CLogic::StartRolik(const SLogicStep& step)
{
    CloseEpisod();
    const auto rolik = g_RolikMap.find(step.Value);
    if (rolik == g_RolikMap.end())
    {
        kvtcore::LogError(L"Load rolik %s", step.Value);
        return EStart::Passed;
    }
    Rolik = rolik->second.get();
    RunState = RolikPlays; // also without a film: it is at its end then
    if (Rolik->IsLoad())
    {
        Rolik->Load(GeometryAndPictures);
    }
    else if (!Rolik->LoadFile(GeometryAndPictures))
    {
        kvtcore::LogError(L"Load rolik %s", step.Value);
        return EStart::Plays;
    }
    if (Rolik->Start() < 0)
    {
        kvtcore::LogError(L"Start rolik %s", step.Value);
    }
    return EStart::Plays;
}

void CLogic::MakeEpisod()
{
    Episod.reset();
    Episod = std::make_unique<CBaseEpisod>();
    if (g_pGamePanel)
    {
        g_pGamePanel->SetEpisod(Episod.get());
    }
}

// Prepares the episode; the step behind this one plays it.
CLogic::EStart CLogic::InitEpisod(const SLogicStep& step)
{
    const SLogicSave* start = GetEpisodStart(step.Value);
    if (!start)
    {
        kvtcore::LogError(L"Init episod Name = %s", step.Value);
        return EStart::Failed;
    }
    MakeEpisod();
    BeginPart(step.GamePart);
    Slot().EpisodName = step.Value;
    Slot().LogicSave = *start;
    Slot().Predmets.clear();
    const CBaseEpisod::EInit result = Episod->Init();
    if (result == CBaseEpisod::EInit::Failed)
    {
        return EStart::Failed;
    }
    SavePlayerInfo();
    if (result == CBaseEpisod::EInit::Complete)
    {
        CloseEpisod(); // the next step finds it complete too
    }
    return EStart::Passed;
}

// A saved game: the episode's files may have got new scenes and lists since.
CLogic::EStart CLogic::ContinueEpisod(const SLogicStep& step)
{
    const SLogicSave* start = GetEpisodStart(step.Value);
    if (!start)
    {
        kvtcore::LogError(L"Init episod Name = %s", step.Value);
        return EStart::Failed;
    }
    MakeEpisod();
    SLogicSave logic = *start;
    logic.MergeFrom(Slot().LogicSave);
    Slot().EpisodName = step.Value;
    Slot().LogicSave = std::move(logic);
    const CBaseEpisod::EInit result = Episod->Continue();
    if (result == CBaseEpisod::EInit::Complete) // it was saved after its last scene
    {
        CloseEpisod();
        ClearEpisodeSaves(CurrentStep);
        return EStart::Passed;
    }
    return result == CBaseEpisod::EInit::Ready ? EStart::Plays : EStart::Failed;
}

CLogic::EStart CLogic::StartEpisod(const SLogicStep& step)
{
    if (!Episod)
    {
        const EStart result = ContinueEpisod(step);
        if (result != EStart::Plays)
        {
            return result;
        }
    }
    else if (step.GamePart == SLogicStep::Extras)
    {
        Episod->RunAction(L"a_open_E2_" + TempPlayer.ExtrasReplay);
    }
    if (!Episod->Start())
    {
        return EStart::Failed;
    }
    RunState = EpisodRuns;
    return EStart::Plays;
}

void CLogic::CloseEpisod()
{
    Episod.reset();
    if (g_pGamePanel)
    {
        g_pGamePanel->SetEpisod(nullptr);
    }
    for (const auto& level : g_Levels)
    {
        level->ResetBack();
    }
    for (const auto& region : g_Regions)
    {
        region->ResetBack();
    }
    const auto tell = [](auto* window, auto forget) {
        if (window)
        {
            (window->*forget)();
        }
    };
    tell(g_pDnevnik, &CDnevnik::ForgetEpisod);
    tell(g_pMap, &CMap::ClearEpisod);
    tell(g_pBookVH, &CBookVH::ForgetOwner);
    tell(g_pBookVHMove, &CBookVHMove::ForgetOwner);
    tell(g_pHelpMessageWindow, &CHelpMessageWindow::ClearEpisode);
    tell(g_pTaskMove, &CTaskMove::ClearEpisode);
    tell(g_pAchievementMove, &CAchievementMove::OnEpisodeClosed);
    tell(g_pCollectionMove, &CCollectionMove::ForgetOwner);
    tell(g_pGhostObjectMove, &CGhostObjectMove::ForgetOwner);
    tell(g_pMagicMachineMove, &CMagicMachineMove::ClearEpisode);
}

// The scenes of an episode that has been played begin as new when it is played again.
void CLogic::ClearEpisodeSaves(int index)
{
    const SLogicStep* step = GetStep(index);
    const bool plays = step && step->Kind == SLogicStep::Level && kvt::EqualNoCase(step->NameState, L"CalculateEpisod");
    const SLogicSave* episode = plays ? GetEpisodStart(step->Value) : nullptr;
    if (!episode)
    {
        return;
    }
    for (const auto& [name, counter] : episode->Backs)
    {
        if (CBaseLevel* level = CBaseEpisod::FindLevel(name))
        {
            level->ClearBackSave();
        }
    }
    for (const auto& [name, counter] : episode->Regions)
    {
        if (CBaseRegion* region = CBaseEpisod::FindRegion(name))
        {
            region->ClearBackSave();
        }
    }
}

// ---- Frame

int CLogic::Update(float dt, Cursor cursor)
{
    if (RunDebugCommand())
    {
        return 1;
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
    }
    return 1;
}

void CLogic::UpdateRolik(float dt, Cursor cursor)
{
    Rolik->Update(dt, cursor);
    if (Rolik->IsEnd())
    {
        Rolik->UnLoad(GeometryAndPictures);
        StartNextStep();
    }
}

void CLogic::UpdateEpisod(float dt, Cursor cursor)
{
    switch (Episod->Update(dt, cursor))
    {
    case CBaseEpisod::Over:
        CloseEpisod();
        ClearEpisodeSaves(CurrentStep);
        StartNextStep();
        break;
    case CBaseEpisod::Broken:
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
    if (UpdateCover(dt))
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
}

void CLogic::UpdateLeaving(float dt)
{
    if (UpdateCover(dt))
    {
        return;
    }
    SaveProgress(1);
    if (Episod)
    {
        Episod->CloseCurrent();
    }
    ReturnToMenu();
}

void CLogic::UpdateBackToMenu(float dt, Cursor cursor)
{
    if (g_pMainMenu)
    {
        g_pMainMenu->UpdateBackground(dt, cursor);
    }
    if (!UpdateCover(dt))
    {
        g_NextGameState = GameState::MainMenu;
    }
}

int CLogic::Render()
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
    if (Cover && CoverDir != 0)
    {
        Cover->SetAlpha(CoverAlpha); // the episode borrows it too
        Cover->Render();
    }
    return GetStep(CurrentStep) != nullptr;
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

// ---- The cover: black over the whole view, between menu and game

void CLogic::StartCover(int direction)
{
    CoverDir = direction;
    CoverAlpha = direction > 0 ? 0 : 1;
}

bool CLogic::UpdateCover(float dt)
{
    CoverAlpha = std::clamp(CoverAlpha + float(CoverDir) * CoverSpeed * dt, 0.f, 1.f);
    if (CoverAlpha == (CoverDir > 0 ? 1 : 0))
    {
        CoverDir = 0;
    }
    return CoverDir != 0;
}
