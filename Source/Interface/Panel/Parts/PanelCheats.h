#pragma once

#include "Interface/Panel/Parts/PanelTools.h"

// The developers' words for the game panel and its notices, and the switches that they leave behind. The panel steps
// it only while the configuration allows cheats; nothing of it is saved.
class CPanelCheats
{
public:
    void Update(CBaseEpisod& episode);

    bool Hidden = false;   // the panel is not drawn
    bool TapMove = false;  // scenes can be zoomed and dragged
    bool DevFlag = false;  // hint and skip recharge quickly
    bool LogTexts = false; // every text that is taken goes to the log

private:
    void ProcessCheatCommand(Str command, CBaseEpisod& episode);
    void ProcessCheatCommand(Str command, Str argument, CBaseEpisod& episode);
};
