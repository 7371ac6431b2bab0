#pragma once

#include "Interface/WindowKit/MenuWindow.h"

// Asks how much the player wants to be shown: the whole tutorial, only what is special in this game, or nothing. The
// first scene opens it and pauses the story; CGame updates it and lets the story go on when it has gone.
class CSelectHintMenu : public CMenuWindow
{
public:
    CSelectHintMenu();

    void Open() { Show(); }

private:
    enum class EChoice
    {
        Everything,
        OnlyFeatures,
        Nothing
    };

    int UpdateShown(float dt, Cursor cursor) override;
    void Choose(EChoice choice);
};

inline CSelectHintMenu* g_pSelectHintMenu = nullptr;
