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
    struct SHelpSequence
    {
        bool Active = false;
        int Portrait = 0, Last = 0;
        std::wstring KeyPrefix, VoicePrefix;
        int Index = 0;  // of the message on show
        float Time = 0; // seconds until the next one
    };

    void ProcessCheatCommand(Str command, CBaseEpisod& episode);
    void ProcessCheatCommand(Str command, Str argument, CBaseEpisod& episode);
    // Shows the help messages from 1 to `last` one after another, to read and hear them all.
    void ShowHelpMessage(int portrait, int last, Str keyPrefix, Str voicePrefix);
    void ShowHelpByIndex(float dt, CBaseEpisod& episode);

    SHelpSequence Help;
};
