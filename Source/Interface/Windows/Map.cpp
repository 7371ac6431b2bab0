/*
 * Loads and releases the map's parts, keeps its pages in step with the state of the locations, and
 * searches the way for hints. Table owns the locations, while the vignettes and WayTarget refer to
 * its entries. RefreshLocations is the common step: both hint queries call it before they read the
 * table. A way found is kept in WayTarget for the marker and for the next refresh, which uses it
 * up.
 */
#include "Interface/Windows/Map.h"

#include "Helpers/source/PathTools.h"
#include "Interface/Windows/Map/MapWay.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/GUILabel.h"

#include <utility>

namespace {

const std::wstring MainDrawing = L"ProjectMap", BonusDrawing = L"ProjectMap_CE";
constexpr const wchar_t* AnimationFile = L"Data\\Interface\\Map\\map_anim.xml";

}

// ---- Life

int32_t CMap::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    // The base class goes first, because the name plate below asks the form for its child
    // LLocation.
    const int32_t result = CGUIForm::LoadProperty(form, flags);
    const std::wstring models = MainDrawing + L".KVTM";
    Legend.Load(L"Data\\Interface\\Map\\MapHelpTable.xml", flags);
    Icons.Load(models, AnimationFile);
    MainPart.Scenery.Load(models, AnimationFile);
    BonusPart.Scenery.Load(BonusDrawing + L".KVTM", AnimationFile);
    MainPart.Page.Load(L"Data\\Interface\\Map\\MapPage.xml", flags);
    BonusPart.Page.Load(L"DataCE\\Interface\\Map\\MapPage.xml", flags);
    BackArrow = LoadMapModel(models, L"PO_MapBack");
    NamePlate.Load(models, GetChild<kvtgame::CGUILabel>(L"LLocation"));

    Table.Load(form);
    // Needs the filled Table, as it makes one vignette for each location with InMap set.
    LoadVignettes(SMapLook(form));
    return result;
}

void CMap::LoadVignettes(const SMapLook& look)
{
    for (const SMapLocation& location : Table.GetLocations())
    {
        if (!location.InMap)
        {
            continue;
        }
        const std::wstring& drawing = location.Bonus ? BonusDrawing : MainDrawing;
        Vignettes.emplace_back(location, look, drawing);

        const SMapPageLink& link = location.PageLink;
        GetPartOf(location).Page.AddArrow(drawing + L".KVTM",
                                          {link.ModelOnPrewPage, link.CloseModelOnPrewPage, location.ModelName,
                                           location.ConnectPrewLocName, look.Set2DWay},
                                          link.NumPrevPage - 1);
        if (CMapNamePlate::GetName(location).empty())
        {
            kvtcore::LogWarning(L"The map has no name for %s", location.Name);
        }
    }
}

// Table and Vignettes keep their entries here, and pointers to them stay valid; Release is what
// empties them.
int CMap::UnLoad(unsigned flags)
{
    for (SPart* part : {&MainPart, &BonusPart})
    {
        part->Page.UnLoad(flags);
        part->Scenery.UnLoad(flags);
    }
    for (CMapVignette& vignette : Vignettes)
    {
        vignette.UnLoad(flags);
    }
    Icons.UnLoad(flags);
    Legend.UnLoad(flags);
    NamePlate.UnLoad(flags);
    return CGUIForm::UnLoad(flags);
}

void CMap::Release()
{
    // Whatever points goes before what it points to: Hinted leads into Vignettes, and these and
    // WayTarget lead into Table.
    WayTarget = nullptr;
    Hinted = nullptr;
    Vignettes.clear();
    Table = {};
    for (SPart* part : {&MainPart, &BonusPart})
    {
        part->Page.Release();
        part->Scenery = {};
    }
    Icons = {};
    Legend.Release();
    NamePlate = {};
    BackArrow.reset();
    CGUIForm::Release();
}

void CMap::ReLoadTexts()
{
    CGUIForm::ReLoadTexts();
    Legend.ReLoadTexts();
    MainPart.Page.ReLoadTexts();
    BonusPart.Page.ReLoadTexts();
}

void CMap::ClearEpisod()
{
    Episod = nullptr;
    // A journey still to be run belongs to the episode that is going away, so it is dropped with
    // it. WayTarget may stay, since it points into Table.
    PendingTravel.clear();
    MarkerPoint.reset();
    Hinted = nullptr;
}

// ---- Its parts

const CMap::SPart* CMap::GetCurrentPart() const
{
    return TempPlayer.IsMainStory() ? &MainPart : TempPlayer.IsBonusChapter() ? &BonusPart : nullptr;
}

CMap::SPart* CMap::GetCurrentPart()
{
    // as_const picks the const overload; without it this method would call itself without end.
    // Casting const away is allowed because this object is not const here.
    return const_cast<SPart*>(std::as_const(*this).GetCurrentPart());
}

const CMapPage* CMap::GetPage() const
{
    return GetCurrentPart() ? &GetCurrentPart()->Page : nullptr;
}

bool CMap::IsOnSheet(const SMapLocation& location) const
{
    return GetPage() && location.IsInCurrentPart() && GetPage()->IsSheetShown(location.GetSheet());
}

const CMapVignette* CMap::FindVignette(const SMapLocation& location) const
{
    // Compares addresses, not names, so a vignette has to refer to the table's own entry and not
    // to a copy.
    return kvt::Find(Vignettes, Table.FindVignette(location),
                     [](const CMapVignette& one) { return &one.GetLocation(); });
}

// ---- States

void CMap::SetCurrentLocation(Str backPath)
{
    const SMapLocation* location = Table.Find(SplitPath(backPath).Name);
    // A scene that is not on the map changes nothing, so the last location that was on it stays
    // the current one.
    if (location && location->InMap)
    {
        TempPlayer.GetCurrentProgress().MapLocation = location->Name;
        GetPartOf(*location).Page.PrepareSheet(location->GetSheet()); // while the screen is black
    }
}

void CMap::RefreshLocations(CBaseEpisod* episode)
{
    Table.Refresh(episode);
    // Marks are added anew for all locations below, so without this they would pile up with each
    // refresh.
    MainPart.Page.ResetMarks();
    BonusPart.Page.ResetMarks();
    for (const SMapLocation& location : Table.GetLocations())
    {
        GetPartOf(location).Page.AddMarks(location);
    }

    // The target counts for one refresh only; the next one turns to the player's sheet again. If
    // no vignette is found, the sheet stays as it is.
    const SMapLocation* target = std::exchange(WayTarget, nullptr);
    if (const SMapLocation* shown = target ? Table.FindVignette(*target) : Table.FindPlayer())
    {
        GetPartOf(*shown).Page.SelectSheet(shown->GetSheet());
    }
}

// ---- Hints

bool CMap::IsActiveLocation(CBaseEpisod* episode, Str scene)
{
    // This makes the question change things: it uses up WayTarget and may turn the sheet.
    RefreshLocations(episode);
    const SMapLocation* location = Table.FindScene(scene);
    return location && location->GetState() == SMapLocation::Active;
}

std::wstring CMap::FindWayToActiveLocation(CBaseEpisod* episode, int mask)
{
    if (!episode)
    {
        return {};
    }
    RefreshLocations(episode);
    const SMapLocation* start = episode->GetLevel() ? Table.FindScene(episode->GetLevel()->GetName()) : nullptr;
    // Without a start the empty way still replaces the former target and length, so no old result
    // is left.
    const SMapWay way = start ? FindMapWay(Table, *start, mask) : SMapWay{};
    WayTarget = way.Target;
    WayLength = way.Length;
    return way.Portal;
}

void CMap::UpdatePlayerMarker()
{
    const CMapVignette* target = WayTarget ? FindVignette(*WayTarget) : nullptr;
    // Has to run between a search and the next refresh, while WayTarget is set. Without a target
    // MarkerPoint is still set, to the default point, and nothing is ringed.
    MarkerPoint = target ? target->GetViewPosition() : kvtmath::Vec3{};
    Hinted = target;
}
