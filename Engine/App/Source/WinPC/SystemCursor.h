#pragma once

#include "Tavo/Gui/MouseCursor.h"

// The pointer of a player who prefers her desktop's own: the system draws it, the game only the name boxes beside it.
class CSystemCursor : public kvtgame::CMouseCursor
{
public:
    void Render() override;
};

void ShowSystemCursor(bool show);
