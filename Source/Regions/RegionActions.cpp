#include "Regions/BaseRegion.h"

const SBackActionList* CBaseRegion::FindAction(Str name) const
{
    return CBaseBack::FindAction(name);
}

int CBaseRegion::ExecuteAction(const SBackAction& action, int type, int draw)
{
    return CBaseBack::ExecuteAction(action, type, draw);
}

bool CBaseRegion::ExecuteCommand(const std::vector<std::wstring>& words)
{
    return CBaseBack::ExecuteCommand(words);
}
