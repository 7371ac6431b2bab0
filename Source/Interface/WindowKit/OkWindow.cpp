#include "Interface/WindowKit/OkWindow.h"

#include "Interface/WindowKit/WindowTools.h"

COkWindow::COkWindow(const WindowTween& way, const wchar_t* button) : CMenuWindow(EKind::Popup, way), ButtonName(button)
{}

int32_t COkWindow::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CMenuWindow::LoadProperty(form, flags);
    OkButton = GetChild(ButtonName);
    return result;
}

int COkWindow::UpdateShown(float dt, Cursor cursor)
{
    if (IsDismissed(dt, cursor))
    {
        Close();
        return 0;
    }
    return CMenuWindow::UpdateShown(dt, cursor);
}

bool COkWindow::IsDismissed(float dt, Cursor cursor)
{
    return Clicked(OkButton, dt, cursor);
}
