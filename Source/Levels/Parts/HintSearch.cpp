#include "Levels/Parts/HintSearch.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Random.h"

#include <algorithm>

namespace {

// Calls with each active zone and its object of the story.
template <class F> void ForEachActive(const std::vector<SBackZone>& zones, EZoneKind kind, F call)
{
    for (const SBackZone& zone : zones)
    {
        const SLogicSimpleObject* object = CurrentLogic().FindLogicValue(ToWord(kind), zone.Name);
        if (object && object->State == ZoneActive)
        {
            call(zone, *object);
        }
    }
}

template <class F> void ForEachActive(const std::vector<SBackComplexZone>& zones, EZoneKind kind, F call)
{
    for (const SBackComplexZone& zone : zones)
    {
        const SLogicComplexObject* object = CurrentLogic().FindComplexObject(ToWord(kind), zone.Name);
        if (object && object->State == ZoneActive)
        {
            call(zone, *object);
        }
    }
}

bool IsKnownItem(Str item)
{
    return !g_pLogic || g_pLogic->GetPredmets().PushPredmets.contains(item);
}

// What the player can use on a place: its namesake first, then another accepted item. Empty: nothing, or not enough
// pieces.
std::wstring ChooseItem(Str zone, const std::set<std::wstring>& accepted, int count)
{
    const auto has = [&](Str item) { return TempPlayer.GetPredmetCount(item) >= std::max(1, count); };
    if (has(zone))
    {
        return zone;
    }
    if (const std::wstring* item = kvt::FindIf(accepted, has))
    {
        return *item;
    }
    return g_pGamePanel && g_pGamePanel->IsInHog2PushList(zone) ? zone : std::wstring();
}

// The same for an item that is already in the hand.
std::wstring ChooseCarried(Str carried, Str zone, const std::set<std::wstring>& accepted, int count)
{
    const bool fits = TempPlayer.HasPredmet(zone) ? carried == zone : accepted.contains(carried);
    return fits && TempPlayer.GetPredmetCount(carried) >= count ? carried : std::wstring();
}

}

// ---- Questions to the scripts. They ask what a click would run, in its order, and change nothing.

bool CHintSearch::QueryZoneResponse(int index, Str zoneClass, EZoneKind kind, Str zone, const SActionQuery* query)
{
    const SBackObject* entry = Scene.GetEntry(index);
    if (!Scene.Episode || !entry || !entry->Update)
    {
        return false;
    }
    // A plain question asks whether a click goes through: the first list that says no decides, and the answer is false.
    // A search asks whether a list has the record: the first that has it decides, and the answer is true.
    const bool search = query && query->Match;
    const auto isDecided = [&](Str name) {
        return (Scene.RunBackAction(L"mc_" + name, RunType::Ask, query) != 0) == search;
    };
    if (isDecided(entry->TriangleModel))
    {
        return search;
    }
    if (!entry->CanBePicked())
    {
        return false;
    }
    if (zoneClass.empty())
    {
        return !search;
    }
    if (kind == EZoneKind::None || zone.empty())
    {
        return isDecided(zoneClass) ? search : !search;
    }
    if (isDecided(ToWord(kind) + L"_" + zone) || isDecided(ToWord(kind)) || isDecided(zoneClass))
    {
        return search;
    }
    return zoneClass == SimpleZone ? QueryZoneDelAction(kind, zone, query)
                                   : QueryPieceDelAction(index, kind, zone, query);
}

bool CHintSearch::QueryZoneDelAction(EZoneKind kind, Str zone, const SActionQuery* query)
{
    const std::wstring name = L"del_" + ToWord(kind) + L"_" + zone;
    if (kind == EZoneKind::SceneFind || kind == EZoneKind::Hint) // a click on them runs nothing
    {
        return !(query && query->Match);
    }
    const bool leadsOn = Describe(kind).OnClick == SZoneKind::LeadsOn;
    return leadsOn ? Scene.RunAction(name, RunType::Ask, query) : Scene.Episode->RunAction(name, RunType::Ask, query);
}

bool CHintSearch::QueryPieceDelAction(int entry, EZoneKind kind, Str zone, const SActionQuery* query)
{
    const bool search = query && query->Match;
    if (kind != EZoneKind::Find && kind != EZoneKind::Push)
    {
        return !search;
    }
    const std::wstring done = L"del_" + ToWord(kind) + L"_" + zone;
    const auto isDecided = [&](Str name) {
        return (Scene.Episode->RunAction(name, RunType::Ask, query) != 0) == search;
    };
    if (isDecided(L"del_" + Scene.Entries[entry].TriangleModel) || isDecided(done + L"_kus"))
    {
        return search;
    }
    const bool last = Scene.Zones->IsComplexPieceState(kind, zone, entry);
    return last ? Scene.Episode->RunAction(done, RunType::Ask, query) : !search;
}

bool CHintSearch::CanUseItemOnZone(Str item, int entry, Str zoneClass, EZoneKind kind, Str zone, bool countCheck)
{
    if (kind == EZoneKind::Push || (Describe(kind).OnClick == SZoneKind::UsesNamesake && item == zone))
    {
        const SLogicSimpleObject* simple = CurrentLogic().FindLogicValue(ToWord(kind), zone);
        const SLogicComplexObject* complex = CurrentLogic().FindComplexObject(ToWord(kind), zone);
        if (item == zone || (simple && simple->PushItems.contains(item)) ||
            (complex && complex->PushItems.contains(item)))
        {
            return kind != EZoneKind::Push || !countCheck || !simple ||
                   TempPlayer.GetPredmetCount(item) >= simple->PushCount;
        }
    }
    SBackAction take; // a place whose scripts use the item up accepts it
    take.Operation = Op::Delete;
    take.Type = ActionType::Predmet;
    take.par1 = item;
    constexpr int operationTypeAndItem = 7;
    const SActionQuery query{&take, operationTypeAndItem};
    return QueryZoneResponse(entry, zoneClass, kind, zone, &query);
}

// ---- Targets

CHintSearch::SHintTargets CHintSearch::FindActiveZones(EZoneKind kind) const
{
    SHintTargets targets;
    ForEachActive(Scene.Zones->GetSimple(kind), kind, [&](const SBackZone& zone, const SLogicSimpleObject&) {
        targets.push_back({zone.EntryIndex, zone.Name});
    });
    return targets;
}

CHintSearch::SHintTargets CHintSearch::FindZonesWithTips(EZoneKind kind) const
{
    SHintTargets targets;
    ForEachActive(Scene.Zones->GetSimple(kind), kind, [&](const SBackZone& zone, const SLogicSimpleObject& object) {
        if (!object.TipsText.empty())
        {
            targets.push_back({zone.EntryIndex, object.TipsText});
        }
    });
    return targets;
}

CHintSearch::SHintTargets CHintSearch::FindAnsweringZones(EZoneKind kind)
{
    SHintTargets targets = FindActiveZones(kind);
    std::erase_if(targets, [&](const SHintTarget& target) {
        return !QueryZoneResponse(target.Entry, SimpleZone, kind, target.Text);
    });
    return targets;
}

std::vector<int> CHintSearch::FindAnsweringPieces(EZoneKind kind, const SBackComplexZone& zone)
{
    std::vector<int> entries;
    const SLogicComplexObject* object = CurrentLogic().FindComplexObject(ToWord(kind), zone.Name);
    for (const SBackPiece& piece : zone.Pieces)
    {
        if (object->IsKusokPresent(piece.Number) && QueryZoneResponse(piece.EntryIndex, ComplexZone, kind, zone.Name))
        {
            entries.push_back(piece.EntryIndex);
        }
    }
    return entries;
}

CHintSearch::SHintTargets CHintSearch::FindThingsToTake()
{
    SHintTargets targets;
    for (const EZoneKind kind : {EZoneKind::Find, EZoneKind::Hog})
    {
        ForEachActive(Scene.Zones->GetComplex(kind), kind,
                      [&](const SBackComplexZone& zone, const SLogicComplexObject&) {
                          for (const int entry : FindAnsweringPieces(kind, zone))
                          {
                              targets.push_back({entry, zone.Name});
                          }
                      });
    }
    for (const EZoneKind kind : {EZoneKind::Find, EZoneKind::Free})
    {
        std::ranges::move(FindAnsweringZones(kind), std::back_inserter(targets));
    }
    return targets;
}

CHintSearch::SHintTargets CHintSearch::FindPlacesForItems(Str carried)
{
    constexpr EZoneKind push = EZoneKind::Push;
    const auto choose = [&](Str zone, const std::set<std::wstring>& accepted, int count) {
        const std::wstring item =
            carried.empty() ? ChooseItem(zone, accepted, count) : ChooseCarried(carried, zone, accepted, count);
        return IsKnownItem(item) ? item : std::wstring();
    };
    SHintTargets targets;
    ForEachActive(Scene.Zones->GetSimple(push), push, [&](const SBackZone& zone, const SLogicSimpleObject& object) {
        const std::wstring item = choose(zone.Name, object.PushItems, object.PushCount);
        if (!item.empty() && QueryZoneResponse(zone.EntryIndex, SimpleZone, push, zone.Name))
        {
            targets.push_back({zone.EntryIndex, item});
        }
    });
    ForEachActive(
        Scene.Zones->GetComplex(push), push, [&](const SBackComplexZone& zone, const SLogicComplexObject& object) {
            const std::wstring item = choose(zone.Name, object.PushItems, 0);
            const std::vector<int> entries = !item.empty() ? FindAnsweringPieces(push, zone) : std::vector<int>();
            if (!entries.empty())
            {
                targets.push_back({entries.front(), item});
            }
        });
    return targets;
}

CHintSearch::SHintTargets CHintSearch::FindPlacesForHogItems()
{
    SHintTargets targets;
    if (g_pGamePanel)
    {
        targets = FindAnsweringZones(EZoneKind::HogPush);
        std::erase_if(targets, [](const SHintTarget& target) {
            return !g_pGamePanel->IsHogPushItemLeft(target.Text) || !IsKnownItem(target.Text);
        });
    }
    return targets;
}

// ---- Searches

int CHintSearch::FindHint(int flags)
{
    const int answer = FindZoneHint(flags);
    return answer == HintNothing ? FindExtraHint(flags) : answer;
}

int CHintSearch::FindZoneHint(int flags)
{
    const bool takes = flags & HintFind, uses = flags & HintPush;
    const bool found = (takes && ShowOneOf(FindThingsToTake(), flags)) ||
                       ((flags & HintHog) && ShowOneOf(FindActiveZones(EZoneKind::Hog), flags)) ||
                       ((takes || uses) && ShowPair(flags)) || (uses && ShowOneWithItem(FindPlacesForItems(), flags)) ||
                       (uses && ShowOneWithItem(FindPlacesForHogItems(), flags));
    return found ? HintFound : HintNothing;
}

int CHintSearch::FindSpecialZoneHint(int flags)
{
    if ((flags & HintPlace) && ShowOneOf(FindActiveZones(EZoneKind::Hint), flags))
    {
        return HintFound;
    }
    SHintTargets targets;
    if (flags & HintCollection)
    {
        targets = FindAnsweringZones(EZoneKind::Collection);
    }
    if (flags & HintMorph)
    {
        std::ranges::move(FindAnsweringZones(EZoneKind::Morph), std::back_inserter(targets));
    }
    return ShowOneOf(targets, flags) ? HintFound : HintNothing;
}

int CHintSearch::FindExtraHint(int)
{
    return HintNothing;
}

// Where the item on the cursor belongs.
int CHintSearch::FindCarriedItemHint(int flags)
{
    const std::wstring item = g_pGamePanel ? g_pGamePanel->GetCarriedItem() : L"";
    if (item.empty())
    {
        return HintNothing;
    }
    const auto show = [&](SHintTargets targets) {
        std::erase_if(targets, [&](const SHintTarget& target) { return target.Text != item; });
        return ShowOneOf(targets, flags);
    };
    const bool uses = flags & HintPush;
    const bool takes = flags & HintFind;
    const bool isThing = CurrentLogic().GetLogicValue(ToWord(EZoneKind::SceneFind), item) == ZoneActive &&
                         Scene.Zones->FindZoneEx(EZoneKind::SceneFind, item);
    const bool found = ((takes || uses) && isThing && show(FindAnsweringZones(EZoneKind::ScenePush))) ||
                       (uses && show(FindPlacesForItems(item))) || (uses && show(FindPlacesForHogItems()));
    return found ? HintFound : HintNothing;
}

bool CHintSearch::HasHintTargetOfKind(EZoneKind kind)
{
    switch (kind)
    {
    case EZoneKind::Find:
        return UpdateHintTargets(0) > 0;
    case EZoneKind::Hint:
        return !FindActiveZones(kind).empty();
    case EZoneKind::Mouse:
        return ShowMouseZone(HintTest);
    case EZoneKind::Push:
        return !FindPlacesForItems().empty();
    case EZoneKind::HogPush:
        return !FindPlacesForHogItems().empty();
    default:
        return !FindAnsweringZones(kind).empty();
    }
}

// ---- Showing one of them

const CHintSearch::SHintTarget* CHintSearch::PickTarget(const SHintTargets& targets, int flags)
{
    return targets.empty() || (flags & HintTest) ? nullptr : &targets[kvt::PickRandom(int(targets.size()))];
}

bool CHintSearch::ShowOneOf(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        Scene.ShowHint(target->Entry, nullptr, FirstMarker, true);
    }
    return !targets.empty();
}

bool CHintSearch::ShowOneWithTip(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        Scene.ShowHint(target->Entry, nullptr, FirstMarker, true);
        Scene.ShowTipText(target->Text);
    }
    return !targets.empty();
}

// The place and, in the inventory, the item for it.
bool CHintSearch::ShowOneWithItem(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        Scene.ShowHint(target->Entry, nullptr, SecondMarker, true);
        if (g_pGamePanel)
        {
            g_pGamePanel->ShowHintOnItem(target->Text);
        }
    }
    return !targets.empty();
}

bool CHintSearch::ShowPair(int flags)
{
    const SHintTargets places = FindAnsweringZones(EZoneKind::ScenePush);
    std::vector<std::pair<int, int>> pairs;
    for (const SHintTarget& thing : places.empty() ? SHintTargets() : FindAnsweringZones(EZoneKind::SceneFind))
    {
        if (const SHintTarget* place = kvt::Find(places, thing.Text, &SHintTarget::Text))
        {
            pairs.emplace_back(thing.Entry, place->Entry);
        }
    }
    if (!pairs.empty() && !(flags & HintTest))
    {
        const auto [thing, place] = pairs[kvt::PickRandom(int(pairs.size()))];
        Scene.ShowHint(thing, nullptr, FirstMarker, true);
        Scene.ShowHint(place, nullptr, SecondMarker, false);
    }
    return !pairs.empty();
}

bool CHintSearch::ShowMouseZone(int flags)
{
    return ShowOneWithTip(FindZonesWithTips(EZoneKind::Mouse), flags) ||
           ShowOneOf(FindAnsweringZones(EZoneKind::Mouse), flags);
}

// ---- How much is left. A zone in pieces counts as one.

int CHintSearch::CountZones(EZoneKind kind, bool answering)
{
    int count = int((answering ? FindAnsweringZones(kind) : FindActiveZones(kind)).size());
    ForEachActive(Scene.Zones->GetComplex(kind), kind, [&](const SBackComplexZone& zone, const SLogicComplexObject&) {
        count += !answering || !FindAnsweringPieces(kind, zone).empty();
    });
    Scene.ForEachRegion([&](CBaseRegion& region) { count += region.GetHints().CountZones(kind, answering); });
    return count;
}

int CHintSearch::UpdateHintTargets(int all)
{
    return CountZones(EZoneKind::Find, !all) + CountZones(EZoneKind::Free, !all) + CountZones(EZoneKind::Hog, !all);
}

int CHintSearch::CountTargets()
{
    int count = UpdateHintTargets(1);
    for (const EZoneKind kind : {EZoneKind::Push, EZoneKind::ScenePush, EZoneKind::HogPush, EZoneKind::Mouse})
    {
        count += CountZones(kind, false);
    }
    return count;
}

bool CHintSearch::IsWorkLeft()
{
    const int onlyLookedAt = CountZones(EZoneKind::Free, false) - CountZones(EZoneKind::Free, true);
    return CountTargets() > onlyLookedAt;
}
