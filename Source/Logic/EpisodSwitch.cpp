#include "Logic/BaseEpisod.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/ActionSounds.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/System.h"
#include "Tavo/Render/Picture.h"
#include "Tavo/Render/RenderSystem.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <utility>

// From scene to scene. Whoever wants another picture writes into the one request. It is taken at one point, the end of
// a draw, so that no scene goes away while its own lists still run.

namespace {

constexpr const wchar_t* Hog = L"hog"; // into a hidden-object scene and out of it: no steps are heard

// The next scene's pictures take the place of the last one's, which go away only when nothing is drawn with them any
// more.
void FreeLastPictures()
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (kvtcore::CDrawQueue* queue = render ? render->GetQueue() : nullptr)
    {
        queue->Finish();
    }
}

}

int CBaseEpisod::GetNextState() const
{
    const bool leaves = Change.Level || Change.Ends;
    if (State == NoLevel && Change.Level)
    {
        return LevelStarts;
    }
    if ((State != Playing && State != LevelStarts) || !(leaves || Change.Film))
    {
        return RequestedState; // a change waits until no window is in the way
    }
    return Change.Film && !Change.Ends ? RolikPlays : LevelCloses;
}

void CBaseEpisod::NextState()
{
    if (std::exchange(PictureEnded, false))
    {
        State == RolikPlays ? LeaveRolik() : LetGoOfLevel();
        TakeChange();
    }
    else if (IsChanging())
    {
        switch (GetNextState())
        {
        case LevelStarts:
            EnterLevel();
            break;
        case LevelCloses:
            LeaveLevel();
            break;
        case RolikPlays:
            EnterRolik();
            break;
        default:
            EnterNow(RequestedState);
            break;
        }
    }
}

// Nothing is on show any more.
void CBaseEpisod::TakeChange()
{
    if (Change.Film)
    {
        EnterRolik();
    }
    else if (Change.Level && !Change.Ends)
    {
        EnterLevel();
    }
    else
    {
        Change = {};
        EnterNow(NoLevel);
    }
}

void CBaseEpisod::EnterNow(int state)
{
    if (state == DiaryOpens)
    {
        g_pDnevnik->OpenForEpisod();
    }
    else if (state == MapOpens)
    {
        g_pMap->Open(this);
    }
    State = RequestedState = state;
}

// ---- A level begins

void CBaseEpisod::EnterLevel()
{
    const SChange change = std::exchange(Change, {}); // a cut-scene that was asked for comes back below
    if (Level != change.Level)
    {
        DropLevel(); // a cut-scene has come between
    }
    Level = change.Level;
    EnterNow(LevelStarts);
    FreeLastPictures();
    {
        const kvtcore::CPictureBatch together; // the first lists ask for pictures too
        Level->Load(KVT_LM_GEOMETRY);
        RestoreItemPlaces();
        IsBroken = !StartLevel(change.From);
        if (g_pDnevnik)
        {
            g_pDnevnik->Prepare();
        }
    }
    // The graphics driver's aligned blocks do not fit into all gaps that the last scene's pictures have left: without
    // this, most new scenes would cost their size for good. Before the load it would take the memory that this needs.
    kvt::ReleaseFreeMemory();
    if (IsBroken)
    {
        kvtcore::LogError(L"Start level %s", Level->GetName());
        DropLevel();
        Change = {};
        EnterNow(NoLevel);
        return;
    }

    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    if (!slot.LogicSave.TransitionFlag && !slot.PendingPredmet.empty())
    {
        TakeAfterHog();
    }
    if (!slot.PendingRolik.empty())
    {
        SetRolik(std::wstring(slot.PendingRolik), 0);
    }
    Blackout.Go();
}

bool CBaseEpisod::StartLevel(Str from)
{
    constexpr int all = CBaseBack::StartFull;
    const bool started = from.empty() ? Level->StartBack(all) : Level->StartBackFrom(from, all);
    if (started && g_pMap)
    {
        g_pMap->SetCurrentLocation(Level->GetBackPath());
    }
    return started;
}

void CBaseEpisod::TakeAfterHog()
{
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    const SPredmetInfo item{std::exchange(slot.PendingPredmet, {}), std::exchange(slot.PendingPredmetCount, 0),
                            std::exchange(slot.PendingPredmetTotal, 0)};
    if (AddPredmet(item.Name, item.Count, item.Total))
    {
        PlacePredmet(item.Name, item.Count, item.Total, L"predmet_menu");
    }
    constexpr int hogHint = 1;
    TempPlayer.HintTimer[hogHint] = 0;
}

void CBaseEpisod::RestoreClosedRegion(Str name) const
{
    if (CBaseRegion* region = FindRegion(name); region && region->GetEpisod() == this)
    {
        region->StartBack(0);
    }
}

void CBaseEpisod::RestoreOtherLevel(Str name) const
{
    if (CBaseLevel* level = FindLevel(name); level && level != Level)
    {
        level->RestoreBack();
    }
}

void CBaseEpisod::RestartLevel() const
{
    if (Level)
    {
        Level->StartBack(CBaseBack::StartFull);
    }
}

void CBaseEpisod::RestoreItemPlaces()
{
    for (const SPredmetInfo& item : std::vector(TempPlayer.GetCurrentProgress().Predmets)) // their lists may change it
    {
        if (CBaseRegion* region = FindItemRegion(item.Name))
        {
            region->StartBack(0);
        }
        if (CBaseLevel* level = FindItemLevel(item.Name); level && level != Level)
        {
            level->RestoreBack();
        }
    }
}

// ---- It is left, for another one, a cut-scene or the end of the episode

void CBaseEpisod::LeaveLevel()
{
    EnterNow(LevelCloses);
    Blackout.Come();
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(L"I_Kollektciya_open");
    }
    Level->BeginLeave();
    if (Change.Ends)
    {
        constexpr float fade = 0.5f; // seconds, as the picture: a film may follow
        StopMusic(fade, false);
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem();
    }
}

void CBaseEpisod::LetGoOfLevel()
{
    SaveState();
    if (Change.Film && !Change.LateLevel) // it leads back to the level that it interrupts
    {
        CurrentLogic().CurrentBack = Level->IsFromOtherBack() ? Level->GetPrevBackName() : Level->GetName();
    }
    DropLevel();
}

void CBaseEpisod::WarnOfDropped(const CBaseLevel& level)
{
    if (level.GetName() != CurrentLogic().CurrentBack) // else she is there
    {
        kvtcore::LogWarning(L"CBaseEpisod::OpenLevel. The change to level %s is dropped", level.GetName());
    }
}

CBaseLevel* CBaseEpisod::FindOwnLevel(Str name) const
{
    CBaseLevel* level = FindLevel(name);
    if (level && level->GetEpisod() == this)
    {
        return level;
    }
    kvtcore::LogWarning(L"CBaseEpisod::OpenLevel. Not find level name %s", name);
    return nullptr;
}

bool CBaseEpisod::OpenLevel(Str name, Str word)
{
    TransitionSoundPlayed = false;
    CBaseLevel* level = FindOwnLevel(name);
    if (!level)
    {
        IsBroken = State == NoLevel; // else the player stays where she is
        return false;
    }
    if (Change.Film && Level && State != RolikPlays) // a prepared cut-scene leads back to the level that it interrupts
    {
        WarnOfDropped(*level);
        return false;
    }
    // A way that the player has chosen gives way to the story, also when that comes as she leaves. From a side trip the
    // way back has the last word.
    const bool choice = !Change.From.empty() || State == LevelCloses || IsCurrentLevelFromOtherBack();
    if (Change.Level && Change.Level != level && !choice)
    {
        WarnOfDropped(*Change.Level);
    }
    if (g_AutoPlayMode == AutoPlay::UntilNextScene)
    {
        g_AutoPlayMode = 0;
    }
    Change.Level = level;
    Change.From.clear();
    Change.LateLevel = State == LevelCloses;
    if (Due) // no click has led there
    {
        level->LateClicks = {.Age = 0};
    }
    SLogicSave& logic = CurrentLogic();
    logic.CurrentBack = level->GetName();
    if (State == RolikPlays)
    {
        return true; // the cut-scene leads there
    }

    logic.TransitionFlag = word != Hog;
    TransitionSoundPlayed = logic.TransitionFlag && PlaySteps();
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem(EPutBack::AtOnce);
    }
    level->RunBackAction(L"a_global_ambient"); // what is heard there fades in while the picture changes
    return true;
}

// ---- Side trips: the player's place in the story stays the scene where the trip began

void CBaseEpisod::OpenLevelFrom(Str name)
{
    if (Change.Level || Change.Film || Change.Ends)
    {
        return; // the story leads elsewhere
    }
    const std::wstring place = CurrentLogic().CurrentBack;
    if (Level && OpenLevel(name))
    {
        CurrentLogic().CurrentBack = place;
        Change.From = Level->IsFromOtherBack() ? Level->GetPrevBackName() : Level->GetName();
    }
}

void CBaseEpisod::ReturnToPreviousLevel()
{
    if (State != LevelCloses && IsCurrentLevelFromOtherBack())
    {
        OpenLevel(Level->GetPrevBackName());
    }
}

bool CBaseEpisod::IsLevelFromOtherBack(Str name) const
{
    return IsCurrentLevelFromOtherBack() && Level->GetName() == name;
}

bool CBaseEpisod::IsCurrentLevelFromOtherBack() const
{
    return Level && Level->IsFromOtherBack();
}
