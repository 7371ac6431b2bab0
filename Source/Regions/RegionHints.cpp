#include "Regions/RegionHints.h"

#include "Levels/BaseBack.h"

int CRegionHints::FindHint(int flags)
{
    const bool waits = Region.GetBlockingMode() == CBaseBack::ModeWait || !Region.FlushDeferredActions();
    return waits ? HintRefused : CHintSearch::FindHint(flags);
}

int CRegionHints::FindExtraHint(int flags)
{
    return ShowMouseZone(flags) ? HintFound : HintNothing;
}
