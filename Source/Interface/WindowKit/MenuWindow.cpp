#include "Interface/WindowKit/MenuWindow.h"

#include "GameState.h"
#include "Tavo/Input/Key.h"

CMenuWindow::CMenuWindow(EKind kind, const WindowTween& way) : Tween(way), Kind(kind) {}

int32_t CMenuWindow::LoadProperty(const TiXmlElement* form, unsigned flags)
{
    const int32_t result = CBaseWindowAnimation::LoadProperty(form, flags);
    Tween.state = 0;
    if (Kind == EKind::Popup)
    {
        SetVisible(false);
    }
    return result;
}

int CMenuWindow::Update(float dt, Cursor cursor)
{
    if (!GetVisible())
    {
        return 0;
    }
    return IsMoving() ? StepTween(dt) : UpdateShown(dt, cursor);
}

int CMenuWindow::UpdateShown(float dt, Cursor cursor)
{
    const int result = CBaseWindowAnimation::Update(dt, cursor);
    if (!IsMoving() && KeyPressed(Key::Escape)) // a click of the same frame has the first word
    {
        OnEscape();
    }
    return result;
}

void CMenuWindow::AnimateOpenClose(float dt)
{
    const bool closing = Tween.state < 0;
    if (Tween.Step(*this, dt) && closing)
    {
        OnClosed();
    }
}

void CMenuWindow::Show()
{
    Tween.Open(*this);
}

void CMenuWindow::Close()
{
    Tween.Close(*this);
}

void CMenuWindow::CloseToState(int state)
{
    g_WindowExitState = state;
    Close();
}

void CMenuWindow::OnClosed()
{
    if (Kind == EKind::Popup)
    {
        SetVisible(false);
    }
    else
    {
        g_NextGameState = g_WindowExitState;
    }
}
