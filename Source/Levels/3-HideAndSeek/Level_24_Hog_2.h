#pragma once

#include "Levels/BaseLevel.h"

// The Galley Kitchen: five lids go onto their pots, and then a list of things is to be found. Its script plays both;
// the class only hands the reset button on to it.
class CLevel_24_Hog_2 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
};
