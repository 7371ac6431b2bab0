#include "Levels/BaseBack.h"

#include "Interface/Windows/HintMenu.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

int CBaseBack::RunAction(Str name, int type, const SActionQuery* query)
{
    return RunList(name, type, query);
}

int CBaseBack::RunBackAction(Str name, int type, const SActionQuery* query)
{
    return RunList(name, type, query, false);
}

const SBackActionList* CBaseBack::FindAction(Str name) const
{
    const SLogicActions* actions = CurrentLogic().Actions.get();
    return actions ? actions->FindLevelAction(GetName(), name) : nullptr;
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

int CBaseBack::FinishAction(Str name, int type)
{
    return type == RunType::Resolve ? 1 : OnActionEvent(name, type);
}

const wchar_t* CBaseBack::GetRecursionMessage() const
{
    return L"%s %s";
}
