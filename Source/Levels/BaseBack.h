#pragma once

#include "Cursor.h"
#include "Helpers/source/PanZoom.h"
#include "Levels/BackEffects.h"
#include "Levels/BackFade.h"
#include "Levels/BackObject.h"
#include "Levels/CameraTravel.h"
#include "Logic/ActionRunner.h"
#include "Logic/LogicDefine.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Math/Math.h"
#include "Tavo/Objects/BaseObject.h"
#include "Tavo/Objects/StaticObject3D.h"
#include "Tavo/Sound/GManagerAmbientSound.h"
#include "Tavo/Sound/GManagerSound.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

class CBaseEpisod;
class CBaseLevel;
class CBaseRegion;
class CBinaryReader;
class CHintMenu;
class TiXmlElement;

namespace kvtgame {
class CGUIForm;
class CParticleSystem;
}

// A place that the player looks at: its objects, the zones that react to the mouse, and the scripts behind them. Base
// of full scenes (CBaseLevel) and close-ups (CBaseRegion). Made once when the program starts; the episode loads,
// starts, steps, draws and unloads it at every visit. Between visits only descriptions stay, and questions must still
// work.
//
// The sources are cut by task: BackLoad (descriptions), BackModels, BackEntries, BackZones, BackSave, BackStart,
// BackActions, BackRecords, BackFrame, BackClick, BackEffects, BackRender, BackModes, BackTips, BackHints, BackSounds,
// BackDebug.
class CBaseBack : public kvtgame::CBaseObject, public CActionHost
{
public:
    enum EStartFlags : int
    {
        StartFull = 1, // the player comes; without it a closed scene is only brought up to date
        StartAbovePanel = 4
    };
    enum EHintSearch : int
    {
        HintFind = 0x1,
        HintPush = 0x2,
        HintMouse = 0x4,
        HintHog = 0x8,
        HintRegion = 0x10,
        HintPlace = 0x20,
        HintStory = 0xFFFFFF, // all that the story needs: what the hint button looks for
        HintCollection = 0x1000000,
        HintMorph = 0x2000000,
        HintTest = 0x10000000 // only tells whether there is a target
    };
    enum EHintAnswer : int
    {
        HintNothing = -1,
        HintRefused = 0, // something is about to happen
        HintFound = 1
    };
    enum EHintMarker : int
    {
        FirstMarker = 0, // on the thing
        SecondMarker = 1 // on the place where it is used
    };
    enum EMode : int
    {
        ModeNone = 0,
        ModeCamera = 2,
        ModeWait = 3,
        ModeRegion = 4, // from its start until it has gone
        ModeItem = 6,
        ModeTransition = 8,
        ModeOverlayComes = 9,
        ModeOverlayGoes = 10,
        ModeHintText = 12
    };
    enum class ELife
    {
        Away,    // between its visits. No frame comes, so whatever its lists put off happens at once
        Started, // a close-up before its first frame, which tells where it grows from
        Opening, // a close-up grows
        Shown,
        Closing // a close-up shrinks, a full scene fades out; nothing new opens in it
    };

    CBaseBack();
    ~CBaseBack() override;

    // ---- Life
    virtual int InitBack(CBaseEpisod* episode, CBaseBack* owner); // 0 = refused
    virtual void ResetBack();
    int LoadBackObjects(Str path);                               // reads descriptions only; 0 = failed
    virtual bool LoadLogicInfo(const TiXmlElement* description); // zones; levels add their portals
    virtual bool LoadLogicInfoBinary(CBinaryReader& file);
    virtual int StartBack(int flags); // EStartFlags
    virtual int RestoreBack();
    virtual int CloseOverlays(Str episodeName);
    virtual void ClearBackSave();
    virtual void ReLoadFormTexts();
    const std::wstring& GetBackPath() const { return BackPath; } // the very text it was loaded from
    CBaseEpisod* GetEpisod() const { return Episode; }
    ELife GetLife() const { return Life; }
    bool IsOpened() const { return Life != ELife::Away; }             // from a full start until it is unloaded
    bool IsGlobalRegion() const { return IsRegion() && !OwnerScene; } // belongs to the episode
    int GetPlotTime() const { return PlotTime; }

    using kvtgame::CBaseObject::Load;
    int Load(unsigned flags) override; // models and pictures of this visit
    int UnLoad(unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    void Release() override;
    int ReInit() override;
    int ReInitLayout() override;

    // ---- Frame and drawing
    virtual void UpdateLogic(float dt, Cursor cursor); // what the scene's own class does every frame
    virtual int UpdateAnimations(float dt, Cursor cursor = nullptr);
    virtual void UpdateEntryAnimations(float dt);
    virtual int UpdateObjects(float dt, Cursor cursor); // the entry under the cursor; -1: none
    virtual void ApplyWorldMatrix();
    virtual void UpdateCameraMatrix();
    virtual float GetViewOffsetY() const { return 0; } // close-ups: their lift, upwards
    void RenderEntries(int pass);                      // 0 below the panel, 1 above it
    virtual void RenderEntry(SBackObject& entry);      // draws the entry's object whatever its flags say
    virtual int RenderOverlay();
    void SetAlphaAll(float alpha);

    // ---- Actions
    virtual int RunAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    int RunBackAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr); // only in this scene
    const SBackActionList* FindAction(Str name) const override;
    virtual bool HasAction(Str name) const;
    int ExecuteAction(const SBackAction& action, int type, int draw) override;
    virtual int OnActionEvent(Str name, int type);                       // 1; scene classes react to names here
    virtual bool ExecuteCommand(const std::vector<std::wstring>& words); // developer words
    virtual bool ExecuteDebugCommand(Str word);
    bool HasPendingRunAction() const;  // a Run on Action or ActionE waits
    bool FlushDeferredActions() const; // true: nothing that hints and saving must wait for
    static bool IsNotMouseActionName(Str name);
    // Runs nothing: tells whether the name is one of the mm_, mc_ and del_ names of that zone.
    static bool RunObjectActionNames(Str name, Str zoneClass, Str kind, Str zone, Str mesh);
    const std::wstring& GetResolvedRegionName() const { return ResolvedRegionName; }

    // For the episode, whose records and conditions name the scene that they mean.
    using FFindScene = std::function<CBaseBack*(Str scene, Str region)>;         // null: there is none
    static bool ChangeObject(const SBackAction& action, const FFindScene& find); // false: it is no such record
    static bool IsObjectCondition(const SBackCondition& condition);
    static bool CheckObjectCondition(const CBaseBack* scene, const SBackCondition& condition); // null: without object

    // ---- Entries; a setter answers 0 when there is no such entry
    int FindEntry(Str anyName) const; // by model, then by mesh name; -1 = none, as the next three
    int GetEntryIndexByName(Str name) const;
    int GetEntryIndexByTriangleName(Str name) const;
    int GetEntryIndexByTriangle(const kvtgame::CTriangleObject3D* mesh) const;
    SBackObject* GetEntry(int index); // null when out of range
    const SBackObject* GetEntry(int index) const;
    size_t GetEntryCount() const { return Entries.size(); }
    kvtgame::CBaseGeometryObject* GetObjectByName(Str name) const; // silent, as the index look-ups
    kvtgame::CStaticObject3D* GetStaticObject(Str name) const;     // log once when missing or of another type
    kvtgame::CTriangleObject3D* GetTriangleObject(Str name) const;
    template <class T> T* GetPointObject(Str name) const;

    // These last: they go into the player's record at once. A fade is a number of seconds or "camera", for a look at
    // it.
    int SetObjectVisible(Str name, int value, Str fade = {});
    int SetObjectOpen(Str mesh, int value);
    int SetObjectUpdate(Str name, int value);
    int SetObjectRender2D(Str name, int value);
    int SetObjectLayer(Str name, int value);
    void SetObjectsVisibleByPattern(Str pattern, int value, Str fade, int first, int last);
    void SetObjectsOpenByPattern(Str pattern, int value, int first, int last);
    bool IsObjectVisible(Str name) const;
    bool IsObjectOpen(Str name) const;
    bool IsObjectUpdate(Str name) const;
    virtual void SetObjectUpdateEverywhere(Str name, int value);
    virtual bool IsObjectUpdateAnywhere(Str name) const;

    // These hold until the next start.
    int SetCustomRender(Str name, int on);
    int SetTopRender(Str name, int on);
    int SetVisibleByName(Str name, int on);
    int SetOpenByName(Str mesh, int on);
    int SetUpdateByName(Str name, int on);
    void SetRender2DAll(bool on);
    void SetRender2D(int entry, bool on);
    int SetRender2DByName(Str name, bool on);
    int StartObjectSwing(Str name, float amplitude, float speed, float offsetX, float offsetZ);

    // ---- Zones
    const SBackZone* FindZoneEx(Str kind, Str name) const; // null = none
    const SBackComplexZone* FindComplexZoneEx(Str kind, Str name) const;
    const SBackZone* FindZoneByObjectEx(int entry) const;
    const SBackComplexZone* FindComplexZoneByObjectEx(int entry) const;
    bool IsComplexPieceState(Str kind, Str zone, int entry) const; // this piece is the last one left
    virtual int EnableZone(Str kind, Str name, Str cameraWord, int pickAlways);
    virtual int EnableComplexZone(Str kind, Str name, Str cameraWord, int pickAlways);
    virtual void ShowSimpleZone(Str kind, Str name, int value, Str cameraWord);
    virtual void ShowComplexZone(Str kind, Str name, int value, Str cameraWord);
    virtual void UseLupa(Str kind, Str name); // the zone is done
    virtual void OpenPushZone(Str kind, Str name, int piece);
    virtual void ClosePushZone(Str kind, Str name);
    virtual bool IsComplexZoneActive(Str kind, Str name) const;
    virtual void AddComplexZonePieces(Str kind, SLogicComplexObject& object);
    virtual void UpdatePushZones();
    virtual int UpdatePortals();
    virtual void GetZoneCursor(Str kind, int entry);
    virtual void RunMouseMoveAction(int entry, Str zoneClass, Str kind, Str zone);
    virtual int RunZoneClick(int entry, Str zoneClass, Str kind, Str zone); // 0 ends the click
    virtual void ActivateZoneByKind(Str kind, Str zone);
    void SyncHogList(); // the panel's word list shows the active hidden-object zone

    // ---- Modes and state. A mode holds the player's hand for a moment; the first of the queue is current.
    void PushMode(int mode);
    void PopMode();                    // the current one is over, the next one starts
    void CloseAllModes();              // all at once, none starts: a wait's action runs, an item is placed
    virtual void StartModeAnimation(); // the first mode has become current
    virtual void OnModeLeave(bool early);
    int GetBlockingMode() const { return ModeStack.empty() ? ModeNone : ModeStack.front(); }
    virtual bool CanInteract() const;
    virtual bool IsIdle() const;
    virtual bool IsItemMenuOpen() const;
    virtual bool QueryRegions(Str item, const kvtmath::Vec3& point); // a close-up draws the carried item itself
    virtual void OnPredmetSelected(Str item);                        // the item has left the cursor
    virtual void OnPause();
    virtual void OnUnPause();
    virtual bool AddPredmet(Str name, int count, int total); // received-item window
    virtual float GetNamedValue(Str name) const;             // -1: none
    void SetNamedValue(Str name, float value);
    void RemoveNamedValue(Str name);
    void SetNamedValues(Map<float> values) { NamedValues = std::move(values); }
    bool CanPick() const;
    bool IsSceneFree() const;
    CBaseBack& GetFrontView() const; // of a full scene: the foremost close-up that is on show over it, or itself
    void StartWait(int milliseconds, Str actionName);
    bool HasWaitWithAction() const;

    // ---- Camera
    void ResetCamera(float vertical, bool atOnce); // vertical -1 to 1
    void FitToViewHeight(float height);
    virtual void GetCameraMatrix(kvtmath::Mat4& out) const;
    kvtmath::Vec3 ScenePoint(Cursor cursor) const; // what lies under the pointer, in the scene's own units

    // ---- Tips and hints
    void ShowTipText(Str key);
    void ShowTip(Str key, Str section, const wchar_t* box = nullptr);
    void ShowTipRaw(Str text);
    void ShowItemCountTip(Str item, bool second, bool count);
    void ClearTips(bool stopDialogs);
    virtual void ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst);
    virtual int ShowHintText(Str name);
    virtual void HideHintText(Str name);
    bool IsHintTextShown() const { return GetBlockingMode() == ModeHintText; }
    void ShowHintOnObject(Str name); // object or mesh name
    // The flags are those of EHintSearch, the answers those of EHintAnswer.
    virtual int FindHint(int flags);
    virtual int FindSpecialZoneHint(int flags);
    virtual int FindZoneHint(int flags);
    virtual int FindExtraHint(int flags);
    virtual int FindCarriedItemHint(int flags);
    virtual int UpdateHintTargets(int all); // "find", "free", "hog" zones left; all 0: only those that can be done now
    virtual int FindHintTarget();           // the same, all
    virtual int FindPushHintTarget();       // "push", "spush", "hpush"
    virtual int CountMouseZones();
    // Questions to the scripts of a zone; they change nothing.
    bool QueryZoneResponse(int entry, Str zoneClass, Str kind, Str zone, const SActionQuery* query = nullptr);
    bool CanUseItemOnZone(Str item, int entry, Str zoneClass, Str kind, Str zone, bool countCheck);

    // ---- Counters of things left to do
    void DecBegCount();
    void DecRestCount();
    void DecBegCountOf(Str region);
    void DecRestCountOf(Str region);

    // ---- Sounds; those of the close-up over the scene follow
    void PauseSounds();
    void UnPauseSounds();
    void StopSounds();
    void PauseAmbientSounds();
    void UnPauseAmbientSounds();
    void StopAmbientSounds(float fade); // 0: at once
    void StopMusic(float fade);
    void StopAllSounds();
    void PauseObjects();
    void UnPauseObjects();
    void UpdateBackSounds(float dt);
    void AddSound(Str name, float volume = 1, float delay = 0, bool overlap = false);

protected:
    friend void TapCamera(CBaseLevel& scene, float viewHeight);

    enum class EHoverTip // why the carried item was refused
    {
        None,
        WrongPlace,
        TooFewPieces
    };
    enum class EDebugPick // what is being chosen in the console's list
    {
        None,
        Object,
        Mesh
    };
    struct SWait
    {
        std::wstring ActionName;
        float Rest = 0; // seconds
    };
    struct SReceivedItem : SPredmetInfo
    {
        bool Placed = false; // the player has it
    };
    struct SCameraStep
    {
        std::wstring Word; // "start", "backward", "end"
        std::wstring ObjectName;
        CCameraTravel::STrip Trip;
    };
    struct SCameraObject // faded out while the camera is away
    {
        std::wstring ZoneClass, Kind, Name; // class "simple", "complex" or "object"
    };
    struct STipRequest // lives for one frame
    {
        std::wstring Window, Text, Key, Section;
    };

    // BackLoad
    void ClearDescription();
    bool LoadDescription();
    bool LoadBinaryDescription(Str file);
    void AddEntry(Str model, Str triangle, const SBackFlags& flags);
    struct SPieceInfo
    {
        int Number = 0;
        std::wstring Triangle;
    };
    void AddSimpleZone(Str kind, Str name, Str triangle);
    void AddComplexZone(Str kind, Str name, int lines, const std::vector<SPieceInfo>& pieces);
    std::wstring GetSiblingFile(const wchar_t* ending) const;

    // BackModels
    void LoadModels(unsigned flags);
    void LoadObjects(Str file, Str modelFile); // effects
    void LoadObject(const TiXmlElement* description, Str file, Str modelFile);
    bool LoadFormObjects(Str file); // false: it is there, but damaged
    void HideDebugList();

    // BackStart
    bool IsRegion() const { return Kind == L"BaseRegion"; }
    const std::wstring& GetLevelName() const { return OwnerScene ? OwnerScene->GetName() : GetName(); }
    void EndVisit(); // what was borrowed goes back
    void ResetVisit();
    void ResetCameraState();
    void RunFirstVisit();
    SLogicCounter* FindCounter(Str region = {}) const; // null: none; of a close-up of this scene
    void TakePanelModels();
    void ResetEntries();
    void ResetComplexZones();
    void HideCollected();

    // BackZones, BackSave
    const std::vector<SBackZone>& GetZones(std::wstring_view kind) const; // empty when there are none
    const std::vector<SBackComplexZone>& GetComplexZones(std::wstring_view kind) const;
    void ApplySavedStates();
    void ApplyZoneStates(bool start);      // start: sparkles and the panel's lists too
    void ApplyZoneState(EZoneState state); // to the zones that have it
    void SetZoneState(Str kind, const SBackZone& zone, EZoneState state);
    void SetEntryZoneState(int entry, EZoneState state);
    int FindHighlight(Str kind, const SBackZone& zone) const; // its entry; -1: none
    bool IsFinished(int entry) const;                         // its zone has been done, which is saved
    void EnableEntry(int entry, bool visible, Str cameraWord, int pickAlways, const SCameraObject& camera);
    SBaseSaveInfo* FindSaveList() const;
    SObjectSaveInfo* FindSave(int entry) const; // null: nothing saved
    SObjectSaveInfo& MakeSave(int entry);
    void SaveEntry(int entry, std::optional<int> SObjectSaveInfo::*field, int value);
    void RestorePlace(SBackObject& entry);
    void RestoreMeshPlace(SBackObject& entry);
    bool IsFading(int entry) const;
    int SetFlag(int entry, int SBackFlags::*flag, int value, std::optional<int> SObjectSaveInfo::*saved = nullptr);
    void ShowEntry(int entry, int value, Str fade, const SCameraObject& camera); // saved
    void ShowWithCamera(int entry, const SCameraObject& object);
    void FinishEntry(int entry, Str kind, Str zone); // this zone is done; another one on its mesh goes on

    // BackActions
    virtual int PerformAction(const SBackAction& action, int type); // its time has come
    virtual const CBaseBack* Choose(Str region) const;              // this scene or a close-up of it; null: nobody
    CBaseBack* Choose(Str region);
    struct SActionRow;
    bool IsCalled(Str scene) const; // in records and conditions; an empty name is this scene
    bool CheckCondition(const SBackCondition& condition, const SBackActionList& list) const override;
    int OfferAction(Str name, int type, const SActionQuery* query) override;
    int FinishAction(Str name, int type) override;
    void OnListsEnded() override;
    std::wstring GetHostName() const override { return GetName(); }
    const wchar_t* GetRecursionMessage() const override;

    // BackClick
    virtual void OnMouseClick(int entry, Cursor cursor); // the pointer is on it
    virtual void OnEmptyClick(int entry, bool clicked, Cursor cursor);
    struct SClickedZone
    {
        std::wstring Class, Kind, Name; // empty: no zone
        int Piece = 0;
        bool Active = false;
    };
    SClickedZone FindClickedZone(int entry) const;
    bool TakeZone(int entry, const SClickedZone& zone); // false: the story refuses
    void TakePiece(int entry, const SClickedZone& zone);
    void CarryObject(int entry, const SClickedZone& zone);
    bool CanUseCarriedItem(int entry, const SClickedZone& zone);
    void FlyToPanel(Str name, const kvtmath::Vec3& from);

    // BackHints. Only active zones are targets.
    struct SHintTarget
    {
        int Entry = -1;
        std::wstring Text; // the zone, the item to use there, or the key of a tip
    };
    using SHintTargets = std::vector<SHintTarget>;
    SHintTargets FindActiveZones(Str kind) const;
    SHintTargets FindZonesWithTips(Str kind) const;
    SHintTargets FindAnsweringZones(Str kind); // a click on them does something now
    SHintTargets FindThingsToTake();
    SHintTargets FindPlacesForItems(Str carried = {}); // for what the player has, or carries; with the item
    SHintTargets FindPlacesForHogItems();
    std::vector<int> FindAnsweringPieces(Str kind, const SBackComplexZone& zone); // entries
    int CountZones(Str kind, bool answering);
    static const SHintTarget* PickTarget(const SHintTargets& targets, int flags); // null: none is to be shown
    bool ShowOneOf(const SHintTargets& targets, int flags);                       // by chance; false: there is none
    bool ShowOneWithTip(const SHintTargets& targets, int flags);
    bool ShowOneWithItem(const SHintTargets& targets, int flags);
    bool ShowPair(int flags); // a thing of the scene and its place
    bool ShowMouseZone(int flags);
    bool QueryZoneDelAction(Str kind, Str zone, const SActionQuery* query);
    bool QueryPieceDelAction(int entry, Str kind, Str zone, const SActionQuery* query);

    // BackTips
    void RequestTip(STipRequest request);
    bool FindHintPlace(const SBackObject& entry, kvtmath::Vec3& place) const;
    float GetHintView(const SBackObject& entry, const kvtmath::Vec3& place) const;
    void UpdateHintText(float dt, Cursor cursor);
    void UpdateHintAppearance();
    void RenderHintText();

    // BackFrame
    void UpdateScene(float dt, Cursor cursor); // the frame that full scenes and close-ups share
    void UpdateEntry(SBackObject& entry, float dt, Cursor cursor, bool stepsModel);
    int UpdateMouse(float dt, Cursor cursor); // the nearest entry under the cursor; -1: none
    void FindAllPieces(Cursor cursor);        // the developers' "find"
    int PickEntry(Cursor cursor);
    void GiveWorldMatrix(bool followersOnly);

    // BackEffects
    void UpdateAlphaFades(float dt, float factor);
    void StartAlphaFade(int entry, EFade direction, float seconds);                       // replaces a running one
    void AddZoneSparkle(int entry, SZoneSparkle::EKind kind = SZoneSparkle::VaryingTime); // one at most
    void RemoveZoneSparkle(int entry);
    void UpdateZoneSparkles(float dt);
    void TakeSparkles(kvtgame::CParticleSystem* a, kvtgame::CParticleSystem* b);
    void RenderSparkles() const;
    void RenderSwirls(); // of a fidget or a collectible that was just found
    void AddZoneHighlight(int target, int highlight);
    void EndZoneHighlight(int target);
    void RequestZoneHighlight(int target);
    void RequestAllZoneHighlights();
    void RequestZoneHighlightPulses(int target);
    void SetZoneHighlightAlpha(float alpha);
    void UpdateZoneHighlights(float dt);
    void RenderZoneHighlight(const SZoneHighlight& highlight) const;

    // BackSounds
    virtual CBaseRegion* GetShownRegion() const { return nullptr; } // the close-up that is open or closing over it
    template <class F> void ForEachShown(F call);
    void UpdateSounds(float dt);
    void UpdateAmbientSounds(float dt);
    void SetObjectsPaused(bool paused);

    // BackDebug
    void PollDebugKeys();
    void UpdateDebugSelection();
    void ShowDebugList(EDebugPick pick);
    void GiveItem(Str name);
    void GivePushItems();
    bool SwitchEffects(Str word);
    void RenderSelectedTriangle();
    void RenderHidden(SBackObject& entry) const;
    void RenderZone(const SBackObject& entry) const;
    void RenderHitMesh(const SBackObject& entry, uint32_t argb) const;

    // BackRender
    void RenderInPlace(SBackObject& entry);
    void RenderCameraObject() const { Travel.RenderHole(); }
    void RenderItemMenu();
    void RenderOverlayFade() const { Overlay.Render(); }

    // BackModes
    bool IsRegionMode() const; // a close-up of this scene is open or closes
    bool IsCovered() const;    // a close-up of the episode lies over it
    void EndTravelNow();
    void SetCameraOffset(const kvtmath::Vec3& point); // while the camera holds
    bool StartCameraMove(const CCameraTravel::STrip& trip);
    bool StartCameraMoveToObject(Str name, CCameraTravel::STrip trip);
    bool StopCameraMove();                                // it returns; false unless it holds
    bool FindPlace(Str name, kvtmath::Vec3& place) const; // of an object or mesh
    void UpdateCameraMove(float dt, bool forced);
    void UpdateCameraObjects();
    void AddCameraObject(Str zoneClass, Str kind, Str name);
    bool StartCameraStep();   // the front one of CameraSteps; false: there is nothing to do
    bool StartMode(int mode); // likewise
    void LeaveMode(bool early);
    void UpdateCameraGlide(float dt);
    void UpdateWait(float dt);
    void UpdateItemMenu(float dt, Cursor cursor);
    void PlaceReceivedItem(Str origin);
    void UpdateTransition(float dt);
    void StartBackFade(float maximum) { BackFade.Start(maximum); }
    void EndBackFade(float delay) { BackFade.End(delay); }
    void UpdateBackFade(float dt) { BackFade.Update(dt); }
    void ApplyBackFade(float factor = 1) { BackFade.Render(factor); }
    void UpdateOverlayFade(float dt);

    std::wstring Kind = L"BaseBack"; // "BaseLevel", "BaseRegion"
    std::wstring BackPath, FileRender, FileTriangle;
    int PlotTime = -1; // of the story; -1: none
    CBaseEpisod* Episode = nullptr;
    CBaseBack* OwnerScene = nullptr;

    std::vector<SBackObject> Entries;
    Map<int> EntriesByModel, EntriesByTriangle;                         // exact names -> index
    std::vector<std::pair<std::wstring, std::vector<SBackZone>>> Zones; // by kind, in the order of the file
    std::vector<std::pair<std::wstring, std::vector<SBackComplexZone>>> ComplexZones;
    std::unique_ptr<kvtgame::CGUIForm> SceneForm;
    // As the files have them: models from the first visit of an episode on, effects for each visit. Neither ever
    // moves or goes, so the pointers of a scene's class hold whenever it hears a name.
    bool ModelsLoaded = false, EffectsLoaded = false;
    ELife Life = ELife::Away;

    std::vector<int> ModeStack;
    int PauseCount = 0;
    std::vector<SWait> Waits;
    std::vector<SReceivedItem> ReceivedItems;
    std::vector<SCameraStep> CameraSteps;
    std::vector<SCameraObject> CameraObjects;

    // The scene matrix is made of the rest state (zoom and pan), the travel, and what steps and classes add.
    int CameraLocked = 1; // 1 = neither zoom nor drag, and hints do not move the picture
    kvtmath::Mat4 WorldMatrix, ViewOffsetMatrix;
    PanZoom Rest;
    float CameraGlide = 0; // 1 to 0: how far the glide back to rest still is
    kvtmath::Vec3 GlideFrom, GlideTo;
    float GlideFromScale = 1;
    CCameraTravel Travel;

    CBackFade BackFade, Overlay;
    int TransitionTarget = -1; // entry
    float TransitionTimer = 0;

    std::vector<SAlphaFade> AlphaFades;
    std::vector<SZoneSparkle> ZoneSparkles;
    std::vector<SZoneHighlight> ZoneHighlights;
    kvtgame::CParticleSystem* SparklesA = nullptr; // lent by the game panel from a full start until the scene is left
    kvtgame::CParticleSystem* SparklesB = nullptr;
    float PulsePhase = 0; // radians

    STipRequest Tip;
    EHoverTip HoverTipKind = EHoverTip::None; // of this frame
    std::wstring HoverTipItem;
    std::wstring HintTextName;
    CHintMenu* HintBox = nullptr;
    int AutoPlayTarget = -1;

    std::wstring ResolvedRegionName;
    Map<float> NamedValues;
    bool MorphEffect = false, CollectionEffect = false; // the swirls of their pop-ups are drawn over the scene
    kvtgame::CGManagerSound Sounds;
    kvtgame::CGManagerAmbientSound Music, Ambience;

    // Developer switches
    bool DebugZones = false, DebugAlpha = false, DebugFind = false;
    EDebugPick DebugPick = EDebugPick::None;
    int DebugEntry = -1;
};

template <class T> T* CBaseBack::GetPointObject(Str name) const
{
    kvtgame::CBaseGeometryObject* object = GetObjectByName(name);
    T* typed = dynamic_cast<T*>(object);
    if (object && !typed)
    {
        kvtcore::LogError(L"Invalid dynamic cast.!!! BackName = %s ObjectName = %s", GetName(), name);
    }
    return typed;
}
