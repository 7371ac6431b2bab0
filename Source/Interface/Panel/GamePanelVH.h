#pragma once

#include "Cursor.h"
#include "Interface/Panel/ChangedPlotTimeState.h"
#include "Interface/Panel/RechargeBar.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <array>
#include <memory>
#include <vector>

class CBaseEpisod;

// The companion of the game panel: diary, map, guide, satchel and restart buttons, and the bars that show how far
// hint and skip have recharged. Its widgets are those of the panel's form, and the panel steps and draws it, piece by
// piece between its own, and takes its layout values. A null episode is accepted everywhere.
//
// The sources are cut by task: GamePanelVH (loading, layout, slide), GamePanelVHButtons (frame, cursor),
// GamePanelVHRender.
class CGamePanelVH
{
public:
    enum EBar : int
    {
        HintBar = 0,
        SkipBar = 1
    };
    enum EAdditionsState : int // of the satchel
    {
        AdditionsFolded = 0,
        AdditionsUnfold = 1,
        AdditionsUnfolded = 2,
        AdditionsFold = 3
    };
    struct SLayout // what the panel copies; units
    {
        int PanelHeight = 85;
        // From the pointer to what she carries; beside the system's smaller pointer.
        kvtmath::Vec3 CarriedOffset{60, 0, -45}, CarriedOffsetWin{38, 0, -30};
        kvtmath::Vec3 SlideAnchorBase{473, 0, -361}; // where hints start, in the design area
        float HintCircleRadius = 75;
        float DialogDrop = 200;
        kvtmath::Vec3 InvSlot0Default{-258, 0, -341};
        float InvSlotStepDefault = 86;
        std::array<float, 4> WordColor{0.6f, 0.6f, 0.6f, 1}, WordColorComplex{0.6f, 0, 0, 1}; // red, green, blue, alpha
    };

    CGamePanelVH();
    ~CGamePanelVH();

    void Load(const kvtgame::CGUIBaseObject& form, unsigned flags); // once; it does without whatever is missing
    void ReInitLayout();
    const SLayout& GetLayout() const { return Layout; }

    // ---- What the panel tells it
    void ResetForEpisode(const CBaseEpisod* episode);
    void ApplyPanelMode(bool reloadAllowed, bool hideDiaryAndMap);
    void SetAdditionsState(EAdditionsState state) { AdditionsState = state; } // the sub-menu reports it
    void HighlightDiaryButton();                                              // it has a new page
    void OnDiaryClosed();
    void SetBarFull(EBar bar) { SetBarFill(bar, 1); } // the button takes over; the bar is as after its next use
    void SetBarFill(EBar bar, float fill);            // what is still missing: 1 just used, 0 ready

    // ---- Frame and cursor. While a tip box is open, of diary, map and satchel only the one that its key names works.
    void UpdateFrame(float dt, Cursor cursor, CBaseEpisod* episode, Str boxKey, bool boxOpen);
    bool IsCursorOverPanel(Cursor cursor, const CBaseEpisod* episode) const;
    bool IsCursorOverAdditions(Cursor cursor) const; // the satchel or its button
    kvtmath::Vec3 GetDiaryButtonPos() const;         // zero without the button
    kvtmath::Vec3 GetMapButtonPos() const;

    // ---- Drawing, in the panel's order
    void RenderDiaryButton(const CBaseEpisod* episode);
    void RenderMapButton(const CBaseEpisod* episode);
    void RenderMapOpen(const CBaseEpisod* episode);
    // Draws `button` too, which the panel hides while it recharges. suppress: only the empty bar. Times in seconds.
    void RenderHintSkipBar(bool usable, kvtgame::CGUIBaseObject* button, bool suppress, EBar bar, float length,
                           float time);
    void RenderAdditions();
    void RenderStrategyButton();
    void RenderReloadButton(float slideOffset);
    void RenderDiaryOpening(const CBaseEpisod* episode);
    void RenderDiaryTop();
    void RenderDiaryParticles();
    void RenderDiaryName();

    // ---- Leaving the view while people talk; progress from 0 to 1
    void SlideOut(float progress) { Slide.Place(progress); }

    // ---- Another time of the story
    void StartPlotTimeChange() { PlotTimeChange.Start(); }
    void UpdatePlotTimeChange(float dt) { PlotTimeChange.Update(dt); }
    void RenderPlotTimeChange() { PlotTimeChange.Render(); }

private:
    using Widget = kvtgame::CGUIBaseObject;
    using Anims = std::vector<std::unique_ptr<CMaxAnim>>;

    static constexpr int DiaryFrameCount = 24;
    static constexpr float HighlightTime = 5, HighlightGrace = 1; // seconds

    struct SAdditions // one look of the satchel's button
    {
        Widget *Button = nullptr, *Label = nullptr, *Shadow = nullptr, *TapShadow = nullptr;
    };
    struct SCornerObject // signs: 1 right or up, -1 left or down, 0 neither
    {
        kvtgame::CBaseGeometryObject* Object;
        int SignX, SignZ; // the edges of the view that it keeps to; it slides out over the second
    };
    struct SFrame;

    void FindWidgets(const kvtgame::CGUIBaseObject& form);
    void LoadDiary(unsigned flags);
    void LoadAnimations();
    std::vector<SCornerObject> GetCornerObjects();
    void RegisterSlideObjects();

    void HideNames();
    void UpdateReloadButton(const SFrame& frame);
    void UpdateStrategyButton(const SFrame& frame);
    void UpdateDiaryButton(const SFrame& frame);
    void OpenDiary(CBaseEpisod& episode);
    void UpdateDiaryHighlight(float dt);
    void UpdateAdditionsButton(const SFrame& frame);
    void UpdateMapButton(const SFrame& frame);
    bool IsOverAdditionsButton(Cursor cursor) const;
    bool IsOverDiaryHighlight(Cursor cursor) const;
    bool IsReloadShown() const { return ReloadAllowed && !FullScreenOpen; }
    static bool HasDiary();
    static bool HasMap();

    int GetDiaryFrame() const;
    void RenderMap(Widget* button);

    Widget *StrategyButton = nullptr, *ReloadButton = nullptr;
    bool StrategyShown = true;
    bool ReloadAllowed = false;   // a puzzle runs that can be restarted
    bool FullScreenOpen = false;  // diary or map
    bool CursorOverDiary = false; // its button or the open book, in this frame

    Widget *DiaryButton = nullptr, *DiaryCloseButton = nullptr, *DiaryName = nullptr, *DiaryTop = nullptr;
    std::array<kvtgame::CStaticObject3D, DiaryFrameCount> DiaryFrames; // from shut to open
    kvtgame::CStaticObject3D DiaryCloseGlow;
    kvtgame::CTriangleObject3D DiaryCloseShape;
    ParticleEngine::CParticleEffect DiaryParticles;
    Anims DiaryAnims;
    int DiaryFrame = 0; // drawn last
    // Seconds left. Below 0 the book is small again, but a click meant for the open one still opens it.
    float DiaryHighlight = -HighlightGrace;
    bool DiaryAnimsStarted = false;

    Widget *MapButton = nullptr, *MapCloseButton = nullptr, *MapName = nullptr;
    kvtgame::CTriangleObject3D MapCloseShape;
    Anims MapAnims, MapHoverAnims;
    bool CursorOverMap = false;
    bool MapHover = false; // and the button is not pressed

    SAdditions AdditionsOpen, AdditionsClose; // the one opens the satchel, the other closes it
    EAdditionsState AdditionsState = AdditionsFolded;

    std::array<CRechargeBar, 2> Bars; // by EBar
    Widget* BarText = nullptr;        // over the one on show, while its button cannot be used
    float BarSize = 102;              // the way of a mask, units

    SLayout Layout;
    SlideAway Slide;
    CChangedPlotTimeState PlotTimeChange;
};

inline CGamePanelVH* g_pGamePanelVH = nullptr; // the game panel owns it
