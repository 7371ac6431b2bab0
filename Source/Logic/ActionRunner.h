#pragma once

#include "Logic/LogicDefine.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

// Runs the named lists of a script. Scenes and the episode are both such hosts: they say where their lists are, what a
// condition means and what a record does; order, branches, run counters and delays are the same for all.
class CActionHost
{
public:
    virtual ~CActionHost();

    // offer false: the scenes below are not asked (RunBackAction, RunOwnAction)
    int RunList(Str name, int type, const SActionQuery* query, bool offer = true);
    int RunDueActions(float dt);                    // how many
    void FlushDelayedActions();                     // everything that waits happens now, the smallest delay first
    virtual int CancelDelayedActions(Str listName); // how many
    static void RunDue(const SDelayedAction& due, const std::function<void()>& run);
    bool IsActionRunning(Str name) const;

protected:
    static constexpr int Undecided = -1;

    explicit CActionHost(int notYet); // answer while a list's run counter is above 1: scenes 0, episode 1

    virtual const SBackActionList* FindAction(Str name) const = 0;
    virtual bool CheckCondition(const SBackCondition& condition, const SBackActionList& list) const = 0;
    // mayWait false: its delay is over, or does not count
    virtual int ExecuteAction(const SBackAction& action, int type, bool mayWait) = 0;
    virtual bool MustWait(const SDelayedAction& /*due*/) { return false; } // asked each frame until it may run
    // To the scenes below, which may decide the answer.
    virtual int OfferAction(Str name, int type, const SActionQuery* query) = 0;
    virtual int FinishAction(Str name, int type) = 0;       // what code does for a name after its records
    virtual std::wstring GetHostName() const = 0;           // scene or episode, for the messages
    virtual const wchar_t* GetRecursionMessage() const = 0; // its format: host name, action name
    virtual void OnListsEnded() {}                          // the outermost one has run

    // What a condition asks of the story, the player and the panel. True for what concerns the objects of scenes.
    static bool CheckStoryCondition(const SBackCondition& condition, const SBackActionList& list);

    static bool RunsList(const SBackAction& action);
    // True when a record does nothing now: it was only asked for, or it waits from now on.
    bool IsForLater(const SBackAction& action, int type, bool mayWait);
    void Delay(const SBackAction& action, float delay);                       // under the top of ActionNames
    SDelayedAction MakeWaiting(const SBackAction& action, float delay) const; // as old as what has set it off
    float DrawDelay(const SBackAction& action) const;                         // seconds; 0: now

    static inline const SDelayedAction* Due = nullptr; // runs now; null: what runs may answer the player's hand
    std::vector<std::wstring> ActionNames;             // running, innermost last
    std::vector<SDelayedAction> DelayedActions;

private:
    enum class EBranches
    {
        All,
        CountersOnly // while the list's run counter is above 1
    };

    std::optional<SDelayedAction> TakeDue();
    int RunOneList(Str name, int type, const SActionQuery* query, bool offer);
    int RunWaitingList(Str name, const SBackActionList& list, int type, const SActionQuery* query);
    int RunBranches(Str name, const SBackActionList& list, EBranches which, int type, const SActionQuery* query);
    void RunRecords(Str name, const std::vector<SBackAction>& records, int type);
    int Finish(Str name, int type);
    void LogRecursion(Str name, int type) const;

    int NotYet;
    bool Ending = false; // OnListsEnded is at work
    float Lateness = 0;  // seconds, 0 or less: what the record that runs now adds is as late in this frame as it is
};
