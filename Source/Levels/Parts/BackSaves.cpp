#include "Levels/Parts/BackSaves.h"

#include "Levels/BaseBack.h"
#include "Levels/Parts/EntryFades.h"
#include "Tavo/Core/Find.h"

namespace {

bool IsSameScene(Str a, Str b) // "Back_37.KVTM" goes with "Back_37.xml"
{
    return kvt::EqualNoCase(a.substr(0, a.rfind(L'.')), b.substr(0, b.rfind(L'.')));
}

}

std::wstring CBackSaves::GetOwnerName() const
{
    return Scene.IsGlobalRegion() ? std::wstring() : Scene.GetLevelName();
}

const SObjectSaveInfo* CBackSaves::FindSave(int entry) const
{
    const SBackObject& object = *Scene.GetEntry(entry);
    const SBaseSaveInfo* list = TempPlayer.GetCurrentProgress().FindSaves(GetOwnerName(), Scene.GetName());
    return list ? list->Find(object.NameModel, object.TriangleModel) : nullptr;
}

void CBackSaves::SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value)
{
    const SBackObject& object = *Scene.GetEntry(entry);
    SBaseSaveInfo& list = TempPlayer.GetCurrentProgress().MakeSaves(GetOwnerName(), Scene.GetName());
    list.Make(object.NameModel, object.TriangleModel).*field = value;
}

// Flags only: places and alphas of a running scene stay as they are.
void CBackSaves::ApplySavedStates()
{
    constexpr std::pair<std::optional<int> SObjectSaveInfo::*, int SBackFlags::*> fields[] = {
        {&SObjectSaveInfo::Visible, &SBackFlags::Visible},       {&SObjectSaveInfo::Open, &SBackFlags::Open},
        {&SObjectSaveInfo::PickAlways, &SBackFlags::PickAlways}, {&SObjectSaveInfo::Update, &SBackFlags::Update},
        {&SObjectSaveInfo::Render2D, &SBackFlags::Render2D},     {&SObjectSaveInfo::Layer, &SBackFlags::LayerMark},
    };
    const SBaseSaveInfo* list = TempPlayer.GetCurrentProgress().FindSaves(GetOwnerName(), Scene.GetName());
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
            if (info.*saved && !(flag == &SBackFlags::Visible && Fades.IsFading(index)))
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
    SBackSaveInfo* owner = kvt::Find(progress.BackSaves, Scene.GetLevelName(), &SBackSaveInfo::Name);
    if (owner)
    {
        std::erase_if(owner->Lists, isOwn);
    }
}
