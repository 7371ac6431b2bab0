#pragma once

#include "Cursor.h"
#include "Logic/Blackout.h"
#include "Logic/LogicDefine.h"
#include "Logic/PredmetTables.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

class CBaseBack;
class CBaseEpisod;
class CBaseLevel;
class CBaseRegion;
class CBaseRolik;
class CBaseWindowAnimation;

namespace kvtgame {
class CDialogManager;
}

struct SLogicStep // one step of the story: an episode or a cut-scene
{
    enum EPart : int
    {
        MainStory = 0,
        BonusChapter = 1,
        Extras = 2
    };
    enum EKind : int
    {
        Map = 0,
        Level = 1,
        Rolik = 2
    };
    int Kind = Map;
    int GamePart = MainStory;
    std::wstring NameStep, Name, NameState, Value, Value2;

    static bool HasEnd(int part) { return part == MainStory || part == BonusChapter; } // else the steps just run out
    bool PreparesEpisod() const { return Kind == Level && NameState == L"InitEpisod"; }
    bool PlaysEpisod() const { return Kind == Level && NameState == L"CalculateEpisod"; }
};

// The story: its steps, the tables of all scenes, close-ups, items and cut-scenes, and the driver that plays one step
// after the other. CGame loads the tables at the start and steps the story while the player is in the game.
//
// The sources are cut by task: Logic (life, upkeep), LogicTables, LogicPredmets, LogicEpisodes, LogicDriver (into
// the game and out of it, the frame), LogicSteps, LogicDebug (developer words).
class CLogic
{
public:
    CLogic();
    ~CLogic();

    // ---- Tables; called twice each, "Data" first (replace), then "DataCE". False ends the start of the program.
    bool LoadSteps(Str path, bool replace);
    bool LoadLevels(Str folder, bool replace);
    bool LoadRegions(Str folder, bool replace);
    bool LoadRoliki(Str path, bool replace);
    bool LoadPredmets(Str path, bool replace);
    bool LoadHogPredmets(Str path, bool replace);
    bool LoadGamePanelDialogs();
    bool LoadLogic(Str path, bool replace);

    const SPredmetTables& GetPredmets() const { return Predmets; }
    // Its hint; second: its words for a wrong place. Empty when unknown.
    const std::wstring& GetPredmetText(Str name, bool second) const;
    CBaseWindowAnimation* GetRegionForm(Str region) const; // its own frame; null: the shared one
    const std::vector<SLogicStep>& GetSteps() const { return Steps; }
    const SLogicSave* GetEpisodStart(Str episode) const; // the state with which it begins; null: it cannot be played

    // ---- Driver
    int StartSteps(); // 0: nothing can be started
    void Update(float dt, Cursor cursor);
    void Render();
    void ExitToMainMenu();
    void PauseForWindow(); // a window opens over the running story
    void ResumeAfterWindow();
    void SaveProgress();    // into the player's record
    void NoteOpenEnds();    // likewise, for a save in the middle of play
    bool IsSettled() const; // nothing waits that the player has caused
    bool IsStarted() const { return Started; }
    bool IsRunning() const { return RunState == EpisodRuns; } // an episode, and it is neither paused nor left
    CBaseEpisod* GetEpisod() const { return Episod.get(); }

    // ---- Upkeep
    void ReInit();
    void ReInitChangeFov();
    void ReLoadTexts();

private:
    enum ERunState
    {
        Nothing,
        RolikPlays,
        EpisodRuns,
        Entering, // the cover fades in over the main menu, then the current step starts
        Leaving,  // the cover fades in over the game, then the main menu comes back
        Paused,
        BackToMenu // the cover fades out over the main menu
    };
    enum class EStart // of a step
    {
        Plays,
        Passed, // there is nothing to play: the next one follows
        Failed  // logged
    };

    template <class F> void ForEachObject(F call); // scenes, cut-scenes, forms

    // LogicTables, LogicPredmets, LogicEpisodes
    bool LoadScene(CBaseBack& scene, Str folder, Str file, const wchar_t* problem);
    void LoadOwnRegionForm(const CBaseRegion& region, Str file);
    void ReLoadPredmetTexts();
    void LoadEpisode(Str path);
    bool NeedsDamagedScene(const SLogicSave& episode) const;

    // LogicDriver
    void UpdateRolik(float dt, Cursor cursor);
    void UpdateEpisod(float dt, Cursor cursor);
    void UpdateEntering(float dt, Cursor cursor);
    void UpdateLeaving(float dt);
    void UpdateBackToMenu(float dt, Cursor cursor);
    void ReturnToMenu();

    // LogicSteps
    int BeginOrResumePart();                    // answers the step
    const SLogicStep* GetStep(int index) const; // null: there is none
    void StartStep();                           // the current one, or the first behind it that plays
    EStart StartStep(const SLogicStep& step);
    EStart StartRolik(const SLogicStep& step);
    EStart InitEpisod(const SLogicStep& step);
    EStart ContinueEpisod(const SLogicStep& step);
    EStart StartEpisod(const SLogicStep& step);
    const SLogicSave* MakeEpisod(Str name); // the state with which it begins; null: it cannot be played, logged
    void StopCurrentStep();
    void CloseEpisod();
    void ClearEpisodeSaves(int index);
    void StartNextStep();
    bool GoToNextStep(); // false: this part of the story has ended
    void EndPart(int part);

    // LogicDebug
    enum class EMove
    {
        Forwards,
        Backwards,
        Restart
    };
    bool RunDebugCommand();
    void ApplyDebugCommand(Str word, Str what);
    void MoveStep(EMove move, int kind); // kind: of steps, -1 any
    int FindStepGroup(EMove move, int kind) const;
    void JumpToStep(int target);
    void ReloadEpisode();

    std::vector<SLogicStep> Steps;
    int CurrentStep = -1;
    Map<SLogicSave> Episodes;
    std::unique_ptr<CBaseEpisod> Episod;
    ERunState RunState = Nothing;
    CBaseRolik* Rolik = nullptr;
    CBlackout Blackout{1}; // a second
    bool Started = false;
    std::set<std::wstring, SLessNoCase> DamagedScenes; // listed, but their descriptions cannot be read
    SPredmetTables Predmets;
    Map<std::unique_ptr<CBaseWindowAnimation>> RegionForms;
};

inline CLogic* g_pLogic = nullptr; // CGame owns it

// Every scene of the game, made once from the lists. Their objects stay where they are as long as the program runs.
extern std::vector<std::unique_ptr<CBaseLevel>> g_Levels;
extern std::vector<std::unique_ptr<CBaseRegion>> g_Regions;
extern Map<std::unique_ptr<CBaseRolik>> g_RolikMap;
extern std::unique_ptr<CBaseWindowAnimation> g_pRegionForm, g_pGlobalRegionForm; // frames of close-ups
extern std::unique_ptr<kvtgame::CDialogManager> g_pDialogManager;

CBaseRolik* FindRolik(Str name); // null: it is not in the list; logged
