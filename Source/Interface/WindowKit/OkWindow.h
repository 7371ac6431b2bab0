#pragma once

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/WindowKit/WindowTween.h"

// A text with one button that closes it: notices and messages. A class adds an Open of its own, which sets the texts
// and ends with Show. The window is hidden when it is loaded and after it has closed.
class COkWindow : public CBaseWindowAnimation
{
public:
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;
    int Update(float dt, Cursor cursor) override; // 0 while hidden or moving
    void AnimateOpenClose(float dt) override;
    virtual void Close();

protected:
    explicit COkWindow(const wchar_t* button = L"BOk");
    void Show();
    virtual bool IsDismissed(float dt, Cursor cursor); // the player, or who plays for her, is done with it

    WindowTween Tween;
    kvtgame::CGUIBaseObject* OkButton = nullptr;

private:
    const wchar_t* ButtonName;
};
