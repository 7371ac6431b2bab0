#include "Players/InfoPlayer.h"

#include "Players/Collectibles.h"
#include "Tavo/Core/Find.h"

using kvt::Find;

SInfoPlayer TempPlayer;
int g_HogListCount = 15;

namespace {

// Achievement for each full counter; 0: none.
constexpr int CounterAchievements[] = {2, 4, 6, 7, 8, 9, 0, 0, 0, 0, 1};

template <class T> T& FindOrAdd(std::vector<T>& list, Str name)
{
    T* found = Find(list, name, &T::Name);
    return found ? *found : list.emplace_back(T{name, {}});
}

template <class T>
bool GetSaved(const SInfoPlayer& player, Str scene, Str object, Str other, std::optional<T> SObjectSaveInfo::*field,
              T& out)
{
    const SBaseSaveInfo* saves = player.GetCurrentProgress().FindSaves(scene, scene);
    const SObjectSaveInfo* info = saves ? saves->Find(object, other) : nullptr;
    if (!info || !(info->*field))
    {
        return false;
    }
    out = *(info->*field);
    return true;
}

void ShowMapLocations()
{
    if (g_PlayerListeners.OnMapLocations)
    {
        g_PlayerListeners.OnMapLocations();
    }
}

}

bool IsNumberedName(std::wstring_view name, wchar_t letter)
{
    return name.size() == 4 && name[0] == letter && name.find_first_not_of(L"0123456789", 1) == name.npos;
}

const SBaseSaveInfo* SProgressInfo::FindSaves(Str scene, Str list) const
{
    if (scene.empty())
    {
        return Find(GlobalSaves, list, &SBaseSaveInfo::Name);
    }
    const SBackSaveInfo* back = Find(BackSaves, scene, &SBackSaveInfo::Name);
    return back ? Find(back->Lists, list, &SBaseSaveInfo::Name) : nullptr;
}

SBaseSaveInfo& SProgressInfo::MakeSaves(Str scene, Str list)
{
    return FindOrAdd(scene.empty() ? GlobalSaves : FindOrAdd(BackSaves, scene).Lists, list);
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
    if (Find(Achievements, id))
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
    SCollectible& collectible = Collectibles[counter];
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
    return counter >= 0 && counter < Collectibles::Pages ? Collectibles[counter].Count : -1;
}

bool SInfoPlayer::IsCollectibleComplete(int counter) const
{
    return counter >= 0 && counter < int(Collectibles.size()) && Collectibles[counter].Complete;
}

bool SInfoPlayer::IsMinigameCompleted(Str id) const
{
    return Find(CompletedMinigames, id);
}

bool SInfoPlayer::IsRolikWatched(Str name) const
{
    return Find(WatchedRoliki, name);
}

bool SInfoPlayer::HasPredmet(Str name) const
{
    return Find(GetCurrentProgress().Predmets, name, &SPredmetInfo::Name);
}

int SInfoPlayer::GetPredmetCount(Str name) const
{
    const SPredmetInfo* item = Find(GetCurrentProgress().Predmets, name, &SPredmetInfo::Name);
    return item ? std::max(1, item->Count) : 0;
}

int SInfoPlayer::GetPredmetTotal(Str name) const
{
    const SPredmetInfo* item = Find(GetCurrentProgress().Predmets, name, &SPredmetInfo::Name);
    return item ? item->Total : 0;
}

int SInfoPlayer::AddPredmet(Str name, int count, int total)
{
    std::vector<SPredmetInfo>& items = GetCurrentProgress().Predmets;
    if (SPredmetInfo* item = Find(items, name, &SPredmetInfo::Name))
    {
        item->Count += std::max(0, count);
        item->Total = total > 0 ? total : item->Total;
    }
    else
    {
        items.push_back({name, std::max(1, count), std::max(1, total)});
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
    if (!Find(locations, name, &SMapLocationState::Name))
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
    return GetSaved(*this, scene, object, other, &SObjectSaveInfo::Int, out);
}

bool SInfoPlayer::GetBackFloat(Str scene, Str object, Str other, float& out) const
{
    return GetSaved(*this, scene, object, other, &SObjectSaveInfo::Float, out);
}

void SInfoPlayer::SetBackInt(Str scene, Str object, Str other, int value)
{
    GetCurrentProgress().MakeSaves(scene, scene).Make(object, other).Int = value;
}

void SInfoPlayer::SetBackFloat(Str scene, Str object, Str other, float value)
{
    GetCurrentProgress().MakeSaves(scene, scene).Make(object, other).Float = value;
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
