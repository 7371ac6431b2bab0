#pragma once

#include "Interface/WindowKit/ListWindow.h"

// The merits: a medal for each, pale until the player has earned it. Opened from the satchel and the pause menu.
class CAchievement : public CListWindow
{
public:
    static SListCaption GetCaption(int id); // from 1

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void Open(); // at the first page
    int GetCount() const { return AchievementCount; }

private:
    int AchievementCount = 0;
};

inline CAchievement* g_pAchievement = nullptr;
