#pragma once

#include "Benches/GameBench.h"

// Whatever stops the story until the player answers it, and what she answers: one row of a table for each.

enum class EPace
{
    Patient, // watches films, listens to people, solves puzzles
    Hurried  // skips them all
};

const wchar_t* FindWindow(EPace pace);           // the name of the foremost one that is on show; null: none is
void AnswerWindow(CGameBench& game, EPace pace); // by clicks; it may take more than one answer

// They take the clicks on what lies below them, and some refuse all others.
void AnswerTips(CGameBench& game);
