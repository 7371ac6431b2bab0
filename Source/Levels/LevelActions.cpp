#include "Levels/BaseLevel.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

bool CBaseLevel::HasAction(Str name) const
{
    return CBaseBack::HasAction(name);
}

int CBaseLevel::ExecuteAction(const SBackAction& action, int type, int draw)
{
    return CBaseBack::ExecuteAction(action, type, draw);
}

bool CBaseLevel::ExecuteCommand(const std::vector<std::wstring>& words)
{
    return CBaseBack::ExecuteCommand(words);
}

int CBaseLevel::CancelDelayedActions(Str name)
{
    return CBaseBack::CancelDelayedActions(name);
}

int CBaseLevel::RunActionInRegion(Str, Str, int, const SActionQuery*)
{
    return {};
}

int CBaseLevel::RunActionInRegion2(Str, Str, int, const SActionQuery*)
{
    return {};
}

int CBaseLevel::OfferAction(Str name, int type, const SActionQuery* query)
{
    return CBaseBack::OfferAction(name, type, query);
}
