#pragma once

#include "Players/InfoPlayer.h"

class CBaseEpisod;

// What scripts write down for the player. A name "clear" wipes all of it.

void AddDiaryNote(const SBackAction& action);
void ChangeGoal(const SBackAction& action, EGoalState state); // in the list of tasks
void AddBookPage(CBaseEpisod* episode, const SBackAction& action);
