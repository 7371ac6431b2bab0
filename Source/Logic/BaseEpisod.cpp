#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackSounds.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

#include <algorithm>
#include <memory>

namespace {

template <class Scenes> auto* FindByName(const Scenes& scenes, Str name)
{
    const auto* scene = kvt::FindIf(scenes, [&](const auto& one) { return kvt::EqualNoCase(one->GetName(), name); });
    return scene ? std::to_address(*scene) : nullptr;
}

template <class Scene> Scene* FindPlace(const Map<SPlacePredmet>& items, Str item, const std::vector<Scene*>& scenes)
{
    const SPlacePredmet* place = kvt::Lookup(items, item);
    return place ? FindByName(scenes, place->PlaceName) : nullptr;
}

}

CBaseEpisod::CBaseEpisod()
    : CActionHost(1), Sounds(std::make_unique<kvtgame::CGManagerSound>()),
      Music(std::make_unique<kvtgame::CGManagerAmbientSound>()),
      Ambience(std::make_unique<kvtgame::CGManagerAmbientSound>())
{}

CBaseEpisod::~CBaseEpisod()
{
    DropLevel();
    DropRolik();
    StopSounds(0);
    StopLastingSounds();
}

// ---- Beginning

CBaseEpisod::EInit CBaseEpisod::Init()
{
    if (g_pGamePanel)
    {
        g_pGamePanel->ClearLists();
    }
    const EInit result = Prepare();
    if (result == EInit::Ready)
    {
        RunAction(L"a_init");
    }
    return result;
}

CBaseEpisod::EInit CBaseEpisod::Continue()
{
    const EInit result = Prepare();
    if (result == EInit::Complete)
    {
        UnlockReplay(); // the save itself may have brought the end about, by running what still waited
    }
    const SLogicSave& logic = CurrentLogic();
    if (result != EInit::Ready || logic.CurrentBack.empty())
    {
        return result; // "a_episod_start" opens the first level
    }
    Change.Level = FindOwnLevel(logic.CurrentBack);
    if (!Change.Level)
    {
        return EInit::Failed;
    }
    Change.Level->RunBackAction(L"a_global_ambient");
    return result;
}

CBaseEpisod::EInit CBaseEpisod::Prepare()
{
    EpisodName = CurrentLogic().Name;
    if (!BindScenes())
    {
        return EInit::Failed;
    }
    LeaveSavedMoment();
    return IsEpisodComplete() ? EInit::Complete : EInit::Ready;
}

// The game was saved in the middle of play.
void CBaseEpisod::LeaveSavedMoment()
{
    const SOpenEnds ends = TempPlayer.GetCurrentProgress().OpenEnds;
    if (CBaseLevel* level = FindByName(Levels, ends.Level.Name))
    {
        Level = level;
        Level->TakeUp(ends);
        if (CBaseRegion* region = FindByName(Regions, ends.GlobalCloseUp.Name))
        {
            Host.TakeUp(*region, {}, ends.GlobalCloseUp.Waiting);
        }
    }
    DelayedActions = ends.Waiting;
    SaveState();
    DropLevel();
    Change = {}; // her place in the story says where it goes on
}

// The episode may name scenes that are not in the game's lists yet; the others can be played.
bool CBaseEpisod::BindScenes()
{
    const auto bind = [this](const auto& counters, auto find, auto& scenes) {
        for (const auto& [name, counter] : counters)
        {
            auto* scene = find(name);
            if (scene && !scene->InitBack(this, nullptr))
            {
                kvtcore::LogError(L"Init Episod %s: scene %s", EpisodName, name);
                scenes.clear();
                return false;
            }
            if (scene)
            {
                scenes.push_back(scene);
            }
        }
        return true;
    };
    const SLogicSave& logic = CurrentLogic();
    for (const auto& [name, counter] : logic.Regions)
    {
        if (!FindRegion(name))
        {
            kvtcore::LogWarning(L"Global region %s is not in the table", name);
        }
    }
    return bind(logic.Backs, FindLevel, Levels) && bind(logic.Regions, FindRegion, Regions);
}

bool CBaseEpisod::Start()
{
    RunAction(L"a_episod_start");
    MarkExtras();

    SProgressInfo& slot = TempPlayer.GetCurrentProgress();
    MusicFrom = MusicTo = slot.MusicVolume;
    slot.MusicPause = 0; // its track begins with the first level

    NextState();
    if (State == NoLevel && !IsBroken)
    {
        kvtcore::LogError(L"Start episod %s", EpisodName); // its lists open no level
    }
    return State != NoLevel;
}

void CBaseEpisod::MarkExtras()
{
    constexpr const wchar_t* find = L"find";
    const auto open = [&](const wchar_t* name) { OpenSimpleObject(find, name, {}, {}, false, 0); };
    for (const wchar_t* name :
         {L"CEVersion", L"CompleteCollection", L"MagicMachineEnable", L"CollectionEnable", L"MorphingEnable"})
    {
        SetLogicComplete(find, name);
    }
    if (TempPlayer.IsPartReplay())
    {
        open(L"CompleteCollection");
    }
    open(L"CEVersion");

    const auto markFound = [&](const std::vector<std::wstring>& names, Str kind, const wchar_t* enabled) {
        for (const std::wstring& name : names)
        {
            CurrentLogic().SetLogicValue(kind, name, ZoneDone);
        }
        open(enabled);
    };
    markFound(TempPlayer.GetCurrentProgress().BonusParts, find, L"MagicMachineEnable");
    markFound(TempPlayer.FoundMorphs, ToWord(EZoneKind::Morph), L"MorphingEnable");
    markFound(TempPlayer.FoundCollectionItems, ToWord(EZoneKind::Collection), L"CollectionEnable");
}

// ---- The end

// Also of scenes that could not be loaded: a missing one is not done.
bool CBaseEpisod::AreLevelsDone() const
{
    const SLogicSave& logic = CurrentLogic();
    return std::ranges::all_of(logic.Backs, [&](const auto& back) { return logic.IsBackDone(back.first); });
}

// The player may hold an item that still opens a close-up.
bool CBaseEpisod::AreItemRegionsDone() const
{
    return std::ranges::all_of(TempPlayer.GetCurrentProgress().Predmets, [this](const SPredmetInfo& item) {
        const CBaseRegion* region = FindItemRegion(item.Name);
        return !region || CurrentLogic().IsRegionDone(region->GetName());
    });
}

bool CBaseEpisod::IsEpisodComplete() const
{
    return !TempPlayer.IsPartReplay() && CurrentLogic().EndCount < 1 && AreLevelsDone() && AreItemRegionsDone();
}

// The pages of the book that the player has found go with her into the replay: from the story into its own, and from
// there on into that of the bonus chapter.
void CBaseEpisod::UnlockReplay() const
{
    const auto unlock = [](int& replayable, size_t from, size_t to) {
        replayable = 1;
        TempPlayer.Progress[to].BonusParts = TempPlayer.Progress[from].BonusParts;
        TempPlayer.Progress[to].BookPage = TempPlayer.Progress[from].BookPage;
    };
    if (EpisodName == L"0")
    {
        unlock(TempPlayer.MainPartsReplayable, ProgressSlot::MainStory, ProgressSlot::StoryReplay);
    }
    else if (EpisodName == L"1")
    {
        unlock(TempPlayer.BonusPartsReplayable, ProgressSlot::StoryReplay, ProgressSlot::BonusReplay);
    }
}

// ---- Pauses, and leaving

std::vector<CBaseBack*> CBaseEpisod::GetViews() const
{
    std::vector<CBaseBack*> views{GetGlobalRegion(), Level};
    std::erase(views, nullptr);
    return views;
}

void CBaseEpisod::PauseForWindow()
{
    for (CBaseBack* view : GetViews())
    {
        view->GetSounds().PauseSounds();
        view->PauseObjects();
    }
    Sounds->PauseSounds();
}

void CBaseEpisod::ResumeAfterWindow()
{
    if (IsDiaryOrMapState())
    {
        return; // another window still covers the scene
    }
    for (CBaseBack* view : GetViews())
    {
        view->GetSounds().UnPauseSounds();
        view->UnPauseObjects();
    }
    Sounds->UnPauseSounds();
}

void CBaseEpisod::UpdatePaused(float dt)
{
    if (State == Playing)
    {
        Ambience->UpdateSounds(dt);
        Music->UpdateSounds(dt);
        for (CBaseBack* view : GetViews())
        {
            view->GetSounds().UpdateBackSounds(dt);
        }
    }
}

void CBaseEpisod::OnLeave()
{
    constexpr float fade = 1; // seconds, as the picture
    for (CBaseBack* view : GetViews())
    {
        view->GetSounds().StopAmbientSounds(fade);
        view->GetSounds().StopMusic(fade);
        view->GetSounds().StopSounds();
    }
    StopSounds(fade);
    StopLastingSounds();
}

// Nothing is heard of it, nor of a close-up over it.
void CBaseEpisod::DropLevel()
{
    for (CBaseBack* view : GetViews())
    {
        view->GetSounds().StopAllSounds();
        view->UnLoad(KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
    }
    Host.Forget();
    GlobalRegionRequest.reset();
    Level = nullptr;
}

// ---- Changes of the display

void CBaseEpisod::ReInit()
{
    PreUpdate();
}

void CBaseEpisod::ReInitChangeFov()
{
    PreUpdate();
}

// The way back at the lower edge is larger for fingers.
bool CBaseEpisod::PreUpdate()
{
    return !Level || Level->UpdatePortals() >= 0;
}

// ---- Questions

bool CBaseEpisod::IsLevelView() const
{
    return State != NoLevel && State != RolikPlays && State != MenuWanted;
}

CBaseLevel* CBaseEpisod::FindLevel(Str name)
{
    return FindByName(g_Levels, name);
}

CBaseRegion* CBaseEpisod::FindRegion(Str name)
{
    return FindByName(g_Regions, name);
}

CBaseLevel* CBaseEpisod::FindItemLevel(Str item) const
{
    return g_pLogic ? FindPlace(g_pLogic->GetPredmets().BackPredmets, item, Levels) : nullptr;
}

CBaseRegion* CBaseEpisod::FindItemRegion(Str item) const
{
    return g_pLogic ? FindPlace(g_pLogic->GetPredmets().RegionPredmets, item, Regions) : nullptr;
}

int CBaseEpisod::GetLevelBlockingMode() const
{
    return Level ? Level->GetBlockingMode() : 0;
}

bool CBaseEpisod::CanInteract() const
{
    return State == Playing && std::ranges::all_of(GetViews(), &CBaseBack::CanInteract);
}

bool CBaseEpisod::IsItemMenuOpen() const
{
    return std::ranges::any_of(GetViews(), &CBaseBack::IsItemMenuOpen);
}

void CBaseEpisod::GetCameraMatrix(kvtmath::Mat4& out) const
{
    const std::vector<CBaseBack*> views = GetViews();
    out = {};
    if (!views.empty())
    {
        views.front()->GetCameraMatrix(out);
    }
}

int CBaseEpisod::FindOpenObject(Str name) const
{
    const int place = Level ? Level->FindOpenObject(name) : 0;
    constexpr int inGlobalRegion = 3;
    return !place && HasGlobalRegion() && GetGlobalRegion()->IsObjectOpen(name) ? inGlobalRegion : place;
}
