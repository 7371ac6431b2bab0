#include "Logic/Merits.h"

#include "Difficulty.h"
#include "InfoPlayer.h"
#include "Logic/Logic.h"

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
    if (!SLogicStep::HasEnd(part))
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
    const int part = TempPlayer.ProgressIndex; // the slots of replays are no parts: they earn nothing
    const auto help = std::ranges::find(Helps, merit, &SHelp::Merit);
    if (SLogicStep::HasEnd(part) && help != std::end(Helps))
    {
        Settle(*help, part);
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
