#pragma once

#include "Levels/4-StormOnLoan/LoftCandles.h"
#include "Levels/BaseLevel.h"

// The Weather Loft. Squall grumbles one of seven lines when Ibby comes in and after every pause, until he has had his
// tea. The class chooses when and which; the script says it. Once the light is on, it draws the candles that make it.
class CLevel_31 : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    void Start();
    void Speak();

    LoftCandles Candles;
    float SpeakTimer = 0;  // seconds of silence
    int SpeakInterval = 0; // and how many he can bear
};
