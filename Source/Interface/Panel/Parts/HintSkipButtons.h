#pragma once

#include "Interface/Panel/Parts/PanelTools.h"
#include "Interface/Panel/Parts/Recharge.h"

class CGamePanelVH;

// The button in the right corner of the game panel: a hint in scenes, a skip in minigames. After each use it is gone
// until it has recharged, and a click says how long that takes; where the difficulty has switched it off, that.
// Automatic play presses it by itself.
class CHintSkipButtons
{
public:
    struct SFrame
    {
        float Dt;
        Cursor Pointer;
        CBaseEpisod& Episode;
        std::wstring TipKey; // of the open tip boxes
        bool TipOpen;        // the player is to do what it says, and nothing else
        bool NoHints;        // this scene has none
        bool AutoPlayIsBusy; // with the last hint
    };

    explicit CHintSkipButtons(CGamePanelVH& bars) : Bars(bars) {}

    void Load(const kvtgame::CGUIBaseObject& form);

    void ApplyDifficulty();
    void SetAllLengths(float seconds);
    CRecharge& Get(CRecharge::ETimer timer) { return Recharges[timer]; }

    // The timer of the panel's mode stands for what the button is now.
    void UpdateRecharge(CRecharge::ETimer timer, float dt);
    void Update(CRecharge::ETimer timer, const SFrame& frame);
    void Render(CRecharge::ETimer timer, bool noHints);

    bool IsCursorOnHint(Cursor cursor) const;
    kvtmath::Vec3 GetHintPos() const;

private:
    void UpdateHint(CRecharge::ETimer timer, const SFrame& frame);
    void GiveHint(CRecharge::ETimer timer, const SFrame& frame);
    void UpdateSkip(const SFrame& frame);
    void ExplainAbsence(CRecharge::ETimer timer, const SFrame& frame);
    bool IsPressed(kvtgame::CGUIBaseObject* button, const SFrame& frame, float autoPlayPause);

    CGamePanelVH& Bars; // draws how far they have recharged
    CRecharge Recharges[3] = {CRecharge(CRecharge::Hint), CRecharge(CRecharge::HogHint), CRecharge(CRecharge::Skip)};
    kvtgame::CGUIBaseObject *BHint = nullptr, *BHintDisable = nullptr, *BSkip = nullptr, *BSkipDisable = nullptr;
    bool HintAvailable = true; // else it is drawn empty
    float SincePress = 0;      // seconds
};
