#pragma once

#include "Levels/Parts/BackZones.h"

// What can be done now in one scene, found by asking its zones and their scripts. Serves the hint button, the map and
// the close-ups that close by themselves; also for scenes that are not played. Only active zones are targets.
class CHintSearch
{
public:
    enum EHintSearch : int
    {
        HintFind = 0x1,
        HintPush = 0x2,
        HintMouse = 0x4,
        HintHog = 0x8,
        HintRegion = 0x10,
        HintPlace = 0x20,
        HintStory = 0xFFFFFF, // all that the story needs: what the hint button looks for
        HintCollection = 0x1000000,
        HintMorph = 0x2000000,
        HintTest = 0x10000000 // only tells whether there is a target
    };
    enum EHintAnswer : int
    {
        HintNothing = -1,
        HintRefused = 0, // something is about to happen
        HintFound = 1
    };
    enum EHintMarker : int
    {
        FirstMarker = 0, // on the thing
        SecondMarker = 1 // on the place where it is used
    };

    explicit CHintSearch(CBaseBack& scene) : Scene(scene) {}
    virtual ~CHintSearch() = default;

    // The flags are those of EHintSearch, the answers those of EHintAnswer.
    virtual int FindHint(int flags);
    virtual int FindSpecialZoneHint(int flags);
    virtual int FindCarriedItemHint(int flags);
    bool HasHintTargetOfKind(EZoneKind kind);

    // ---- Zones that are left, with those of the scene's close-ups
    int UpdateHintTargets(int all); // to find or to clear; all 0: only those that can be done now
    int CountTargets();             // also those to use and to click
    bool IsWorkLeft();              // a target that is not only looked at

    // ---- Questions to the scripts of a zone; they change nothing
    bool QueryZoneResponse(int entry, Str zoneClass, EZoneKind kind, Str zone, const SActionQuery* query = nullptr);
    bool CanUseItemOnZone(Str item, int entry, Str zoneClass, EZoneKind kind, Str zone, bool countCheck);

protected:
    struct SHintTarget
    {
        int Entry = -1;
        std::wstring Text; // the zone, the item to use there, or the key of a tip
    };
    using SHintTargets = std::vector<SHintTarget>;

    virtual int FindZoneHint(int flags);
    virtual int FindExtraHint(int flags); // when there is nothing to take and nothing to use

    SHintTargets FindActiveZones(EZoneKind kind) const;
    SHintTargets FindZonesWithTips(EZoneKind kind) const;
    SHintTargets FindAnsweringZones(EZoneKind kind); // a click on them does something now
    SHintTargets FindThingsToTake();
    SHintTargets FindPlacesForItems(Str carried = {});      // for what the player has, or carries; with the item
    bool ShowOneOf(const SHintTargets& targets, int flags); // by chance; false: there is none
    bool ShowOneWithTip(const SHintTargets& targets, int flags);
    bool ShowMouseZone(int flags);

private:
    SHintTargets FindPlacesForHogItems();
    std::vector<int> FindAnsweringPieces(EZoneKind kind, const SBackComplexZone& zone); // entries
    int CountZones(EZoneKind kind, bool answering);
    static const SHintTarget* PickTarget(const SHintTargets& targets, int flags); // null: none is to be shown
    bool ShowOneWithItem(const SHintTargets& targets, int flags);
    bool ShowPair(int flags); // a thing of the scene and its place
    bool QueryZoneDelAction(EZoneKind kind, Str zone, const SActionQuery* query);
    bool QueryPieceDelAction(int entry, EZoneKind kind, Str zone, const SActionQuery* query);

    CBaseBack& Scene;
};
