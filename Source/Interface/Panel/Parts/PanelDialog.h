#pragma once

#include "Interface/Panel/Parts/PanelTools.h"

#include <memory>

class CDialog;

// Plays a conversation while the panel is in its dialog mode: steps it, shows its lines in the dialog frame, hands it
// the player's clicks and tells the scene when somebody talks and when all is said.
class CPanelDialog
{
public:
    void Start(Str file); // one that cannot be loaded leaves the frame empty, with its skip button
    void Enter();         // the dialog mode begins, before or after Start
    void Resume(bool clearGuard);
    void Reset();
    void ReLoadTexts();

    void Update(float dt, Cursor cursor, CBaseEpisod& episode);

private:
    void Play(float dt, CBaseEpisod& episode);
    void Skip(CBaseEpisod& episode);
    void ReportEnd(CBaseEpisod& episode);

    std::shared_ptr<CDialog> Dialog; // shared with its own step: an action of it may begin the next one
    bool EndReported = false;
    float DialogClickGuard = 0; // seconds in which clicks do not turn lines yet
};
