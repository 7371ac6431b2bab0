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
    enum EKind : int
    {
        Map = 0,
        Level = 1,
        Rolik = 2
    };
    int Kind = Map;
    int GamePart = 0; // 0 main story, 1 bonus chapter, 2 extras
    std::wstring NameStep, Name, NameState, Value, Value2;
};

struct SEpisodeInfo // an episode as its files describe it
{
    SLogicSave Start; // the state with which it begins; its lists are shared with every running copy
    std::vector<std::wstring> Files;
};

// The story: its steps, the tables of all scenes, close-ups, items and cut-scenes, and the driver that plays one step
// after the other. CGame loads the tables at the start and steps the story while the player is in the game.
//
// The sources are cut by task: Logic (life, upkeep, developer words), LogicTables, LogicPredmets, LogicEpisodes,
// LogicDriver.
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

    // ---- Driver
    int StartSteps();                    // 0: nothing can be started
    int Update(float dt, Cursor cursor); // 0 after an error, which is logged
    int Render();
    void ExitToMainMenu();
    void PauseForWindow(); // a window opens over the running story
    void ResumeAfterWindow();
    void SaveProgress(int flag);
    bool IsSettled() const; // nothing waits that the player has caused: her game can be written as it is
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

    bool StartStep();
    void NextStep();
    void StopCurrentStep();
    void CloseEpisod();
    void ClearEpisodeSaves(Str episode);
    void GrantPartAchievements(int part);
    void FailStep(); // back to the main menu, the saved step stays
    bool UpdateCover(float dt);
    void RenderCover();
    bool RunDebugCommand();
    bool ReadEpisodeFile(Str path, SEpisodeInfo& episode, std::vector<std::wstring>& open);

    std::vector<SLogicStep> Steps;
    int CurrentStep = -1;
    Map<std::unique_ptr<SEpisodeInfo>> Episodes;
    std::wstring CurrentEpisodName;
    std::unique_ptr<CBaseEpisod> Episod;
    int RunState = Nothing, PrevRunState = Nothing;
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
