#include "Logic/BaseEpisod.h"

#include "App/Source/DevConsole.h"
#include "BasePlayers.h"
#include "InfoPlayer.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Dnevnik.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/Logic.h"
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

constexpr unsigned GeometryAndPictures = KVT_LM_GEOMETRY | KVT_LM_TEXTURES;
constexpr float FadeSpeed = 2;         // of the black between two scenes, alpha per second
constexpr const wchar_t* Hog = L"hog"; // into a hidden-object scene and out of it: no steps are heard

bool PlaySteps()
{
    kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance();
    for (int i = 1; sound && i <= 5; i++)
    {
        const std::wstring name = kvt::Format(L"I_Perehod_na_bek_%.2i", i);
        if (sound->IsSound(name))
        {
            sound->Play(name);
            return true;
        }
    }
    return false;
}

// What the items that the player holds lead to: close-ups or whole scenes.
std::vector<std::wstring> GetItemPlaces(Map<SPlacePredmet> SPredmetTables::*table)
{
    std::vector<std::wstring> places;
    if (!g_pLogic)
    {
        return places;
    }
    for (const SPredmetInfo& item : TempPlayer.GetCurrentProgress().Predmets)
    {
        const auto& known = g_pLogic->GetPredmets().*table;
        if (const auto place = known.find(item.Name); place != known.end())
        {
            places.push_back(place->second.PlaceName);
        }
    }
    return places;
}

}

int CBaseEpisod::NextState()
{
    if (!IsChanging())
    {
        return 0;
    }
    const int wanted = RequestedState;
    switch (wanted)
    {
    case LevelStarts:
        EnterLevel();
        return 1;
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
    return 1;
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
    for (const std::wstring& region : GetItemPlaces(&SPredmetTables::RegionPredmets))
    {
        StartRegion(region);
    }
    for (const std::wstring& level : GetItemPlaces(&SPredmetTables::BackPredmets))
    {
        RestoreLevel(level);
    }
    if (!StartLevel())
    {
        kvtcore::LogError(L"Start level %s", Level->GetName());
        DropLevel();
        State = RequestedState = NoLevel;
        IsBroken = true;
        return;
    }

    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    if (!TransitionFlag && !slot.PendingPredmet.empty())
    {
        TakeAfterHog();
    }
    if (!slot.PendingRolik.empty())
    {
        SetRolik(std::wstring(slot.PendingRolik), 0);
    }
    StartBlack(FadeSpeed);
}

bool CBaseEpisod::StartLevel()
{
    const std::wstring previous = std::exchange(StartFromName, {});
    if (!previous.empty())
    {
        return Level->StartBackFrom(previous, 1);
    }
    const bool started = Level->StartBack(1);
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

void CBaseEpisod::RestoreLevel(Str name)
{
    CBaseLevel* level = FindLevel(name);
    if (level && level != Level)
    {
        level->RestoreBack();
    }
}

void CBaseEpisod::StartRegion(Str name)
{
    for (CBaseRegion* region : Regions)
    {
        if (kvt::EqualNoCase(region->GetName(), name))
        {
            region->StartBack(0);
        }
    }
}

// ---- It is left, for another one, a cut-scene or the end of the episode

void CBaseEpisod::LeaveLevel()
{
    EndBlack(FadeSpeed);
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
    if (g_AutoPlayMode == 3)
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
    if (!Rolik)
    {
        logic.CurrentBack = level->GetName();
    }
    ReturnState = LevelStarts;
    RequestedState = Level ? LevelCloses : LevelStarts;

    logic.TransitionFlag = TransitionFlag = word != Hog;
    if (TransitionFlag)
    {
        TransitionSoundPlayed = PlaySteps();
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ReturnCarriedItem(0);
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
    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    const auto rolik = g_RolikMap.find(name);
    if (rolik == g_RolikMap.end())
    {
        kvtcore::LogError(L"Load rolik %s", name);
        slot.PendingAction = L"a_end_rolik_" + name; // the story goes on as if it had been watched
        slot.PendingRolik.clear();
        return;
    }
    Rolik = rolik->second.get();
    Rolik->PlayMusic = playMusic;
    slot.PendingRolik = name;
}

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
    if (Rolik->IsLoad())
    {
        note(L"pTempRolik->IsLoad()");
        Rolik->Load(GeometryAndPictures);
    }
    else if (!Rolik->LoadFile(GeometryAndPictures))
    {
        kvtcore::LogError(L"Load rolik %s", Rolik->GetName());
        return; // it is at its end at once
    }
    else
    {
        note(L"pTempRolik->LoadFromXML is OK");
    }
    if (Rolik->HideOnLevel)
    {
        note(L"HideOnLevel");
    }
    StartBlack(FadeSpeed);
    note(L"StartBlack(2.0f)");

    constexpr float fade = 1, musicFade = 3; // seconds
    if (Level)
    {
        Level->StopAmbientSounds(fade);
    }
    Ambience->StopSounds(fade);
    Sounds->StopSounds(fade / 2);
    if (!Rolik->PlayMusic)
    {
        if (Level)
        {
            Level->StopMusic(fade);
        }
        Music->StopSounds(fade);
        StopMusic(musicFade, false);
    }

    TempPlayer.GetCurrentProgress().PendingRolik = Rolik->GetName();
    SavePlayerInfo();
    note(L"BaseP->SetInfoPlayer(TempPlayer)");
    if (Rolik->Start() < 0)
    {
        kvtcore::LogError(L"Start rolik %s", Rolik->GetName());
        kvtcore::LogInfo(L"CutSceneBug: NextState - Start rolik %s", Rolik->GetName());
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
