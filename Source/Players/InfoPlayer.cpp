#include "Players/InfoPlayer.h"

#include "Players/Collectibles.h"

#include <algorithm>

SInfoPlayer TempPlayer;
int g_HogListCount = 15;

namespace {

// Achievement for each full counter; 0: none.
constexpr int CounterAchievements[] = {2, 4, 6, 7, 8, 9, 0, 0, 0, 0, 1};

template <class T> bool Contains(const std::vector<T>& list, const T& value)
{
    return std::ranges::find(list, value) != list.end();
}

const SObjectSaveInfo* FindObject(const std::vector<SBackSaveInfo>& saves, Str scene, Str object, Str other)
{
    const auto back = std::ranges::find(saves, scene, &SBackSaveInfo::Name);
    if (back == saves.end())
    {
        return nullptr;
    }
    const auto list = std::ranges::find(back->Lists, scene, &SBaseSaveInfo::Name);
    if (list == back->Lists.end())
    {
        return nullptr;
    }
    const auto entry = std::ranges::find_if(list->Objects, [&](const SObjectSaveInfo& info) {
        return info.NameModel == object && info.TriangleModel == other;
    });
    return entry == list->Objects.end() ? nullptr : &*entry;
}

template <class T> T& FindOrAdd(std::vector<T>& list, Str name)
{
    const auto found = std::ranges::find(list, name, &T::Name);
    return found != list.end() ? *found : list.emplace_back(T{name, {}});
}

SObjectSaveInfo& MakeObject(std::vector<SBackSaveInfo>& saves, Str scene, Str object, Str other)
{
    if (const SObjectSaveInfo* known = FindObject(saves, scene, object, other))
    {
        return const_cast<SObjectSaveInfo&>(*known);
    }
    SBaseSaveInfo& list = FindOrAdd(FindOrAdd(saves, scene).Lists, scene);
    SObjectSaveInfo info;
    info.NameModel = object;
    info.TriangleModel = other;
    return list.Objects.emplace_back(std::move(info));
}

void ShowMapLocations()
{
    if (g_PlayerListeners.OnMapLocations)
    {
        g_PlayerListeners.OnMapLocations();
    }
}

}

bool SInfoPlayer::IsMainStory() const
{
    return ProgressIndex == ProgressSlot::MainStory || ProgressIndex == ProgressSlot::StoryReplay;
}

bool SInfoPlayer::IsBonusChapter() const
{
    return ProgressIndex == ProgressSlot::BonusChapter || ProgressIndex == ProgressSlot::BonusReplay;
}

bool SInfoPlayer::IsPartReplay() const
{
    return ProgressIndex == ProgressSlot::StoryReplay || ProgressIndex == ProgressSlot::BonusReplay;
}

void SInfoPlayer::CopyOptions(const SInfoPlayer& other)
{
    SoundVolume = other.SoundVolume;
    EffectVolume = other.EffectVolume;
    MusicVolume = other.MusicVolume;
    VoiceoverVolume = other.VoiceoverVolume;
    CursorWindows = other.CursorWindows;
    FullScreen = other.FullScreen;
    Width = other.Width;
    Height = other.Height;
}

void SInfoPlayer::BeginCurrentProgress()
{
    SProgressInfo& slot = GetCurrentProgress();
    slot = {.BonusParts = slot.BonusParts, .BookPage = slot.BookPage, .FinishCount = slot.FinishCount};
}

void SInfoPlayer::ResetCurrentProgress()
{
    GetCurrentProgress() = SProgressInfo();
}

void SInfoPlayer::ResetProgress()
{
    ResetCurrentProgress();
    const SInfoPlayer fresh;
    Achievements = fresh.Achievements;
    Collectibles = fresh.Collectibles;
    CompletedMinigames = fresh.CompletedMinigames;
    WatchedRoliki = fresh.WatchedRoliki;
    FoundMorphs = fresh.FoundMorphs;
    FoundCollectionItems = fresh.FoundCollectionItems;
    BonusLevelsDone = fresh.BonusLevelsDone;
    BonusPuzzlesDone = fresh.BonusPuzzlesDone;
    MachineStagesDone = fresh.MachineStagesDone;
    MagicMachineOpened = fresh.MagicMachineOpened;
    GlobalMapFlag = fresh.GlobalMapFlag;
    MainPartsReplayable = fresh.MainPartsReplayable;
    BonusPartsReplayable = fresh.BonusPartsReplayable;
    ExtrasReplay = fresh.ExtrasReplay;
    LastPredmet = fresh.LastPredmet;
}

void SInfoPlayer::AddAchievement(int id)
{
    if (Contains(Achievements, id))
    {
        return;
    }
    Achievements.push_back(id);
    if (g_PlayerListeners.OnAchievement)
    {
        g_PlayerListeners.OnAchievement(id);
    }
}

void SInfoPlayer::AddCollectible(int counter, int total, int amount)
{
    if (counter < 0 || counter >= int(Collectibles.size()))
    {
        return;
    }
    SCollectible& collectible = Collectibles[size_t(counter)];
    collectible.Count += amount;
    const int value = counter == Collectibles::Pages ? GetCollectibleCount(counter) : collectible.Count;
    if (value != total)
    {
        return;
    }
    collectible.Complete = 1;
    if (const int achievement = CounterAchievements[counter])
    {
        AddAchievement(achievement);
    }
}

int SInfoPlayer::GetCollectibleCount(int counter) const
{
    if (counter == Collectibles::Pages)
    {
        return int(GetCurrentProgress().BonusParts.size());
    }
    return counter >= 0 && counter < Collectibles::Pages ? Collectibles[size_t(counter)].Count : -1;
}

bool SInfoPlayer::IsCollectibleComplete(int counter) const
{
    return counter >= 0 && counter < int(Collectibles.size()) && Collectibles[size_t(counter)].Complete;
}

bool SInfoPlayer::IsMinigameCompleted(Str id) const
{
    return Contains(CompletedMinigames, id);
}

bool SInfoPlayer::IsRolikWatched(Str name) const
{
    return Contains(WatchedRoliki, name);
}

bool SInfoPlayer::HasPredmet(Str name) const
{
    const auto& items = GetCurrentProgress().Predmets;
    return std::ranges::find(items, name, &SPredmetInfo::Name) != items.end();
}

int SInfoPlayer::GetPredmetCount(Str name) const
{
    const auto& items = GetCurrentProgress().Predmets;
    const auto item = std::ranges::find(items, name, &SPredmetInfo::Name);
    return item == items.end() ? 0 : std::max(1, item->Count);
}

int SInfoPlayer::GetPredmetTotal(Str name) const
{
    const auto& items = GetCurrentProgress().Predmets;
    const auto item = std::ranges::find(items, name, &SPredmetInfo::Name);
    return item == items.end() ? 0 : item->Total;
}

int SInfoPlayer::AddPredmet(Str name, int count, int total)
{
    auto& items = GetCurrentProgress().Predmets;
    const auto item = std::ranges::find(items, name, &SPredmetInfo::Name);
    if (item == items.end())
    {
        items.push_back({name, std::max(1, count), std::max(1, total)});
    }
    else
    {
        item->Count += std::max(0, count);
        item->Total = total > 0 ? total : item->Total;
    }
    return 1;
}

bool SInfoPlayer::RemovePredmet(Str name, int count)
{
    auto& items = GetCurrentProgress().Predmets;
    const auto item = std::ranges::find(items, name, &SPredmetInfo::Name);
    if (item == items.end())
    {
        return false;
    }
    item->Count -= count;
    if (item->Count < 1)
    {
        items.erase(item);
    }
    return true;
}

void SInfoPlayer::AddMapLocationState(Str name, int state)
{
    auto& locations = GetCurrentProgress().MapLocationStates;
    if (std::ranges::find(locations, name, &SMapLocationState::Name) == locations.end())
    {
        locations.push_back({name, state});
    }
    ShowMapLocations();
}

void SInfoPlayer::SetMapLocationState(Str name, int state)
{
    for (SMapLocationState& location : GetCurrentProgress().MapLocationStates)
    {
        if (location.Name == name)
        {
            location.State = state;
        }
    }
    ShowMapLocations();
}

void SInfoPlayer::RemoveMapLocationState(Str name)
{
    std::erase_if(GetCurrentProgress().MapLocationStates,
                  [&](const SMapLocationState& location) { return location.Name == name; });
    ShowMapLocations();
}

bool SInfoPlayer::GetBackInt(Str scene, Str object, Str other, int& out) const
{
    const SObjectSaveInfo* info = FindObject(GetCurrentProgress().BackSaves, scene, object, other);
    if (!info || !info->Int)
    {
        return false;
    }
    out = *info->Int;
    return true;
}

bool SInfoPlayer::GetBackFloat(Str scene, Str object, Str other, float& out) const
{
    const SObjectSaveInfo* info = FindObject(GetCurrentProgress().BackSaves, scene, object, other);
    if (!info || !info->Float)
    {
        return false;
    }
    out = *info->Float;
    return true;
}

void SInfoPlayer::SetBackInt(Str scene, Str object, Str other, int value)
{
    MakeObject(GetCurrentProgress().BackSaves, scene, object, other).Int = value;
}

void SInfoPlayer::SetBackFloat(Str scene, Str object, Str other, float value)
{
    MakeObject(GetCurrentProgress().BackSaves, scene, object, other).Float = value;
}

bool SInfoPlayer::UpdatePlotTime(int ofScene)
{
    int& current = GetCurrentProgress().PlotTime;
    const int before = current;
    if (!IsMainStory() || ofScene < 0 || ofScene == before)
    {
        return false;
    }
    current = ofScene;
    if (before < 0)
    {
        return false; // the story begins: nothing has changed before the player's eyes
    }
    PlotTimeChange = PlotTimePending;
    return true;
}
