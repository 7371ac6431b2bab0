#pragma once

#include "Interface/WindowKit/MenuWindow.h"

#include <array>

struct SInfoPlayer;

// Every kind of help with a box of its own, and the times in which hint and skip recharge. The difficulty choice opens
// it over itself, updates and draws it, and takes its three ready-made difficulties from here too.
class CCustomDifficultyMenu : public CMenuWindow
{
public:
    CCustomDifficultyMenu();

    void Open();
    void LoadFromPlayer();

    // These write the player's record at once.
    void ApplyCasualPreset();
    void ApplyMediumPreset();
    void ApplyExpertPreset();
    void TakeBack(const SInfoPlayer& before);

    void SetAlpha(float alpha) override;

private:
    // A button of the panel that needs a while before it helps again, and its row in this window.
    struct SRecharge
    {
        const wchar_t *Box, *Label, *Shorter, *Longer; // widgets
        int SInfoPlayer::*Offered;
        int SInfoPlayer::*Time;
        std::array<int, 6> Times; // seconds, rising
        int Index = 0;            // of the time on show
    };

    int UpdateShown(float dt, Cursor cursor) override;
    void StepTime(SRecharge& recharge, float dt, Cursor cursor);
    void ShowTime(const SRecharge& recharge);
    void UpdateTutorialFeaturesBox();
    void UpdateControls();

    void ApplyPreset(int mode, bool aids, int timeIndex);
    void ApplyToPlayer();
    int DetectMode() const;
    void OnEscape() override;

    std::array<SRecharge, 2> Recharges;
    int ModeBefore = 0; // when it opened
};

inline CCustomDifficultyMenu* g_pCustomDifficultyMenu = nullptr;
