#pragma once

#include "Logic/LogicDefine.h"

#include <string>

// What the player is working at in the scene on show: a puzzle, a list of hidden objects, or a puzzle that interrupts
// such a list. Whoever sees one begin, end or being skipped says so here; merits and reports follow from that alone,
// and the game panel shows it. Nothing of it outlasts the scene, and nothing is saved.
class CChallenge
{
public:
    enum class EList
    {
        None,
        Words,
        Things // that are used in the scene
    };

    void Leave(); // the scene is left, with whatever is unfinished

    // ---- The puzzle
    void BeginPuzzle(Str key); // while one runs, this is its next stage
    void SkipPuzzle();
    void FinishPuzzle();
    // Scripts take a puzzle away with the same word when it is solved and when she walks off. So the ways out say
    // beforehand that she is about to go; if they are barred, her next move in the scene takes that back.
    void TurnAway() { Puzzle.TurnedAway = true; }
    void TurnBack() { Puzzle.TurnedAway = false; }
    void DismissPuzzle();
    bool WasSkipped() const { return Puzzle.Skipped; } // this one, or the last one of the scene
    Str GetPuzzleKey() const { return Puzzle.Key; }    // of its rules

    // ---- The list. Its clock runs only for one of which nothing had been found, and ends with it.
    void BeginList(EList list); // the same one again changes nothing
    void FinishList(EList list);
    void LeaveList() { Clock = {}; }
    void Update(float dt) { Clock.QuickFindTime += dt; } // while she can search or solve
    bool IsQuickFindRunning() const { return Clock.List != EList::None; }

    std::wstring HogWordsScene; // the zone whose words are listed
    std::wstring HogItemKey;    // names what is sought where it is the same thing many times

private:
    struct SPuzzle
    {
        std::wstring Key;
        bool Running = false, Skipped = false, TurnedAway = false;
    };
    struct SClock
    {
        EList List = EList::None;
        float QuickFindTime = 0; // seconds
    };

    void LeavePuzzle();

    SPuzzle Puzzle;
    SClock Clock;
};

inline CChallenge g_Challenge;
