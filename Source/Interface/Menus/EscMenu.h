#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// The pause menu. CGame opens it when the player presses Esc or the menu button during play; the story stands still
// behind it. Goals, merits and guide take its place when it has gone, and open it again when they close.
class CEscMenu : public CMenuWindow
{
public:
    enum class ETarget
    {
        None, // the screen in g_WindowExitState
        Guide,
        Tasks,
        Collection,
        Achievements,
        MagicMachine
    };

    CEscMenu();

    void Open();
    void ResetClosed(); // it stands in its place at once, without flying in
    void CloseTo(ETarget target);

    int Update(float dt, Cursor cursor) override;
    int Render() override;

private:
    void OnEscape() override;
    void OnClosed() override;
    void CloseToWindowScreen(int state); // one that comes back here
    void AskForGuide();
    void ArrangeButtons();
    bool OpenTarget(ETarget target); // false: there is no such window

    ETarget Target = ETarget::None;
};

inline CEscMenu* g_pEscMenu = nullptr;
