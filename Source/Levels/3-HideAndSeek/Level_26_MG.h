#pragma once

#include "Levels/BaseLevel.h"

// The cordial: six things go into the pot, in the order that its steam and the wall tiles tell. The script keeps the
// recipe; the class decides when a reset may empty the pot, and sounds the two buttons.
class CLevel_26_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;

private:
    void Reset();
};
