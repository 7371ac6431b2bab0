#pragma once

#include "Levels/BaseLevel.h"

// Hettie Sorrel's shop. Its script plays all of it; the class only hands a skip on.
class CLevel_19_Dialog : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
};
