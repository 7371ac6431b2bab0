#pragma once

#include "Interface/Windows/CountingNotice.h"

// Counts a part of the Returning Engine. No scene of this story hands one out.
class CMagicMachineMove : public CCountingNotice
{
public:
    CMagicMachineMove();

    void Show(CBaseEpisod* owner);

private:
    bool IsWaiting() const override;
};

inline CMagicMachineMove* g_pMagicMachineMove = nullptr;
