#pragma once

#include "Levels/BaseBack.h"
#include "Regions/RegionHost.h"

#include <functional>
#include <limits>

class CLevelHints;
struct SOpenEnds;

// A full-screen scene: a story place, a hidden-object scene or a minigame. On top of the scene core it has close-ups
// that open over it, portals to other scenes, a picture that can be zoomed and dragged, and a hint search that reaches
// into its close-ups. Scene files without a class of their own are plain CBaseLevels.
//
// The sources are cut by task: BaseLevel, LevelFrame, LevelPortals, LevelRegions, LevelRelays, LevelActions.
class CBaseLevel : public CBaseBack
{
public:
    CBaseLevel();
    ~CBaseLevel() override;

    // ---- Hooks
    int InitBack(CBaseEpisod* episode, CBaseBack* owner) override;
    using CBaseBack::Load;
    int Load(unsigned flags) override; // its close-ups too
    int UnLoad(unsigned flags) override;
    void Release() override;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    int RenderOverlay() override;
    void OnPredmetSelected(Str item) override;

    // ---- Questions
    CBaseRegion* GetCurrentRegion() const { return Host.Get(); }
    CBaseRegion* FindRegion(Str name) const; // of this scene; null when it has none of that name
    bool IsRegionOpen() const { return Host.Get() != nullptr; }
    int GetRegionOpenState() const;
    bool CanInteract() const override;
    bool IsIdle() const override;
    bool IsItemMenuOpen() const override;
    void GetCameraMatrix(kvtmath::Mat4& out) const override;
    int FindOpenObject(Str name) const;        // 1 open here, 2 open in a close-up, 0 neither
    std::vector<int> GetPortalEntries() const; // of all open ones that can be clicked
    bool IsFromOtherBack() const { return CameFromOtherBack; }
    const std::wstring& GetPrevBackName() const { return PrevBackName; }
    bool HasHintTargets(bool restoreFirst) const; // something can be done here now
    CLevelHints& GetHints() const;

private:
    friend class CBaseEpisod;
    friend class CLogic;
    friend class CLevelHints;
    template <class> friend class SceneInside; // tests

    // ---- Life
    void ResetBack() override;
    int StartBack(int flags) override;
    int StartBackFrom(Str previousBack, int flags); // the player came through a portal of that scene
    void BeginLeave();                              // it fades out
    void TakeUp(const SOpenEnds& ends);             // as it was when the game was saved, only to be left
    int RestoreBack() override;
    void ClearBackSave() override;
    bool PreUpdate() override;

    // ---- Frame and drawing
    int UpdateInBackground(float dt, Cursor cursor); // on show, not played: while it fades out
    void RenderWithoutPanel();                       // behind a window or a close-up of another scene
    void RenderOverlayWithoutPanel();
    void RenderBackAndPanel();

    // ---- Close-ups
    int OpenRegion(Str name, const CRegionHost::SLook& look); // 1: it opens when the scene has nothing else to show
    struct SRegionMode;
    void AddRegionMode(); // from the wish to open it until it has gone
    const NoCaseMap<CBaseRegion*>& GetRegions() const { return Regions; }
    bool RegionZoneHasTargets(Str zone); // the close-up behind a "region" zone still has something to do
    void RefreshRegionZoneSparkles();
    bool IsInputToRegion() const;

    // ---- Portals
    int UpdatePortals() override; // the way back at the lower edge gets the panel's shape
    int GetLevelFlag() const { return LevelFlag; }
    void SetLevelFlag(int value) { LevelFlag = value; }

    // ---- Actions and developer words
    int OfferAction(Str name, int type, const SActionQuery* query) override;
    int PerformAction(const SBackAction& action, int type) override;
    bool HasAction(Str name) const override;
    bool ExecuteCommand(const std::vector<std::wstring>& words) override;
    int CancelDelayedActions(Str name) override;

    // ---- What also concerns the close-ups
    void SetObjectUpdateEverywhere(Str name, int value);
    bool QueryRegions(Str item, const kvtmath::Vec3& point) override;

    // ---- Modes: while a close-up is open it answers
    bool AddPredmet(Str name, int count, int total) override;
    float GetNamedValue(Str name) const override;
    void OnPause() override;
    void OnUnPause() override;

    // ---- Its own steps
    void ShowHint(int entry, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst) override;
    void GetZoneCursor(EZoneKind kind, int entry) override;
    int RunZoneClick(int entry, Str zoneClass, EZoneKind kind, Str zone) override;

    using CBaseBack::Choose;
    const CBaseBack* Choose(Str region) const override;
    bool AnyRegion(const std::function<bool(CBaseRegion&)>& question) const;
    CBaseRegion* GetShownRegion() const override;
    CBaseRegion* GetOpenRegion() const; // it has the mouse, and answers for the scene; null: none
    void ForEachRegion(const std::function<void(CBaseRegion&)>& call) const override;
    void ResetPanelHover();
    void RenderOwnEntries(int pass);
    std::wstring ResolveRegion(Str zone); // which close-up a "region" zone opens; empty: none
    void RunRegion(const SBackAction& action);
    void OnRegionCloses();
    void EndRegion(bool early);
    bool IsLateClick(Cursor cursor) const; // it was meant for the button of a close-up

    bool TakeStandardPortalShape(SBackObject& entry, Str zone); // false: the entry keeps its own mesh
    void TakeOwnPortalShape(SBackObject& entry);
    void ForgetPortalShape();
    void ReturnFromSideTrip();
    const kvtgame::CTriangleObject3D* FindExitView(const SBackObject& portal, Str zone) const;
    void LeaveThroughPortal(int entry, Str zone); // steps are heard, the camera goes there

    NoCaseMap<CBaseRegion*> Regions; // the story logic owns them
    CRegionHost Host;
    struct
    {
        float Age = std::numeric_limits<float>::infinity(); // seconds since then
        std::optional<kvtmath::Vec3> Button;
    } LateClicks; // a close-up has shut by itself, or another scene has given way to this one by itself: a click on its
                  // button or its arrow may still be on the way
    struct
    {
        std::wstring Zone, Region;
    } ClickedRegion; // the "region" zone that was clicked last, and the close-up that its lists open
    bool CameFromOtherBack = false;
    std::wstring PrevBackName;
    int LevelFlag = 1;
    bool NoPanelPass = false;
};

// The standard way-back shape at the lower edge of the scene on show; null when there is none. At most one is in use.
extern kvtgame::CTriangleObject3D* g_pPortalTriangle;
extern std::wstring g_OpenPortalName; // its zone
