/*
 * Finds what the player could do next in a scene and marks one such place. Zones whose object in
 * the story is active become targets, and the scripts are asked whether a click there would be
 * answered; those that refuse are dropped. One of the rest is picked at random and shown. With
 * HintTest the same searches run and answer, but nothing is shown. The counts at the end use the
 * same lists, with or without asking the scripts.
 */
#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Random.h"

#include <algorithm>

namespace {

// Calls with each active zone and its object of the story.
template <class F> void ForEachActive(const std::vector<SBackZone>& zones, Str kind, F call)
{
    for (const SBackZone& zone : zones)
    {
        const SLogicSimpleObject* object = CurrentLogic().FindLogicValue(kind, zone.Name);
        // A zone that the story has no object for is passed over, so the callback can rely on
        // both.
        if (object && object->State == ZoneActive)
        {
            call(zone, *object);
        }
    }
}

template <class F> void ForEachActive(const std::vector<SBackComplexZone>& zones, Str kind, F call)
{
    for (const SBackComplexZone& zone : zones)
    {
        const SLogicComplexObject* object = CurrentLogic().FindComplexObject(kind, zone.Name);
        if (object && object->State == ZoneActive)
        {
            call(zone, *object);
        }
    }
}

bool IsKnownItem(Str item)
{
    // Without a logic there is no list to check against, and everything passes.
    return !g_pLogic || g_pLogic->GetPredmets().PushPredmets.contains(item);
}

// What the player can use on a place: its namesake first, then another accepted item. Empty: nothing, or not enough
// pieces.
std::wstring ChooseItem(Str zone, const std::set<std::wstring>& accepted, int count)
{
    // At least one piece is needed even where the count is 0. For a count of 3, two pieces are not
    // enough.
    const auto has = [&](Str item) { return TempPlayer.GetPredmetCount(item) >= std::max(1, count); };
    if (has(zone))
    {
        return zone;
    }
    // The set is sorted, so of several items that fit, the first by name is taken each time.
    const auto item = std::ranges::find_if(accepted, has);
    if (item != accepted.end())
    {
        return *item;
    }
    // A zone on this list of the panel needs no pieces in the inventory.
    return g_pGamePanel && g_pGamePanel->IsInHog2PushList(zone) ? zone : std::wstring();
}

// The same for an item that is already in the hand.
std::wstring ChooseCarried(Str carried, Str zone, const std::set<std::wstring>& accepted, int count)
{
    // A player who has the namesake must use it: another accepted item in the hand then does not
    // fit.
    const bool fits = TempPlayer.HasPredmet(zone) ? carried == zone : accepted.contains(carried);
    return fits && TempPlayer.GetPredmetCount(carried) >= count ? carried : std::wstring();
}

}

// ---- Questions to the scripts. They ask what a click would run, in its order, and change nothing.

bool CBaseBack::QueryZoneResponse(int index, Str zoneClass, Str kind, Str zone, const SActionQuery* query)
{
    // Without a record to match, true means that nothing refuses the click. With one, true means
    // that some list on the click's way has that record. A missing episode, or an entry that is
    // not updated, gives false for both.
    const SBackObject* entry = GetEntry(index);
    if (!Episode || !entry || !entry->Update)
    {
        return false;
    }
    // The first no ends a click; the search for a record ends with the first list that has it.
    const bool search = query && query->Match;
    // A list that answers 0 decides a plain question, and the result is false. In a search a list
    // that answers other than 0 decides, and the result is true. Otherwise the next list is asked.
    const auto isDecided = [&](Str name) { return (RunBackAction(L"mc_" + name, RunType::Ask, query) != 0) == search; };
    // The list named after the mesh is asked before the entry's own state, so in a search it can
    // still answer for a place that cannot be picked.
    if (isDecided(entry->TriangleModel))
    {
        return search;
    }
    if (!entry->CanBePicked())
    {
        return false;
    }
    // Nothing is left to ask: a plain question ends with yes, a search with no.
    if (zoneClass.empty())
    {
        return !search;
    }
    if (kind.empty() || zone.empty())
    {
        return isDecided(zoneClass) ? search : !search;
    }
    // From the narrowest list to the widest, for instance find_key, then find, then the class. The
    // first that decides keeps the others from being asked.
    if (isDecided(kind + L"_" + zone) || isDecided(kind) || isDecided(zoneClass))
    {
        return search;
    }
    return zoneClass == SimpleZone ? QueryZoneDelAction(kind, zone, query)
                                   : QueryPieceDelAction(index, kind, zone, query);
}

bool CBaseBack::QueryZoneDelAction(Str kind, Str zone, const SActionQuery* query)
{
    // For the kind "find" and the zone "key" this is del_find_key.
    const std::wstring name = L"del_" + kind + L"_" + zone;
    if (kind == L"sfind" || kind == L"hint") // a click on them runs nothing
    {
        return !(query && query->Match);
    }
    // These three kinds have their list run by the scene itself, the others by the episode.
    const bool leadsOn = kind == L"region" || kind == L"hog" || kind == L"portal";
    return leadsOn ? RunAction(name, RunType::Ask, query) : Episode->RunAction(name, RunType::Ask, query);
}

bool CBaseBack::QueryPieceDelAction(int entry, Str kind, Str zone, const SActionQuery* query)
{
    const bool search = query && query->Match;
    // For other kinds a piece has no further list, so a plain question ends with yes and a search
    // with no.
    if (kind != L"find" && kind != L"push")
    {
        return !search;
    }
    const std::wstring done = L"del_" + kind + L"_" + zone;
    const auto isDecided = [&](Str name) { return (Episode->RunAction(name, RunType::Ask, query) != 0) == search; };
    // For the kind "find" and the zone "coin" the second name is del_find_coin_kus. Both belong to
    // a single piece and come before the list of the whole zone.
    if (isDecided(L"del_" + Entries[size_t(entry)].TriangleModel) || isDecided(done + L"_kus"))
    {
        return search;
    }
    const bool last = IsComplexPieceState(kind, zone, entry);
    // The zone's own list is asked about for the last piece; before that it has no say.
    return last ? Episode->RunAction(done, RunType::Ask, query) : !search;
}

bool CBaseBack::CanUseItemOnZone(Str item, int entry, Str zoneClass, Str kind, Str zone, bool countCheck)
{
    // For "spush" and "hpush" the item has to be the zone's namesake to be accepted here; other
    // items go on to the scripts below.
    if (kind == L"push" || ((kind == L"spush" || kind == L"hpush") && item == zone))
    {
        const SLogicSimpleObject* simple = CurrentLogic().FindLogicValue(kind, zone);
        const SLogicComplexObject* complex = CurrentLogic().FindComplexObject(kind, zone);
        if (item == zone || (simple && simple->PushItems.contains(item)) ||
            (complex && complex->PushItems.contains(item)))
        {
            // The count matters for a simple "push" zone, and only when the caller wants it
            // checked. With a PushCount of 3 and two pieces the answer is no, and the scripts are
            // not asked.
            return kind != L"push" || !countCheck || !simple || TempPlayer.GetPredmetCount(item) >= simple->PushCount;
        }
    }
    SBackAction take; // a place whose scripts use the item up accepts it
    take.Operation = Op::Delete;
    take.Type = ActionType::Predmet;
    take.par1 = item;
    constexpr int operationTypeAndItem = 7;
    const SActionQuery query{&take, operationTypeAndItem};
    // Asked as a search for that record, so true means that some list of the click would take the
    // item.
    return QueryZoneResponse(entry, zoneClass, kind, zone, &query);
}

// ---- Targets

CBaseBack::SHintTargets CBaseBack::FindActiveZones(Str kind) const
{
    SHintTargets targets;
    ForEachActive(GetZones(kind), kind, [&](const SBackZone& zone, const SLogicSimpleObject&) {
        targets.push_back({zone.EntryIndex, zone.Name});
    });
    return targets;
}

CBaseBack::SHintTargets CBaseBack::FindZonesWithTips(Str kind) const
{
    SHintTargets targets;
    ForEachActive(GetZones(kind), kind, [&](const SBackZone& zone, const SLogicSimpleObject& object) {
        if (!object.TipsText.empty())
        {
            // The text of a target depends on its list: here the tip to show, in FindActiveZones
            // the name of the zone, in FindPlacesForItems the item to use.
            targets.push_back({zone.EntryIndex, object.TipsText});
        }
    });
    return targets;
}

CBaseBack::SHintTargets CBaseBack::FindAnsweringZones(Str kind)
{
    SHintTargets targets = FindActiveZones(kind);
    // Reads the text as the zone's name, which holds for targets from FindActiveZones.
    std::erase_if(targets, [&](const SHintTarget& target) {
        return !QueryZoneResponse(target.Entry, SimpleZone, kind, target.Text);
    });
    return targets;
}

std::vector<int> CBaseBack::FindAnsweringPieces(Str kind, const SBackComplexZone& zone)
{
    std::vector<int> entries;
    const SLogicComplexObject* object = CurrentLogic().FindComplexObject(kind, zone.Name);
    for (const SBackPiece& piece : zone.Pieces)
    {
        // The object is used without a check: zones must come from ForEachActive, which has found
        // it. A piece counts when the story still has it present and a click on it would be
        // answered.
        const auto known = std::ranges::find(object->Kuski, piece.Number, &SLogicKusok::Number);
        if (known != object->Kuski.end() && known->Present &&
            QueryZoneResponse(piece.EntryIndex, ComplexZone, kind, zone.Name))
        {
            entries.push_back(piece.EntryIndex);
        }
    }
    return entries;
}

CBaseBack::SHintTargets CBaseBack::FindThingsToTake()
{
    SHintTargets targets;
    for (const std::wstring kind : {L"find", L"hog"})
    {
        ForEachActive(GetComplexZones(kind), kind, [&](const SBackComplexZone& zone, const SLogicComplexObject&) {
            for (const int entry : FindAnsweringPieces(kind, zone))
            {
                // Each piece is a target of its own, so a zone with five pieces left is picked
                // five times as often as a simple one.
                targets.push_back({entry, zone.Name});
            }
        });
    }
    for (const wchar_t* kind : {L"find", L"free"})
    {
        std::ranges::move(FindAnsweringZones(kind), std::back_inserter(targets));
    }
    return targets;
}

CBaseBack::SHintTargets CBaseBack::FindPlacesForItems(Str carried)
{
    const std::wstring push = L"push";
    const auto choose = [&](Str zone, const std::set<std::wstring>& accepted, int count) {
        const std::wstring item =
            carried.empty() ? ChooseItem(zone, accepted, count) : ChooseCarried(carried, zone, accepted, count);
        // An item the logic does not know becomes an empty name, and the place is dropped below.
        return IsKnownItem(item) ? item : std::wstring();
    };
    SHintTargets targets;
    ForEachActive(GetZones(push), push, [&](const SBackZone& zone, const SLogicSimpleObject& object) {
        const std::wstring item = choose(zone.Name, object.PushItems, object.PushCount);
        if (!item.empty() && QueryZoneResponse(zone.EntryIndex, SimpleZone, push, zone.Name))
        {
            targets.push_back({zone.EntryIndex, item});
        }
    });
    ForEachActive(GetComplexZones(push), push, [&](const SBackComplexZone& zone, const SLogicComplexObject& object) {
        // Zones in pieces have no count of their own; with 0, ChooseItem still wants one piece of
        // the item.
        const std::wstring item = choose(zone.Name, object.PushItems, 0);
        const std::vector<int> entries = !item.empty() ? FindAnsweringPieces(push, zone) : std::vector<int>();
        if (!entries.empty())
        {
            // One target for the whole zone, at its first piece that answers, unlike the things to
            // take.
            targets.push_back({entries.front(), item});
        }
    });
    return targets;
}

CBaseBack::SHintTargets CBaseBack::FindPlacesForHogItems()
{
    SHintTargets targets;
    if (g_pGamePanel)
    {
        // The panel decides which of these items are still left, so without it there are no
        // targets.
        targets = FindAnsweringZones(L"hpush");
        std::erase_if(targets, [](const SHintTarget& target) {
            return !g_pGamePanel->IsHogPushItemLeft(target.Text) || !IsKnownItem(target.Text);
        });
    }
    return targets;
}

// ---- Searches

int CBaseBack::FindHint(int flags)
{
    const int answer = FindZoneHint(flags);
    // Asked only when the zones gave nothing.
    return answer == HintNothing ? FindExtraHint(flags) : answer;
}

int CBaseBack::FindZoneHint(int flags)
{
    const bool takes = flags & HintFind, uses = flags & HintPush;
    // The order is the order of preference: things to take, then hog zones, pairs, and places for
    // items. The first that finds something ends the search, so the later ones are neither asked
    // nor shown.
    const bool found = (takes && ShowOneOf(FindThingsToTake(), flags)) ||
                       ((flags & HintHog) && ShowOneOf(FindActiveZones(L"hog"), flags)) ||
                       ((takes || uses) && ShowPair(flags)) || (uses && ShowOneWithItem(FindPlacesForItems(), flags)) ||
                       (uses && ShowOneWithItem(FindPlacesForHogItems(), flags));
    return found ? HintFound : HintNothing;
}

int CBaseBack::FindSpecialZoneHint(int flags)
{
    // Places marked as hints go before the rest. Collection and morph targets share one list, so
    // neither kind is preferred.
    if ((flags & HintPlace) && ShowOneOf(FindActiveZones(L"hint"), flags))
    {
        return HintFound;
    }
    SHintTargets targets;
    if (flags & HintCollection)
    {
        targets = FindAnsweringZones(L"collection");
    }
    if (flags & HintMorph)
    {
        std::ranges::move(FindAnsweringZones(L"morph"), std::back_inserter(targets));
    }
    return ShowOneOf(targets, flags) ? HintFound : HintNothing;
}

int CBaseBack::FindExtraHint(int)
{
    return HintNothing;
}

// Where the item on the cursor belongs.
int CBaseBack::FindCarriedItemHint(int flags)
{
    const std::wstring item = g_pGamePanel ? g_pGamePanel->GetCarriedItem() : L"";
    if (item.empty())
    {
        return HintNothing;
    }
    // Takes the list by value to thin it out. The comparison works for zones that are named after
    // their item and for lists that hold the item itself.
    const auto show = [&](SHintTargets targets) {
        std::erase_if(targets, [&](const SHintTarget& target) { return target.Text != item; });
        return ShowOneOf(targets, flags);
    };
    const bool uses = flags & HintPush;
    const bool takes = flags & HintFind;
    // The item counts as a thing of this scene when its "sfind" zone is active and the scene has
    // that zone; its place is then an "spush" zone of the same name.
    const bool isThing = CurrentLogic().GetLogicValue(L"sfind", item) == ZoneActive && FindZoneEx(L"sfind", item);
    const bool found = ((takes || uses) && isThing && show(FindAnsweringZones(L"spush"))) ||
                       (uses && show(FindPlacesForItems(item))) || (uses && show(FindPlacesForHogItems()));
    return found ? HintFound : HintNothing;
}

// ---- Showing one of them

const CBaseBack::SHintTarget* CBaseBack::PickTarget(const SHintTargets& targets, int flags)
{
    // Null for an empty list, which must not reach the random pick, and for a test.
    return targets.empty() || (flags & HintTest) ? nullptr : &targets[size_t(kvt::PickRandom(int(targets.size())))];
}

bool CBaseBack::ShowOneOf(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        ShowHint(target->Entry, nullptr, FirstMarker, true);
    }
    // Tells whether there was something to show, so a test gets its answer although no marker
    // appeared.
    return !targets.empty();
}

bool CBaseBack::ShowOneWithTip(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        ShowHint(target->Entry, nullptr, FirstMarker, true);
        ShowTipText(target->Text);
    }
    return !targets.empty();
}

// The place and, in the inventory, the item for it.
bool CBaseBack::ShowOneWithItem(const SHintTargets& targets, int flags)
{
    if (const SHintTarget* target = PickTarget(targets, flags))
    {
        // Uses the second marker, the one ShowPair puts on the place of a pair.
        ShowHint(target->Entry, nullptr, SecondMarker, true);
        if (g_pGamePanel)
        {
            g_pGamePanel->ShowHintOnItem(target->Text);
        }
    }
    return !targets.empty();
}

bool CBaseBack::ShowPair(int flags)
{
    const SHintTargets places = FindAnsweringZones(L"spush");
    std::vector<std::pair<int, int>> pairs;
    // Without an active place no pair can come about, and the scripts are not asked about the
    // things.
    for (const SHintTarget& thing : places.empty() ? SHintTargets() : FindAnsweringZones(L"sfind"))
    {
        // Thing and place belong together by name: "sfind" zone "key" goes with "spush" zone
        // "key". A thing without its place is no target.
        const auto place = std::ranges::find(places, thing.Text, &SHintTarget::Text);
        if (place != places.end())
        {
            pairs.emplace_back(thing.Entry, place->Entry);
        }
    }
    if (!pairs.empty() && !(flags & HintTest))
    {
        // The pair is picked as a whole, so that the two markers belong together.
        const auto [thing, place] = pairs[size_t(kvt::PickRandom(int(pairs.size())))];
        ShowHint(thing, nullptr, FirstMarker, true);
        ShowHint(place, nullptr, SecondMarker, false);
    }
    return !pairs.empty();
}

bool CBaseBack::ShowMouseZone(int flags)
{
    // Zones with a tip come first and are not checked with the scripts; those without one have to
    // answer.
    return ShowOneWithTip(FindZonesWithTips(L"mouse"), flags) || ShowOneOf(FindAnsweringZones(L"mouse"), flags);
}

// ---- How much is left. A zone in pieces counts as one.

int CBaseBack::CountZones(Str kind, bool answering)
{
    int count = int((answering ? FindAnsweringZones(kind) : FindActiveZones(kind)).size());
    ForEachActive(GetComplexZones(kind), kind, [&](const SBackComplexZone& zone, const SLogicComplexObject&) {
        // Adds 0 or 1. Two simple zones and one with five pieces make 3. Without answering, the
        // pieces are not looked at.
        count += !answering || !FindAnsweringPieces(kind, zone).empty();
    });
    return count;
}

int CBaseBack::UpdateHintTargets(int all)
{
    // With all other than 0, active zones count without a question to the scripts; with 0, only
    // those that would answer a click.
    return CountZones(L"find", !all) + CountZones(L"free", !all) + CountZones(L"hog", !all);
}

int CBaseBack::FindHintTarget()
{
    return UpdateHintTargets(1);
}

int CBaseBack::FindPushHintTarget()
{
    // Active zones count here even if the player does not have the item for them yet.
    return CountZones(L"push", false) + CountZones(L"spush", false) + CountZones(L"hpush", false);
}

int CBaseBack::CountMouseZones()
{
    return CountZones(L"mouse", false);
}
