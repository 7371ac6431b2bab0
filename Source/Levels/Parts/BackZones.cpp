#include "Levels/Parts/BackZones.h"

#include "Levels/BaseBack.h"
#include "Tavo/Core/Find.h"

using kvt::Find;

namespace {

template <class T> using Kinds = std::vector<std::pair<EZoneKind, std::vector<T>>>;

template <class T> const std::vector<T>& GetKind(const Kinds<T>& all, EZoneKind kind)
{
    static const std::vector<T> none;
    const auto* zones = Find(all, kind, &Kinds<T>::value_type::first);
    return zones ? zones->second : none;
}

template <class T> std::vector<T>& MakeKind(Kinds<T>& all, EZoneKind kind)
{
    auto* zones = Find(all, kind, &Kinds<T>::value_type::first);
    return zones ? zones->second : all.emplace_back(kind, std::vector<T>()).second;
}

}

// ---- From the scene's file

// What is only a place to click needs no object of its own in the file.
int CBackZones::FindOrAddMesh(Str mesh)
{
    if (!mesh.empty() && Scene.GetEntryIndexByTriangleName(mesh) < 0)
    {
        Scene.AddEntry({}, mesh, {});
    }
    return Scene.GetEntryIndexByTriangleName(mesh);
}

void CBackZones::AddSimpleZone(Str word, Str name, Str triangle)
{
    const EZoneKind kind = ReadZoneKind(word, SZoneKind::Simple);
    const bool known = kind != EZoneKind::None;
    const int entry = FindOrAddMesh(triangle);
    if (!known || entry < 0)
    {
        kvtcore::LogError(known ? L"Zone %s %s of %s has no hit mesh" : L"Zone %s %s of %s is of no known kind", word,
                          name, Scene.BackPath);
        return;
    }
    const SBackZone& zone = MakeKind(SimpleZones, kind).emplace_back(SBackZone{name, entry});
    if (SBackObject* highlight = Scene.GetEntry(FindHighlight(kind, zone)))
    {
        highlight->Visible = highlight->File.Visible = 0; // until the cursor is on its zone
    }
}

void CBackZones::AddComplexZone(Str word, Str name, int lines, const std::vector<SPieceInfo>& pieces)
{
    const EZoneKind kind = ReadZoneKind(word, SZoneKind::Complex);
    const bool known = kind != EZoneKind::None;
    SBackComplexZone zone{name, lines, {}};
    for (const SPieceInfo& piece : pieces)
    {
        if (const int entry = FindOrAddMesh(piece.Triangle); entry >= 0)
        {
            zone.Pieces.push_back({piece.Number, entry});
        }
    }
    if (!known || zone.Pieces.size() != pieces.size() || pieces.empty())
    {
        kvtcore::LogError(known ? L"Zone %s %s of %s lacks hit meshes: %d of %d are there"
                                : L"Zone %s %s of %s is of no known kind",
                          word, name, Scene.BackPath, int(zone.Pieces.size()), int(pieces.size()));
    }
    if (known && !zone.Pieces.empty())
    {
        MakeKind(ComplexZones, kind).push_back(std::move(zone));
    }
}

void CBackZones::Clear()
{
    SimpleZones.clear();
    ComplexZones.clear();
}

// ---- Look-ups

const std::vector<SBackZone>& CBackZones::GetSimple(EZoneKind kind) const
{
    return GetKind(SimpleZones, kind);
}

const std::vector<SBackComplexZone>& CBackZones::GetComplex(EZoneKind kind) const
{
    return GetKind(ComplexZones, kind);
}

const SBackZone* CBackZones::FindZoneEx(EZoneKind kind, Str name) const
{
    return Find(GetSimple(kind), name, &SBackZone::Name);
}

const SBackComplexZone* CBackZones::FindComplexZoneEx(EZoneKind kind, Str name) const
{
    return Find(GetComplex(kind), name, &SBackComplexZone::Name);
}

const SBackZone* CBackZones::FindZoneByObjectEx(int entry) const
{
    for (const auto& [kind, zones] : SimpleZones)
    {
        if (const SBackZone* zone = Find(zones, entry, &SBackZone::EntryIndex))
        {
            return zone;
        }
    }
    return nullptr;
}

const SBackComplexZone* CBackZones::FindComplexZoneByObjectEx(int entry) const
{
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            if (Find(zone.Pieces, entry, &SBackPiece::EntryIndex))
            {
                return &zone;
            }
        }
    }
    return nullptr;
}

SClickedZone CBackZones::FindClickedZone(int entry) const
{
    SClickedZone found;
    const auto take = [&](Str zoneClass, EZoneKind kind, Str name, int piece, int state) {
        const bool active = ToZoneState(state) == ZoneActive;
        if (found.Name.empty() || active)
        {
            found = {zoneClass, kind, name, piece, active};
        }
    };
    for (const auto& [kind, zones] : SimpleZones)
    {
        for (const SBackZone& zone : zones)
        {
            if (zone.EntryIndex == entry)
            {
                take(SimpleZone, kind, zone.Name, 0, CurrentLogic().GetLogicValue(ToWord(kind), zone.Name));
            }
        }
    }
    for (const auto& [kind, zones] : ComplexZones)
    {
        for (const SBackComplexZone& zone : zones)
        {
            if (const SBackPiece* piece = Find(zone.Pieces, entry, &SBackPiece::EntryIndex))
            {
                take(ComplexZone, kind, zone.Name, piece->Number,
                     CurrentLogic().GetComplexObjectValue(ToWord(kind), zone.Name));
            }
        }
    }
    return found;
}

bool CBackZones::IsComplexPieceState(EZoneKind kind, Str zone, int entry) const
{
    const SBackComplexZone* complex = FindComplexZoneEx(kind, zone);
    const SLogicComplexObject* object = CurrentLogic().FindComplexObject(ToWord(kind), zone);
    if (!complex || !object || CurrentLogic().GetCountRestKus(ToWord(kind), zone) != 1)
    {
        return false;
    }
    const SBackPiece* piece = Find(complex->Pieces, entry, &SBackPiece::EntryIndex);
    return piece && object->IsKusokPresent(piece->Number);
}
