#include "Regions/BaseRegion.h"

int CBaseRegion::FindHint(int flags)
{
    return CBaseBack::FindHint(flags);
}

int CBaseRegion::FindExtraHint(int flags)
{
    return CBaseBack::FindExtraHint(flags);
}

void CBaseRegion::ShowHintOnObject(Str) {}

bool CBaseRegion::HasHintTargetOfKind(Str)
{
    return {};
}
