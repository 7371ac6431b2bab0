/*
 * Holds the rules for reading and changing the story's state, and for finding the action lists
 * that belong to it. The finders answer null for an unknown name, and the questions built on them
 * turn that into a default such as 0 or "done". Adding an object also copies in what PushInfo has
 * collected for it, so PushInfo has to be filled first. MergeFrom lays a saved state over one
 * already set up, and keeps counters and references only where the present state still has a place
 * for them.
 */
#include "Logic/LogicDefine.h"

#include "Tavo/Core/Find.h"

using kvt::Lookup;

namespace {

// Finds the entry or creates a default one. Looking first means that a string is built from the
// key only when the entry is missing.
template <class M> typename M::mapped_type& Make(M& map, std::wstring_view key)
{
    auto* known = Lookup(map, key);
    return known ? *known : map[std::wstring(key)];
}

// Saved objects overwrite those of the same name and are added where there are none; objects the
// save does not know stay as they are.
template <class M> void TakeObjects(M& categories, const M& saved)
{
    for (const auto& [category, objects] : saved)
    {
        for (const auto& [name, object] : objects)
        {
            categories[category][name] = object;
        }
    }
}

bool IsUsedUp(const SLogicCounter* counter) // so is one that does not exist
{
    return !counter || counter->Rest <= 0;
}

// Only names already in counters are taken over. With A 3 and B 2 here, and A 1 and C 5 saved, the
// outcome is A 1 and B 2; C is dropped.
void MergeCounters(NoCaseMap<SLogicCounter>& counters, const NoCaseMap<SLogicCounter>& saved)
{
    for (auto& [name, counter] : counters)
    {
        if (const SLogicCounter* old = Lookup(saved, name))
        {
            counter = *old;
        }
    }
}

bool HasList(const SLogicActions& actions, std::wstring_view key)
{
    // "scene|close-up|name": no part holds a "|"
    const size_t first = key.find(L'|');
    const size_t second = first == key.npos ? key.npos : key.find(L'|', first + 1);
    if (second == key.npos)
    {
        return false;
    }
    const std::wstring_view scene = key.substr(0, first);
    const std::wstring_view region = key.substr(first + 1, second - first - 1);
    const std::wstring_view name = key.substr(second + 1);
    // Empty parts choose the place to search: "||intro" is a list of the episode, "|box|open" one
    // of the close-up box, "hall||open" one of the scene hall, and "hall|box|open" one of the
    // close-up within that scene.
    if (scene.empty())
    {
        return region.empty() ? actions.FindActionList(name) : actions.FindRegionAction(region, name);
    }
    return region.empty() ? actions.FindLevelAction(scene, name) : actions.FindSubRegionAction(scene, region, name);
}

}

// ---- What the files of an episode say

void SLogicPushInfo::AddInteractivePredmet(Str item, Str zoneClass, Str category, Str object)
{
    if (kvt::EqualNoCase(zoneClass, L"simple") || kvt::EqualNoCase(zoneClass, L"complex"))
    {
        // The key has the form "category/object", which AddSimpleObject and AddComplexObject build
        // again to fetch the items; all three must agree on it.
        Items[category + L"/" + object].insert(item);
    }
}

const SBackActionList* SLogicActions::FindActionList(std::wstring_view name) const
{
    return Lookup(Episode, name);
}

const SBackActionList* SLogicActions::FindLevelAction(std::wstring_view scene, std::wstring_view name) const
{
    const SLogicBackActions* back = Lookup(Backs, scene);
    return back ? Lookup(back->Lists, name) : nullptr;
}

const SBackActionList* SLogicActions::FindSubRegionAction(std::wstring_view scene, std::wstring_view region,
                                                          std::wstring_view name) const
{
    const SLogicBackActions* back = Lookup(Backs, scene);
    return back ? Lookup(back->Regions, region, name) : nullptr;
}

const SBackActionList* SLogicActions::FindRegionAction(std::wstring_view region, std::wstring_view name) const
{
    return Lookup(Regions, region, name);
}

bool SLogicActions::FindActionPartner(std::wstring_view prefix, std::wstring_view a, std::wstring_view b) const
{
    const auto join = [&](std::wstring_view first, std::wstring_view second) {
        return std::wstring(prefix) + L"_" + std::wstring(first) + L"_" + std::wstring(second);
    };
    // The order of the two names does not matter: with the prefix "use", both use_key_door and
    // use_door_key answer for key and door.
    return FindActionList(join(a, b)) || FindActionList(join(b, a));
}

bool SLogicActions::HasActionWithToken(std::wstring_view prefix, std::wstring_view name) const
{
    const std::wstring start = kvt::ToLower(std::wstring(prefix) + L"_");
    // For "use" and "key", this start is "use_key_" and the ending below is "_key". Both are in
    // lower case, like the list names they are compared with.
    const std::wstring asFirst = start + kvt::ToLower(name) + L"_";
    const std::wstring asSecond = L"_" + kvt::ToLower(name);
    return std::ranges::any_of(Episode, [&](const auto& entry) {
        const std::wstring list = kvt::ToLower(entry.first);
        // The size test demands a first name before the ending. The text use_door_key has 12
        // characters, more than 4 + 4, and matches; use_key has 7 and does not, as its only name
        // would otherwise be counted as the second.
        return list.starts_with(asFirst) ||
               (list.starts_with(start) && list.size() > start.size() + asSecond.size() && list.ends_with(asSecond));
    });
}

// ---- The state of the story

SLogicKusok* SLogicComplexObject::FindKusok(int number)
{
    return kvt::Find(Kuski, number, &SLogicKusok::Number);
}

bool SLogicComplexObject::IsKusokPresent(int number) const
{
    const SLogicKusok* piece = kvt::Find(Kuski, number, &SLogicKusok::Number);
    return piece && piece->Present;
}

int SLogicSave::GetLogicValue(std::wstring_view category, std::wstring_view name) const
{
    const SLogicSimpleObject* object = FindLogicValue(category, name);
    // An unknown object reads as 0, just like one whose state is 0; FindLogicValue tells the two
    // apart.
    return object ? object->State : 0;
}

void SLogicSave::SetLogicValue(std::wstring_view category, std::wstring_view name, int value)
{
    // Creates the category and the object when they are missing, unlike SetComplexObjectValue,
    // which leaves an unknown object out.
    Make(Make(Simple, category), name).State = value;
}

const SLogicSimpleObject* SLogicSave::FindLogicValue(std::wstring_view category, std::wstring_view name) const
{
    return Lookup(Simple, category, name);
}

SLogicSimpleObject* SLogicSave::FindLogicValue(std::wstring_view category, std::wstring_view name)
{
    return Lookup(Simple, category, name);
}

const SLogicComplexObject* SLogicSave::FindComplexObject(std::wstring_view category, std::wstring_view name) const
{
    return Lookup(Complex, category, name);
}

SLogicComplexObject* SLogicSave::FindComplexObject(std::wstring_view category, std::wstring_view name)
{
    return Lookup(Complex, category, name);
}

int SLogicSave::GetComplexObjectValue(std::wstring_view category, std::wstring_view name) const
{
    const SLogicComplexObject* object = FindComplexObject(category, name);
    return object ? object->State : 0;
}

void SLogicSave::SetComplexObjectValue(std::wstring_view category, std::wstring_view name, int value)
{
    if (SLogicComplexObject* object = FindComplexObject(category, name))
    {
        object->State = value;
    }
}

void SLogicSave::AddSimpleObject(std::wstring_view category, std::wstring_view name, const SLogicSimpleObject& object)
{
    SLogicSimpleObject& added = Make(Make(Simple, category), name);
    // An object already known by this name is replaced whole, its state included.
    added = object;
    if (category != L"push")
    {
        return;
    }
    // The collected count is only a fallback: a PushCount that the object brings along, if not 0,
    // stays.
    if (const int* count = Lookup(PushInfo.Counts, name); count && added.PushCount == 0)
    {
        added.PushCount = *count;
    }
    if (const auto* items = Lookup(PushInfo.Items, std::wstring(category) + L"/" + std::wstring(name)))
    {
        added.PushItems = *items;
    }
}

void SLogicSave::AddComplexObject(std::wstring_view category, std::wstring_view name, const SLogicComplexObject& object)
{
    SLogicComplexObject& added = Make(Make(Complex, category), name);
    added = object;
    // The copy has just overwritten Name, so it is set after it; it then matches the key under
    // which the object is stored.
    added.Name = name;
    if (const auto* items = Lookup(PushInfo.Items, std::wstring(category) + L"/" + std::wstring(name)))
    {
        added.PushItems = *items;
    }
}

void SLogicSave::RemoveSimpleObject(std::wstring_view category, std::wstring_view name)
{
    if (auto* objects = Lookup(Simple, category))
    {
        // Erasing an unknown name does nothing, and the category remains even when its last object
        // is gone.
        objects->erase(std::wstring(name));
    }
}

void SLogicSave::RemoveComplexObject(std::wstring_view category, std::wstring_view name)
{
    if (auto* objects = Lookup(Complex, category))
    {
        objects->erase(std::wstring(name));
    }
}

void SLogicSave::DeleteKusok(std::wstring_view category, std::wstring_view name, int number)
{
    SLogicComplexObject* object = FindComplexObject(category, name);
    if (SLogicKusok* piece = object ? object->FindKusok(number) : nullptr)
    {
        // The piece is marked, not erased, so FindKusok still finds its number. Loops that count
        // up until a number is missing, such as GroupHogPieces, depend on that.
        piece->Present = 0;
    }
}

int SLogicSave::GetCountRestKus(std::wstring_view category, std::wstring_view name) const
{
    const SLogicComplexObject* object = FindComplexObject(category, name);
    return object
               ? int(std::ranges::count_if(object->Kuski, [](const SLogicKusok& piece) { return piece.Present != 0; }))
               : 0;
}

bool SLogicSave::IsComplexObjectDone(std::wstring_view category, std::wstring_view name) const
{
    // An object that is unknown or has no pieces has a count of 0 and so is done too.
    return GetCountRestKus(category, name) == 0;
}

void SLogicSave::SetSimpleObjectTips(std::wstring_view category, std::wstring_view name, Str text)
{
    if (SLogicSimpleObject* object = FindLogicValue(category, name))
    {
        object->TipsText = text;
    }
}

void SLogicSave::SetComplexObjectTips(std::wstring_view category, std::wstring_view name, Str text)
{
    if (SLogicComplexObject* object = FindComplexObject(category, name))
    {
        object->TipsText = text;
    }
}

void SLogicSave::SetKusokTips(std::wstring_view category, std::wstring_view name, int number, Str text)
{
    SLogicComplexObject* object = FindComplexObject(category, name);
    if (SLogicKusok* piece = object ? object->FindKusok(number) : nullptr)
    {
        piece->TipsText = text;
    }
}

// ---- What is left to do

const SLogicBackCounter* SLogicSave::FindBackCounter(std::wstring_view scene) const
{
    return Lookup(Backs, scene);
}

SLogicBackCounter* SLogicSave::FindBackCounter(std::wstring_view scene)
{
    return Lookup(Backs, scene);
}

bool SLogicSave::IsBackBegPending(std::wstring_view scene) const
{
    const SLogicBackCounter* counter = FindBackCounter(scene);
    // A scene without a counter is pending forever, since DecBackBegCount creates none. With Beg
    // at 1, a single count down ends it, and values below 0 stay ended.
    return !counter || counter->Beg > 0;
}

void SLogicSave::DecBackBegCount(std::wstring_view scene)
{
    if (SLogicBackCounter* counter = FindBackCounter(scene))
    {
        counter->Beg--;
    }
}

bool SLogicSave::IsBackDone(std::wstring_view scene) const
{
    return IsUsedUp(FindBackCounter(scene));
}

bool SLogicSave::IsRegionDone(std::wstring_view region) const
{
    return IsUsedUp(Lookup(Regions, region));
}

bool SLogicSave::IsSubRegionDone(std::wstring_view scene, std::wstring_view region) const
{
    const SLogicBackCounter* back = FindBackCounter(scene);
    // An unknown scene answers as done, and so does an unknown close-up within a known scene.
    return !back || IsUsedUp(Lookup(back->Regions, region));
}

void SLogicSave::SetRegionRestCount(std::wstring_view region, int n)
{
    // The counter is created if missing, and a negative count is stored as 0.
    Make(Regions, region).Rest = std::max(0, n);
}

void SLogicSave::SetSubRegionRestCount(std::wstring_view scene, std::wstring_view region, int n)
{
    Make(Make(Backs, scene).Regions, region).Rest = std::max(0, n);
}

int SLogicSave::GetRef(const SBackActionList& list) const
{
    const int* moved = Lookup(Refs, list.Key);
    // The count kept in the state goes before the one in the list, and anything below 1 reads as
    // 1.
    return std::max(1, moved ? *moved : list.Ref);
}

void SLogicSave::CountDownRef(const SBackActionList& list)
{
    // A list with Ref 3 goes to 2 and then 1, where it stays. Only the state changes; the list
    // itself is const and keeps its 3.
    if (const int ref = GetRef(list); ref > 1)
    {
        Refs[list.Key] = ref - 1;
    }
}

void SLogicSave::MergeFrom(const SLogicSave& saved)
{
    // An empty saved name would wipe out the one already set, so it is passed over.
    if (!saved.Name.empty())
    {
        Name = saved.Name;
    }
    CurrentBack = saved.CurrentBack;
    TransitionFlag = saved.TransitionFlag;
    EndCount = saved.EndCount;
    // The loop runs over the present scenes, so a scene found only in the save gets no counter.
    for (auto& [scene, counter] : Backs)
    {
        if (const SLogicBackCounter* old = Lookup(saved.Backs, scene))
        {
            // Only the SLogicCounter part is assigned. Copying the whole counter would replace
            // Regions as well, and with it the close-ups that the save does not know; these are
            // merged by name instead.
            static_cast<SLogicCounter&>(counter) = *old;
            MergeCounters(counter.Regions, old->Regions);
        }
    }
    MergeCounters(Regions, saved.Regions);
    // Objects, unlike counters, come over even when the present state lacks them.
    TakeObjects(Simple, saved.Simple);
    TakeObjects(Complex, saved.Complex);
    for (const auto& [key, ref] : saved.Refs)
    {
        // A saved reference count is kept only while its action list still exists; without Actions
        // none can be checked, and none is taken.
        if (Actions && HasList(*Actions, key))
        {
            Refs[key] = ref;
        }
    }
}

// ---- What scripts have changed on the objects of a scene

const SObjectSaveInfo* SBaseSaveInfo::Find(Str model, Str mesh) const
{
    // Model and mesh together identify an object, and both must match exactly, case included.
    return kvt::FindIf(Objects, [&](const SObjectSaveInfo& object) {
        return object.NameModel == model && object.TriangleModel == mesh;
    });
}

SObjectSaveInfo& SBaseSaveInfo::Make(Str model, Str mesh)
{
    if (const SObjectSaveInfo* known = Find(model, mesh))
    {
        // Find is shared with const callers and answers a const pointer; the cast is allowed
        // because this method is not const and Objects is its own.
        return const_cast<SObjectSaveInfo&>(*known);
    }
    SObjectSaveInfo& object = Objects.emplace_back();
    object.NameModel = model;
    object.TriangleModel = mesh;
    return object;
}
