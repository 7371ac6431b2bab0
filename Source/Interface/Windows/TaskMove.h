#pragma once

#include "Interface/WindowKit/ListWindow.h"
#include "Interface/WindowKit/SlideNotice.h"

class CMaxAnim;

// Announces a goal that is new, or done and stamped. The slip slides in like the others, but ends by folding up and
// dropping into the satchel. A click opens the list for a new goal, and puts a done one away. Scenes start it, the game
// panel steps and draws it.
class CTaskMove : public CSlideNotice
{
public:
    CTaskMove();
    ~CTaskMove() override;

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;
    int UnLoad(unsigned flags) override;
    void Release() override;

    void Show(const std::wstring& goal, bool isNew); // unless the player wants no such notices
    void Hide() override;
    bool HasBegun() const override;
    bool IsCursorOver(Cursor cursor) const override;
    void CutToEnd(); // it rests only a moment longer

private:
    struct SAnimation
    {
        std::wstring Name; // "ICO" gets the goal's picture, "ICOFin" is the stamp
        std::unique_ptr<CMaxAnim> Anim;
    };

    bool IsDrawn(const SMoveMenuElement& element) const override;
    bool IsOnShow() const;
    void ShowCaption();
    void TakeClicks(float dt, Cursor cursor);
    void UpdateFolding(float dt, bool begins);

    std::vector<SAnimation> Animations; // stand in for the slip while it folds
    SListCaption Caption;
    CContentFinder Content;
    float Timer = 0; // falls from 6
    bool IsNew = false;
};

inline CTaskMove* g_pTaskMove = nullptr;
