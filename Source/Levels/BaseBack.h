#pragma once

#include "Cursor.h"
#include "Levels/BackObject.h"
#include "Levels/Dimmer.h"
#include "Levels/ZoneKind.h"
#include "Logic/ActionRunner.h"
#include "Logic/LogicDefine.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Math/Math.h"
#include "Tavo/Objects/BaseObject.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

class CBackDebug;
class CBackSaves;
class CBackSounds;
class CBackTips;
class CBackZones;
class CBaseEpisod;
class CBaseLevel;
class CBaseRegion;
class CBinaryReader;
class CEntryFades;
class CHintSearch;
class CSceneCamera;
class CSceneQueue;
class CZoneClicks;
class CZoneHighlights;
class CZoneSparkles;
class TiXmlElement;

namespace kvtgame {
class CGUIForm;
}

// A place that the player looks at: its objects, the zones that react to the mouse, and the scripts behind them. Base
// of full scenes (CBaseLevel) and close-ups (CBaseRegion). Made once when the program starts; the episode loads,
// starts, steps, draws and unloads it at every visit. Between visits only descriptions stay, and questions must still
// work.
//
// Whoever writes the class of a scene needs what stands above "private", and Levels/SceneKit.
class CBaseBack : public kvtgame::CBaseObject, private CActionHost
{
public:
    enum EStartFlags : int
    {
        StartFull = 1, // the player comes; without it a closed scene is only brought up to date
        StartAbovePanel = 4
    };
    enum EMode : int // holds the player's hand for a moment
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

    // ---- Hooks: what the class of a scene may override. It calls the base too.
    virtual int OnActionEvent(Str name, int type);     // after the records of a list; 0 refuses it
    virtual void UpdateLogic(float dt, Cursor cursor); // every frame; null: the mouse is not its own
    virtual void RenderEntry(SBackObject& entry);      // for SetCustomRender; draws the object whatever its flags say
    virtual int RenderOverlay();
    virtual int UpdateAnimations(float dt, Cursor cursor = nullptr); // on show, but not played
    virtual void ApplyWorldMatrix();
    virtual void UpdateCameraMatrix();
    virtual int ShowHintText(Str name); // the scene waits until the player has read it
    virtual void HideHintText(Str name);
    virtual void OnPredmetSelected(Str item);                     // the item has left the cursor
    virtual int InitBack(CBaseEpisod* episode, CBaseBack* owner); // 0 = refused
    virtual void ReLoadFormTexts();

    // Those of every object of the engine
    using kvtgame::CBaseObject::Load;
    int Load(unsigned flags) override; // models and pictures of this visit
    int UnLoad(unsigned flags) override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    void Release() override;
    int ReInit() override;
    int ReInitLayout() override;

    // ---- Lists
    int RunAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr);
    int RunBackAction(Str name, int type = RunType::Run, const SActionQuery* query = nullptr); // only in this scene
    using CActionHost::IsActionRunning;
    using CActionHost::RunDue;
    static bool IsNotMouseActionName(Str name);
    // Runs nothing: tells whether the name is one of the mm_, mc_ and del_ names of that zone.
    static bool RunObjectActionNames(Str name, Str zoneClass, Str kind, Str zone, Str mesh);

    // ---- Entries
    kvtgame::CStaticObject3D* GetStaticObject(Str name) const; // these three log what is missing or of another type
    kvtgame::CTriangleObject3D* GetTriangleObject(Str name) const;
    template <class T> T* GetPointObject(Str name) const;
    kvtgame::CBaseGeometryObject* GetObjectByName(Str name) const;
    int FindEntry(Str anyName) const; // by model, then by mesh name; -1 = none, as the next two
    int GetEntryIndexByName(Str name) const;
    int GetEntryIndexByTriangleName(Str name) const;
    SBackObject* GetEntry(int index); // null when out of range
    const SBackObject* GetEntry(int index) const;
    size_t GetEntryCount() const { return Entries.size(); }

    // Of the file "<scene>_form.xml": it moves with the scene, and the scene's class draws it. Null: there is none.
    kvtgame::CGUIForm* GetSceneForm() const { return SceneForm.get(); }

    // These last: they go into the player's record at once. A fade is a number of seconds or "camera", for a look at
    // it. A setter answers 0 when there is no such entry.
    int SetObjectVisible(Str name, int value, Str fade = {});
    int SetObjectOpen(Str mesh, int value);
    int SetObjectUpdate(Str name, int value);
    bool IsObjectVisible(Str name) const;
    bool IsObjectOpen(Str name) const;
    bool IsObjectUpdate(Str name) const;

    // These hold until the next start.
    int SetCustomRender(Str name, int on);
    int SetTopRender(Str name, int on);
    int SetVisibleByName(Str name, int on);
    int SetOpenByName(Str mesh, int on);
    int SetUpdateByName(Str name, int on);
    int SetRender2DByName(Str name, bool on);
    int StartObjectSwing(Str name, float amplitude, float speed, float offsetX, float offsetZ);

    // ---- Camera
    void LockCamera();                             // until the next start
    void ResetCamera(float vertical, bool atOnce); // vertical -1 to 1
    void FitToViewHeight(float height);
    void SetViewOffset(const kvtmath::Mat4& offset); // for UpdateCameraMatrix
    virtual void GetCameraMatrix(kvtmath::Mat4& out) const;
    virtual float GetViewOffsetY() const { return 0; } // close-ups: their lift, upwards
    kvtmath::Vec3 ScenePoint(Cursor cursor) const;     // what lies under the pointer, in the scene's own units

    // ---- Tips
    void ShowTipText(Str key);
    void ShowTip(Str key, Str section, const wchar_t* box = nullptr);
    void ClearTips(bool stopDialogs);
    void ShowHintOnObject(Str name); // object or mesh name
    bool IsHintTextShown() const { return GetBlockingMode() == ModeHintText; }

    // ---- Questions, also of the panel and the windows
    const std::wstring& GetBackPath() const { return BackPath; } // the very text it was loaded from
    CBaseEpisod* GetEpisod() const { return Episode; }
    bool IsOpened() const { return Life != ELife::Away; } // from a full start until it is unloaded
    ELife GetLife() const { return Life; }
    bool IsGlobalRegion() const { return IsRegion() && !OwnerScene; } // belongs to the episode
    virtual bool IsRegion() const { return false; }
    virtual CBaseRegion* GetShownRegion() const { return nullptr; } // the one that is open or closing over it
    const std::wstring& GetLevelName() const { return OwnerScene ? OwnerScene->GetName() : GetName(); }
    int GetBlockingMode() const;                       // EMode
    virtual bool CanInteract() const;                  // no mode but a hint text
    virtual bool IsIdle() const;                       // no mode at all
    bool CanPick() const;                              // its zones answer to the mouse
    bool FlushDeferredActions() const;                 // nothing waits that hints must wait for
    bool MustWait(const SDelayedAction& due) override; // for its turn: she is still reading
    virtual bool IsItemMenuOpen() const;
    bool IsSceneFree() const;        // no item on the cursor, no dialog, no close-up over it
    CBaseBack& GetFrontView() const; // of a full scene: the foremost close-up that is on show over it, or itself

    // For the story, the map and the panel. To the class of a scene, which includes nothing of Levels/Parts, these are
    // mere names.
    CBackZones& GetZones() const { return *Zones; }
    CHintSearch& GetHints() const { return *Hints; }
    CBackSounds& GetSounds() const { return *Sounds; }
    CBackTips& GetTips() const { return *Tips; }
    CSceneQueue& GetQueue() const { return *Queue; }
    CSceneCamera& GetCamera() const { return *Camera; }

private:
    // The two kinds of scenes, those who drive them, and the scene's own parts.
    friend class CBaseLevel;
    friend class CBaseRegion;
    friend class CBaseEpisod;
    friend class CLogic;
    friend class CRegionHost;
    friend class CBackDebug;
    friend class CBackZones;
    friend class CZoneClicks;
    friend class CHintSearch;
    friend class CLevelHints;
    template <class> friend class SceneInside; // tests

    struct SActionRow;

    // ---- What a full scene knows of its close-ups
    virtual void ForEachRegion(const std::function<void(CBaseRegion&)>&) const {}
    virtual const CBaseBack* Choose(Str region) const; // this scene or a close-up of it; null: nobody
    CBaseBack* Choose(Str region);

    // ---- BackLoad.cpp: descriptions
    int LoadBackObjects(Str path);                       // 0 = failed
    bool LoadLogicInfo(const TiXmlElement* description); // zones
    bool LoadLogicInfoBinary(CBinaryReader& file);
    void ClearDescription();
    bool LoadDescription();
    bool LoadBinaryDescription(Str file);
    void AddEntry(Str model, Str triangle, const SBackFlags& flags);
    std::wstring GetSiblingFile(const wchar_t* ending) const;

    // ---- BackModels.cpp
    void LoadModels(unsigned flags);
    void LoadObjects(Str file); // what its entries are besides plain models
    void LoadObject(const TiXmlElement* description, Str file);
    void LoadEffect(SBackObject& entry, Str type, const TiXmlElement* description, Str file);
    bool LoadFormObjects(Str file); // false: it is there, but damaged

    // ---- BackStart.cpp: a visit, and the counters of things left to do
    virtual int StartBack(int flags); // EStartFlags
    virtual int RestoreBack();
    virtual void ResetBack();
    virtual void ClearBackSave();
    virtual int UpdatePortals() { return 1; }
    int GetPlotTime() const { return PlotTime; }
    void EndVisit(); // what was borrowed goes back
    void ResetVisit();
    void RunFirstVisit();
    void TakePanelModels();
    void ResetEntries();
    void HideCollected();
    SLogicCounter* FindCounter(Str region = {}) const; // null: none; of a close-up of this scene
    void DecBegCount(Str region = {});
    void DecRestCount(Str region = {});

    // ---- BackEntries.cpp
    int GetEntryIndexByTriangle(const kvtgame::CTriangleObject3D* mesh) const;
    int SetFlag(int entry, int SBackFlags::*flag, int value, std::optional<int> SObjectSaveInfo::*saved = nullptr);
    // Saved. The companions appear with it when the camera comes for a look.
    void ShowEntry(int entry, int value, Str fade, const std::vector<int>& companions = {});
    int SetObjectRender2D(Str name, int value);
    int SetObjectLayer(Str name, int value);
    void SetObjectsVisibleByPattern(Str pattern, int value, Str fade, int first, int last);
    void SetObjectsOpenByPattern(Str pattern, int value, int first, int last);
    void SetRender2DAll(bool on);
    void SetRender2D(int entry, bool on);
    void RestorePlace(SBackObject& entry);
    void RestoreMeshPlace(SBackObject& entry);
    void PauseObjects() { SetObjectsPaused(true); }
    void UnPauseObjects() { SetObjectsPaused(false); }
    void SetObjectsPaused(bool paused); // those of the close-up over it too

    // ---- BackActions.cpp, BackRecords.cpp: lists and their records
    const SBackActionList* FindAction(Str name) const override;
    bool CheckCondition(const SBackCondition& condition, const SBackActionList& list) const override;
    int ExecuteAction(const SBackAction& action, int type, bool mayWait) override;
    int OfferAction(Str name, int type, const SActionQuery* query) override;
    int FinishAction(Str name, int type) override;
    void OnListsEnded() override;
    std::wstring GetHostName() const override { return GetName(); }
    const wchar_t* GetRecursionMessage() const override;
    virtual bool HasAction(Str name) const;
    virtual int PerformAction(const SBackAction& action, int type);      // its time has come
    virtual bool ExecuteCommand(const std::vector<std::wstring>& words); // developer words
    bool Does(const SBackAction& action, const SBackAction& wanted);
    bool IsCalled(Str scene) const; // in records and conditions; an empty name is this scene
    void ForgetLateWords();
    bool HasPendingRunAction() const; // a Run on Action or ActionE waits
    std::vector<SDelayedAction> GetWaiting() const;
    // For the episode, whose records and conditions name the scene that they mean.
    using FFindScene = std::function<CBaseBack*(Str scene, Str region)>;         // null: there is none
    static bool ChangeObject(const SBackAction& action, const FFindScene& find); // false: it is no such record
    static bool IsObjectCondition(const SBackCondition& condition);
    static bool CheckObjectCondition(const CBaseBack* scene, const SBackCondition& condition); // null: without object

    // ---- BackFrame.cpp, BackRender.cpp
    void UpdateScene(float dt, Cursor cursor); // the frame that full scenes and close-ups share
    void UpdateObjects(float dt, Cursor cursor);
    void UpdateEntryAnimations(float dt);
    void UpdateEntry(SBackObject& entry, float dt, Cursor cursor, bool stepsModel);
    void GiveWorldMatrix(bool followersOnly);
    void SetAlphaAll(float alpha);
    void RenderEntries(int pass); // 0 below the panel, 1 above it
    void RenderInPlace(SBackObject& entry);
    void RenderSwirls(); // of a fidget or a collectible that was just found
    void RenderItemMenu();

    // ---- BackAnswers.cpp: what the scene answers to the pointer and to the hint button
    virtual bool TakesClick(EZoneKind, Str) const { return true; } // false: a tip of the tutorial has the word
    virtual void GetZoneCursor(EZoneKind kind, int entry);
    virtual int RunZoneClick(int entry, Str zoneClass, EZoneKind kind, Str zone); // 0 ends the click
    virtual void ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst);

    // ---- BackModes.cpp: what the player may do meanwhile
    void CloseOverlays();                                            // everything that waits happens now
    bool IsRegionMode() const;                                       // a close-up of this scene is open or closes
    bool IsCovered() const;                                          // a close-up of the episode lies over it
    virtual bool QueryRegions(Str item, const kvtmath::Vec3& point); // a close-up draws the carried item itself
    virtual void OnPause();
    virtual void OnUnPause();
    virtual bool AddPredmet(Str name, int count, int total); // received-item window
    virtual float GetNamedValue(Str name) const;             // -1: none

    std::wstring BackPath, FileRender, FileTriangle;
    int PlotTime = -1; // of the story; -1: none
    CBaseEpisod* Episode = nullptr;
    CBaseBack* OwnerScene = nullptr;
    ELife Life = ELife::Away;

    std::vector<SBackObject> Entries;
    Map<int> EntriesByModel, EntriesByTriangle; // exact names -> index
    std::unique_ptr<kvtgame::CGUIForm> SceneForm;
    // As the files have them: models from the first visit of an episode on, effects for each visit. Neither ever
    // moves or goes, so the pointers of a scene's class hold whenever it hears a name.
    bool ModelsLoaded = false, EffectsLoaded = false;

    // Levels/Parts; never null
    std::unique_ptr<CBackZones> Zones;
    std::unique_ptr<CZoneClicks> Clicks;
    std::unique_ptr<CHintSearch> Hints;
    std::unique_ptr<CBackTips> Tips;
    std::unique_ptr<CBackSounds> Sounds;
    std::unique_ptr<CEntryFades> Fades;
    std::unique_ptr<CBackSaves> Saves;
    std::unique_ptr<CZoneSparkles> Sparkles;
    std::unique_ptr<CZoneHighlights> Highlights;
    std::unique_ptr<CBackDebug> Debug;
    std::unique_ptr<CSceneQueue> Queue;
    std::unique_ptr<CSceneCamera> Camera;

    int PauseCount = 0;
    CDimmer Dimmer; // behind an open close-up
    std::wstring ResolvedRegionName;
    Map<float> NamedValues;
    bool MorphEffect = false, CollectionEffect = false; // the swirls of their pop-ups are drawn over the scene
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
