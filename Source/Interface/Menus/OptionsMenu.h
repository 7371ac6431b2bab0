#pragma once

#include "Interface/WindowKit/MenuWindow.h"

#include <string>
#include <vector>

// Volumes, display, pointer and language: a screen of its own over the main menu or the paused game. Volumes and
// pointer are tried out at once and taken back by Cancel; display and language wait for Apply. CGame changes the
// display when this window has gone, and then asks whether it is to stay.
class COptionsMenu : public CMenuWindow
{
public:
    COptionsMenu();

    void Open(bool fromPause);
    void Close() override;

    void SetAlpha(float alpha) override;
    void UnPause() override { UpdateFullScreenControls(); }

private:
    void ShowVolumes();
    void FindPlayerMode();
    void ListLanguages();

    int UpdateShown(float dt, Cursor cursor) override;
    void FollowSliders();
    void StepMode(int by);
    void UpdateFullScreenControls();

    void Apply();
    void Cancel();
    void OpenCredits();
    void OnEscape() override { Cancel(); }
    void ChooseDisplay();
    void ChooseLanguage();

    int ModeIndex = 0;                   // in BaseAppSettings.VideoModes; 0 also when there are none
    int OldCursor = 0;                   // the player's choice when the window opened
    std::vector<std::wstring> Languages; // the codes of the list's lines
};

inline COptionsMenu* g_pOptionsMenu = nullptr;
