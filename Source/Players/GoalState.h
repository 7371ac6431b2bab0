#pragma once

enum EGoalState : int // the words of SProgressInfo::GoalStates
{
    GoalActive = 1,
    GoalDone = 2
};
