#include "Logic/Merits.h"

#include "Logic/Logic.h"
#include "Players/Difficulty.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

namespace Merits {

namespace {

// Help that a merit forbids. It is noted for each part; both must end without it.
struct SHelp
{
    EMerit Merit;
    int SInfoPlayer::*Used[2]; // in the main story, in the bonus chapter
    int SInfoPlayer::*DoneWithout[2];
};

constexpr SHelp Helps[] = {
    {NothingSkipped,
     {&SInfoPlayer::SkippedScenesMain, &SInfoPlayer::SkippedScenesBonus},
     {&SInfoPlayer::NoSkipMainDone, &SInfoPlayer::NoSkipBonusDone}},
    {NoHogHint,
     {&SInfoPlayer::HogHintUsedMain, &SInfoPlayer::HogHintUsedBonus},
     {&SInfoPlayer::NoHogHintMainDone, &SInfoPlayer::NoHogHintBonusDone}},
    {NoHint,
     {&SInfoPlayer::HintUsedMain, &SInfoPlayer::HintUsedBonus},
     {&SInfoPlayer::NoHintMainDone, &SInfoPlayer::NoHintBonusDone}},
    {NoPuzzleSkipped,
     {&SInfoPlayer::PuzzleSkippedMain, &SInfoPlayer::PuzzleSkippedBonus},
     {&SInfoPlayer::NoPuzzleSkipMainDone, &SInfoPlayer::NoPuzzleSkipBonusDone}},
};

// Null also in extras and replays: their slots are no parts, and earn nothing.
const SHelp* FindHelpThatCounts(EMerit merit)
{
    return SLogicStep::HasEnd(TempPlayer.ProgressIndex) ? kvt::Find(Helps, merit, &SHelp::Merit) : nullptr;
}

void Settle(const SHelp& help, int part)
{
    if (TempPlayer.*help.Used[part])
    {
        return;
    }
    TempPlayer.*help.DoneWithout[part] = 1;
    if (std::ranges::all_of(help.DoneWithout, [](int SInfoPlayer::*done) { return TempPlayer.*done; }))
    {
        TempPlayer.AddAchievement(help.Merit);
    }
}

}

void BeginPart(int part)
{
    if (!SLogicStep::HasEnd(part) || part != TempPlayer.ProgressIndex) // a replay has its steps, not its merits
    {
        return;
    }
    for (const SHelp& help : Helps)
    {
        TempPlayer.*help.Used[part] = 0;
    }
    if (part == SLogicStep::MainStory)
    {
        TempPlayer.MapOpenCount = 0;
        TempPlayer.PlayTime = 0;
        TempPlayer.ExpertRun = 1;
    }
    else
    {
        TempPlayer.BonusPlayTime = 0;
    }
}

void NoteHelp(EMerit forfeited)
{
    if (const SHelp* help = FindHelpThatCounts(forfeited))
    {
        TempPlayer.*help->Used[TempPlayer.ProgressIndex] = 1;
    }
}

void EndPart(int part)
{
    for (const SHelp& help : Helps)
    {
        Settle(help, part);
    }
    if (part == SLogicStep::MainStory && TempPlayer.ExpertRun && DifficultyMode::IsExpert(TempPlayer.DifficultyMode))
    {
        TempPlayer.AddAchievement(Expert);
    }
    TempPlayer.AddAchievement(part == SLogicStep::MainStory ? MainStoryPlayed : BonusChapterPlayed);
}

void EndChanceOfHelp(EMerit merit)
{
    if (const SHelp* help = FindHelpThatCounts(merit))
    {
        Settle(*help, TempPlayer.ProgressIndex);
    }
}

void WatchDifficulty()
{
    constexpr double trial = 900; // seconds of play in which she may still try another difficulty
    if (!DifficultyMode::IsExpert(TempPlayer.DifficultyMode) && TempPlayer.PlayTime > trial)
    {
        TempPlayer.ExpertRun = 0;
    }
}

}
