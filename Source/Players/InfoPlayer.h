#pragma once

#include "Logic/LogicDefine.h"

#include <array>
#include <functional>
#include <string>
#include <vector>

struct SPredmetInfo // an item that the player holds
{
    std::wstring Name;
    int Count = 1, Total = 1;
    bool operator==(const SPredmetInfo&) const = default;
};

enum EGoalState : int
{
    GoalActive = 1,
    GoalDone = 2
};

struct SMapLocationState // a location that is not in the list is not open
{
    std::wstring Name;
    int State = 1; // 1 listed, 2 active, 3 closed
    bool operator==(const SMapLocationState&) const = default;
};

// The moment in which a game was saved: what was on show, and what the lists of the story had put off. It goes on as if
// she had left then, so a save can be made in the middle of everything.
struct SOpenEnds
{
    struct SScene
    {
        std::wstring Name; // empty: none
        std::vector<SDelayedAction> Waiting;
        bool operator==(const SScene&) const = default;
    };
    SScene Level, CloseUp, GlobalCloseUp;
    std::wstring CloseUpZone;            // of the level, which has led to it
    std::vector<SDelayedAction> Waiting; // of the episode
    bool operator==(const SOpenEnds&) const = default;
};

// One game in progress: the story's state, what the player holds, what the scenes look like.
struct SProgressInfo
{
    std::wstring StepName;   // step to resume at
    std::wstring EpisodName; // episode being played
    SLogicSave LogicSave;
    std::vector<SBackSaveInfo> BackSaves;
    std::vector<SBaseSaveInfo> GlobalSaves; // close-ups without owner scene
    std::vector<SPredmetInfo> Predmets;     // items held
    std::vector<std::wstring> BonusParts;   // pages of the Engine's book, "p%.3d"; story and bonus chapter share them
    int BookPage = 0;                       // at which that book opens, from 1; travels with BonusParts
    std::vector<std::wstring> DiaryNotes;   // "p%.3d"
    int DiaryPage = 1;
    int MapOpened = 0, DiaryOpened = 0;
    std::vector<std::wstring> Goals; // "g%.3d"
    std::vector<int> GoalStates;     // same length, words of EGoalState
    std::vector<SMapLocationState> MapLocationStates;
    std::wstring MapLocation; // "Back_2"
    int MusicIndex = -1;
    float MusicVolume = 1, MusicPause = 0;
    int FoundCount = 0;          // of things in scenes. Nobody reads it, but saved games have it
    std::wstring PendingPredmet; // placed with the next level frame
    int PendingPredmetCount = 0, PendingPredmetTotal = 0;
    std::wstring PendingAction, PendingRolik;
    int FinishCount = 0;
    int PlotTime = -1; // of the scene entered last
    SOpenEnds OpenEnds;

    // What has been changed in a scene, or in a close-up of it. With an empty scene: in a close-up that belongs to
    // none.
    const SBaseSaveInfo* FindSaves(Str scene, Str list) const; // null: nothing
    SBaseSaveInfo& MakeSaves(Str scene, Str list);
    bool operator==(const SProgressInfo&) const = default;
};

struct SCollectible
{
    int Count = 0, Complete = 0;
    bool operator==(const SCollectible&) const = default;
};

// A player has several games side by side: the words of SInfoPlayer::ProgressIndex.
namespace ProgressSlot {
enum : int
{
    MainStory = 0,
    BonusChapter = 1,
    Extras = 2,
    StoryReplay = 3, // a part of the main story, played again from the extras
    BonusReplay = 4,
    Count
};
}

// Everything that is kept of one player. Whoever plays works on TempPlayer in place; CPlayerSaver brings it to disk.
struct SInfoPlayer
{
    enum EPlotTimeChange : int
    {
        PlotTimeSteady = 0,
        PlotTimePending = 1, // the scene waits until it has been shown
        PlotTimeShown = 2
    };

    std::wstring Name; // empty = no player
    std::array<SProgressInfo, ProgressSlot::Count> Progress;
    int ProgressIndex = ProgressSlot::MainStory; // slot being played

    // Options. The volumes go to g_Volumes by name, the order differs.
    float SoundVolume = 0.8f, EffectVolume = 0.8f, MusicVolume = 0.8f, VoiceoverVolume = 0.8f;
    int CursorWindows = 0;                     // 1 = the system's cursor
    int FullScreen = 1, Width = 0, Height = 0; // the size counts only in full screen; 0 = the desktop's

    // Help
    int DifficultyMode = -1;                // a word of Difficulty.h; -1: not chosen
    int Tutorial = 1, TutorialFeatures = 1; // tutorial hints, feature tips
    int TaskList = 1;                       // task pop-up
    int ActiveLocation = 1;                 // action marks of the map
    int Morf = 1, MorfCursor = 1;           // morph and collection icons of the map; their cursor
    int ActiveZones = 1;                    // sparkles on active zones
    int Hog = 1, Hint = 1, Skip = 1;        // hidden-object help; hint and skip button
    int HintTime = 15, SkipTime = 30;       // recharge, seconds; never 0
    int HelpTips = 1;                       // nobody reads it, but saved games have it
    float HintTimer[3] = {}; // seconds since the last push hint, hidden-object hint, skip; length + 1 = ready
    int PanelLocked = 0;     // panel pinned in view
    int GuidePage = -1;      // page of the strategy guide, -1 contents

    // Achievements and collections
    std::vector<int> Achievements;                  // ids from 1
    std::array<SCollectible, 11> Collectibles;      // by the counters of Collectibles.h
    std::vector<std::wstring> CompletedMinigames;   // "B4_MG"
    std::vector<std::wstring> WatchedRoliki;        // clip names, never an empty one
    std::vector<std::wstring> FoundMorphs;          // zone names, "B4_MG"
    std::vector<std::wstring> FoundCollectionItems; // zone names, without "S_"
    std::vector<std::wstring> BonusLevelsDone;      // "Back_MM_MG_%02i"
    std::vector<std::wstring> BonusPuzzlesDone;     // "BonusPuzzle_%.2d"
    int MachineStagesDone = 0;                      // 0 to 20
    int MagicMachineOpened = 0;                     // a part was found
    int GlobalMapFlag = 0;                          // unread, as HelpTips is
    int MainPartsReplayable = 0, BonusPartsReplayable = 0;
    std::wstring ExtrasReplay; // item replayed from the extras, or "BonusPart"; emptied after reading a file
    std::wstring LastPredmet;  // item shown last in the received-item window

    // End of a part, each for the main story and for the bonus chapter
    int HintUsedMain = 0, HintUsedBonus = 0;
    int HogHintUsedMain = 0, HogHintUsedBonus = 0;
    int SkippedScenesMain = 0, SkippedScenesBonus = 0; // dialog or cut-scene skipped
    int PuzzleSkippedMain = 0, PuzzleSkippedBonus = 0;
    int NoHintMainDone = 0, NoHintBonusDone = 0, NoHogHintMainDone = 0, NoHogHintBonusDone = 0;
    int NoSkipMainDone = 0, NoSkipBonusDone = 0, NoPuzzleSkipMainDone = 0, NoPuzzleSkipBonusDone = 0;
    int ExpertRun = 0;
    int MainStoryEnded = 0, BonusChapterEnded = 0; // words of Ending.h
    int BonusChapterOpen = 0;
    int AskDifficulty = 0; // before the next main story
    int MapOpenCount = 0;
    double PlayTime = 0, BonusPlayTime = 0, TotalTime = 0; // seconds; a float would stop counting after some days

    // Not kept
    int PlotTimeChange = PlotTimeSteady;

    SProgressInfo& GetCurrentProgress() { return Progress[size_t(ProgressIndex)]; }
    const SProgressInfo& GetCurrentProgress() const { return Progress[size_t(ProgressIndex)]; }
    bool IsMainStory() const;    // also a replay of a part of it
    bool IsBonusChapter() const; // likewise
    bool IsPartReplay() const;
    bool IsExtras() const { return ProgressIndex == ProgressSlot::Extras; }

    void CopyOptions(const SInfoPlayer& other);
    void BeginCurrentProgress(); // a fresh game in this slot; the book, which other parts have filled, stays
    void ResetCurrentProgress(); // a slot that has never been played
    void ResetProgress();        // that, and all achievements and collections

    void AddAchievement(int id); // once; announces it
    void AddCollectible(int counter, int total, int amount);
    int GetCollectibleCount(int counter) const; // -1: no such counter
    bool IsCollectibleComplete(int counter) const;
    bool IsMinigameCompleted(Str id) const;
    bool IsRolikWatched(Str name) const;

    bool HasPredmet(Str name) const;
    int GetPredmetCount(Str name) const;
    int GetPredmetTotal(Str name) const;
    int AddPredmet(Str name, int count, int total);
    bool RemovePredmet(Str name, int count);

    void AddMapLocationState(Str name, int state); // unless listed
    void SetMapLocationState(Str name, int state); // every pair of that name, adds none
    void RemoveMapLocationState(Str name);

    // Values that scene classes keep: scene key, object, other name. A missing value leaves `out` alone.
    bool GetBackInt(Str scene, Str object, Str other, int& out) const;
    bool GetBackFloat(Str scene, Str object, Str other, float& out) const;
    void SetBackInt(Str scene, Str object, Str other, int value);
    void SetBackFloat(Str scene, Str object, Str other, float value);

    bool UpdatePlotTime(int ofScene); // just entered, -1: it has none. True: the time of the story has changed
    void SetPlotTimeChangeState(EPlotTimeChange state) { PlotTimeChange = state; }
    bool IsPlotTimeChangePending() const { return PlotTimeChange == PlotTimePending; }
    bool IsPlotTimeChangeDone() const { return PlotTimeChange == PlotTimeShown; }
    bool operator==(const SInfoPlayer&) const = default;
};

extern SInfoPlayer TempPlayer; // the current player

// Goals, notes and pages become file names and text keys: "g001", "p017".
bool IsNumberedName(std::wstring_view name, wchar_t letter);

// What the game's windows want to hear of a record at once. Empty: nobody listens.
struct SPlayerListeners
{
    std::function<void(int id)> OnAchievement;
    std::function<void()> OnMapLocations;
};
inline SPlayerListeners g_PlayerListeners;

// The logic state of the slot being played.
inline SLogicSave& CurrentLogic()
{
    return TempPlayer.GetCurrentProgress().LogicSave;
}

extern int g_HogListCount; // lines of the hidden-object word list, 15
