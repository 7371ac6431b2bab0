#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// Asks whether a new display mode is to stay. A player whose screen has gone black cannot answer, so the window counts
// down and then asks for the old mode by itself. CGame opens it after every change of the display.
class CSaveOptionsMenu : public CMenuWindow
{
public:
    CSaveOptionsMenu();

    void Open();
    void ReLoadTexts() override;

private:
    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { GoBack(); }
    void ShowQuestion(const wchar_t* separator); // between the first text and the seconds
    void Keep();
    void GoBack();

    float SecondsLeft = 0;
};

inline CSaveOptionsMenu* g_pSaveOptionsMenu = nullptr;
