#pragma once

#include "Interface/Panel/Parts/PanelItem.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Logic/LogicDefine.h"

#include <string>

namespace kvtgame {
class CGUILabel;
}

// The small window that shows the player what she has just received: the item, its name, and how many of its pieces
// she has. It swings open, waits for a click anywhere and swings shut. The game panel owns it; the scene that gave the
// item has it stepped and drawn.
class CPredmetMenu : public CBaseWindowAnimation
{
public:
    enum EAnswer : int // of Update
    {
        Shown = 0,      // also while it moves
        Dismissed = -1, // in the one frame in which it begins to close
        Gone = -2
    };

    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    void Release() override;
    void ReLoadTexts() override;
    bool GetVisible() const override { return State != EState::Closed; }

    bool SetPredmet(Str name, int count);   // opens it; false: there is no such item, which is logged
    void Hide() { State = EState::Closed; } // at once, as its scene has gone
    const std::wstring& GetItemName() const { return Item.Name; }
    kvtmath::Vec3 GetItemPoint() const; // where the item stands in the open window
    float GetItemScale() const { return ItemScale; }

private:
    enum class EState
    {
        Opening,
        Open,
        Closing,
        Closed
    };

    void ShowName();
    bool IsDismissed(Cursor cursor);
    void UpdateOpenClose(float dt);
    void SetPose(float size, float alpha);
    void PlayReceiveVoice();

    kvtgame::CGUIBaseObject* OkButton = nullptr;
    kvtgame::CGUILabel *NameLabel = nullptr, *CountLabel = nullptr;
    kvtmath::Vec3 ObjectPlace; // in the form
    float ItemScale = 1;       // items are as small as the panel's slots

    SPanelItem Item; // on show
    int Count = 0;   // of its pieces

    EState State = EState::Closed;
    float Phase = 0;        // of opening and closing, 0 to pi / 2
    bool PressSeen = false; // the release of the click that found the item must not close the window
    std::wstring LastVoice;
};
