#include "Levels/BaseBack.h"

#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/SceneQueue.h"
#include "Logic/BaseEpisod.h"

#include <algorithm>
#include <utility>

// How the lists of a scene run; BackRecords says what their records do.

namespace {

// Of Ibby, while she has not come to them.
bool AreLateWords(const SDelayedAction& waiting)
{
    return waiting.Action.Type == ActionType::Tips && waiting.Delay <= 0;
}

}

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

bool CBaseBack::HasAction(Str name) const
{
    return FindAction(name) != nullptr;
}

int CBaseBack::OfferAction(Str, int, const SActionQuery*)
{
    return Undecided;
}

int CBaseBack::FinishAction(Str name, int type)
{
    return OnActionEvent(name, type);
}

void CBaseBack::OnListsEnded()
{
    if (!IsOpened() && !(DelayedActions.empty() && Queue->GetLength() == 0))
    {
        CloseOverlays();
    }
}

int CBaseBack::OnActionEvent(Str, int)
{
    return 1;
}

const wchar_t* CBaseBack::GetRecursionMessage() const
{
    return L"Recursive action. BackName = %s ActionName = %s";
}

// ---- Records

int CBaseBack::ExecuteAction(const SBackAction& action, int type, bool mayWait)
{
    if (type == RunType::Resolve && action.Operation == Op::Run && action.Type == ActionType::Region)
    {
        ResolvedRegionName = action.par1;
    }
    if (IsForLater(action, type, mayWait))
    {
        return 1;
    }
    if (type == RunType::Run && mayWait && Due && MustWait(MakeWaiting(action, Due->Delay)))
    {
        Delay(action, 0);
        return 1;
    }
    const bool own = action.Type == ActionType::Action && action.par2.empty() && HasAction(action.par1);
    return RunsList(action) && own ? RunAction(action.par1, type) : PerformAction(action, type);
}

bool CBaseBack::IsCalled(Str scene) const
{
    return scene.empty() || kvt::EqualNoCase(scene, GetName());
}

CBaseBack* CBaseBack::Choose(Str region)
{
    return const_cast<CBaseBack*>(std::as_const(*this).Choose(region));
}

const CBaseBack* CBaseBack::Choose(Str region) const
{
    return IsCalled(region) ? this : nullptr;
}

bool CBaseBack::ExecuteCommand(const std::vector<std::wstring>& words)
{
    return Debug->ExecuteCommand(words);
}

// ---- Conditions

bool CBaseBack::CheckCondition(const SBackCondition& condition, const SBackActionList& list) const
{
    if (!IsObjectCondition(condition))
    {
        return CheckStoryCondition(condition, list);
    }
    const CBaseBack* scene = IsCalled(condition.par2) ? Choose(condition.par3) : nullptr;
    return scene ? CheckObjectCondition(scene, condition) : !Episode || Episode->CheckCondition(condition, list);
}

bool CBaseBack::IsObjectCondition(const SBackCondition& condition)
{
    const bool asksObject = condition.Type == ActionType::Obj || condition.Type == ActionType::ObjTri;
    return asksObject && (condition.Condition == Condition::Visible || condition.Condition == Condition::NoVisible ||
                          condition.Condition == Condition::Update || condition.Condition == Condition::NoUpdate);
}

bool CBaseBack::CheckObjectCondition(const CBaseBack* scene, const SBackCondition& condition)
{
    const bool mesh = condition.Type == ActionType::ObjTri;
    const auto isVisible = [&] {
        return scene && (mesh ? scene->IsObjectOpen(condition.par1) : scene->IsObjectVisible(condition.par1));
    };
    switch (condition.Condition)
    {
    case Condition::Visible:
        return isVisible();
    case Condition::NoVisible:
        return !isVisible();
    case Condition::Update:
        return mesh || (scene && scene->IsObjectUpdate(condition.par1));
    default:
        return mesh || !scene || !scene->IsObjectUpdate(condition.par1);
    }
}

// ---- What waits

// What comes by itself lets her read the words on show before it takes their place. Ibby's own words wait alone, since
// much may happen with them; all else waits with its list: a voice, or what is to be true in the next scene.
bool CBaseBack::MustWait(const SDelayedAction& due)
{
    constexpr std::pair<int, int> words{Op::Run, ActionType::Tips}, wordsGo{Op::Close, ActionType::HelpMessage};
    constexpr std::pair<int, int> others[] = {{Op::Run, ActionType::HelpMessage}, {Op::Add, ActionType::Dialog},
                                              {Op::Open, ActionType::Level},      {Op::Run, ActionType::Region},
                                              {Op::Run, ActionType::Rolik},       {Op::Run, ActionType::BackMainMenu},
                                              {Op::Run, ActionType::Camera},      {Op::Close, ActionType::Region}};
    const SBackAction& action = due.Action;
    const std::pair<int, int> kind{action.Operation, action.Type};
    return Tips->IsBeingRead(due.GetAge(), -due.Delay) &&
           (kind == words || kind == wordsGo || std::ranges::any_of(others, [&](const auto& other) {
                return Does(action, {.Operation = other.first, .Type = other.second});
            }));
}

// Now, by itself or by its list.
bool CBaseBack::Does(const SBackAction& action, const SBackAction& wanted)
{
    constexpr int operationAndType = 3;
    if (!RunsList(action))
    {
        return action.IsEqual(wanted, operationAndType);
    }
    SBackAction found;
    const SActionQuery query{&wanted, operationAndType, &found};
    const bool own = action.par2.empty() && HasAction(action.par1);
    const int answer = own       ? RunAction(action.par1, RunType::Ask, &query)
                       : Episode ? Episode->RunActionIn(action.par2, action.par3, action.par1, RunType::Ask, &query)
                                 : 0;
    return answer && found.Time == 0;
}

// What Ibby has not come to may be true no longer.
void CBaseBack::ForgetLateWords()
{
    std::erase_if(DelayedActions, AreLateWords);
}

bool CBaseBack::HasPendingRunAction() const
{
    return std::ranges::any_of(DelayedActions, RunsList, &SDelayedAction::Action);
}

bool CBaseBack::FlushDeferredActions() const
{
    const auto counts = [](const SDelayedAction& waiting) {
        return waiting.Action.DoNotStopHint == 0 && !AreLateWords(waiting);
    };
    return Queue->GetLists().empty() && std::ranges::none_of(DelayedActions, counts);
}

std::vector<SDelayedAction> CBaseBack::GetWaiting() const
{
    std::vector<SDelayedAction> waiting = DelayedActions;
    std::ranges::move(Queue->GetLists(), std::back_inserter(waiting));
    return waiting;
}

// ---- Names that the player's hand runs

bool CBaseBack::IsNotMouseActionName(Str name)
{
    const std::wstring start = name.substr(0, 3);
    return name.size() <= 3 || !(kvt::EqualNoCase(start, L"mm_") || kvt::EqualNoCase(start, L"mc_"));
}

bool CBaseBack::RunObjectActionNames(Str name, Str zoneClass, Str kind, Str zone, Str mesh)
{
    const auto is = [&](const wchar_t* start, Str rest) {
        return !rest.empty() && kvt::EqualNoCase(name, start + rest);
    };
    const std::wstring both = kind + L"_" + zone;
    for (const wchar_t* start : {L"mm_", L"mc_"})
    {
        if (is(start, mesh) || is(start, both) || is(start, kind) || is(start, zoneClass))
        {
            return true;
        }
    }
    return is(L"del_", mesh) || is(L"del_", both) || is(L"del_", both + L"_kus");
}
