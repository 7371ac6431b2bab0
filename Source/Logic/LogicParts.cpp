/*
 * Marks the start and end of the main story and the bonus chapter and awards the merits that
 * depend on them. BeginPart clears the notes of help used in a part. EndPart then reports the play
 * times, lets GrantMerits judge those notes, closes the episode, resets the progress and sends the
 * game to the main menu. The table Helps ties a merit to its player fields, with the part number
 * as the index into both arrays.
 */
#include "Logic/Logic.h"

#include "GameState.h"
#include "Helpers/source/Flurry.h"
#include "Helpers/source/KVTCustomer.h"
#include "InfoPlayer.h"
#include "Logic/BaseEpisod.h"

// Begin and end of the main story and of the bonus chapter: what the player's merits depend on.

namespace {

enum EMerit : int
{
    NoPuzzleSkipped = 3,
    NoHogHint = 5,
    MainStoryPlayed = 10,
    BonusChapterPlayed = 11,
    ExpertReturner = 15,
    NothingSkipped = 16,
    NoHint = 17
};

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

void ReportEnd(int part)
{
    const bool main = part == SLogicStep::MainStory;
    // Whole minutes, rounded down: 119 seconds are reported as 1.
    const int minutes = int((main ? TempPlayer.PlayTime : TempPlayer.BonusPlayTime) / 60);
    const std::wstring times = kvt::Format(L"Time|%i|GlobalTime|%i", minutes, int(TempPlayer.TotalTime / 60));
    GetFlurry()->LogEvent(main ? "EndSE" : "EndCE", kvt::ToUtf8(times));
    GetKVTCustomer().AddEvent(main ? 2 : 3);
}

void GrantMerits(int part)
{
    for (const SHelp& help : Helps)
    {
        // Help used in this part leaves DoneWithout alone, so a mark earned in an earlier run
        // stays.
        if (TempPlayer.*help.Used[part])
        {
            continue;
        }
        TempPlayer.*help.DoneWithout[part] = 1;
        // With parts numbered 0 and 1, `1 - part` is the other one. The merit comes with whichever
        // part is finished second, in either order.
        if (TempPlayer.*help.DoneWithout[1 - part])
        {
            TempPlayer.AddAchievement(help.Merit);
        }
    }
    // The mode is judged at the end of the part, while ExpertRun was set to 1 when the main story
    // began; both must hold.
    const bool expert = TempPlayer.DifficultyMode == 2 || TempPlayer.DifficultyMode == 4;
    if (part == SLogicStep::MainStory && TempPlayer.ExpertRun && expert)
    {
        TempPlayer.AddAchievement(ExpertReturner);
    }
    TempPlayer.AddAchievement(part == SLogicStep::MainStory ? MainStoryPlayed : BonusChapterPlayed);
}

}

void CLogic::BeginPart(int part)
{
    // Extras have no entry in the two-element arrays of SHelp, so they must leave before `part` is
    // used as an index.
    if (part == SLogicStep::Extras)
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

bool CLogic::IsLastOfPart(int index) const
{
    const SLogicStep* step = GetStep(index);
    const SLogicStep* next = GetStep(index + 1);
    // With steps of parts 0, 0, 1, index 1 is the last of part 0 and index 2 the last of part 1.
    // An index outside the list gives false.
    return step && step->GamePart != SLogicStep::Extras && (!next || next->GamePart != step->GamePart);
}

void CLogic::EndPart(int part)
{
    // The report and the merits read the player's times and notes, so both come before the
    // progress is reset.
    ReportEnd(part);
    GrantMerits(part);
    CloseEpisod();
    TempPlayer.ResetCurrentProgress();
    TempPlayer.GetCurrentProgress().FinishCount++;
    TempPlayer.BonusChapterOpen = 1;
    if (part == SLogicStep::MainStory)
    {
        TempPlayer.MainStoryEnded++;
        TempPlayer.AskDifficulty = 1;
    }
    else
    {
        TempPlayer.BonusChapterEnded++;
    }
    CurrentStep = -1;
    RunState = Nothing;
    Started = false;
    g_NextGameState = GameState::MainMenu;
}
