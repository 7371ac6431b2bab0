#include "Interface/WindowKit/OkWindow.h"

#include "Interface/WindowKit/WindowTools.h"

COkWindow::COkWindow(const wchar_t* button) : ButtonName(button) {}

int32_t COkWindow::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CBaseWindowAnimation::LoadProperty(form, flags);
    OkButton = GetChild(ButtonName);
    Tween.state = 0;
    SetVisible(false);
    return result;
}

int COkWindow::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    if (Tween.Running())
    {
        return StepTween(dt);
    }
    if (IsDismissed(dt, cursor))
    {
        Close();
        return 0;
    }
    return CBaseWindowAnimation::Update(dt, cursor);
}

void COkWindow::AnimateOpenClose(float dt)
{
    const bool closing = Tween.state < 0;
    if (Tween.Step(*this, dt) && closing)
    {
        SetVisible(false);
    }
}

void COkWindow::Show()
{
    Tween.Open(*this);
}

void COkWindow::Close()
{
    Tween.Close(*this);
}

bool COkWindow::IsDismissed(float dt, Cursor cursor)
{
    return Clicked(OkButton, dt, cursor);
}
