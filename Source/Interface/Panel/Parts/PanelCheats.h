#pragma once

#include "Interface/Panel/Parts/PanelTools.h"

// The developers' words for the game panel and its notices, and the switches that they leave behind. The panel steps
// it only while the configuration allows cheats; nothing of it is saved.
class CPanelCheats
{
public:
    void Update(float dt, CBaseEpisod& episode);

    bool Hidden = false;   // the panel is not drawn
    bool TapMove = false;  // scenes can be zoomed and dragged
    bool DevFlag = false;  // hint and skip recharge quickly
    bool LogTexts = false; // every text that is taken goes to the log

private:
    void ProcessCheatCommand(Str command, CBaseEpisod& episode);
    void ProcessCheatCommand(Str command, Str argument, CBaseEpisod& episode);
    void ShowHelpMessage(int index); // from this one on all of them, to read them through; 0: no more
    void ShowHelpByIndex(float dt, CBaseEpisod& episode);

    int HelpIndex = 0;  // of the next message; 0: none is to come
    float HelpTime = 0; // seconds until then
};
