#pragma once

#include "Interface/Windows/SwirlNotice.h"

// Counts an overdue thing that was found, and shows how many of its kind are back.
class CCollectionMove : public CSwirlNotice
{
public:
    CCollectionMove();

    void Show(CBaseEpisod* owner, int kind); // a counter of Collectibles; what is no kind counts nothing

private:
    bool IsDrawn(const SMoveMenuElement& element) const override;

    int CollectionKind = 0; // on show
};

inline CCollectionMove* g_pCollectionMove = nullptr;
