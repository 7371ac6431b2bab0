#include "Logic/LogicDefine.h"

#include <algorithm>
#include <span>

// ---- The words of scripts

namespace {

struct SWord
{
    std::wstring_view Word;
    int Code;
};

constexpr SWord ObjectOperations[] = {
    {L"Visible", Op::Visible},
    {L"Open", Op::Open},
    {L"Add", Op::Add},
    {L"Delete", Op::Delete},
    {L"Run", Op::Run},
    {L"Start", Op::Run},
    {L"Play", Op::Run},
    {L"Cursor", Op::Cursor},
    {L"Update", Op::Update},
    {L"VisibleMask", Op::VisibleMask},
    {L"Stop", Op::Stop},
    {L"Close", Op::Close},
    {L"Render2D", Op::Render2D},
    {L"TopRender", Op::TopRender},
    {L"SetTextTips", Op::SetTextTips},
    {L"OpenAlwaysPick", Op::OpenAlwaysPick},
    {L"Sinhronize", Op::Sinhronize},
    {L"LoadTexture", Op::LoadTexture},
};

constexpr SWord ActionTypes[] = {
    {L"ObjTri", ActionType::ObjTri},
    {L"Obj", ActionType::Obj},
    {L"Sadanie_simple", ActionType::Sadanie_simple},
    {L"Sadanie_complex", ActionType::Sadanie_complex},
    {L"Sadanie_complex_kusok", ActionType::Sadanie_complex_kusok},
    {L"Level", ActionType::Level},
    {L"End", ActionType::End},
    {L"Beg", ActionType::Beg},
    {L"Rolik", ActionType::Rolik},
    {L"Predmet", ActionType::Predmet},
    {L"AmbientSound", ActionType::AmbientSound},
    {L"Sound", ActionType::Sound},
    {L"Musik", ActionType::Musik},
    {L"Action", ActionType::Action},
    {L"ActionE", ActionType::ActionE},
    {L"Region", ActionType::Region},
    {L"Music", ActionType::Music},
    {L"GlobalAmbientSound", ActionType::GlobalAmbientSound},
    {L"BackMainMenu", ActionType::BackMainMenu},
    {L"SetType", ActionType::SetType},
    {L"SetPredmet", ActionType::SetPredmet},
    {L"Dialog", ActionType::Dialog},
    {L"DialogHelpMessage", ActionType::DialogHelpMessage},
    {L"PageVHBook", ActionType::PageVHBook},
    {L"Collection", ActionType::Collection},
    {L"Morf", ActionType::Morf},
    {L"Animation", ActionType::Animation},
    {L"FrameAnim", ActionType::FrameAnim},
    {L"MaxAnim", ActionType::MaxAnim},
    {L"MaxAnim2", ActionType::MaxAnim2},
    {L"MoveSpline", ActionType::MoveSpline},
    {L"AnimModelLoop", ActionType::AnimModelLoop},
    {L"MoveTexture", ActionType::MoveTexture},
    {L"AnimationList", ActionType::AnimationList},
    {L"GamePanel", ActionType::GamePanel},
    {L"Dnevnik", ActionType::Dnevnik},
    {L"Goal", ActionType::Goal},
    {L"HelpMessage", ActionType::HelpMessage},
    {L"Camera", ActionType::Camera},
    {L"Wait", ActionType::Wait},
    {L"Overlay", ActionType::Overlay},
    {L"HintText", ActionType::HintText},
    {L"Tips", ActionType::Tips},
    {L"MapLocation", ActionType::MapLocation},
    {L"Hint", ActionType::Hint},
    {L"NamedValue", ActionType::NamedValue},
    {L"BackLevel", ActionType::BackLevel},
    {L"InteractivePredmet", ActionType::InteractivePredmet},
};

constexpr SWord ConditionTypes[] = {
    {L"Visible", Condition::Visible},
    {L"NoVisible", Condition::NoVisible},
    {L"Open", Condition::Open},
    {L"NoOpen", Condition::NoOpen},
    {L"Delete", Condition::Delete},
    {L"NoDelete", Condition::NoDelete},
    {L"Exist", Condition::Exist},
    {L"NoExist", Condition::NoExist},
    {L"CountRestKus", Condition::CountRestKus},
    {L"Cursor", Condition::Cursor},
    {L"Update", Condition::Update},
    {L"NoUpdate", Condition::NoUpdate},
    {L"RefQual", Condition::RefQual},
    {L"RefNoQual", Condition::RefNoQual},
    {L"Count", Condition::Count},
    {L"IsRandomLess", Condition::IsRandomLess},
};

constexpr SWord ActionIfTypes[] = {
    {L"ObjTri", ActionType::ObjTri},
    {L"Obj", ActionType::Obj},
    {L"Sadanie_simple", ActionType::Sadanie_simple},
    {L"Sadanie_complex", ActionType::Sadanie_complex},
    {L"Predmet", ActionType::Predmet},
};

int FindWord(std::span<const SWord> table, std::wstring_view word)
{
    for (const SWord& entry : table)
    {
        if (kvt::EqualNoCase(entry.Word, word))
        {
            return entry.Code;
        }
    }
    return UnknownWord;
}

}

int GetObjectOperation(std::wstring_view word)
{
    return FindWord(ObjectOperations, word);
}

int GetActionType(std::wstring_view word)
{
    return FindWord(ActionTypes, word);
}

int GetConditionType(std::wstring_view word)
{
    return FindWord(ConditionTypes, word);
}

int GetActionIfType(std::wstring_view word)
{
    return FindWord(ActionIfTypes, word);
}

std::wstring IfSuffix(size_t branch)
{
    return L"_if" + std::to_wstring(std::min<size_t>(branch + 1, 15));
}

bool SBackAction::IsEqual(const SBackAction& other, int mask) const
{
    const bool same[] = {
        Operation == other.Operation, Type == other.Type,     par1 == other.par1,     par2 == other.par2,
        par3 == other.par3,           par4 == other.par4,     par5 == other.par5,     par_i1 == other.par_i1,
        par_i2 == other.par_i2,       par_i3 == other.par_i3, par_i4 == other.par_i4, par_f1 == other.par_f1,
        par_f2 == other.par_f2,       par_f3 == other.par_f3, par_f4 == other.par_f4,
    };
    for (size_t bit = 0; bit < std::size(same); bit++)
    {
        if ((mask >> bit & 1) && !same[bit])
        {
            return false;
        }
    }
    return true;
}

// ---- Look-ups

namespace {

// The value of a key, or null. Works for plain and const maps alike.
template <class M> auto Find(M& map, std::wstring_view key) -> decltype(&map.begin()->second)
{
    const auto found = map.find(key);
    return found == map.end() ? nullptr : &found->second;
}

template <class M>
auto Find(M& map, std::wstring_view category, std::wstring_view name) -> decltype(&map.begin()->second.begin()->second)
{
    auto* objects = Find(map, category);
    return objects ? Find(*objects, name) : nullptr;
}

template <class M> typename M::mapped_type& Make(M& map, std::wstring_view key)
{
    const auto found = map.find(key);
    return found != map.end() ? found->second : map[std::wstring(key)];
}

SLogicKusok* FindKusok(SLogicComplexObject* object, int number)
{
    if (!object)
    {
        return nullptr;
    }
    const auto piece = std::ranges::find(object->Kuski, number, &SLogicKusok::Number);
    return piece == object->Kuski.end() ? nullptr : &*piece;
}

void MergeCounters(NoCaseMap<SLogicCounter>& counters, const NoCaseMap<SLogicCounter>& saved)
{
    for (auto& [name, counter] : counters)
    {
        if (const SLogicCounter* old = Find(saved, name))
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
        Items[category + L"/" + object].insert(item);
    }
}

const SBackActionList* SLogicActions::FindActionList(std::wstring_view name) const
{
    return Find(Episode, name);
}

const SBackActionList* SLogicActions::FindLevelAction(std::wstring_view scene, std::wstring_view name) const
{
    const SLogicBackActions* back = Find(Backs, scene);
    return back ? Find(back->Lists, name) : nullptr;
}

const SBackActionList* SLogicActions::FindSubRegionAction(std::wstring_view scene, std::wstring_view region,
                                                          std::wstring_view name) const
{
    const SLogicBackActions* back = Find(Backs, scene);
    return back ? Find(back->Regions, region, name) : nullptr;
}

const SBackActionList* SLogicActions::FindRegionAction(std::wstring_view region, std::wstring_view name) const
{
    return Find(Regions, region, name);
}

bool SLogicActions::FindActionPartner(std::wstring_view prefix, std::wstring_view a, std::wstring_view b) const
{
    const auto join = [&](std::wstring_view first, std::wstring_view second) {
        return std::wstring(prefix) + L"_" + std::wstring(first) + L"_" + std::wstring(second);
    };
    return FindActionList(join(a, b)) || FindActionList(join(b, a));
}

bool SLogicActions::HasActionWithToken(std::wstring_view prefix, std::wstring_view name) const
{
    const std::wstring start = kvt::ToLower(std::wstring(prefix) + L"_");
    const std::wstring asFirst = start + kvt::ToLower(name) + L"_";
    const std::wstring asSecond = L"_" + kvt::ToLower(name);
    return std::ranges::any_of(Episode, [&](const auto& entry) {
        const std::wstring list = kvt::ToLower(entry.first);
        return list.starts_with(asFirst) ||
               (list.starts_with(start) && list.size() > start.size() + asSecond.size() && list.ends_with(asSecond));
    });
}

// ---- The state of the story

int SLogicSave::GetLogicValue(std::wstring_view category, std::wstring_view name) const
{
    const SLogicSimpleObject* object = FindLogicValue(category, name);
    return object ? object->State : 0;
}

void SLogicSave::SetLogicValue(std::wstring_view category, std::wstring_view name, int value)
{
    Make(Make(Simple, category), name).State = value;
}

const SLogicSimpleObject* SLogicSave::FindLogicValue(std::wstring_view category, std::wstring_view name) const
{
    return Find(Simple, category, name);
}

SLogicSimpleObject* SLogicSave::FindLogicValue(std::wstring_view category, std::wstring_view name)
{
    return Find(Simple, category, name);
}

const SLogicComplexObject* SLogicSave::FindComplexObject(std::wstring_view category, std::wstring_view name) const
{
    return Find(Complex, category, name);
}

SLogicComplexObject* SLogicSave::FindComplexObject(std::wstring_view category, std::wstring_view name)
{
    return Find(Complex, category, name);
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
    added = object;
    if (category != L"push")
    {
        return;
    }
    if (const int* count = Find(PushInfo.Counts, name); count && added.PushCount == 0)
    {
        added.PushCount = *count;
    }
    if (const auto* items = Find(PushInfo.Items, std::wstring(category) + L"/" + std::wstring(name)))
    {
        added.PushItems = *items;
    }
}

void SLogicSave::AddComplexObject(std::wstring_view category, std::wstring_view name, const SLogicComplexObject& object)
{
    SLogicComplexObject& added = Make(Make(Complex, category), name);
    added = object;
    added.Name = name;
    if (const auto* items = Find(PushInfo.Items, std::wstring(category) + L"/" + std::wstring(name)))
    {
        added.PushItems = *items;
    }
}

void SLogicSave::RemoveSimpleObject(std::wstring_view category, std::wstring_view name)
{
    if (auto* objects = Find(Simple, category))
    {
        objects->erase(std::wstring(name));
    }
}

void SLogicSave::RemoveComplexObject(std::wstring_view category, std::wstring_view name)
{
    if (auto* objects = Find(Complex, category))
    {
        objects->erase(std::wstring(name));
    }
}

void SLogicSave::DeleteKusok(std::wstring_view category, std::wstring_view name, int number)
{
    if (SLogicKusok* piece = FindKusok(FindComplexObject(category, name), number))
    {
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
    if (SLogicKusok* piece = FindKusok(FindComplexObject(category, name), number))
    {
        piece->TipsText = text;
    }
}

// ---- What is left to do

const SLogicBackCounter* SLogicSave::FindBackCounter(std::wstring_view scene) const
{
    return Find(Backs, scene);
}

SLogicBackCounter* SLogicSave::FindBackCounter(std::wstring_view scene)
{
    return Find(Backs, scene);
}

bool SLogicSave::IsBackBegPending(std::wstring_view scene) const
{
    const SLogicBackCounter* counter = FindBackCounter(scene);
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
    const SLogicBackCounter* counter = FindBackCounter(scene);
    return !counter || counter->Rest <= 0;
}

bool SLogicSave::IsRegionDone(std::wstring_view region) const
{
    const SLogicCounter* counter = Find(Regions, region);
    return !counter || counter->Rest <= 0;
}

bool SLogicSave::IsSubRegionDone(std::wstring_view scene, std::wstring_view region) const
{
    const SLogicBackCounter* back = FindBackCounter(scene);
    const SLogicCounter* counter = back ? Find(back->Regions, region) : nullptr;
    return !counter || counter->Rest <= 0;
}

void SLogicSave::SetRegionRestCount(std::wstring_view region, int n)
{
    Make(Regions, region).Rest = std::max(0, n);
}

void SLogicSave::SetSubRegionRestCount(std::wstring_view scene, std::wstring_view region, int n)
{
    Make(Make(Backs, scene).Regions, region).Rest = std::max(0, n);
}

int SLogicSave::GetRef(const SBackActionList& list) const
{
    const int* moved = Find(Refs, list.Key);
    return std::max(1, moved ? *moved : list.Ref);
}

void SLogicSave::CountDownRef(const SBackActionList& list)
{
    if (const int ref = GetRef(list); ref > 1)
    {
        Refs[list.Key] = ref - 1;
    }
}

void SLogicSave::MergeFrom(const SLogicSave& saved)
{
    if (!saved.Name.empty())
    {
        Name = saved.Name;
    }
    CurrentBack = saved.CurrentBack;
    TransitionFlag = saved.TransitionFlag;
    EndCount = saved.EndCount;
    for (auto& [scene, counter] : Backs)
    {
        if (const SLogicBackCounter* old = Find(saved.Backs, scene))
        {
            static_cast<SLogicCounter&>(counter) = *old;
            MergeCounters(counter.Regions, old->Regions);
        }
    }
    MergeCounters(Regions, saved.Regions);
    for (const auto& [category, objects] : saved.Simple)
    {
        for (const auto& [name, object] : objects)
        {
            Simple[category][name] = object;
        }
    }
    for (const auto& [category, objects] : saved.Complex)
    {
        for (const auto& [name, object] : objects)
        {
            Complex[category][name] = object;
        }
    }
    for (const auto& [key, ref] : saved.Refs)
    {
        if (Actions && HasList(*Actions, key))
        {
            Refs[key] = ref;
        }
    }
}
