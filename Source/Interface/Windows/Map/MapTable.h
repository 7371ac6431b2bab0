#pragma once

#include "Interface/Windows/Map/MapLocation.h"

#include <set>
#include <string>
#include <vector>

class CBaseEpisod;
class CBaseLevel;

// All scenes that the map knows, and where there is something to do. It needs no picture. The player's record holds
// one state for each listed scene; everything else is asked of the running episode anew.
class CMapTable
{
public:
    void Load(const TiXmlElement* form); // its Level children. The rows keep their addresses until the next Load
    const std::vector<SMapLocation>& GetLocations() const { return Locations; }

    // Null: there is none.
    const SMapLocation* Find(Str name) const;
    const SMapLocation* FindScene(Str file) const;                        // a scene without a row is logged, once
    const SMapLocation* FindVignette(const SMapLocation& location) const; // itself, or the one that stands for it
    const SMapLocation* FindPlayer() const;

    void LoadLocationStates();                // from the player's record
    void Refresh(const CBaseEpisod* episode); // null: only what the record tells
    // It holds something of the kinds in the mask (CHintSearch::EHintSearch), or one of its own scenes does.
    bool GetHintFlags(Str name, int mask) const;
    bool IsWayShown(const SMapLocation& location) const; // not before the place from which it comes is listed

    bool OpenAll = false; // developers: every scene is asked, as if it were listed

private:
    template <class Question> const SMapLocation* FindRow(Question isIt) const;
    SMapLocation* Change(const SMapLocation* location) { return const_cast<SMapLocation*>(location); }
    void ReportMissingRow(Str name) const;
    void PlacePlayer(const CBaseLevel& level);
    void AskScene(SMapLocation& location, CBaseLevel& scene);
    bool HasTaskInReach() const;
    void PassToParents();

    std::vector<SMapLocation> Locations;
    mutable std::set<std::wstring> MissingRows;
};
