// Simplest answers, so that everything links; the owner of CBasePlayers deletes this file when the real source comes.
#include "BasePlayers.h"

std::unique_ptr<CBasePlayers> BaseP;

void CBasePlayers::KeepFile(Str) {}

bool SavePlayerInfo()
{
    return false;
}

CBasePlayers::CBasePlayers(std::filesystem::path folder) : Folder(std::move(folder)) {}

void CBasePlayers::Load() {}

void CBasePlayers::GetPlayerNames(std::vector<std::wstring>& names) const
{
    names.clear();
}

int CBasePlayers::FindPlayer(Str, SInfoPlayer&) const
{
    return -1;
}
