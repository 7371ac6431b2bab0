/*
 * Drives the player through Steps, with CurrentStep as the position. StartStep tries steps in a
 * loop: one that plays ends the loop, one that is passed leads to the next, and one that fails
 * restores the progress slot and returns to the menu. StartNextStep stops what is running, clears
 * the scene saves of the episode just played and moves on. At the border of a part GoToNextStep
 * calls EndPart instead, which reports, settles merits, resets the slot and saves. An episode
 * prepared by one step waits in Episod for the step that plays it.
 */
#include "Logic/Logic.h"

#include "Helpers/source/Flurry.h"
#include "Helpers/source/KVTCustomer.h"
#include "Interface/Menus/GameMsgWnd.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/BookVH.h"
#include "Interface/Windows/BookVHMove.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/MagicMachineMove.h"
#include "Interface/Windows/Map.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Merits.h"
#include "Players/PlayerSaver.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"

#include <utility>

// One step of the story after the other. A step that fails is never a step that was played: the player is back in the
// main menu, and her game is as it was.

namespace {

SProgressInfo& Slot()
{
    return TempPlayer.GetCurrentProgress();
}

// A slot that is neither main story nor bonus chapter counts as extras.
int GetPartOfSlot()
{
    if (TempPlayer.IsMainStory())
    {
        return SLogicStep::MainStory;
    }
    return TempPlayer.IsBonusChapter() ? SLogicStep::BonusChapter : SLogicStep::Extras;
}

void ReportEnd(int part)
{
    constexpr int mainStoryEvent = 2, bonusChapterEvent = 3;
    // Rounds down to whole minutes: 125 seconds give 2.
    const auto minutes = [](double seconds) { return int(seconds / 60); };
    const bool main = part == SLogicStep::MainStory;
    const std::wstring times =
        kvt::Format(L"Time|%i|GlobalTime|%i", minutes(main ? TempPlayer.PlayTime : TempPlayer.BonusPlayTime),
                    minutes(TempPlayer.TotalTime));
    GetFlurry()->LogEvent(main ? "EndSE" : "EndCE", kvt::ToUtf8(times));
    GetKVTCustomer().AddEvent(main ? mainStoryEvent : bonusChapterEvent);
}

}

// Only the main story and the bonus chapter are ever resumed. Extras and replays begin anew, at the step that the menu
// has named.
int CLogic::BeginOrResumePart()
{
    const std::wstring name = Slot().StepName;
    const SLogicStep* saved = name.empty() ? nullptr : kvt::Find(Steps, name, &SLogicStep::NameStep);
    // A saved name that no step bears is logged and the player's file is handed to KeepFile,
    // before the part is begun anew below.
    if (!name.empty() && !saved)
    {
        kvtcore::LogError(L"No find steps logic Name = %s", name);
        if (BaseP)
        {
            BaseP->KeepFile(TempPlayer.Name);
        }
    }
    if (!saved || TempPlayer.IsExtras() || TempPlayer.IsPartReplay())
    {
        TempPlayer.BeginCurrentProgress();
    }
    // Without a saved step the part starts at its first step in the list. The pointer less the
    // start of Steps is the index; if nothing matches it is 0, and with an empty list StartStep
    // then reports the error.
    const SLogicStep* step = saved ? saved : kvt::Find(Steps, GetPartOfSlot(), &SLogicStep::GamePart);
    return step ? int(step - Steps.data()) : 0;
}

// Doubles as the bounds check: callers ask for `CurrentStep + 1` at the last step, or for -1 after
// a part has ended, and get null. The pointer goes stale when LoadSteps changes Steps.
const SLogicStep* CLogic::GetStep(int index) const
{
    return index >= 0 && index < int(Steps.size()) ? &Steps[index] : nullptr;
}

// ---- A step begins

void CLogic::StartStep()
{
    while (const SLogicStep* step = GetStep(CurrentStep))
    {
        Slot().StepName = step->NameStep;
        // Copied anew for each step, after its name is noted. A failure thus takes back that
        // step's changes to the slot, while the slot still names the step to try again.
        const SProgressInfo before = Slot();
        switch (StartStep(*step))
        {
        case EStart::Plays:
            Started = true;
            return;
        case EStart::Failed:
            CloseEpisod();
            Slot() = before;
            TellOfMissingFiles();
            ReturnToMenu();
            return;
        case EStart::Passed:
            // False means that EndPart has already reset the slot and gone to the menu, so nothing
            // more may be started.
            if (!GoToNextStep())
            {
                return;
            }
        }
    }
    // Reached when CurrentStep names no step, for example after the last step of a part without an
    // end was passed: from index 11 of 12 steps it moves to 12.
    kvtcore::LogError(L"Invalid TempSteps.");
    TellOfMissingFiles();
    ReturnToMenu();
}

CLogic::EStart CLogic::StartStep(const SLogicStep& step)
{
    if (step.Kind == SLogicStep::Rolik)
    {
        return StartRolik(step);
    }
    if (step.PreparesEpisod())
    {
        return InitEpisod(step);
    }
    if (step.PlaysEpisod())
    {
        return StartEpisod(step);
    }
    kvtcore::LogError(L"Step %s starts nothing", step.NameStep);
    // Passed rather than failed, so a step of an unknown kind does not block the story.
    return EStart::Passed;
}

CLogic::EStart CLogic::StartRolik(const SLogicStep& step)
{
    CloseEpisod();
    CBaseRolik* rolik = FindRolik(step.Value);
    if (!rolik || !rolik->Open())
    {
        // A rolik that is missing or will not open is skipped, and the story goes on with the next
        // step.
        return EStart::Passed;
    }
    // Set only once Open has succeeded, so StopCurrentStep never closes one that did not open.
    Rolik = rolik;
    Rolik->Start();
    RunState = RolikPlays;
    return EStart::Plays;
}

const SLogicSave* CLogic::MakeEpisod(Str name)
{
    CloseEpisod();
    // Looked up before the new episode is made: an unknown name leaves Episod empty and the slot's
    // episode name unchanged.
    const SLogicSave* start = GetEpisodStart(name);
    if (!start)
    {
        kvtcore::LogError(L"Init episod Name = %s", name);
        return nullptr;
    }
    Episod = std::make_unique<CBaseEpisod>();
    if (g_pGamePanel)
    {
        // The panel gets a plain pointer while Episod keeps ownership; CloseEpisod sets the
        // panel's pointer back to null.
        g_pGamePanel->SetEpisod(Episod.get());
    }
    Slot().EpisodName = name;
    return start;
}

// Prepares the episode; the step behind this one plays it.
CLogic::EStart CLogic::InitEpisod(const SLogicStep& step)
{
    const SLogicSave* start = MakeEpisod(step.Value);
    if (!start)
    {
        return EStart::Failed;
    }
    // Starts from the counters in the episode's files, with no items and no open ends left from an
    // earlier episode.
    Slot().LogicSave = *start;
    Slot().Predmets.clear();
    Slot().OpenEnds = {};
    const CBaseEpisod::EInit result = Episod->Init();
    if (result == CBaseEpisod::EInit::Failed)
    {
        return EStart::Failed;
    }
    // The part's merits begin only after Init has not failed, and before saving, so that the saved
    // game includes them.
    Merits::BeginPart(step.GamePart);
    SavePlayerInfo();
    if (result == CBaseEpisod::EInit::Complete)
    {
        // With Episod empty, StartEpisod goes through ContinueEpisod, which finds the episode
        // already begun in the slot.
        CloseEpisod(); // the next step finds it complete too
    }
    return EStart::Passed;
}

// A saved game: the episode's files may have got new scenes and lists since.
CLogic::EStart CLogic::ContinueEpisod(const SLogicStep& step)
{
    const SLogicSave* start = MakeEpisod(step.Value);
    if (!start)
    {
        return EStart::Failed;
    }
    // The counters of a slot that has never seen this episode are all 0, which would read as played to its end.
    const SLogicSave saved = std::exchange(Slot().LogicSave, *start);
    // The names tell whether the slot belongs to this episode. If so, the saved counters are
    // merged into the fresh ones and the episode continues; otherwise it is initialised from the
    // start.
    const bool begun = saved.Name == start->Name;
    if (begun)
    {
        Slot().LogicSave.MergeFrom(saved);
    }
    const CBaseEpisod::EInit result = begun ? Episod->Continue() : Episod->Init();
    if (result == CBaseEpisod::EInit::Complete) // it was saved after its last scene
    {
        CloseEpisod();
        // The episode is passed without playing, so StartNextStep will not run for it and its
        // scene saves are cleared here.
        ClearEpisodeSaves(CurrentStep);
        return EStart::Passed;
    }
    // Plays means only that the episode is ready; StartEpisod still has to call Start.
    return result == CBaseEpisod::EInit::Ready ? EStart::Plays : EStart::Failed;
}

CLogic::EStart CLogic::StartEpisod(const SLogicStep& step)
{
    // An episode prepared by an earlier step is already here. None means that a saved game is
    // being resumed or that the preparation found it complete.
    if (!Episod)
    {
        const EStart result = ContinueEpisod(step);
        if (result != EStart::Plays)
        {
            return result;
        }
    }
    else if (step.GamePart == SLogicStep::Extras)
    {
        // Opens the chosen extra: ExtrasReplay `Park` runs the action `a_open_E2_Park`.
        Episod->RunAction(L"a_open_E2_" + TempPlayer.ExtrasReplay);
    }
    if (!Episod->Start())
    {
        return EStart::Failed;
    }
    RunState = EpisodRuns;
    return EStart::Plays;
}

// ---- It ends

void CLogic::StopCurrentStep()
{
    if (Rolik)
    {
        // Rolik is emptied before Close runs, so a second stop does not close it again.
        std::exchange(Rolik, nullptr)->Close();
    }
    CloseEpisod();
    RunState = Nothing;
}

// May be called with no episode open. Levels, regions and windows outlive the episode, so each is
// told to let go of it; a window that does not exist is skipped.
void CLogic::CloseEpisod()
{
    Episod.reset();
    if (g_pGamePanel)
    {
        g_pGamePanel->SetEpisod(nullptr);
    }
    for (const auto& level : g_Levels)
    {
        level->ResetBack();
    }
    for (const auto& region : g_Regions)
    {
        region->ResetBack();
    }
    const auto tell = [](auto* window, auto forget) {
        if (window)
        {
            (window->*forget)();
        }
    };
    tell(g_pMap, &CMap::ClearEpisod);
    tell(g_pBookVH, &CBookVH::ForgetOwner);
    tell(g_pBookVHMove, &CBookVHMove::ForgetOwner);
    tell(g_pHelpMessageWindow, &CHelpMessageWindow::ClearEpisode);
    tell(g_pCollectionMove, &CCollectionMove::ForgetOwner);
    tell(g_pGhostObjectMove, &CGhostObjectMove::ForgetOwner);
    tell(g_pMagicMachineMove, &CMagicMachineMove::ForgetOwner);
}

// The scenes of an episode that has been played begin as new when it is played again.
void CLogic::ClearEpisodeSaves(int index)
{
    const SLogicStep* step = GetStep(index);
    // Read from the episode's starting data, because Episod itself is closed by now. A step that
    // only prepares an episode clears nothing, so the scenes stay as prepared.
    const SLogicSave* episode = step && step->PlaysEpisod() ? GetEpisodStart(step->Value) : nullptr;
    if (!episode)
    {
        return;
    }
    const auto clear = [](const auto& counters, auto find) {
        for (const auto& [name, counter] : counters)
        {
            if (CBaseBack* scene = find(name))
            {
                scene->ClearBackSave();
            }
        }
    };
    clear(episode->Backs, CBaseEpisod::FindLevel);
    clear(episode->Regions, CBaseEpisod::FindRegion);
    for (const auto& [name, level] : episode->Backs) // it no longer holds its close-ups
    {
        clear(level.Regions, CBaseEpisod::FindRegion);
    }
}

void CLogic::StartNextStep()
{
    // The order matters: the episode is closed first, and its saves are cleared while CurrentStep
    // still points to it, before GoToNextStep moves on.
    StopCurrentStep();
    ClearEpisodeSaves(CurrentStep);
    if (GoToNextStep())
    {
        StartStep();
    }
}

bool CLogic::GoToNextStep()
{
    // CurrentStep must be a valid index here. The part is read before it changes.
    const int part = GetStep(CurrentStep)->GamePart;
    const SLogicStep* next = GetStep(CurrentStep + 1);
    // With parts 0, 0, 1 the step at index 1 ends part 0. A part without an end runs on into
    // whatever step follows.
    if (SLogicStep::HasEnd(part) && (!next || next->GamePart != part))
    {
        EndPart(part);
        return false;
    }
    CurrentStep++;
    return true;
}

void CLogic::EndPart(int part)
{
    ReportEnd(part);
    Merits::EndPart(part);
    StopCurrentStep();
    // Kept across the reset and written back one higher: 2 becomes 3.
    const int finishedBefore = Slot().FinishCount;
    TempPlayer.ResetCurrentProgress();
    Slot().FinishCount = finishedBefore + 1;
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
    ReturnToMenu();
    // Saved last, so that the file holds the reset slot, the new count and the flags set above.
    SavePlayerInfo();
}
