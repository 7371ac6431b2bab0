#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/MouseOwner.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"

#include <algorithm>

namespace {

constexpr const wchar_t* FoundSound = L"I_Klik_po_iskomomu_obektu";

using enum ECursorKind;

struct SKind
{
    const wchar_t* Name;
    ECursorKind Cursor;
    bool Takes; // a click is all that it needs
};

constexpr SKind Kinds[] = {
    {L"find", Take, true},      {L"free", Take, true},    {L"collection", Take, true}, {L"morph", Take, true},
    {L"click", Click, true},    {L"mouse", Click, true},  {L"lupa", Magnifier, true},  {L"sfind", Take, false},
    {L"push", Gears, false},    {L"hpush", Gears, false}, {L"spush", Gears, false},    {L"region", Look, false},
    {L"hog", Magnifier, false},
};

const SKind* FindKind(Str name)
{
    const auto kind = std::ranges::find(Kinds, name, &SKind::Name);
    return kind == std::end(Kinds) ? nullptr : kind;
}

bool TakesItems(Str name)
{
    const SKind* kind = FindKind(name);
    return kind && kind->Cursor == Gears;
}

bool IsCarrying(Str item)
{
    return g_pGamePanel && g_pGamePanel->IsCarrying(item);
}

}

// The zone that an entry belongs to. Several may share a mesh: the active one counts.
CBaseBack::SClickedZone CBaseBack::FindClickedZone(int entry) const
{
    SClickedZone found;
    const auto take = [&](Str zoneClass, Str kind, Str name, int piece, int state) {
        const bool active = ToZoneState(state) == ZoneActive;
        if (found.Name.empty() || active)
        {
            found = {zoneClass, kind, name, piece, active};
        }
    };
    for (const auto& [kind, zones] : Zones)
    {
        for (const SBackZone& zone : zones)
        {
            if (zone.EntryIndex == entry)
            {
                take(SimpleZone, kind, zone.Name, 0, CurrentLogic().GetLogicValue(kind, zone.Name));
            }
        }
    }
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            const auto piece = std::ranges::find(zone.Pieces, entry, &SBackPiece::EntryIndex);
            if (piece != zone.Pieces.end())
            {
                take(ComplexZone, kind, zone.Name, piece->Number,
                     CurrentLogic().GetComplexObjectValue(kind, zone.Name));
            }
        }
    }
    return found;
}

void CBaseBack::OnMouseClick(int entry, Cursor cursor)
{
    if (!GetEntry(entry))
    {
        return;
    }
    const SClickedZone zone = FindClickedZone(entry);
    if (zone.Class != ComplexZone || zone.Kind != L"hog") // the cursor does not betray hidden objects
    {
        GetZoneCursor(zone.Kind, entry);
    }
    RequestZoneHighlight(entry);
    RunMouseMoveAction(entry, zone.Class, zone.Kind, zone.Name);

    const Pointer pointer(*this, cursor);
    if (pointer.Pressed)
    {
        g_MouseOwner.NotePress(entry);
    }
    const bool dropped = g_MouseOwner.IsDraggingItem() && TakesItems(zone.Kind);
    if (pointer.Released && (dropped || g_MouseOwner.WasPressed(entry)))
    {
        OnEmptyClick(entry, true, cursor);
    }
}

void CBaseBack::GetZoneCursor(Str kind, int)
{
    const SKind* known = FindKind(kind);
    if (g_pGamePanel && known && (kind != L"morph" || TempPlayer.MorfCursor))
    {
        g_pGamePanel->SetCursorType(known->Cursor);
        g_pGamePanel->SetShowCursorIcon(known->Cursor == Gears && !g_pGamePanel->IsCarryingNothing());
    }
}

void CBaseBack::RunMouseMoveAction(int entry, Str zoneClass, Str kind, Str zone)
{
    RunBackAction(L"mm_" + Entries[size_t(entry)].TriangleModel);
    if (!kind.empty())
    {
        RunBackAction(L"mm_" + kind + L"_" + zone);
        RunBackAction(L"mm_" + kind);
        RunBackAction(L"mm_" + zoneClass);
    }
}

int CBaseBack::RunZoneClick(int index, Str zoneClass, Str kind, Str zone)
{
    const SBackObject& entry = Entries[size_t(index)];
    int result = RunBackAction(L"mc_" + entry.TriangleModel);
    for (const std::wstring& name : {kind + L"_" + zone, kind, zoneClass})
    {
        if (result == 0 || kind.empty())
        {
            break;
        }
        // The list before may have ended the zone.
        const int answer = entry.CanBePicked() ? RunBackAction(L"mc_" + name) : 0;
        result = answer == 0 ? 0 : std::max(result, answer);
    }
    return result;
}

// What a click on an entry does. The developers' "find" clicks on everything at once.
void CBaseBack::OnEmptyClick(int entry, bool clicked, Cursor)
{
    const SClickedZone zone = FindClickedZone(entry);
    if (!clicked || !RunZoneClick(entry, zone.Class, zone.Kind, zone.Name) || zone.Name.empty())
    {
        return;
    }
    if (zone.Class == ComplexZone)
    {
        TakePiece(entry, zone);
    }
    else if (const SKind* kind = FindKind(zone.Kind); kind && kind->Takes)
    {
        TakeZone(entry, zone);
    }
    else if (zone.Kind == L"push")
    {
        if (CanUseCarriedItem(entry, zone))
        {
            TakeZone(entry, zone);
        }
    }
    else if (zone.Kind == L"spush" || zone.Kind == L"hpush")
    {
        if (IsCarrying(zone.Name) && TakeZone(entry, zone) && zone.Kind == L"spush" && Episode)
        {
            Episode->SetLogicComplete(L"sfind", zone.Name);
        }
    }
    else if (zone.Kind == L"sfind")
    {
        CarryObject(entry, zone);
    }
    else
    {
        RunAction(L"del_" + zone.Kind + L"_" + zone.Name); // the story opens what lies behind it
    }
}

// The level and all its close-ups hear it exactly once, through the episode.
bool CBaseBack::TakeZone(int index, const SClickedZone& zone)
{
    if (!Episode || !Episode->RunAction(L"del_" + zone.Kind + L"_" + zone.Name))
    {
        return false;
    }
    kvtmath::Vec3 place;
    FindHintPlace(Entries[size_t(index)], place);
    const bool endedByList = CurrentLogic().GetLogicValue(zone.Kind, zone.Name) == ZoneDone;
    Episode->MarkSimpleFound(zone.Kind, zone.Name, true);
    if (!endedByList)
    {
        UseLupa(zone.Kind, zone.Name);
    }
    if (zone.Kind == L"find")
    {
        AddSound(FoundSound);
        FlyToPanel(zone.Name, place);
    }
    return true;
}

// In scenes whose list of things is also a list of uses, what is found flies there.
void CBaseBack::FlyToPanel(Str name, const kvtmath::Vec3& from)
{
    if (g_pGamePanel && g_pGamePanel->Shows().ListsThings() && FindZoneEx(L"hpush", name))
    {
        g_pGamePanel->AddHogPushItem(name, from);
    }
    if (g_pGamePanel && g_pGamePanel->Shows().Row == SPanelMode::Finds && FindZoneEx(L"push", name))
    {
        g_pGamePanel->AddHog2PushItem(name, from);
    }
}

// False tells the player why: another item, or not all pieces yet.
bool CBaseBack::CanUseCarriedItem(int entry, const SClickedZone& zone)
{
    if (!g_pGamePanel || g_pGamePanel->IsCarryingNothing())
    {
        return false;
    }
    const std::wstring item = g_pGamePanel->GetCarriedItem();
    const auto can = [&](bool all) { return CanUseItemOnZone(item, entry, zone.Class, zone.Kind, zone.Name, all); };
    if (can(true))
    {
        return true;
    }
    HoverTipItem = item;
    HoverTipKind = can(false) ? EHoverTip::TooFewPieces : EHoverTip::WrongPlace;
    return false;
}

// It hangs on the cursor until it is used; else the panel gives it back.
void CBaseBack::CarryObject(int index, const SClickedZone& zone)
{
    SBackObject& entry = Entries[size_t(index)];
    if (!g_pGamePanel)
    {
        return;
    }
    g_pGamePanel->TakeItemOnCursor(zone.Name, dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get()),
                                   entry.Triangle.get());
    entry.Visible = entry.Open = 0;
}

void CBaseBack::TakePiece(int index, const SClickedZone& zone)
{
    const SBackObject& entry = Entries[size_t(index)];
    const std::wstring done = L"del_" + zone.Kind + L"_" + zone.Name;
    const bool uses = zone.Kind == L"push";
    if (!Episode || (uses && !CanUseCarriedItem(index, zone)))
    {
        return;
    }
    if ((uses || zone.Kind == L"find") &&
        !(Episode->RunAction(L"del_" + entry.TriangleModel) && Episode->RunAction(done + L"_kus")))
    {
        return;
    }
    const bool last = IsComplexPieceState(zone.Kind, zone.Name, index);
    auto* object = dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get());
    if (!Episode->MarkPieceFound(zone.Kind, zone.Name, zone.Piece, dynamic_cast<CBaseRegion*>(this), object, true))
    {
        return;
    }
    if (!uses)
    {
        AddSound(FoundSound);
    }
    OpenPushZone(zone.Kind, zone.Name, zone.Piece);
    if (last)
    {
        Episode->RunAction(done);
        ClosePushZone(zone.Kind, zone.Name);
    }
}
