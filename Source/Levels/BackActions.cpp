#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::RunAction(Str, int, const SActionQuery*)
{
    return {};
}

int CBaseBack::RunBackAction(Str, int, const SActionQuery*)
{
    return {};
}

const SBackActionList* CBaseBack::FindAction(Str) const
{
    return {};
}

bool CBaseBack::HasAction(Str) const
{
    return {};
}

int CBaseBack::ExecuteAction(const SBackAction&, int, int)
{
    return {};
}

int CBaseBack::OnActionEvent(Str, int)
{
    return 1;
}

bool CBaseBack::ExecuteCommand(const std::vector<std::wstring>&)
{
    return {};
}

bool CBaseBack::ExecuteDebugCommand(Str)
{
    return {};
}

int CBaseBack::CancelDelayedActions(Str name)
{
    return CActionHost::CancelDelayedActions(name);
}

bool CBaseBack::HasPendingRunAction() const
{
    return {};
}

bool CBaseBack::FlushDeferredActions() const
{
    return {};
}

bool CBaseBack::IsNotMouseActionName(Str)
{
    return {};
}

bool CBaseBack::RunObjectActionNames(Str, Str, Str, Str, Str)
{
    return {};
}

bool CBaseBack::CheckCondition(const SBackCondition&, const SBackActionList&) const
{
    return {};
}

int CBaseBack::OfferAction(Str, int, const SActionQuery*)
{
    return -1;
}

int CBaseBack::FinishAction(Str, int)
{
    return 1;
}

const wchar_t* CBaseBack::GetRecursionMessage() const
{
    return L"%s %s";
}
