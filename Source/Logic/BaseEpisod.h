#pragma once

#include "Cursor.h"
#include "Logic/ActionRunner.h"
#include "Logic/Blackout.h"
#include "Logic/LogicDefine.h"
#include "Regions/RegionHost.h"
#include "Tavo/Math/Math.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

class CBaseBack;
class CBaseLevel;
class CBaseRegion;
class CHintSearch;
class CBaseRolik;
struct SOpenEnds;

namespace kvtgame {
class CGManagerAmbientSound;
class CGManagerSound;
class CGUIForm;
class CStaticObject3D;
}

// One line of the hidden-object word list, as the game panel shows it.
struct SHogWordSlot
{
    int Slot = 0; // visible line from 1; 0: none yet
    std::wstring Word;
    std::vector<int> ShownIds, WaitingIds; // pieces that can be found now, and those that cannot
    float Timer = 0;                       // -3: a new line that stays hidden for 3 s
};

// The running episode: it owns the story's scripts, shows one of its levels, and passes on to all its scenes what the
// player does. CLogic makes it, steps it and deletes it; at the end of every draw it enters the state that was asked
// for.
//
// The sources are cut by task: BaseEpisod (life), EpisodSaving, EpisodSwitch, EpisodRoliki, EpisodFrame, EpisodActions,
// EpisodObjects, EpisodWords, EpisodHints, EpisodRegions, EpisodSounds.
class CBaseEpisod : public CActionHost
{
public:
    enum EState : int
    {
        NoLevel = 0, // over, or not started
        Playing = 1,
        LevelStarts = 2, // fades in from black
        LevelCloses = 3, // fades out to black
        RolikPlays = 4,
        MenuWanted = 6,
        DiaryOpens = 7,
        DiaryOpen = 8,
        DiaryCloses = 9,
        GuideWanted = 11,
        MapOpens = 12,
        MapOpen = 13,
        MapCloses = 14
    };
    enum class EInit
    {
        Ready,
        Complete, // nothing is left to play: the story goes on
        Failed    // logged; the player goes back to the main menu with everything she had
    };
    enum EResult : int // of Update
    {
        GoOn = 0,
        Over = 1,
        OpenMenu = 2,
        OpenGuide = 3,
        Broken = 4 // a scene could not be opened, which is logged: back to the main menu, and nothing is lost
    };

    CBaseEpisod();
    ~CBaseEpisod() override;

    // ---- Life: the story driver calls these
    EInit Init();     // begins the episode anew
    EInit Continue(); // restores a saved one
    bool Start();     // true when play began; else the reason is logged
    int Update(float dt, Cursor cursor);
    void Render(); // ends by entering the requested state
    void UpdatePaused(float dt);
    void PauseForWindow();
    void ResumeAfterWindow();
    void SaveState(); // everything that waits happens
    SOpenEnds GetOpenEnds() const;
    void OnLeave();
    void ReInit();
    void ReInitChangeFov();
    bool PreUpdate();
    const std::wstring& GetName() const { return EpisodName; }
    bool IsSettled() const;    // nothing waits that the player has caused
    bool IsGiftComing() const; // such as the next goal: it holds up no hint

    // ---- State and scenes
    int GetState() const { return State; }
    int GetNextState() const;
    bool IsLevelView() const; // a level is shown, perhaps behind diary or map
    bool IsDiaryState() const { return State == DiaryOpens || State == DiaryOpen || State == DiaryCloses; }
    bool IsMapState() const { return State == MapOpens || State == MapOpen || State == MapCloses; }
    bool IsDiaryOrMapState() const { return IsDiaryState() || IsMapState(); }
    CBaseLevel* GetLevel() const { return Level; }
    CBaseLevel* GetNextLevel() const { return Change.Level; }
    const std::vector<CBaseLevel*>& GetLevels() const { return Levels; }
    const std::vector<CBaseRegion*>& GetRegions() const { return Regions; }
    static CBaseLevel* FindLevel(Str name);   // of the whole game, without regard to case; null = none
    static CBaseRegion* FindRegion(Str name); // likewise
    void RestoreClosedRegion(Str name) const; // brings it up to date, so that the hint search can ask it
    void RestoreOtherLevel(Str name) const;   // likewise
    void RestartLevel() const;                // for developers
    int GetLevelBlockingMode() const;
    bool CanInteract() const;
    bool IsItemMenuOpen() const;
    void GetCameraMatrix(kvtmath::Mat4& out) const;
    int FindOpenObject(Str name) const; // 1, 2 in the level, 3 in the global close-up, 0 no

    bool OpenLevel(Str name, Str word = {}); // word "hog": no walking sound
    void OpenLevelFrom(Str name);            // a side trip
    void ReturnToPreviousLevel();
    bool IsLevelFromOtherBack(Str name) const;
    bool IsCurrentLevelFromOtherBack() const;
    bool IsLeavingLevel() const { return GetNextState() == LevelCloses; }
    bool GetTransitionSoundPlayed() const { return TransitionSoundPlayed; }
    void SetTransitionSoundPlayed(bool on) { TransitionSoundPlayed = on; }
    void SetRolik(Str name, int playMusic);
    bool RequestInGameMenu();
    bool RequestGuide();
    void OpenDiary();
    void CloseDiary();
    void OpenMap();
    void CloseMap();
    int NextWindowState = 0; // diary or map, to open as soon as the other one has closed; the panel's buttons set it

    // ---- Close-ups without owner scene
    void OpenGlobalRegion(Str name, const kvtmath::Vec3& point, bool closable, bool showFrame);
    void CloseGlobalRegion();                                      // begins to close it
    void CloseGlobalRegionNow();                                   // at once
    bool HasGlobalRegion() const { return Host.Get() != nullptr; } // also while it closes
    bool IsGlobalRegionOpen(Str name) const;
    CBaseRegion* GetGlobalRegion() const { return Host.Get(); }
    void RenderGlobalRegionDimmer(float factor);

    // ---- Actions
    int RunAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    // The scenes are not asked.
    int RunOwnAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    int RunActionIn(Str scene, Str region, Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    int RunBackActionIn(Str scene, Str region, Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    int RunLevelAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr); // on the level on show
    int RunActionInViews(Str name);
    int ExecuteAction(const SBackAction& action, int type, bool mayWait) override;
    bool HasAction(Str name) const;
    bool CheckCondition(const SBackCondition& condition, const SBackActionList& list) const override;
    bool ExecuteDebugCommand(const std::vector<std::wstring>& words);

    // ---- Objects and zones of scenes by name
    // A level, or a close-up of it; with an empty or "global" scene a close-up without owner scene. Null: there is
    // none.
    static CBaseBack* FindScene(Str scene, Str region);
    void SetObjectVisibleIn(Str scene, Str region, Str name, int value, Str fade);
    void ShowSimpleZone(Str category, Str name, int value, Str cameraWord);
    void ShowComplexZone(Str category, Str name, int value, Str cameraWord);

    // ---- Objects of the story
    void OpenSimpleObject(Str category, Str name, Str tips, Str cameraWord, bool alwaysPick, int count);
    void OpenComplexObject(Str category, Str name, Str tips, Str cameraWord, bool alwaysPick);
    void SetLogicComplete(Str category, Str name);
    void CompleteComplexObject(Str category, Str name);
    void QueueComplexPiece(Str category, Str name, int piece);
    void MarkSimpleFound(Str category, Str name, bool count);
    bool MarkPieceFound(Str category, Str name, int piece, CBaseRegion* owner, kvtgame::CStaticObject3D* object,
                        bool count);
    void BuildHogWordList(std::vector<SHogWordSlot>& list, Str scene);

    // ---- Items
    int AddPredmet(Str name, int count, int total);
    void PlacePredmet(Str name, int count, int total, Str where);
    void OnPredmetSelected(Str item); // the item has left the cursor
    bool FindCombinationPartner(Str a, Str b) const;
    bool HasCombination(Str item) const;
    bool QueryRegions(Str item, const kvtmath::Vec3& point); // a close-up draws the carried item itself

    // ---- Hints
    int ShowHint(int flags); // 1 shown, -1 nothing to hint, 0 blocked
    bool CanShowHint() const;
    bool ClickHintButton();             // for later callers
    void ClickHint();                   // at a click on the button all scenes on show run "a_click_hint"
    int FindItemUseInRegions(Str item); // 1 or -1
    int FindItemUseInLevels(Str item);

    // ---- Sounds and music
    void AddMusic(Str name);
    void PlayMusic(Str name);
    void FadeMusic(float volume, float seconds);
    void StopMusic(float fade, bool forget); // not forgotten: it begins again later

private:
    static constexpr int WholeObject = -1;
    struct SComplexPieceChange
    {
        std::wstring Category, Name;
        int Value = WholeObject; // or the piece that is found
    };
    struct SGlobalRegionRequest
    {
        std::wstring Name;
        CRegionHost::SLook Look;
    };
    struct SChange // of the picture, as the story has asked for it
    {
        CBaseLevel* Level = nullptr;
        std::wstring From;          // the level is a side trip from this scene
        CBaseRolik* Film = nullptr; // comes first, and leads to the player's place in the story
        bool Ends = false;          // the episode is over
        bool LateLevel = false;     // asked for while the last level closed: also a film leads there
    };
    struct SGlobalAmbientSound // goes on from scene to scene
    {
        std::wstring Name;
        float Volume = 0, FromVolume = 0, ToVolume = 0, FadeProgress = 0;
    };

    const SBackActionList* FindAction(Str name) const override;
    int OfferAction(Str name, int type, const SActionQuery* query) override;
    int FinishAction(Str name, int type) override; // the built-in names
    std::wstring GetHostName() const override { return EpisodName; }
    const wchar_t* GetRecursionMessage() const override;

    // Life
    EInit Prepare();
    void LeaveSavedMoment();
    void UnlockReplay() const; // it has been played to its end
    bool BindScenes();         // levels and close-ups of this episode's logic record
    bool AreLevelsDone() const;
    bool AreItemRegionsDone() const;
    bool IsEpisodComplete() const;
    void MarkExtras();                        // what the player owns besides the story, as logic values
    std::vector<CBaseBack*> GetViews() const; // what she looks at: the close-up without owner scene, the level
    void DropLevel();                         // without pictures and sounds; it is gone from view
    void DropRolik();
    void UpdateSounds(float dt);
    void StopSounds(float fade);
    void StopLastingSounds(); // the track, and what goes on from scene to scene

    // Switching
    void NextState(); // enters what is requested
    void TakeChange();
    static void WarnOfDropped(const CBaseLevel& level);
    void EnterNow(int state); // of a window, or play
    void EnterLevel();
    bool StartLevel(Str from);
    void TakeAfterHog(); // what was won in a hidden-object scene
    void LeaveLevel();
    void LetGoOfLevel(); // the picture is black
    void EnterRolik();
    void LeaveRolik();
    void EndRolik(Str name);                  // the story hears of it with the next frame of a level
    CBaseLevel* FindOwnLevel(Str name) const; // null: it cannot be opened; logged
    bool IsChanging() const { return GetNextState() != State; }
    bool RequestPause(int state);
    void RestoreItemPlaces(); // so that the hint can ask them
    void HushForRolik();

    // Frame
    void UpdateLevelStarts(float dt, Cursor cursor);
    void UpdateLevelCloses(float dt, Cursor cursor);
    void UpdatePlaying(float dt, Cursor cursor);
    void UpdateRolik(float dt, Cursor cursor);
    void UpdateWindowState(float dt, Cursor cursor);
    void UpdateDiary(float dt, Cursor cursor);
    void UpdateMap(float dt, Cursor cursor);
    void ResumeOrOpen(int state, bool exists); // the other window, when its button has closed this one
    void UpdatePlotTime(float dt);
    bool RunPendingAction(); // false: none waited
    bool OpenWindow(int state, bool exists);
    void EndIfComplete();
    void RenderLevel();
    void RenderWindow(kvtgame::CGUIForm* window, bool overLevel);

    // Objects, hints
    struct SActionRow;
    using FSceneCall = std::function<void(CBaseBack& scene, Str cameraWord)>;
    void ForEachScene(Str cameraWord, const FSceneCall& call); // the camera only goes to what is on show
    void ProcessComplexPieces(int type);
    bool AddPieces(Str category, SLogicComplexObject& object); // false: it has none; logged
    void GroupHogPieces(Str scene, SLogicComplexObject& object, std::vector<SHogWordSlot>& list);
    void SwitchHogObject(Str name, int on);
    void PlaceHogWord(Str scene, SLogicComplexObject& object, SHogWordSlot& word, int slot);
    void SetInteractivePredmet(Str item, Str zoneClass, Str category, Str object, bool accepted);
    using FHintSearch = int (CHintSearch::*)(int flags);
    CBaseRegion* FindItemRegion(Str item) const; // what an item in the panel leads to; null: nothing
    CBaseLevel* FindItemLevel(Str item) const;
    int ShowHintInGlobalRegion(int flags);
    int ShowHintInLevel(int flags);
    bool ShowHintOnItem(int flags, FHintSearch search);

    // Global close-up, sounds
    void UpdateGlobalRegion(float dt, Cursor cursor);
    void RenderGlobalRegion();
    void StartGlobalRegion(const SGlobalRegionRequest& request);
    void EndGlobalRegion(bool early);
    const std::wstring* GetMusic() const; // the track of this game; null: none
    float GetMusicVolume() const;
    void UpdateMusic(float dt);
    void AddGlobalAmbientSound(Str name);
    float GetWantedVolume(Str ambience) const;
    void UpdateGlobalAmbientSounds(float dt);

    std::wstring EpisodName;
    int State = NoLevel;
    int RequestedState = NoLevel, ReturnState = NoLevel; // of windows and pauses
    SChange Change;
    bool PictureEnded = false;   // the level has faded out, or the cut-scene is over
    float Time = 0;              // seconds since the episode has begun, or its last cut-scene has ended
    bool IsBroken = false;       // there is no level because it could not be opened
    CBaseLevel* Level = nullptr; // scenes and cut-scenes belong to the story logic
    CBaseRolik* Rolik = nullptr; // that plays
    std::vector<CBaseLevel*> Levels;
    std::vector<CBaseRegion*> Regions;
    bool TransitionSoundPlayed = false;

    CRegionHost Host; // of the close-up without owner scene
    std::optional<SGlobalRegionRequest> GlobalRegionRequest;

    CBlackout Blackout{0.5f}; // between two scenes; seconds

    std::vector<SComplexPieceChange> PendingPieces;
    std::unique_ptr<kvtgame::CGManagerSound> Sounds;
    std::unique_ptr<kvtgame::CGManagerAmbientSound> Music, Ambience;
    std::vector<std::wstring> MusicList;
    float MusicFrom = 1, MusicTo = 1, MusicFadeTime = 1, MusicFadeElapsed = 1;
    std::vector<SGlobalAmbientSound> GlobalAmbientList;
};
