#include "Regions/BaseRegion.h"

#include <algorithm>

int CBaseRegion::FindHint(int flags)
{
    return GetBlockingMode() == ModeWait || !FlushDeferredActions() ? 0 : CBaseBack::FindHint(flags);
}

int CBaseRegion::FindExtraHint(int flags)
{
    return ShowMouseZone(flags) ? 1 : -1;
}

void CBaseRegion::ShowHintOnObject(Str name)
{
    ShowHintOnEntryOf(name);
}

bool CBaseRegion::HasHintTargetOfKind(Str kind)
{
    if (kind == L"hint")
    {
        return !FindActiveZones(kind).empty();
    }
    if (kind == L"mouse")
    {
        return ShowMouseZone(HintTest);
    }
    if (kind == L"push")
    {
        return !FindPlacesForItems().empty();
    }
    if (kind == L"hpush")
    {
        return !FindPlacesForHogItems().empty();
    }
    return (kind == L"collection" || kind == L"spush") && !FindAnsweringZones(kind).empty();
}
