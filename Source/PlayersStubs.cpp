// Simplest answers, so that everything links; the owner of CBasePlayers deletes this file when the real source comes.
#include "BasePlayers.h"

std::unique_ptr<CBasePlayers> BaseP;

void CBasePlayers::KeepFile(Str) {}

bool SavePlayerInfo()
{
    return false;
}
