/*
 * Keeps the record of tasks, pieces and items and makes the scenes follow it. Most changes are
 * written to CurrentLogic() first and then sent through ForEachScene to all levels and regions,
 * each of which deals with its own zones. Complex objects lose their pieces one by one until they
 * are done; pieces that scripts remove wait in PendingPieces for ProcessComplexPieces. Items enter
 * the player's record and then appear in the panel, the region or the level. The last methods tell
 * the views which item is held and look for combinations.
 */
#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackZones.h"
#include "Logic/Challenge.h"
#include "Logic/Logic.h"
#include "Players/InfoPlayer.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"

#include <algorithm>

// What there is to do and to find. The state of the story says it; every scene shows its own part of it.

namespace {

constexpr const wchar_t* Camera = L"camera";

// Their pieces are the things that a word list names.
bool IsHog(Str category)
{
    return ToZoneKind(category) == EZoneKind::Hog || ToZoneKind(category) == EZoneKind::Hog2;
}

// Morphs, collectibles and the book's pages are kept when a story is played again: it does not offer them again.
bool IsCollected(Str category, Str name)
{
    // Morphs and collection items are looked up in the player's own lists, Find objects in the
    // current progress. Any other kind is never taken as collected.
    return (ToZoneKind(category) == EZoneKind::Morph && std::ranges::count(TempPlayer.FoundMorphs, name) > 0) ||
           (ToZoneKind(category) == EZoneKind::Collection &&
            std::ranges::count(TempPlayer.FoundCollectionItems, name) > 0) ||
           (ToZoneKind(category) == EZoneKind::Find &&
            std::ranges::count(TempPlayer.GetCurrentProgress().BonusParts, name) > 0);
}

void CountFound()
{
    TempPlayer.GetCurrentProgress().FoundCount++;
}

bool AddPiecesOfItem(SLogicComplexObject& object)
{
    if (!g_pLogic || !g_pLogic->GetPredmets().FindPredmets.contains(object.Name))
    {
        kvtcore::LogError(L"No find complex predmet %s", object.Name);
        return false;
    }
    const SFindPredmet& item = g_pLogic->GetPredmets().FindPredmets.at(object.Name);
    // A positive Count overrides the list of pieces: with Count 3 the numbers are 1 to 3, with
    // Count 0 and four pieces 1 to 4. Numbering starts at 1.
    const int count = item.Count > 0 ? item.Count : int(item.Pieces.size());
    for (int number = 1; number <= count; number++)
    {
        object.Kuski.push_back({.Number = number});
    }
    return true;
}

}

void CBaseEpisod::ForEachScene(Str cameraWord, const FSceneCall& call)
{
    // The word "camera" is meant for what the player sees. With the level hall in view and attic
    // not, hall gets "camera" and attic an empty word. Other words reach all scenes unchanged, as
    // does "camera" itself when no level is on show.
    const bool travels = IsLevelView() && kvt::EqualNoCase(cameraWord, Camera);
    const std::vector<CBaseBack*> views = GetViews();
    const auto tell = [&](CBaseBack* scene) {
        call(*scene, travels && !kvt::Find(views, scene) ? std::wstring() : cameraWord);
    };
    std::ranges::for_each(Levels, tell);
    std::ranges::for_each(Regions, tell);
}

void CBaseEpisod::ShowSimpleZone(Str category, Str name, int value, Str cameraWord)
{
    ForEachScene(cameraWord, [&](CBaseBack& scene, Str word) {
        scene.GetZones().ShowSimpleZone(ToZoneKind(category), name, value, word);
    });
}

void CBaseEpisod::ShowComplexZone(Str category, Str name, int value, Str cameraWord)
{
    ForEachScene(cameraWord, [&](CBaseBack& scene, Str word) {
        scene.GetZones().ShowComplexZone(ToZoneKind(category), name, value, word);
    });
}

// ---- Simple objects

void CBaseEpisod::OpenSimpleObject(Str category, Str name, Str tips, Str cameraWord, bool alwaysPick, int count)
{
    // A collected object gets neither a record nor an active zone.
    if (IsCollected(category, name))
    {
        return;
    }
    // Written before the scenes are told, so the record stands when they enable their zones. A
    // negative count becomes 0.
    CurrentLogic().AddSimpleObject(category, name,
                                   {.State = ZoneActive, .TipsText = tips, .PushCount = std::max(0, count)});
    ForEachScene(cameraWord, [&](CBaseBack& scene, Str word) {
        scene.GetZones().EnableZone(ToZoneKind(category), name, word, alwaysPick);
    });
}

void CBaseEpisod::SetLogicComplete(Str category, Str name)
{
    CurrentLogic().SetLogicValue(category, name, ZoneDone);
    ForEachScene({}, [&](CBaseBack& scene, Str) { scene.GetZones().UseLupa(ToZoneKind(category), name); });
}

// Changes the record only. Unlike SetLogicComplete it does not tell the scenes.
void CBaseEpisod::MarkSimpleFound(Str category, Str name, bool count)
{
    CurrentLogic().SetLogicValue(category, name, ZoneDone);
    if (count)
    {
        CountFound();
    }
}

// ---- Complex objects

void CBaseEpisod::OpenComplexObject(Str category, Str name, Str tips, Str cameraWord, bool alwaysPick)
{
    // Whatever is left of an earlier round goes first, so that the object starts again with all
    // its pieces. This holds even when no pieces are found below and the method gives up.
    CurrentLogic().RemoveComplexObject(category, name);
    // Kinds without this flag get no record, but their zones are still enabled.
    if (Describe(ToZoneKind(category)).Has(SZoneKind::Complex))
    {
        SLogicComplexObject object{.Name = name, .State = ZoneActive, .TipsText = tips};
        if (!AddPieces(category, object))
        {
            return;
        }
        CurrentLogic().AddComplexObject(category, name, object);
    }
    ForEachScene(cameraWord, [&](CBaseBack& scene, Str word) {
        scene.GetZones().EnableComplexZone(ToZoneKind(category), name, word, alwaysPick);
    });
}

// The table of items knows the pieces of a thing to find; all others are zones of scenes.
bool CBaseEpisod::AddPieces(Str category, SLogicComplexObject& object)
{
    if (ToZoneKind(category) == EZoneKind::Find)
    {
        return AddPiecesOfItem(object);
    }
    ForEachScene({},
                 [&](CBaseBack& scene, Str) { scene.GetZones().AddComplexZonePieces(ToZoneKind(category), object); });
    // Each scene adds the pieces it has, so an empty list means that no scene knows the object.
    // The false keeps OpenComplexObject from recording it.
    if (object.Kuski.empty())
    {
        kvtcore::LogError(L"AddComplexObject. No find kuski sadanie %s %s", category, object.Name);
    }
    return !object.Kuski.empty();
}

void CBaseEpisod::CompleteComplexObject(Str category, Str name)
{
    // The old record is replaced, not changed: its pieces, tips and accepted items go, and only
    // ZoneDone is set in the new one.
    CurrentLogic().RemoveComplexObject(category, name);
    CurrentLogic().AddComplexObject(category, name, {.State = ZoneDone});
    ForEachScene({}, [&](CBaseBack& scene, Str) { scene.GetZones().ClosePushZone(ToZoneKind(category), name); });
}

void CBaseEpisod::QueueComplexPiece(Str category, Str name, int piece)
{
    // Nothing happens to the piece yet; UpdatePlaying serves the queue after level and region have
    // been updated.
    PendingPieces.push_back({category, name, piece});
}

// Lists that run here may queue further pieces: they are served in the same pass.
void CBaseEpisod::ProcessComplexPieces(int type)
{
    SLogicSave& logic = CurrentLogic();
    // Goes by index and reads the size anew each time, because entries are added during the loop.
    for (size_t i = 0; i < PendingPieces.size(); i++)
    {
        // A copy on purpose: a push_back below or in a list may move the vector's memory, and a
        // reference would then dangle.
        const auto [category, name, piece] = PendingPieces[i];
        if (piece == WholeObject)
        {
            const bool done = logic.GetComplexObjectValue(category, name) == ZoneDone;
            // For category A and name b the list is called del_A_b. An answer other than 0 leaves
            // the completion to that list; only after a 0 is the object completed here. One that
            // is already done is passed over, so a second entry does no harm.
            if (!done && !RunAction(L"del_" + category + L"_" + name, type))
            {
                CompleteComplexObject(category, name);
            }
            continue;
        }
        // Taken before the removal, so that only the piece that empties the object queues the
        // whole. With two left, the first sees 2 and the object is not done; the second sees 1,
        // the object is done and WholeObject goes to the end of the queue. A later entry sees 0
        // and adds nothing.
        const int before = logic.GetCountRestKus(category, name);
        logic.DeleteKusok(category, name, piece);
        ForEachScene({},
                     [&](CBaseBack& scene, Str) { scene.GetZones().OpenPushZone(ToZoneKind(category), name, piece); });
        if (before > 0 && logic.IsComplexObjectDone(category, name))
        {
            PendingPieces.push_back({category, name, WholeObject});
        }
    }
    PendingPieces.clear();
}

bool CBaseEpisod::MarkPieceFound(Str category, Str name, int piece, CBaseRegion* owner,
                                 kvtgame::CStaticObject3D* object, bool count)
{
    const bool listed = IsHog(category) && g_pGamePanel;
    // The panel is asked before anything is recorded. If it refuses, the piece stays unfound and
    // the caller gets false.
    if (listed && !g_pGamePanel->OnHogObjectFound(name, piece, owner, object))
    {
        return false;
    }
    SLogicSave& logic = CurrentLogic();
    logic.DeleteKusok(category, name, piece);
    if (listed)
    {
        g_pGamePanel->SetHogList(name); // the free line may take a word that has waited: then something is left
    }
    if (logic.IsComplexObjectDone(category, name))
    {
        // Done at once and without the del_ list that ProcessComplexPieces would run.
        logic.SetComplexObjectValue(category, name, ZoneDone);
        if (listed)
        {
            g_Challenge.FinishList(CChallenge::EList::Words);
        }
    }
    if (count)
    {
        CountFound();
    }
    return true;
}

// ---- Items

int CBaseEpisod::AddPredmet(Str name, int count, int total)
{
    if (!g_pLogic)
    {
        return 0;
    }
    const SPredmetTables& items = g_pLogic->GetPredmets();
    if (items.PushPredmets.contains(name))
    {
        return TempPlayer.AddPredmet(name, count, total);
    }
    if (items.RegionPredmets.contains(name) || items.BackPredmets.contains(name))
    {
        // Items of these two tables are not counted, so the numbers passed in are dropped and 0 is
        // recorded for both.
        return TempPlayer.AddPredmet(name, 0, 0);
    }
    kvtcore::LogError(L"AddSimpleObject. No find predmet for logic %s", name);
    return 0;
}

void CBaseEpisod::PlacePredmet(Str name, int count, int total, Str where)
{
    // All other places belong to the panel; only predmet_menu shows the item in a region or level.
    if (!kvt::EqualNoCase(where, L"predmet_menu"))
    {
        if (g_pGamePanel)
        {
            g_pGamePanel->AddInventoryItem(name, count, total, where);
        }
        return;
    }
    // A region that is closing no longer takes the item, so it goes to the level.
    if (HasGlobalRegion() && !Host.IsClosing())
    {
        GetGlobalRegion()->AddPredmet(name, count, total);
    }
    else if (Level && Level->IsOpened()) // else the panel finds it in her record when the next level starts
    {
        Level->AddPredmet(name, count, total);
    }
}

namespace {

// Gives the set inside the current record, or null when the class is neither word or the object
// has no record. Use the pointer at once: it does not outlive that record.
std::set<std::wstring>* FindPushItems(Str zoneClass, Str category, Str name)
{
    SLogicSimpleObject* simple =
        kvt::EqualNoCase(zoneClass, L"simple") ? CurrentLogic().FindLogicValue(category, name) : nullptr;
    SLogicComplexObject* complex =
        kvt::EqualNoCase(zoneClass, L"complex") ? CurrentLogic().FindComplexObject(category, name) : nullptr;
    return simple ? &simple->PushItems : complex ? &complex->PushItems : nullptr;
}

}

void CBaseEpisod::SetInteractivePredmet(Str item, Str zoneClass, Str category, Str object, bool accepted)
{
    std::set<std::wstring>* items = FindPushItems(zoneClass, category, object);
    // It is a set, so accepting an item twice keeps one entry and refusing one that is not there
    // changes nothing.
    if (items && accepted)
    {
        items->insert(item);
    }
    else if (items)
    {
        items->erase(item);
    }
}

// ---- The item in the player's hand

void CBaseEpisod::OnPredmetSelected(Str item)
{
    if (!IsLevelView())
    {
        return;
    }
    for (CBaseBack* view : GetViews())
    {
        view->OnPredmetSelected(item);
    }
    // For the item key the list is gpanel_clear_p_key. The views have been told by then; a 0 from
    // the level or the global region still keeps the episode's own list from running.
    RunActionInViews(L"gpanel_clear_p_" + item);
}

bool CBaseEpisod::QueryRegions(Str item, const kvtmath::Vec3& point)
{
    const bool shown = State == Playing || State == LevelStarts || State == LevelCloses;
    // Stops at the first view that takes the item, so later ones are not asked.
    return shown && std::ranges::any_of(GetViews(), [&](CBaseBack* view) { return view->QueryRegions(item, point); });
}

bool CBaseEpisod::FindCombinationPartner(Str a, Str b) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    return actions && actions->FindActionPartner(L"gpanel_mc", a, b);
}

bool CBaseEpisod::HasCombination(Str item) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    // Without actions, or with an empty name, the answer is no before the lists are searched.
    return actions && !item.empty() && actions->HasActionWithToken(L"gpanel_mc", item);
}
