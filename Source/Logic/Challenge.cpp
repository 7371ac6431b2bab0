#include "Logic/Challenge.h"

#include "Helpers/source/Flurry.h"
#include "Logic/Merits.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"

#include <utility>

void CChallenge::Leave()
{
    LeavePuzzle();
    *this = {};
}

// ---- The puzzle

void CChallenge::BeginPuzzle(Str key)
{
    Puzzle = {.Key = key, .Running = true, .Skipped = Puzzle.Running && Puzzle.Skipped};
}

void CChallenge::SkipPuzzle()
{
    TurnBack();
    Merits::NoteHelp(Merits::NoPuzzleSkipped);
    if (!std::exchange(Puzzle.Skipped, true))
    {
        ReportName("MinigameSkip", Puzzle.Key);
    }
}

void CChallenge::FinishPuzzle()
{
    if (std::exchange(Puzzle.Running, false) && !Puzzle.Skipped)
    {
        ReportName("MinigameComplete", Puzzle.Key);
    }
}

void CChallenge::DismissPuzzle()
{
    Puzzle.TurnedAway ? LeavePuzzle() : FinishPuzzle();
}

void CChallenge::LeavePuzzle()
{
    if (std::exchange(Puzzle.Running, false) && !Puzzle.Skipped)
    {
        kvtcore::LogInfo(L"Started, but not finished minigame %s", Puzzle.Key);
    }
}

// ---- The list

void CChallenge::BeginList(EList list)
{
    if (list != Clock.List)
    {
        Clock = {.List = list};
    }
}

void CChallenge::FinishList(EList list)
{
    constexpr float quickEnough = 120; // seconds
    if (list != Clock.List)
    {
        return;
    }
    if (Clock.QuickFindTime < quickEnough)
    {
        TempPlayer.AddAchievement(Merits::QuickFinder);
    }
    LeaveList();
}
