#include "Logic/ActionRunner.h"

#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"

#include <gtest/gtest.h>

namespace {

SBackAction Record(const wchar_t* name, float time = 0)
{
    SBackAction action;
    action.Operation = Op::Add;
    action.Type = ActionType::Predmet;
    action.par1 = name;
    action.Time = time;
    return action;
}

SBackAction RunRecord(const wchar_t* list, float time = 0)
{
    SBackAction action = Record(list, time);
    action.Operation = Op::Run;
    action.Type = ActionType::Action;
    return action;
}

// A host that notes what its records do.
class CHost : public CActionHost
{
public:
    CHost() : CActionHost(0) { CurrentLogic() = SLogicSave(); }

    SBackActionList& Add(const wchar_t* name, std::vector<SBackAction> actions)
    {
        SBackActionList& list = Lists[name];
        list.Name = list.Key = name;
        list.Actions = std::move(actions);
        return list;
    }
    std::wstring TakeDone() { return std::exchange(Done, L""); }
    size_t CountWaiting() const { return DelayedActions.size(); }
    const std::wstring& GetWaitingName(size_t i) const { return DelayedActions[i].ListName; }

    int Offer = -1;
    int Hook = 1;
    bool Holds = true;
    std::wstring Late; // the records that must wait

protected:
    const SBackActionList* FindAction(Str name) const override
    {
        const auto found = Lists.find(name);
        return found == Lists.end() ? nullptr : &found->second;
    }
    bool CheckCondition(const SBackCondition& condition, const SBackActionList& list) const override
    {
        const int ref = CurrentLogic().GetRef(list);
        return condition.Condition == Condition::RefQual ? ref == condition.par_i1 : Holds;
    }
    int ExecuteAction(const SBackAction& action, int type, bool mayWait) override
    {
        const float delay = mayWait ? DrawDelay(action) : 0;
        if (delay > 0 && (type == RunType::Run || type == RunType::Replay))
        {
            Delay(action, delay);
            return 1;
        }
        if (action.Operation == Op::Run)
        {
            return RunList(action.par1, type, nullptr);
        }
        Done += action.par1;
        return 1;
    }
    bool MustWait(const SDelayedAction& due) override { return Late.find(due.Action.par1) != Late.npos; }
    int OfferAction(Str, int, const SActionQuery*) override { return Offer; }
    int FinishAction(Str, int) override
    {
        Done += L".";
        return Hook;
    }
    std::wstring GetHostName() const override { return L"Host"; }
    const wchar_t* GetRecursionMessage() const override { return L"Recursive action. BackName = %s ActionName = %s"; }

private:
    Map<SBackActionList> Lists;
    std::wstring Done;
};

}

TEST(ActionRunner, QuestionsChangeNothingAndTellWhatARunWouldAnswer)
{
    CHost host;
    host.Add(L"list", {Record(L"a")});
    EXPECT_EQ(host.RunList(L"list", RunType::Ask, nullptr), 1);
    EXPECT_EQ(host.TakeDone(), L"."); // only the hook is asked

    const SBackAction wanted = Record(L"a"), other = Record(L"b");
    SBackAction found;
    const SActionQuery yes{&wanted, 7, &found}, no{&other, 7, nullptr};
    EXPECT_EQ(host.RunList(L"list", RunType::Ask, &yes), 1);
    EXPECT_EQ(found.par1, L"a");
    EXPECT_EQ(host.RunList(L"list", RunType::Ask, &no), 0);
    EXPECT_EQ(host.RunList(L"missing", RunType::Ask, &yes), 0); // else every zone would take every item
    EXPECT_EQ(host.TakeDone(), L"");
}

TEST(ActionRunner, RunCounterLetsOnlyItsBranchesThroughUntilItIsUsedUp)
{
    CHost host;
    SBackActionList& list = host.Add(L"list", {Record(L"own")});
    list.Ref = 3;
    SBackActionIf second;
    second.Conditions.push_back({.Condition = Condition::RefQual, .par_i1 = 2});
    second.Actions.push_back(Record(L"second"));
    list.Branches.push_back(second);

    EXPECT_EQ(host.RunList(L"list", RunType::Ask, nullptr), 0);
    std::wstring runs;
    for (int i = 0; i < 4; i++)
    {
        host.RunList(L"list", RunType::Run, nullptr);
        runs += host.TakeDone() + L"|";
    }
    EXPECT_EQ(runs, L"|second|own.|own.|");
}

TEST(ActionRunner, FirstBranchThatHoldsDecides)
{
    CHost host;
    SBackActionList& list = host.Add(L"list", {Record(L"own")});
    SBackActionIf branch;
    branch.Conditions.push_back({.Condition = Condition::Exist});
    branch.Actions.push_back(Record(L"branch", 1));
    branch.Ret = 0;
    list.Branches.push_back(branch);

    EXPECT_EQ(host.RunList(L"list", RunType::Run, nullptr), 0);
    EXPECT_EQ(host.TakeDone(), L"");
    ASSERT_EQ(host.CountWaiting(), 1u);
    EXPECT_EQ(host.GetWaitingName(0), L"list"); // so that scripts can cancel it by the list's name
    EXPECT_EQ(host.CancelDelayedActions(L"list"), 1);

    host.Holds = false;
    EXPECT_EQ(host.RunList(L"list", RunType::Run, nullptr), 1);
    EXPECT_EQ(host.TakeDone(), L"own.");
}

TEST(ActionRunner, ScenesBelowDecideFirst)
{
    CHost host;
    host.Add(L"list", {Record(L"own")});
    host.Offer = 0;
    EXPECT_EQ(host.RunList(L"list", RunType::Run, nullptr), 0);
    EXPECT_EQ(host.TakeDone(), L"");
    EXPECT_EQ(host.RunList(L"list", RunType::Run, nullptr, false), 1);
    EXPECT_EQ(host.TakeDone(), L"own.");
}

TEST(ActionRunner, DelayedRecordsKeepTheirTimingWithinOneLongFrame)
{
    CHost host;
    host.Add(L"first", {Record(L"a", 0.5f), RunRecord(L"then", 0.3f), Record(L"z", 2)});
    host.Add(L"then", {Record(L"b", 0.1f), Record(L"c", 0.9f)});
    host.RunList(L"first", RunType::Run, nullptr);
    EXPECT_EQ(host.TakeDone(), L".");

    EXPECT_EQ(host.RunDueActions(1), 3);
    EXPECT_EQ(host.TakeDone(), L".ba"); // b is due at 0.4 s, before a; c only at 1.2 s
    host.RunDueActions(0.25f);
    EXPECT_EQ(host.TakeDone(), L"c");
}

TEST(ActionRunner, WhatWasDueFirstComesFirstWithAllThatBelongsToItHoweverLongTheFrames)
{
    CHost host;
    host.Add(L"second", {Record(L"C", 1.2f)});
    host.Add(L"first", {Record(L"A", 1), Record(L"b", 1), Record(L"x", 1.1f)});
    host.RunList(L"second", RunType::Run, nullptr);
    host.RunList(L"first", RunType::Run, nullptr);
    host.TakeDone();
    host.Late = L"AC";
    for (int frame = 0; frame < 200; frame++)
    {
        host.RunDueActions(0.0145f + 0.001f * float(frame * 7 % 5));
    }
    EXPECT_EQ(host.TakeDone(), L"x");
    host.Late.clear();
    host.RunDueActions(0);
    EXPECT_EQ(host.TakeDone(), L"AbC");
}

TEST(ActionRunner, FlushRunsWhatWaitsOnceAndEnds)
{
    CHost host;
    const kvtcore::CLogCapture log;
    host.Add(L"blink", {Record(L"a", 0.2f), RunRecord(L"blink", 1)}); // runs itself for ever
    host.Add(L"never", {Record(L"n", 20000)});
    host.RunList(L"never", RunType::Run, nullptr);
    host.RunList(L"blink", RunType::Run, nullptr);
    host.TakeDone();
    host.FlushDelayedActions();
    EXPECT_EQ(host.CountWaiting(), 0u);
    const std::wstring done = host.TakeDone();
    EXPECT_EQ(done.front(), L'a');
    EXPECT_EQ(done.find(L'n'), done.npos);
    EXPECT_EQ(log.CountProblems(), 0);
}

TEST(ActionRunner, FlushGoesThroughNoDoorInHerPlace)
{
    CHost host;
    host.Add(L"mc_door", {Record(L"d")});
    host.Add(L"soon", {RunRecord(L"mc_door", 1), Record(L"a", 2)});
    host.RunList(L"soon", RunType::Run, nullptr);
    host.TakeDone();
    host.FlushDelayedActions();
    EXPECT_EQ(host.TakeDone(), L"a");
}

TEST(ActionRunner, ListThatRunsItselfAtOnceIsStoppedAndLogged)
{
    CHost host;
    const kvtcore::CLogCapture log;
    host.Add(L"loop", {RunRecord(L"loop"), Record(L"a")});
    EXPECT_EQ(host.RunList(L"loop", RunType::Run, nullptr), 1);
    EXPECT_EQ(host.TakeDone(), L"a.");
    EXPECT_TRUE(log.Contains(L"Recursive action. BackName = Host ActionName = loop"));
}
