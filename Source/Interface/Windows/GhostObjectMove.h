#pragma once

#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/SwirlNotice.h"

// Counts a fidget that was caught, a thing that flits between two shapes. Its own picture flits too.
class CGhostObjectMove : public CSwirlNotice
{
public:
    CGhostObjectMove();

    void Show(CBaseEpisod* owner);
    int Update(float dt, Cursor cursor) override;

private:
    void UpdateIconBlink(float dt);

    CrossFade Blink;
};

inline CGhostObjectMove* g_pGhostObjectMove = nullptr;
