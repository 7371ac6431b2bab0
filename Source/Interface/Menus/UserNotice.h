#pragma once

#include "GameState.h"
#include "Interface/WindowKit/MenuWindow.h"

// Tells why there will be no new player. It is a screen of its own, which CGame opens; its one button and Esc lead to
// the player list.
class CUserNotice : public CMenuWindow
{
public:
    void Open() { Show(); }

protected:
    CUserNotice(const WindowTween& way, const std::wstring& command) : CMenuWindow(EKind::Screen, way)
    {
        Commands.Add(command, [this] { OnEscape(); });
    }

private:
    void OnEscape() override { CloseToState(GameState::Players); }
};
