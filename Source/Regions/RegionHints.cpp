#include "Regions/BaseRegion.h"

int CBaseRegion::FindHint(int flags)
{
    return GetBlockingMode() == ModeWait || !FlushDeferredActions() ? HintRefused : CBaseBack::FindHint(flags);
}

int CBaseRegion::FindExtraHint(int flags)
{
    return ShowMouseZone(flags) ? HintFound : HintNothing;
}

bool CBaseRegion::HasHintTargetOfKind(Str kind)
{
    if (kind == L"find")
    {
        return UpdateHintTargets(0) > 0;
    }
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
