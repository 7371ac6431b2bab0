#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"

#include <algorithm>
#include <span>

namespace {

template <class T>
const std::vector<T>& FindKind(const std::vector<std::pair<std::wstring, std::vector<T>>>& all, std::wstring_view kind)
{
    static const std::vector<T> none;
    const auto zones = std::ranges::find(all, kind, &std::pair<std::wstring, std::vector<T>>::first);
    return zones == all.end() ? none : zones->second;
}

template <class T> const T* FindName(const std::vector<T>& zones, Str name)
{
    const auto zone = std::ranges::find(zones, name, &T::Name);
    return zone == zones.end() ? nullptr : &*zone;
}

EZoneState GetState(Str kind, const SBackZone& zone)
{
    return ToZoneState(CurrentLogic().GetLogicValue(kind, zone.Name));
}

bool HasSparkle(Str kind)
{
    return kind == L"click" || kind == L"lupa" || kind == L"mouse" || kind == L"push" || kind == L"hog" ||
           kind == L"region";
}

bool IsOnCursor(Str kind, Str name)
{
    return kind == L"sfind" && g_pGamePanel && g_pGamePanel->IsCarrying(name);
}

bool IsPresent(const SLogicComplexObject& object, int number)
{
    const auto piece = std::ranges::find(object.Kuski, number, &SLogicKusok::Number);
    return piece != object.Kuski.end() && piece->Present;
}

std::span<const SBackPiece> GetPieces(const SBackComplexZone* zone)
{
    return zone ? std::span<const SBackPiece>(zone->Pieces) : std::span<const SBackPiece>();
}

void AddOnce(std::vector<std::wstring>& list, Str name)
{
    if (std::ranges::find(list, name) == list.end())
    {
        list.push_back(name);
    }
}

}

// ---- Look-ups

const std::vector<SBackZone>& CBaseBack::GetZones(std::wstring_view kind) const
{
    return FindKind(Zones, kind);
}

const std::vector<SBackComplexZone>& CBaseBack::GetComplexZones(std::wstring_view kind) const
{
    return FindKind(ComplexZones, kind);
}

const SBackZone* CBaseBack::FindZoneEx(Str kind, Str name) const
{
    return FindName(GetZones(kind), name);
}

const SBackComplexZone* CBaseBack::FindComplexZoneEx(Str kind, Str name) const
{
    return FindName(GetComplexZones(kind), name);
}

const SBackZone* CBaseBack::FindZoneByObjectEx(int entry) const
{
    for (const auto& [kind, zones] : Zones)
    {
        const auto zone = std::ranges::find(zones, entry, &SBackZone::EntryIndex);
        if (zone != zones.end())
        {
            return &*zone;
        }
    }
    return nullptr;
}

const SBackComplexZone* CBaseBack::FindComplexZoneByObjectEx(int entry) const
{
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            if (std::ranges::find(zone.Pieces, entry, &SBackPiece::EntryIndex) != zone.Pieces.end())
            {
                return &zone;
            }
        }
    }
    return nullptr;
}

bool CBaseBack::IsComplexPieceState(Str kind, Str zone, int entry) const
{
    const SBackComplexZone* complex = FindComplexZoneEx(kind, zone);
    const SLogicComplexObject* object = CurrentLogic().FindComplexObject(kind, zone);
    if (!complex || !object || CurrentLogic().GetCountRestKus(kind, zone) != 1)
    {
        return false;
    }
    const auto piece = std::ranges::find(complex->Pieces, entry, &SBackPiece::EntryIndex);
    return piece != complex->Pieces.end() && IsPresent(*object, piece->Number);
}

bool CBaseBack::IsComplexZoneActive(Str kind, Str name) const
{
    return FindComplexZoneEx(kind, name) && ToZoneState(CurrentLogic().GetComplexObjectValue(kind, name)) == ZoneActive;
}

void CBaseBack::AddComplexZonePieces(Str kind, SLogicComplexObject& object)
{
    if (const SBackComplexZone* zone = FindComplexZoneEx(kind, object.Name))
    {
        for (const SBackPiece& piece : zone->Pieces)
        {
            object.Kuski.push_back({.Number = piece.Number});
        }
    }
}

// ---- From the story's state to the entries

void CBaseBack::ResetComplexZones()
{
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            for (const SBackPiece& piece : zone.Pieces)
            {
                SetEntryZoneState(piece.EntryIndex, ZoneAbsent);
            }
        }
    }
}

// Flags of an entry whose zone has this state. What a script has changed since holds, except that nothing but an active
// zone can be picked.
void CBaseBack::SetEntryZoneState(int index, EZoneState state)
{
    SBackObject& entry = Entries[size_t(index)];
    const SObjectSaveInfo* saved = FindSave(index);
    entry.ZoneState = state;
    entry.Open = state == ZoneActive ? (saved ? saved->Open.value_or(1) : 1) : 0;
    if (!IsFading(index))
    {
        const int visible = state == ZoneActive;
        entry.Visible = saved ? saved->Visible.value_or(visible) : visible;
    }
}

void CBaseBack::ApplyZoneStates(bool start)
{
    // Several zones may share a mesh: the active one has the last word.
    for (const EZoneState state : {ZoneAbsent, ZoneDone, ZoneActive})
    {
        ApplyZoneState(state);
    }
    if (!start)
    {
        return;
    }
    for (const auto& [kind, zones] : Zones)
    {
        for (const SBackZone& zone : zones)
        {
            if (GetState(kind, zone) == ZoneActive)
            {
                ActivateZoneByKind(kind, zone.Name);
            }
        }
    }
    SyncHogList();
    UpdatePushZones();
}

void CBaseBack::ApplyZoneState(EZoneState state)
{
    for (const auto& [kind, zones] : Zones)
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
            const SLogicComplexObject* object = CurrentLogic().FindComplexObject(kind, zone.Name);
            if (!object || ToZoneState(object->State) != state)
            {
                continue;
            }
            for (const SBackPiece& piece : zone.Pieces)
            {
                const bool found = !IsPresent(*object, piece.Number) && IsFinished(piece.EntryIndex);
                SetEntryZoneState(piece.EntryIndex, found ? ZoneDone : state);
            }
        }
    }
}

// Of the pieces that the story does not count, some are found; others still wait for their line of the word list.
bool CBaseBack::IsFinished(int entry) const
{
    const SObjectSaveInfo* saved = FindSave(entry);
    return saved && saved->State == ZoneDone;
}

void CBaseBack::SetZoneState(Str kind, const SBackZone& zone, EZoneState state)
{
    SBackObject& entry = Entries[size_t(zone.EntryIndex)];
    const int before = entry.Visible;
    SetEntryZoneState(zone.EntryIndex, state);
    if (kind == L"portal" && state == ZoneActive)
    {
        entry.Visible = 0; // its model is the arrow of the cursor
    }
    else if (kind == L"region" && state == ZoneAbsent)
    {
        entry.Visible = before;
    }
    else if (IsOnCursor(kind, zone.Name))
    {
        entry.Visible = entry.Open = 0;
    }
}

// ---- What the story does to a zone

int CBaseBack::EnableZone(Str kind, Str name, Str cameraWord, int pickAlways)
{
    const SBackZone* zone = FindZoneEx(kind, name);
    if (!zone)
    {
        return 0;
    }
    EnableEntry(zone->EntryIndex, kind != L"portal", cameraWord, pickAlways, {SimpleZone, kind, name});
    ActivateZoneByKind(kind, name);
    return 1;
}

int CBaseBack::EnableComplexZone(Str kind, Str name, Str cameraWord, int pickAlways)
{
    const SBackComplexZone* zone = FindComplexZoneEx(kind, name);
    if (!zone)
    {
        return 0;
    }
    for (const SBackPiece& piece : zone->Pieces)
    {
        const bool first = &piece == &zone->Pieces.front();
        EnableEntry(piece.EntryIndex, true, first ? cameraWord : L"", pickAlways, {ComplexZone, kind, name});
    }
    return 1;
}

void CBaseBack::EnableEntry(int index, bool visible, Str cameraWord, int pickAlways, const SCameraObject& camera)
{
    SBackObject& entry = Entries[size_t(index)];
    RestorePlace(entry);
    entry.ZoneState = ZoneActive;
    SaveEntry(index, &SObjectSaveInfo::State, ZoneActive);
    SetFlag(index, &SBackFlags::Open, 1, &SObjectSaveInfo::Open);
    SetFlag(index, &SBackFlags::PickAlways, pickAlways, &SObjectSaveInfo::PickAlways);
    ShowEntry(index, visible, cameraWord, camera);
}

void CBaseBack::ShowSimpleZone(Str kind, Str name, int value, Str cameraWord)
{
    if (const SBackZone* zone = FindZoneEx(kind, name))
    {
        ShowEntry(zone->EntryIndex, value, cameraWord, {SimpleZone, kind, name});
    }
}

void CBaseBack::ShowComplexZone(Str kind, Str name, int value, Str cameraWord)
{
    if (const SBackComplexZone* zone = FindComplexZoneEx(kind, name))
    {
        const bool withCamera = kvt::EqualNoCase(cameraWord, L"camera");
        for (const SBackPiece& piece : zone->Pieces)
        {
            const bool first = &piece == &zone->Pieces.front(); // one trip shows them all
            ShowEntry(piece.EntryIndex, value, withCamera && !first ? L"" : cameraWord, {ComplexZone, kind, name});
        }
    }
}

void CBaseBack::UseLupa(Str kind, Str name)
{
    const SBackZone* zone = FindZoneEx(kind, name);
    if (!zone)
    {
        return;
    }
    const SObjectSaveInfo* saved = FindSave(zone->EntryIndex); // also of a scene that has not run yet
    const int state = saved && saved->State ? *saved->State : int(Entries[size_t(zone->EntryIndex)].ZoneState);
    if (state == ZoneActive && (kind == L"click" || kind == L"lupa"))
    {
        DecRestCount();
    }
    if (kind == L"morph")
    {
        AddOnce(TempPlayer.FoundMorphs, name);
    }
    if (kind == L"collection")
    {
        AddOnce(TempPlayer.FoundCollectionItems, name);
    }
    FinishEntry(zone->EntryIndex, kind, name);
}

void CBaseBack::OpenPushZone(Str kind, Str name, int number)
{
    for (const SBackPiece& piece : GetPieces(FindComplexZoneEx(kind, name)))
    {
        if (piece.Number == number)
        {
            FinishEntry(piece.EntryIndex, kind, name);
        }
    }
}

void CBaseBack::ClosePushZone(Str kind, Str name)
{
    for (const SBackPiece& piece : GetPieces(FindComplexZoneEx(kind, name)))
    {
        FinishEntry(piece.EntryIndex, kind, name);
    }
}

void CBaseBack::FinishEntry(int index, Str kind, Str name)
{
    RemoveZoneSparkle(index);
    EndZoneHighlight(index);
    const SClickedZone heir = FindClickedZone(index);
    if (heir.Active && (heir.Kind != kind || heir.Name != name))
    {
        ActivateZoneByKind(heir.Kind, heir.Name);
        return;
    }
    Entries[size_t(index)].ZoneState = ZoneDone;
    SaveEntry(index, &SObjectSaveInfo::State, ZoneDone);
    SetFlag(index, &SBackFlags::Open, 0, &SObjectSaveInfo::Open);
    SetFlag(index, &SBackFlags::Visible, 0, &SObjectSaveInfo::Visible);
}

// ---- Sparkles, lists of the panel

void CBaseBack::ActivateZoneByKind(Str kind, Str name)
{
    const SBackZone* zone = FindZoneEx(kind, name);
    if (!zone || !HasSparkle(kind))
    {
        return;
    }
    AddZoneSparkle(zone->EntryIndex);
    AddZoneHighlight(zone->EntryIndex, FindHighlight(kind, *zone));
}

int CBaseBack::FindHighlight(Str kind, const SBackZone& zone) const
{
    return HasSparkle(kind) ? GetEntryIndexByName(Entries[size_t(zone.EntryIndex)].NameModel + L"_sel") : -1;
}

void CBaseBack::SyncHogList()
{
    constexpr int most = 15, mostWithPictures = 4; // lines
    for (const std::wstring kind : {L"hog", L"hog2"})
    {
        for (const SBackComplexZone& zone : GetComplexZones(kind))
        {
            if (!g_pGamePanel || !IsComplexZoneActive(kind, zone.Name))
            {
                continue;
            }
            const int usual = kind == L"hog2" ? mostWithPictures : int(zone.Pieces.size());
            g_HogListCount = std::clamp(zone.Lines > 0 ? zone.Lines : usual, 1, most);
            g_pGamePanel->SetHogList(zone.Name);
            return;
        }
    }
}

void CBaseBack::UpdatePushZones()
{
    if (g_pGamePanel && g_pGamePanel->Shows().ListsThings())
    {
        for (const SBackZone& zone : GetZones(L"hpush"))
        {
            if (GetState(L"hpush", zone) != ZoneAbsent)
            {
                g_pGamePanel->AddHogPushItem(zone.Name);
            }
        }
    }
    if (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Finds)
    {
        for (const SBackZone& zone : GetZones(L"push"))
        {
            if (GetState(L"push", zone) == ZoneActive && GetState(L"find", zone) == ZoneDone)
            {
                g_pGamePanel->AddHog2PushItem(zone.Name);
            }
        }
    }
}

int CBaseBack::UpdatePortals()
{
    return 1;
}
