#pragma once

#include "Levels/Parts/HintSearch.h"

// The hint search of a close-up.
class CRegionHints : public CHintSearch
{
public:
    explicit CRegionHints(CBaseBack& region) : CHintSearch(region), Region(region) {}

    int FindHint(int flags) override;

private:
    int FindExtraHint(int flags) override;

    const CBaseBack& Region;
};
