#include "Levels/Parts/BackSaves.h"

#include "Levels/BaseBack.h"
#include "Levels/Parts/EntryFades.h"

#include <algorithm>

namespace {

template <class T> T* Find(std::vector<T>& records, Str name)
{
    const auto record = std::ranges::find(records, name, &T::Name);
    return record == records.end() ? nullptr : &*record;
}

template <class T> T& Make(std::vector<T>& records, Str name)
{
    T* record = Find(records, name);
    return record ? *record : records.emplace_back(T{name, {}});
}

bool IsSameScene(Str a, Str b) // "Back_37.KVTM" goes with "Back_37.xml"
{
    return kvt::EqualNoCase(a.substr(0, a.rfind(L'.')), b.substr(0, b.rfind(L'.')));
}

}

// The own list of a scene bears its name; a close-up's lies in the record of its scene, or by itself.
SBaseSaveInfo* CBackSaves::FindSaveList() const
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    if (Scene.IsGlobalRegion())
    {
        return Find(progress.GlobalSaves, Scene.GetName());
    }
    SBackSaveInfo* scene = Find(progress.BackSaves, Scene.GetLevelName());
    return scene ? Find(scene->Lists, Scene.GetName()) : nullptr;
}

SObjectSaveInfo* CBackSaves::FindSave(int entry) const
{
    const SBackObject& object = Scene.Entries[size_t(entry)];
    SBaseSaveInfo* list = FindSaveList();
    if (!list)
    {
        return nullptr;
    }
    const auto found = std::ranges::find_if(list->Objects, [&](const SObjectSaveInfo& info) {
        return info.NameModel == object.NameModel && info.TriangleModel == object.TriangleModel;
    });
    return found == list->Objects.end() ? nullptr : &*found;
}

SObjectSaveInfo& CBackSaves::MakeSave(int entry)
{
    if (SObjectSaveInfo* known = FindSave(entry))
    {
        return *known;
    }
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    SBaseSaveInfo& list = Scene.IsGlobalRegion()
                              ? Make(progress.GlobalSaves, Scene.GetName())
                              : Make(Make(progress.BackSaves, Scene.GetLevelName()).Lists, Scene.GetName());
    SObjectSaveInfo& info = list.Objects.emplace_back();
    info.NameModel = Scene.Entries[size_t(entry)].NameModel;
    info.TriangleModel = Scene.Entries[size_t(entry)].TriangleModel;
    return info;
}

void CBackSaves::SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value)
{
    MakeSave(entry).*field = value;
}

// Flags only: places and alphas of a running scene stay as they are.
void CBackSaves::ApplySavedStates()
{
    constexpr std::pair<std::optional<int> SObjectSaveInfo::*, int SBackFlags::*> fields[] = {
        {&SObjectSaveInfo::Visible, &SBackFlags::Visible},       {&SObjectSaveInfo::Open, &SBackFlags::Open},
        {&SObjectSaveInfo::PickAlways, &SBackFlags::PickAlways}, {&SObjectSaveInfo::Update, &SBackFlags::Update},
        {&SObjectSaveInfo::Render2D, &SBackFlags::Render2D},     {&SObjectSaveInfo::Layer, &SBackFlags::LayerMark},
    };
    const SBaseSaveInfo* list = FindSaveList();
    if (!list)
    {
        return;
    }
    for (const SObjectSaveInfo& info : list->Objects)
    {
        const int index = info.NameModel.empty() ? Scene.GetEntryIndexByTriangleName(info.TriangleModel)
                                                 : Scene.GetEntryIndexByName(info.NameModel);
        SBackObject* entry = Scene.GetEntry(index);
        if (!entry || entry->NameModel != info.NameModel || entry->TriangleModel != info.TriangleModel)
        {
            continue; // a value of the scene's class, or of an older version of the scene
        }
        for (const auto& [saved, flag] : fields)
        {
            if (info.*saved && !(flag == &SBackFlags::Visible && Scene.Fades->IsFading(index)))
            {
                entry->*flag = *(info.*saved);
            }
        }
    }
}

void CBackSaves::Clear()
{
    SProgressInfo& progress = TempPlayer.GetCurrentProgress();
    const auto isOwn = [&](const auto& record) { return IsSameScene(record.Name, Scene.GetName()); };
    std::erase_if(progress.BackSaves, isOwn);
    if (!Scene.IsRegion())
    {
        return;
    }
    std::erase_if(progress.GlobalSaves, isOwn);
    if (SBackSaveInfo* owner = Scene.OwnerScene ? Find(progress.BackSaves, Scene.OwnerScene->GetName()) : nullptr)
    {
        std::erase_if(owner->Lists, isOwn);
    }
}
