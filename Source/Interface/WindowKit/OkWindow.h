#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// A text with one button that closes it: notices and messages. A class adds an Open of its own, which sets the texts
// and ends with Show. The window is hidden when it is loaded and after it has closed.
class COkWindow : public CMenuWindow
{
public:
    int32_t LoadProperty(const TiXmlElement* form, unsigned flags) override;

protected:
    explicit COkWindow(const WindowTween& way = MenuWay::InPlace, const wchar_t* button = L"BOk");
    int UpdateShown(float dt, Cursor cursor) override;
    virtual bool IsDismissed(float dt, Cursor cursor); // the player, or who plays for her, is done with it

    kvtgame::CGUIBaseObject* OkButton = nullptr;

private:
    const wchar_t* ButtonName;
};
