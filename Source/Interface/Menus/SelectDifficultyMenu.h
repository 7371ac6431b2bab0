#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// How much help the player wants: one of three ready-made difficulties, or her own mixture, for which the custom window
// opens over this one. It is a screen of its own, before a game or from the pause menu; a choice holds at once.
class CSelectDifficultyMenu : public CMenuWindow
{
public:
    CSelectDifficultyMenu();

    int SetDecorPhase(int fromPause) override; // opens it

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Render() override;

private:
    void AddCaption(const wchar_t* pattern, const wchar_t* button, const std::wstring& key);
    int UpdateShown(float dt, Cursor cursor) override;
    void ShowSelectedEffect();
    void ApplyAndClose();
};

inline CSelectDifficultyMenu* g_pSelectDifficultyMenu = nullptr;
