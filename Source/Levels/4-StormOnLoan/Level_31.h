#pragma once

#include "Levels/BaseLevel.h"

// The Weather Loft. Squall grumbles one of seven lines when Ibby comes in and after every pause, until he has had his
// tea. The class chooses when and which; the script says it.
class CLevel_31 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    void Speak();

    float SpeakTimer = 0;  // seconds of silence
    int SpeakInterval = 0; // and how many he can bear
};
