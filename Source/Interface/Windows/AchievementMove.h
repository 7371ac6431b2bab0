#pragma once

#include "Interface/WindowKit/ContentFinder.h"
#include "Interface/WindowKit/SlideNotice.h"

// Announces a merit with its medal. The player's record starts it; CGame steps and draws it over every screen.
class CAchievementMove : public CSlideNotice
{
public:
    CAchievementMove();

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    void ReLoadTexts() override;
    void Enqueue(int id); // shown at once; one that it interrupts comes again afterwards

private:
    void End() override;
    bool KeepsItsHeight() const override { return true; }
    void ShowAchievement(); // the last of Pending
    void ShowCaption();

    std::vector<int> Pending;
    CContentFinder Content;
};

inline CAchievementMove* g_pAchievementMove = nullptr;
