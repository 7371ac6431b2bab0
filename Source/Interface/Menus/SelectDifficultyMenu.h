#pragma once

#include "Interface/WindowKit/MenuWindow.h"
#include "Players/InfoPlayer.h"

// How much help the player wants: one of three ready-made difficulties, or her own mixture, for which the custom window
// opens over this one. It is a screen of its own, before a game or from the pause menu. A choice holds at once; Esc
// takes it back.
class CSelectDifficultyMenu : public CMenuWindow
{
public:
    CSelectDifficultyMenu();

    void Open(bool fromPause);

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Render() override;

private:
    void AddCaption(const wchar_t* pattern, const wchar_t* button, const std::wstring& key);
    int UpdateShown(float dt, Cursor cursor) override;
    void ShowSelectedEffect();
    void ApplyAndClose();
    void OnEscape() override;

    SInfoPlayer Before; // when it opened
};

inline CSelectDifficultyMenu* g_pSelectDifficultyMenu = nullptr;
