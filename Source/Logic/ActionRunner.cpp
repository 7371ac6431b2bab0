#include "Logic/ActionRunner.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"

#include <algorithm>
#include <set>

namespace {

constexpr float NeverDelay = 10000; // seconds: what waits that long is dropped by a flush

bool IsSearch(int type, const SActionQuery* query)
{
    return type == RunType::Ask && query && query->Match;
}

// 1 when one of the records equals the wanted one.
int FindRecord(const std::vector<SBackAction>& records, const SActionQuery& query)
{
    const SBackAction* found =
        kvt::FindIf(records, [&](const SBackAction& record) { return record.IsEqual(*query.Match, query.Mask); });
    if (found && query.Out)
    {
        *query.Out = *found;
    }
    return found != nullptr;
}

bool IsCounterCondition(const SBackCondition& condition)
{
    return condition.Condition == Condition::RefQual || condition.Condition == Condition::RefNoQual;
}

// Keeps a name on the stack of running names for the length of a block.
class CRunningName
{
public:
    CRunningName(std::vector<std::wstring>& names, Str name) : Names(names) { Names.push_back(name); }
    ~CRunningName() { Names.pop_back(); }
    CRunningName(const CRunningName&) = delete;
    CRunningName& operator=(const CRunningName&) = delete;

private:
    std::vector<std::wstring>& Names;
};

}

CActionHost::CActionHost(int notYet) : NotYet(notYet) {}

CActionHost::~CActionHost() = default;

int CActionHost::RunList(Str name, int type, const SActionQuery* query, bool offer)
{
    const int answer = RunOneList(name, type, query, offer);
    if (ActionNames.empty() && !Ending && type != RunType::Ask && type != RunType::Resolve)
    {
        Ending = true; // the lists that it runs do not come back here
        OnListsEnded();
        Ending = false;
    }
    return answer;
}

int CActionHost::RunOneList(Str name, int type, const SActionQuery* query, bool offer)
{
    if (type != RunType::Ask && IsActionRunning(name))
    {
        LogRecursion(name, type);
        return 0;
    }
    const std::shared_ptr<const SLogicActions> keep = CurrentLogic().Actions; // the lists outlive their run
    const SBackActionList* list = FindAction(name);
    if (list && CurrentLogic().GetRef(*list) > 1)
    {
        return RunWaitingList(name, *list, type, query);
    }

    if (offer)
    {
        if (const int decision = OfferAction(name, type, query); decision != Undecided)
        {
            return decision;
        }
    }
    const bool search = IsSearch(type, query);
    if (!list)
    {
        return search ? 0 : Finish(name, type);
    }

    if (const int decision = RunBranches(name, *list, EBranches::All, type, query); decision != Undecided)
    {
        return decision;
    }
    if (search)
    {
        return FindRecord(list->Actions, *query);
    }
    RunRecords(name, list->Actions, type);
    return Finish(name, type) && list->Ret ? 1 : 0;
}

int CActionHost::RunWaitingList(Str name, const SBackActionList& list, int type, const SActionQuery* query)
{
    const int decision = RunBranches(name, list, EBranches::CountersOnly, type, query);
    if (type != RunType::Ask && type != RunType::Resolve)
    {
        CurrentLogic().CountDownRef(list);
    }
    return IsSearch(type, query) ? int(decision == 1) : NotYet;
}

int CActionHost::RunBranches(Str name, const SBackActionList& list, EBranches which, int type,
                             const SActionQuery* query)
{
    for (size_t i = 0; i < list.Branches.size(); i++)
    {
        const SBackActionIf& branch = list.Branches[i];
        const bool taken = std::ranges::all_of(branch.Conditions, [&](const SBackCondition& condition) {
            return (which == EBranches::All || IsCounterCondition(condition)) && CheckCondition(condition, list);
        });
        if (!taken)
        {
            continue;
        }
        if (IsSearch(type, query))
        {
            return FindRecord(branch.Actions, *query);
        }
        const std::wstring branchName = name + IfSuffix(i);
        if (type != RunType::Ask && IsActionRunning(branchName))
        {
            LogRecursion(branchName, type);
            return branch.Ret;
        }
        const CRunningName running(ActionNames, branchName);
        RunRecords(name, branch.Actions, type); // what waits, waits under the list's own name
        return branch.Ret;
    }
    return Undecided;
}

void CActionHost::RunRecords(Str name, const std::vector<SBackAction>& records, int type)
{
    if (type == RunType::Ask)
    {
        return;
    }
    const CRunningName running(ActionNames, name);
    for (const SBackAction& record : records)
    {
        ExecuteAction(record, type, true);
    }
}

int CActionHost::Finish(Str name, int type)
{
    if (type == RunType::Resolve)
    {
        return 1; // whoever does not know the name must not end the search
    }
    const CRunningName running(ActionNames, name);
    return FinishAction(name, type);
}

void CActionHost::LogRecursion(Str name, int type) const
{
    if (type == RunType::Run || type == RunType::Resolve)
    {
        kvtcore::LogError(GetRecursionMessage(), GetHostName(), name);
    }
}

int CActionHost::RunDueActions(float dt)
{
    for (SDelayedAction& waiting : DelayedActions)
    {
        waiting.Delay -= dt;
    }
    int count = 0;
    while (const std::optional<SDelayedAction> due = TakeDue())
    {
        Lateness = std::max(due->Delay, -dt);
        RunDue(*due, [&] { ExecuteAction(due->Action, RunType::Run, false); });
        Lateness = 0;
        count++;
    }
    return count;
}

// What was due first comes first. What must wait keeps its place, and all that its list does in the same moment waits
// with it, as a voice does. Only Ibby's words wait alone.
std::optional<SDelayedAction> CActionHost::TakeDue()
{
    std::ranges::stable_sort(DelayedActions, {}, &SDelayedAction::Delay);
    const auto first = DelayedActions.begin();
    for (auto next = first; next != DelayedActions.end() && next->Delay <= 0; ++next)
    {
        const auto bringsItAlong = [&](const SDelayedAction& waits) {
            return waits.Action.Type != ActionType::Tips && waits.ListName == next->ListName &&
                   waits.Delay == next->Delay;
        };
        if (std::none_of(first, next, bringsItAlong) && !MustWait(*next))
        {
            const SDelayedAction due = *next;
            DelayedActions.erase(next);
            return due;
        }
    }
    return {};
}

void CActionHost::RunDue(const SDelayedAction& due, const std::function<void()>& run)
{
    const SDelayedAction* before = std::exchange(Due, &due);
    run();
    Due = before;
}

void CActionHost::FlushDelayedActions()
{
    std::set<std::wstring> done;
    while (!DelayedActions.empty())
    {
        const auto next = std::ranges::min_element(DelayedActions, {}, &SDelayedAction::Delay);
        if (next->Delay >= NeverDelay)
        {
            break;
        }
        const SBackAction action = next->Action;
        DelayedActions.erase(next);
        if (RunsList(action) && action.par1.starts_with(L"mc_")) // a click in her place: she has made another
        {
            continue;
        }
        const bool again = RunsList(action) && !done.insert(action.par1).second;
        ExecuteAction(action, again ? RunType::ReplayAgain : RunType::Replay, false);
    }
    DelayedActions.clear();
}

int CActionHost::CancelDelayedActions(Str listName)
{
    return int(
        std::erase_if(DelayedActions, [&](const SDelayedAction& waiting) { return waiting.ListName == listName; }));
}

bool CActionHost::IsActionRunning(Str name) const
{
    return kvt::Find(ActionNames, name);
}

bool CActionHost::RunsList(const SBackAction& action)
{
    return action.Operation == Op::Run && (action.Type == ActionType::Action || action.Type == ActionType::ActionE);
}

bool CActionHost::IsForLater(const SBackAction& action, int type, bool mayWait)
{
    if (type == RunType::Ask || (type == RunType::Resolve && !RunsList(action)))
    {
        return true;
    }
    const float delay = mayWait ? DrawDelay(action) : 0;
    if (delay <= 0 || type == RunType::ReplayAgain || type == RunType::Resolve)
    {
        return false;
    }
    Delay(action, delay);
    return true;
}

void CActionHost::Delay(const SBackAction& action, float delay)
{
    DelayedActions.push_back(MakeWaiting(action, delay + Lateness));
}

SDelayedAction CActionHost::MakeWaiting(const SBackAction& action, float delay) const
{
    SDelayedAction waiting{action, delay, ActionNames.empty() ? std::wstring() : ActionNames.back()};
    waiting.Action.Time = delay + (Due ? Due->GetAge() : 0);
    return waiting;
}

float CActionHost::DrawDelay(const SBackAction& action) const
{
    return action.Time + action.Time2 * kvt::RandomUnit();
}
