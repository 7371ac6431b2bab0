#pragma once

#include "Logic/LogicDefine.h"
#include "Logic/PredmetTables.h"

#include <map>
#include <memory>
#include <string>
#include <vector>

class CBaseEpisod;
class CBaseLevel;
class CBaseRegion;
class CBaseRolik;
class CBaseWindowAnimation;
class TiXmlElement;

namespace kvtgame {
class CDialogManager;
class CMouseCursor;
class CStaticObject3D;
}

using Cursor = kvtgame::CMouseCursor*;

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
};

// The story: its steps, the tables of all scenes, close-ups, items and cut-scenes, and the driver that plays one step
// after the other. CGame loads the tables at the start and steps the story while the player is in the game.
//
// The sources are cut by task: Logic (life, upkeep), LogicTables, LogicPredmets, LogicEpisodes, LogicDriver, LogicParts
// (ends of a part), LogicDebug (developer words).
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
    const std::wstring& GetPredmetText(Str name,
                                       bool second) const; // hint, or words for a wrong place; empty when unknown
    CBaseWindowAnimation* GetRegionForm(Str region) const; // its own frame; null: the shared one
    const std::vector<SLogicStep>& GetSteps() const { return Steps; }
    const SLogicSave* GetEpisodStart(Str episode) const; // the state with which it begins; null: it cannot be played

    // ---- Driver
    int StartSteps(); // 0: nothing can be started
    int Update(float dt, Cursor cursor);
    int Render();
    void ExitToMainMenu();
    void PauseForWindow(); // a window opens over the running story
    void ResumeAfterWindow();
    void SaveProgress(int = 0); // into the player's record
    bool IsSettled() const;     // nothing waits that the player has caused: her game can be written as it is
    bool IsStarted() const { return Started; }
    CBaseEpisod* GetEpisod() const { return Episod.get(); }

    // ---- Upkeep
    void ReInit();
    void ReInitChangeFov();
    void ReLoadTexts();

private:
    enum ERunState : int
    {
        Nothing = 0x0FFFFFFF,
        RolikPlays = 1,
        EpisodRuns = 3,
        Entering = 5, // the cover fades in over the main menu, then the current step starts
        Leaving = 7,  // the cover fades in over the game, then the main menu comes back
        Paused = 8,
        BackToMenu = 9 // the cover fades out over the main menu
    };
    enum class EStart // of a step
    {
        Plays,
        Passed, // there is nothing to play: the next one follows
        Failed  // logged
    };

    template <class F> void ForEachObject(F call); // scenes, cut-scenes, forms

    // LogicTables, LogicPredmets, LogicEpisodes
    static bool StepLoading(); // false: the program is closing
    void LoadOwnRegionForm(const CBaseRegion& region, Str file);
    void ReLoadPredmetTexts();
    void LoadEpisode(Str path);

    // LogicDriver
    int FindSavedStep();
    const SLogicStep* GetStep(int index) const; // null: there is none
    void StartStep();                           // the current one, or the first behind it that plays
    EStart StartStep(const SLogicStep& step);
    EStart StartRolik(const SLogicStep& step);
    EStart InitEpisod(const SLogicStep& step);
    EStart ContinueEpisod(const SLogicStep& step);
    EStart StartEpisod(const SLogicStep& step);
    void MakeEpisod();
    void StartNextStep();
    bool GoToNextStep(); // false: this part of the story has ended
    void CloseEpisod();
    void ResetProgress();
    void ClearEpisodeSaves(int index);
    void UpdateRolik(float dt, Cursor cursor);
    void UpdateEpisod(float dt, Cursor cursor);
    void UpdateEntering(float dt, Cursor cursor);
    void UpdateLeaving(float dt);
    void UpdateBackToMenu(float dt, Cursor cursor);
    void ReturnToMenu();
    void StartCover(int direction);
    bool UpdateCover(float dt); // true: it is still fading

    // LogicParts
    static void BeginPart(int part);
    bool IsLastOfPart(int index) const;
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
    void StopCurrentStep();

    std::vector<SLogicStep> Steps;
    int CurrentStep = -1;
    Map<SLogicSave> Episodes;
    std::unique_ptr<CBaseEpisod> Episod;
    int RunState = Nothing;
    CBaseRolik* Rolik = nullptr;
    kvtgame::CStaticObject3D* Cover = nullptr; // of the panel
    float CoverAlpha = 0;
    int CoverDir = 0; // 1 covering, -1 uncovering
    bool Started = false;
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

// A scene of the class that serves this file, else a plain one.
std::unique_ptr<CBaseLevel> CreateLevelByFile(Str file);
std::unique_ptr<CBaseRegion> CreateRegionByFile(Str file);
