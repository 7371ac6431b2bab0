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
    void Enqueue(int id); // shown at once, or after the film; one that it interrupts comes again afterwards
    int Render() override;

private:
    void End() override;
    bool KeepsItsHeight() const override { return true; }
    bool IsWaiting() const override; // nobody should read it instead of a film
    void ShowAchievement();          // the last of Pending
    void ShowCaption();

    std::vector<int> Pending;
    CContentFinder Content;
};

inline CAchievementMove* g_pAchievementMove = nullptr;
