/*
 * Turns the states that the logic keeps for named zones into flags on the entries of a scene, and
 * carries the story's calls to those entries and their saves. ApplyZoneStates rebuilds the flags,
 * and at a start also adds the sparkles and fills the lists of the panel. Calls that enable, show
 * or finish a zone go through ForEachSimple or ForEachComplex, which search the regions too and
 * hand over the CBackZones that owns the zone, because an entry index is valid only in its own
 * scene. Finishing ends in FinishEntry, which closes an entry or leaves it to another active zone.
 */
#include "Levels/Parts/BackZones.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackSaves.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

// How the entries of a scene follow the story: the flags, sparkles and lights of those that belong to a zone.

namespace {

EZoneState GetState(EZoneKind kind, const SBackZone& zone)
{
    return ToZoneState(CurrentLogic().GetLogicValue(ToWord(kind), zone.Name));
}

bool IsOnCursor(EZoneKind kind, Str name)
{
    return kind == EZoneKind::SceneFind && g_pGamePanel && g_pGamePanel->IsCarrying(name);
}

// The order of the pieces is kept, and callers give the first entry the camera word.
std::vector<int> GetEntries(const SBackComplexZone& zone)
{
    std::vector<int> entries;
    std::ranges::transform(zone.Pieces, std::back_inserter(entries), &SBackPiece::EntryIndex);
    return entries;
}

void AddOnce(std::vector<std::wstring>& list, Str name)
{
    if (!kvt::Find(list, name))
    {
        list.push_back(name);
    }
}

}

// ---- From the story's state to the entries

void CBackZones::ResetComplexZones()
{
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            for (const SBackPiece& piece : zone.Pieces)
            {
                // Absent closes the piece. It also hides it, unless its save holds a visibility or
                // a fade is running.
                SetEntryZoneState(piece.EntryIndex, ZoneAbsent);
            }
        }
    }
}

// Flags of an entry whose zone has this state. What a script has changed since holds, except that nothing but an active
// zone can be picked.
void CBackZones::SetEntryZoneState(int index, EZoneState state)
{
    SBackObject& entry = Scene.Entries[index];
    const SObjectSaveInfo* saved = Scene.Saves->FindSave(index);
    entry.ZoneState = state;
    // A saved 0 keeps an active zone closed, but a saved 1 cannot open a zone that is done or
    // absent.
    entry.Open = state == ZoneActive ? (saved ? saved->Open.value_or(1) : 1) : 0;
    // A fade in progress keeps its hold on the visibility, which would jump if it were set here.
    if (!Scene.Fades->IsFading(index))
    {
        const int visible = state == ZoneActive;
        // Unlike Open, a saved visibility wins in every state: a done entry that was saved as
        // visible stays in the picture.
        entry.Visible = saved ? saved->Visible.value_or(visible) : visible;
    }
}

void CBackZones::ApplyZoneStates(bool start)
{
    // Several zones may share a mesh: the active one has the last word.
    for (const EZoneState state : {ZoneAbsent, ZoneDone, ZoneActive})
    {
        // Each pass covers all the zones before the next state begins. With a mesh that a done and
        // an active zone share, the done one closes it and the active one opens it again, whatever
        // their order in the lists.
        ApplyZoneState(state);
    }
    // A later call only refreshes the flags; sparkles and panel lists are built at a start.
    if (!start)
    {
        return;
    }
    for (const auto& [kind, zones] : SimpleZones)
    {
        for (const SBackZone& zone : zones)
        {
            if (GetState(kind, zone) == ZoneActive)
            {
                // The zone is looked up again by its name. A name that comes twice adds no second
                // sparkle, as AddZoneSparkle skips an entry it knows.
                ActivateZoneByKind(kind, zone.Name);
            }
        }
    }
    SyncHogList();
    UpdatePushZones();
}

void CBackZones::ApplyZoneState(EZoneState state)
{
    for (const auto& [kind, zones] : SimpleZones)
    {
        for (const SBackZone& zone : zones)
        {
            if (GetState(kind, zone) == state)
            {
                SetZoneState(kind, zone, state);
            }
        }
    }
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            const SLogicComplexObject* object = CurrentLogic().FindComplexObject(ToWord(kind), zone.Name);
            // A zone that the logic has no object for is passed over, and its pieces keep the
            // flags they have.
            if (!object || ToZoneState(object->State) != state)
            {
                continue;
            }
            for (const SBackPiece& piece : zone.Pieces)
            {
                // Both tests are needed. In an active zone, a piece that the logic no longer holds
                // and whose save says done becomes ZoneDone; one that the logic does not hold but
                // that was never finished stays active with the rest.
                const bool found = !object->IsKusokPresent(piece.Number) && IsFinished(piece.EntryIndex);
                SetEntryZoneState(piece.EntryIndex, found ? ZoneDone : state);
            }
        }
    }
}

// Of the pieces that the story does not count, some are found; others still wait for their line of the word list.
bool CBackZones::IsFinished(int entry) const
{
    const SObjectSaveInfo* saved = Scene.Saves->FindSave(entry);
    // A save without a state compares as not done.
    return saved && saved->State == ZoneDone;
}

void CBackZones::SetZoneState(EZoneKind kind, const SBackZone& zone, EZoneState state)
{
    SBackObject& entry = Scene.Entries[zone.EntryIndex];
    // Taken before SetEntryZoneState overwrites it, because a region that is absent must look as
    // it did.
    const int before = entry.Visible;
    SetEntryZoneState(zone.EntryIndex, state);
    if (kind == EZoneKind::Portal && state == ZoneActive)
    {
        entry.Visible = 0; // its model is the arrow of the cursor
    }
    else if (kind == EZoneKind::Region && state == ZoneAbsent)
    {
        entry.Visible = before;
    }
    else if (IsOnCursor(kind, zone.Name))
    {
        // This comes after the saved flags were applied and overrules them, else the thing would
        // be seen in the scene and on the cursor at once.
        entry.Visible = entry.Open = 0;
    }
}

// ---- What the story does to a zone

template <class F> int CBackZones::ForEachSimple(EZoneKind kind, Str name, F call)
{
    // Gathers the answers of this scene and its regions, so 1 means that at least one mesh was
    // found. The call gets the owner as an argument because a match in a region belongs to another
    // CBackZones than the one that was asked.
    int found = 0;
    for (const SBackZone& zone : GetSimple(kind))
    {
        if (zone.Name == name) // one zone may have several meshes
        {
            found = 1;
            call(*this, zone);
        }
    }
    if (kind != EZoneKind::Portal) // a close-up leads nowhere
    {
        Scene.ForEachRegion([&](CBaseRegion& region) { found |= region.GetZones().ForEachSimple(kind, name, call); });
    }
    return found;
}

// As ForEachSimple, but each scene gives at most one zone of the name, with all its pieces, and
// regions are searched for any kind.
template <class F> int CBackZones::ForEachComplex(EZoneKind kind, Str name, F call)
{
    const SBackComplexZone* zone = FindComplexZoneEx(kind, name);
    int found = zone != nullptr;
    if (zone)
    {
        call(*this, *zone);
    }
    Scene.ForEachRegion([&](CBaseRegion& region) { found |= region.GetZones().ForEachComplex(kind, name, call); });
    return found;
}

int CBackZones::EnableZone(EZoneKind kind, Str name, Str cameraWord, int pickAlways)
{
    const int found = ForEachSimple(kind, name, [&](CBackZones& owner, const SBackZone& zone) {
        owner.EnableEntry(zone.EntryIndex, pickAlways);
        // A portal is enabled but shown with 0, which agrees with SetZoneState: its model stays
        // out of the picture.
        owner.Scene.ShowEntry(zone.EntryIndex, kind != EZoneKind::Portal, cameraWord);
        owner.ActivateZoneByKind(kind, name);
    });
    if (kind == EZoneKind::Portal)
    {
        // Once is enough, after all the meshes, and for this scene alone, since ForEachSimple does
        // not look for portals in regions.
        Scene.UpdatePortals();
    }
    return found;
}

int CBackZones::EnableComplexZone(EZoneKind kind, Str name, Str cameraWord, int pickAlways)
{
    return ForEachComplex(kind, name, [&](CBackZones& owner, const SBackComplexZone& zone) {
        const std::vector<int> all = GetEntries(zone);
        for (const int& entry : all)
        {
            owner.EnableEntry(entry, pickAlways);
            // Addresses are compared, not indices, so the word goes to the first place in the list
            // even if an index comes twice. The loop must therefore go by reference.
            owner.Scene.ShowEntry(entry, true, &entry == &all.front() ? cameraWord : L"", all);
        }
    });
}

void CBackZones::EnableEntry(int index, int pickAlways)
{
    SBackObject& entry = Scene.Entries[index];
    Scene.RestorePlace(entry);
    entry.ZoneState = ZoneActive;
    // The save needs the new state too: IsFinished reads only the save and FinishZone prefers it,
    // so an old ZoneDone there would still count as finished.
    Scene.Saves->SaveEntry(index, &SObjectSaveInfo::State, ZoneActive);
    Scene.SetFlag(index, &SBackFlags::Open, 1, &SObjectSaveInfo::Open);
    Scene.SetFlag(index, &SBackFlags::PickAlways, pickAlways, &SObjectSaveInfo::PickAlways);
}

void CBackZones::ShowSimpleZone(EZoneKind kind, Str name, int value, Str cameraWord)
{
    ForEachSimple(kind, name, [&](CBackZones& owner, const SBackZone& zone) {
        owner.Scene.ShowEntry(zone.EntryIndex, value, cameraWord);
    });
}

void CBackZones::ShowComplexZone(EZoneKind kind, Str name, int value, Str cameraWord)
{
    // Only the word for the camera is kept to the first piece; any other word goes to each of
    // them. EnableComplexZone differs and gives the others no word at all.
    const bool withCamera = kvt::EqualNoCase(cameraWord, L"camera");
    ForEachComplex(kind, name, [&](CBackZones& owner, const SBackComplexZone& zone) {
        const std::vector<int> all = GetEntries(zone);
        for (const int& entry : all)
        {
            const bool first = &entry == &all.front(); // one trip shows them all
            owner.Scene.ShowEntry(entry, value, withCamera && !first ? L"" : cameraWord, all);
        }
    });
}

void CBackZones::UseLupa(EZoneKind kind, Str name)
{
    // Each mesh of the name is finished by itself, and the portals are updated only when all of
    // them are.
    ForEachSimple(kind, name, [&](CBackZones& owner, const SBackZone& zone) { owner.FinishZone(kind, zone); });
    if (kind == EZoneKind::Portal)
    {
        Scene.UpdatePortals();
    }
}

void CBackZones::OpenPushZone(EZoneKind kind, Str name, int number)
{
    ForEachComplex(kind, name, [&](CBackZones& owner, const SBackComplexZone& zone) {
        for (const SBackPiece& piece : zone.Pieces)
        {
            // Pieces may share a number, and then they are finished together.
            if (piece.Number == number)
            {
                owner.FinishEntry(piece.EntryIndex, kind, name);
            }
        }
    });
}

void CBackZones::ClosePushZone(EZoneKind kind, Str name)
{
    ForEachComplex(kind, name, [&](CBackZones& owner, const SBackComplexZone& zone) {
        for (const SBackPiece& piece : zone.Pieces)
        {
            owner.FinishEntry(piece.EntryIndex, kind, name);
        }
    });
}

void CBackZones::AddComplexZonePieces(EZoneKind kind, SLogicComplexObject& object)
{
    ForEachComplex(kind, object.Name, [&](CBackZones&, const SBackComplexZone& zone) {
        for (const SBackPiece& piece : zone.Pieces)
        {
            // Numbers are added behind those already in the object, with no look for duplicates,
            // so a second call would list each piece twice.
            object.Kuski.push_back({.Number = piece.Number});
        }
    });
}

bool CBackZones::IsComplexZoneActive(EZoneKind kind, Str name)
{
    // The empty call only asks whether this scene or a region of it has the zone. The logic goes
    // by kind and name and cannot tell that.
    const bool known = ForEachComplex(kind, name, [](CBackZones&, const SBackComplexZone&) {});
    return known && ToZoneState(CurrentLogic().GetComplexObjectValue(ToWord(kind), name)) == ZoneActive;
}

void CBackZones::FinishZone(EZoneKind kind, const SBackZone& zone)
{
    const SObjectSaveInfo* saved = Scene.Saves->FindSave(zone.EntryIndex); // also of a scene that has not run yet
    // The saved state comes first and the entry's own is used only without one, as the entry of a
    // scene that has not run may not show it yet.
    const int state = saved && saved->State ? *saved->State : int(Scene.Entries[zone.EntryIndex].ZoneState);
    // Only an active zone lowers the count, so one that FinishEntry has marked done is not counted
    // again.
    if (state == ZoneActive && Describe(kind).Has(SZoneKind::Counted))
    {
        Scene.DecRestCount();
    }
    if (kind == EZoneKind::Morph)
    {
        AddOnce(TempPlayer.FoundMorphs, zone.Name);
    }
    if (kind == EZoneKind::Collection)
    {
        AddOnce(TempPlayer.FoundCollectionItems, zone.Name);
    }
    FinishEntry(zone.EntryIndex, kind, zone.Name);
}

void CBackZones::FinishEntry(int index, EZoneKind kind, Str name)
{
    // The old sparkle must go before an heir is activated: AddZoneSparkle refuses an entry that is
    // still listed, and the heir would be left without one.
    Scene.Sparkles->RemoveZoneSparkle(index);
    Scene.Highlights->EndZoneHighlight(index);
    const SClickedZone heir = FindClickedZone(index);
    // The zone being finished can itself be the answer, as its state may still be active, so only
    // another kind or name counts as an heir. The mesh then stays open and visible for it, and
    // neither state nor save is marked done.
    if (heir.Active && (heir.Kind != kind || heir.Name != name))
    {
        ActivateZoneByKind(heir.Kind, heir.Name);
        return;
    }
    Scene.Entries[index].ZoneState = ZoneDone;
    Scene.Saves->SaveEntry(index, &SObjectSaveInfo::State, ZoneDone);
    Scene.SetFlag(index, &SBackFlags::Open, 0, &SObjectSaveInfo::Open);
    Scene.SetFlag(index, &SBackFlags::Visible, 0, &SObjectSaveInfo::Visible);
}

// ---- Sparkles, lists of the panel

void CBackZones::ActivateZoneByKind(EZoneKind kind, Str name)
{
    const SBackZone* zone = FindZoneEx(kind, name);
    // A kind without sparkles gets no highlight either.
    if (!zone || !Describe(kind).Has(SZoneKind::Sparkles))
    {
        return;
    }
    Scene.Sparkles->AddZoneSparkle(zone->EntryIndex);
    Scene.Highlights->AddZoneHighlight(zone->EntryIndex, FindHighlight(kind, *zone));
}

int CBackZones::FindHighlight(EZoneKind kind, const SBackZone& zone) const
{
    const SBackObject& entry = Scene.Entries[zone.EntryIndex];
    // The highlight is found by name: an entry with the model lamp is paired with lamp_sel. The
    // name of the triangle model serves when there is no other.
    const std::wstring& thing = entry.NameModel.empty() ? entry.TriangleModel : entry.NameModel;
    return Describe(kind).Has(SZoneKind::Sparkles) ? Scene.GetEntryIndexByName(thing + L"_sel") : -1;
}

void CBackZones::SyncHogList()
{
    constexpr int most = 15, mostWithPictures = 4; // lines
    for (const EZoneKind kind : {EZoneKind::Hog, EZoneKind::Hog2})
    {
        for (const SBackComplexZone& zone : GetComplex(kind))
        {
            if (!g_pGamePanel || !IsComplexZoneActive(kind, zone.Name))
            {
                continue;
            }
            const int usual = kind == EZoneKind::Hog2 ? mostWithPictures : int(zone.Pieces.size());
            // Lines of the zone go before the usual number. A Hog zone with 20 pieces and no Lines
            // gets 15, a Hog2 zone gets 4, and a zone without pieces still gets 1.
            g_HogListCount = std::clamp(zone.Lines > 0 ? zone.Lines : usual, 1, most);
            g_pGamePanel->SetHogList(zone.Name);
            // The panel has one list, so the first active zone takes it, and Hog is asked before
            // Hog2.
            return;
        }
    }
}

void CBackZones::UpdatePushZones()
{
    // Regions go first, so their things are added before those of this scene.
    Scene.ForEachRegion([](CBaseRegion& region) { region.GetZones().UpdatePushZones(); });
    if (g_pGamePanel && g_pGamePanel->Shows().ListsThings())
    {
        for (const SBackZone& zone : GetSimple(EZoneKind::HogPush))
        {
            // Done things are listed as well; only absent ones are left out.
            if (GetState(EZoneKind::HogPush, zone) != ZoneAbsent)
            {
                g_pGamePanel->AddHogPushItem(zone.Name);
            }
        }
    }
    if (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Finds)
    {
        for (const SBackZone& zone : GetSimple(EZoneKind::Push))
        {
            // One name stands for two zones here: the thing is listed once its Find zone is done,
            // and as long as its Push zone is active.
            if (GetState(EZoneKind::Push, zone) == ZoneActive && GetState(EZoneKind::Find, zone) == ZoneDone)
            {
                g_pGamePanel->AddHog2PushItem(zone.Name);
            }
        }
    }
}
