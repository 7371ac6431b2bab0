#include "Logic/BaseEpisod.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/ActionSounds.h"
#include "Logic/Logic.h"
#include "Players/BasePlayers.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"
#include "Tavo/Sound/GameSoundSystem.h"

#include <algorithm>
#include <utility>

// From scene to scene. Whoever wants another picture writes a request; it is entered at the end of a draw, so that no
// scene goes away while its own lists still run.

namespace {

constexpr const wchar_t* Hog = L"hog"; // into a hidden-object scene and out of it: no steps are heard

}

void CBaseEpisod::NextState()
{
    if (!IsChanging())
    {
        return;
    }
    const int wanted = RequestedState;
    switch (wanted)
    {
    case LevelStarts:
        EnterLevel();
        return;
    case LevelCloses:
        LeaveLevel();
        break;
    case RolikPlays:
        EnterRolik();
        break;
    case DiaryOpens:
        g_pDnevnik->Open(this);
        break;
    case MapOpens:
        g_pMap->RefreshLocations(this);
        g_pMap->Open(this);
        break;
    }
    State = wanted;
}

void CBaseEpisod::EnterNow(int state)
{
    RequestedState = state;
    NextState();
}

// ---- A level begins

void CBaseEpisod::EnterLevel()
{
    if (Level != PendingLevel)
    {
        DropLevel(); // a cut-scene has come between
    }
    Level = PendingLevel;
    Rolik = nullptr; // what was prepared meanwhile comes back below
    ClearGlobalRegion();
    State = LevelStarts;
    Level->Load(KVT_LM_GEOMETRY);
    RestoreItemPlaces();
    IsBroken = !StartLevel();
    if (IsBroken)
    {
        kvtcore::LogError(L"Start level %s", Level->GetName());
        DropLevel();
        State = RequestedState = NoLevel;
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
    Black.Go();
}

bool CBaseEpisod::StartLevel()
{
    const std::wstring previous = std::exchange(StartFromName, {});
    if (!previous.empty())
    {
        return Level->StartBackFrom(previous, CBaseBack::StartFull);
    }
    const bool started = Level->StartBack(CBaseBack::StartFull);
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
    Black.Come();
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        sound->Stop(L"I_Kollektciya_open");
    }
    Level->StopAmbientSounds(0);
    Level->StopMusic(0);
    Level->RunBackAction(L"a_back_end");
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem();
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
    if (g_AutoPlayMode == AutoPlay::UntilNextScene)
    {
        g_AutoPlayMode = 0;
    }
    StartFromName.clear();
    PendingLevel = level;
    SLogicSave& logic = CurrentLogic();
    if (State == RolikPlays)
    {
        logic.CurrentBack = level->GetName(); // the cut-scene leads there
        return true;
    }
    if (!Rolik || !Level) // a prepared cut-scene leads back to the level that it interrupts
    {
        logic.CurrentBack = level->GetName();
    }
    ReturnState = LevelStarts;
    RequestedState = Level ? LevelCloses : LevelStarts;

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
    const std::wstring place = CurrentLogic().CurrentBack;
    if (Level && OpenLevel(name))
    {
        CurrentLogic().CurrentBack = place;
        StartFromName = Level->IsFromOtherBack() ? Level->GetPrevBackName() : Level->GetName();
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

// ---- Cut-scenes between two frames of the story

void CBaseEpisod::SetRolik(Str name, int playMusic)
{
    CBaseRolik* rolik = FindRolik(name);
    if (!rolik)
    {
        EndRolik(name); // the story goes on without it
        return;
    }
    if (State != RolikPlays) // else it follows the one that plays
    {
        Rolik = rolik;
    }
    rolik->PlayMusic = playMusic;
    TempPlayer.GetCurrentProgress().PendingRolik = name;
}

// The cut-scene stays pending in the saved game until it has ended: who stops in the middle sees it again.
void CBaseEpisod::EnterRolik()
{
    const auto note = [](const wchar_t* step) { kvtcore::LogInfo(L"CutSceneBug: NextState - %s", step); };
    note(L"Start");
    if (Level)
    {
        Level->CloseOverlays(EpisodName);
        CloseGlobalRegionNow();
        Level->UnLoad(KVT_LM_TEXTURES);
        note(L"pTempLevel->UnLoad(KVT_LM_TEXTURES)");
    }
    const bool wasLoaded = Rolik->IsLoad();
    if (!Rolik->Open())
    {
        return; // it is at its end at once
    }
    note(wasLoaded ? L"pTempRolik->IsLoad()" : L"pTempRolik->LoadFromXML is OK");
    if (Rolik->HideOnLevel)
    {
        note(L"HideOnLevel");
    }
    Black.Go();
    note(L"StartBlack(2.0f)");
    HushForRolik();
    SavePlayerInfo();
    note(L"BaseP->SetInfoPlayer(TempPlayer)");
    Rolik->Start();
}

void CBaseEpisod::HushForRolik()
{
    constexpr float fade = 1, trackFade = 3; // seconds
    if (Level)
    {
        Level->StopAmbientSounds(fade);
    }
    Ambience->StopSounds(fade);
    Sounds->StopSounds(fade / 2);
    if (Rolik->PlayMusic)
    {
        return;
    }
    if (Level)
    {
        Level->StopMusic(fade);
    }
    Music->StopSounds(fade);
    StopMusic(trackFade, false);
}

void CBaseEpisod::EndRolik(Str name)
{
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    slot.PendingAction = L"a_end_rolik_" + name;
    if (slot.PendingRolik == name)
    {
        slot.PendingRolik.clear();
    }
}

// ---- The item in the player's hand

void CBaseEpisod::OnPredmetSelected(Str item)
{
    if (!IsLevelView())
    {
        return;
    }
    for (CBaseBack* view : GetViews())
    {
        view->OnPredmetSelected(item);
    }
    RunActionInViews(L"gpanel_clear_p_" + item);
}

bool CBaseEpisod::QueryRegions(Str item, const kvtmath::Vec3& point)
{
    const bool shown = State == Playing || State == LevelStarts || State == LevelCloses;
    return shown && std::ranges::any_of(GetViews(), [&](CBaseBack* view) { return view->QueryRegions(item, point); });
}

bool CBaseEpisod::FindCombinationPartner(Str a, Str b) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    return actions && actions->FindActionPartner(L"gpanel_mc", a, b);
}

bool CBaseEpisod::HasCombination(Str item) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    return actions && !item.empty() && actions->HasActionWithToken(L"gpanel_mc", item);
}

// ---- Developer words: names of lists first, then the words of the scenes

bool CBaseEpisod::ExecuteDebugCommand(const std::vector<std::wstring>& words)
{
    if (words.empty())
    {
        return false;
    }
    if (words.size() >= 3)
    {
        RunAction(words[0] + L"_" + words[1] + L"_" + words[2]);
    }
    RunAction(L"a_open_back_" + words[0]);
    RunAction(words[0]);

    if (State == DiaryOpen)
    {
        return g_pDnevnik->ExecuteDebugCommand(words);
    }
    if (State != Playing)
    {
        return false;
    }
    if (GlobalRegion && GlobalRegion->ExecuteCommand(words))
    {
        if (kvt::EqualNoCase(words[0], L"add"))
        {
            GlobalRegion->UpdatePushZones();
        }
        return true;
    }
    return Level && Level->ExecuteCommand(words);
}
