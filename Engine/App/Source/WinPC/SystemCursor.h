#pragma once

#include "Tavo/Gui/MouseCursor.h"

// The pointer of a player who prefers her desktop's own: the system draws it, the game only the name boxes beside it.
class CSystemCursor : public kvtgame::CMouseCursor
{
public:
    void NextFrame(float dt) override;
    void SetVisible(bool visible) override { Visible = visible; }
    void Render() override;

private:
    bool Visible = true;
};

void ShowSystemCursor(bool show);
