#pragma once

#include "Cursor.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Gui/GUIForm.h"

#include <vector>

// The tally at the upper edge while a part of the story is played again: how many overdue things of each kind, pages
// and fidgets are back. It takes no input. The game panel shows, steps and draws it; the notices keep it current.
class CBonusGameWindow : public kvtgame::CGUIForm
{
public:
    static int CountFound(int counter);      // of Collectibles.h, whichever slot is being played
    static int CountLeft(bool bonusChapter); // of all kinds, in that tale or in the main story

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int ReInitLayout() override;
    void Release() override;

    void Show();
    void UpdateTexts();

private:
    std::vector<kvtgame::CGUILabel*> Labels; // of the five kinds, then of the pages
    kvtgame::CGUIBaseObject *MorphIcon = nullptr, *MorphIcon2 = nullptr;
    kvtgame::CGUILabel* MorphLabel = nullptr;
    CrossFade Blink;
};

inline CBonusGameWindow* g_pBonusGameWindow = nullptr;
