#include "Interface/Windows/Map/MapTable.h"

#include "Helpers/source/PathTools.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/LevelHints.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>

namespace {

bool Holds(const SMapLocation& location, int mask)
{
    return (location.HasTask && (mask & CHintSearch::HintStory)) ||
           (location.HasCollection && (mask & CHintSearch::HintCollection)) ||
           (location.HasMorph && (mask & CHintSearch::HintMorph));
}

}

void CMapTable::Load(const TiXmlElement* form)
{
    Locations.clear();
    for (const TiXmlElement* row : kvt::ElementsUpper(form, "Level"))
    {
        Locations.emplace_back(row);
    }
}

// ---- Look-ups

// That of the tale which is played, if there are two.
template <class Question> const SMapLocation* CMapTable::FindRow(Question isIt) const
{
    const SMapLocation* row = kvt::FindIf(
        Locations, [&](const SMapLocation& location) { return isIt(location) && location.IsInCurrentPart(); });
    return row ? row : kvt::FindIf(Locations, isIt);
}

const SMapLocation* CMapTable::Find(Str name) const
{
    return FindRow([&](const SMapLocation& location) { return location.Name == name; });
}

const SMapLocation* CMapTable::FindScene(Str file) const
{
    const SMapLocation* found = FindRow([&](const SMapLocation& location) { return location.IsScene(file); });
    if (!found)
    {
        ReportMissingRow(SplitPath(file).Name);
    }
    return found;
}

const SMapLocation* CMapTable::FindVignette(const SMapLocation& location) const
{
    return location.InMap ? &location : Find(location.InMapParentBack);
}

const SMapLocation* CMapTable::FindPlayer() const
{
    return kvt::FindIf(Locations, &SMapLocation::PlayerHere);
}

void CMapTable::ReportMissingRow(Str name) const
{
    if (MissingRows.insert(name).second)
    {
        kvtcore::LogWarning(L"The map has no row for %s", name);
    }
}

bool CMapTable::GetHintFlags(Str name, int mask) const
{
    return std::ranges::any_of(Locations, [&](const SMapLocation& location) {
        return Holds(location, mask) &&
               (location.Name == name || (location.ParentBack == name && location.IsPassable()));
    });
}

bool CMapTable::IsWayShown(const SMapLocation& location) const
{
    if (location.ConnectPrewLocName.empty())
    {
        return true;
    }
    const SMapLocation* before = kvt::FindIf(
        Locations, [&](const SMapLocation& other) { return other.ModelName == location.ConnectPrewLocName; });
    return before && before->Open;
}

// ---- The state of the game

void CMapTable::LoadLocationStates()
{
    for (SMapLocation& location : Locations)
    {
        location.State = SMapLocation::NotListed;
        location.Open = OpenAll;
    }
    for (const SMapLocationState& listed : TempPlayer.GetCurrentProgress().MapLocationStates)
    {
        if (SMapLocation* location = Change(Find(listed.Name)))
        {
            location->State = listed.State;
            location->Open = true;
        }
        else
        {
            ReportMissingRow(listed.Name);
        }
    }
}

void CMapTable::Refresh(const CBaseEpisod* episode)
{
    LoadLocationStates();
    for (SMapLocation& location : Locations)
    {
        location.HasTask = location.HasMorph = location.HasCollection = location.PlayerHere = false;
    }
    if (!episode)
    {
        return;
    }
    if (episode->GetLevel())
    {
        PlacePlayer(*episode->GetLevel());
    }
    for (SMapLocation& location : Locations)
    {
        CBaseLevel* scene = location.Open ? CBaseEpisod::FindLevel(location.Name + L".xml") : nullptr;
        if (scene && std::ranges::count(episode->GetLevels(), scene))
        {
            AskScene(location, *scene);
        }
    }

    const bool taskInReach = HasTaskInReach();
    PassToParents();
    PassToParents(); // and to theirs
    if (SMapLocation* here = Change(FindPlayer()); here && !taskInReach && !TempPlayer.IsPartReplay())
    {
        here->HasTask = true; // the story is not over, so it goes on here
    }
}

// On a side trip she counts as being where it began.
void CMapTable::PlacePlayer(const CBaseLevel& level)
{
    const SMapLocation* scene = FindScene(level.IsFromOtherBack() ? level.GetPrevBackName() : level.GetName());
    if (scene && (!scene->InMap || scene->GetState() == SMapLocation::Active))
    {
        if (SMapLocation* vignette = Change(FindVignette(*scene)))
        {
            vignette->PlayerHere = true;
        }
    }
}

void CMapTable::AskScene(SMapLocation& location, CBaseLevel& scene)
{
    // The zones of a scene open at its first visit: until then a hint would find nothing there.
    const bool unseen = location.IsPassable() && CurrentLogic().IsBackBegPending(scene.GetName());
    const bool goesOnHere = location.Work && location.Work->IsNow();
    location.HasTask = !TempPlayer.IsPartReplay() && // after the end none is left
                       (scene.HasHintTargets(true) || unseen || goesOnHere);
    location.HasMorph = scene.GetHints().HasMorphHintTarget();
    if (!scene.GetHints().HasCollectionHintTarget())
    {
        return;
    }
    if (location.GetState() == SMapLocation::Active)
    {
        location.HasCollection = true;
    }
    else if (SMapLocation* parent = Change(Find(location.ParentBack)); parent && !location.InMap && !location.Bonus)
    {
        parent->HasCollection = true;
    }
}

bool CMapTable::HasTaskInReach() const
{
    const auto isInReach = [this](const SMapLocation& location) {
        const SMapLocation* parent = Find(location.ParentBack);
        return location.InMap || location.Bonus || (parent && parent->GetState() != SMapLocation::Closed);
    };
    return std::ranges::any_of(Locations, [&](const SMapLocation& one) { return one.HasTask && isInReach(one); });
}

// AskScene has put overdue things there already.
void CMapTable::PassToParents()
{
    for (SMapLocation& location : Locations)
    {
        location.HasTask = location.Open && GetHintFlags(location.Name, CHintSearch::HintStory);
        location.HasMorph = location.Open && GetHintFlags(location.Name, CHintSearch::HintMorph);
    }
}
