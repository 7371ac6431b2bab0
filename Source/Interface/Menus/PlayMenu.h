#pragma once

#include "Interface/WindowKit/MenuWindow.h"
#include "Tavo/Particles/ParticleEffect.h"

// The two pictures between the main menu and the game: the main story or the bonus chapter. Opened from the extras,
// they offer a part of either to be played again. The main menu updates and draws it while it is visible; it stays on
// show while the story fades in over it.
class CPlayMenu : public CMenuWindow
{
public:
    enum EMode : int
    {
        Main = 0,
        Replay = 1
    };

    CPlayMenu();

    void Open(EMode mode);

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    void SetAlpha(float alpha) override;

private:
    struct SCard // names of widgets
    {
        const wchar_t* Button;
        const wchar_t* Halo; // while the cursor is on the button
    };
    static constexpr SCard StoryCard{L"BGame", L"Game_sel"}, BonusCard{L"BBonus", L"Bonus_sel"};

    int UpdateShown(float dt, Cursor cursor) override;
    void OnEscape() override { Close(); }
    bool IsChosen(const SCard& card, float dt, Cursor cursor);
    void StartStory();
    void StartBonus() const;

    EMode Mode = Main;
    ParticleEngine::CParticleEffect Effect; // draws the eye to the bonus chapter, once, when it has just been earned
    bool ShowEffect = false;
};

inline CPlayMenu* g_pPlayMenu = nullptr;
