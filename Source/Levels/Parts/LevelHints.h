#pragma once

#include "Levels/Parts/HintSearch.h"

class CBaseLevel;

// The hint search of a full scene: its open close-up first, then the scene, then its closed close-ups, and at last the
// way to another location.
class CLevelHints : public CHintSearch
{
public:
    explicit CLevelHints(CBaseLevel& level);

    int FindHint(int flags) override;
    int FindSpecialZoneHint(int flags) override;
    int FindCarriedItemHint(int flags) override;
    void ShowWay(int flags); // to another location, when nothing is left here

    bool HasHintTargets(bool restoreFirst);
    bool HasMorphHintTarget(); // here or in a close-up, as also the next one
    bool HasCollectionHintTarget();

private:
    int FindZoneHint(int flags) override;
    int FindExtraHint(int flags) override;

    bool IsHidden(int flags) const; // no hint of the scene itself could be seen now
    int FindOwnSpecialZoneHint(int flags);
    int FindOwnCarriedItemHint(int flags);
    SHintTargets FindRegionZones(EZoneKind targetKind); // whose close-up holds a target of this kind
    bool CanUseCarriedItemInRegion(Str region);
    bool HasPlaceForItem();
    bool HasSmallThing(EZoneKind kind);
    void ShowWayFromSideTrip(int flags);
    void ShowExit(int entry);
    void OpenMapForHint();

    CBaseLevel& Level;
};
