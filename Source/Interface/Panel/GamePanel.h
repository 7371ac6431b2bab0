#pragma once

#include "Cursor.h"
#include "Interface/Panel/PanelDefine.h"
#include "Interface/Panel/PanelMode.h"
#include "Levels/MouseOwner.h"
#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

#include <memory>
#include <optional>
#include <string>

class CBaseBack;
class CBaseEpisod;
class CBaseRegion;
class CItemRow;
struct SPanelItem;
struct SPanelLoans;
struct SPanelParts;

namespace kvtgame {
class CGUILabel;
class CParticleSystem;
}

// The player's hands: the inventory at the lower edge with the item on the cursor, the lists of hidden-object scenes,
// hint and skip with their recharge, and the marker that a hint sends out. Scenes and episode say what the player got,
// used and may do; the scene on show steps and draws the panel, once a frame.
//
// The work is done by the small classes of the folder Parts; this one knows the mode and joins them. Its sources are
// cut by task: GamePanel (loading, layout, what is lent), GamePanelModes, GamePanelItems, GamePanelHints,
// GamePanelFrame, GamePanelRender.
class CGamePanel : public kvtgame::CGUIForm
{
public:
    enum EMode : int
    {
        Push = 0, // the inventory
        Hog = 1,  // word list
        Minigame = 2,
        Dialog = 3,
        HogPush = 4,     // list of things
        Hog2 = 5,        // four things, then words
        HogPushForm = 6, // things that begin as outlines
        Dialog2 = 7,
        DialogDown = 8,
        DialogUp = 9,
        HogSame = 10, // the same thing many times
        MinigamePush = 11
    };

    CGamePanel();
    ~CGamePanel() override;

    // ---- Form
    int32_t Load(const std::wstring& file, unsigned flags) override;
    using kvtgame::CGUIForm::Load;
    int Update(float dt, Cursor cursor) override;
    int Render() override;
    void Release() override;
    int ReInit() override;
    int ReInitLayout() override;
    void ReLoadTexts() override;

    // ---- Who plays, and how
    void SetEpisod(CBaseEpisod* episode);
    CBaseEpisod* GetEpisod() const { return Episod; }
    CBaseRegion* GetOpenRegion() const;       // open on the episode's level; null: none
    void ResetPanel();                        // a new scene starts
    void ForgetScene(const CBaseBack* scene); // it is unloaded: nothing of it is shown any more
    void ClearLists();
    void SetMode(Str word, Str key = {}, Str extra = {}, Str option = {});
    EMode GetMode() const { return Mode; }
    const SPanelMode& Shows() const; // what the mode means
    void SetHidden(bool hidden);     // developers
    bool IsHidden() const;
    bool IsTapMove() const;  // zoom, drag and tap are on
    bool IsLogTexts() const; // developers: every text that is taken goes to the log

    // ---- Dialogs
    void StartDialog(Str file);
    void ResumeDialog();
    void ResumeDialogClearGuard();

    // ---- Items. Names compare exactly.
    void AddInventoryItem(Str name, int count, int total, Str origin); // from "p_menu" it flies out of that window
    void UseItem(Str name, int count);
    bool HasItem(Str name) const;
    // Both list the thing unless it is listed. One that has just been found flies in from there.
    void AddHogPushItem(Str name, const std::optional<kvtmath::Vec3>& foundAt = {});
    void AddHog2PushItem(Str name, const std::optional<kvtmath::Vec3>& foundAt = {});
    bool IsInHogPushList(Str name) const;
    bool IsInHog2PushList(Str name) const;
    bool IsHogPushItemLeft(Str name) const;
    void RunDelHPushActions();
    kvtmath::Vec3 GetItemScreenPos(Str name, bool scrollThere = false);
    void TakeItemOnCursor(Str name, kvtgame::CStaticObject3D* object = nullptr,
                          kvtgame::CTriangleObject3D* source = nullptr);
    void ReturnCarriedItem(EPutBack how = EPutBack::Flying);
    const std::wstring& GetCarriedItem() const; // empty: nothing
    bool IsCarryingNothing() const;
    bool IsCarrying(Str name) const;
    bool IsCarryingActiveItem() const; // an object of the scene

    // ---- Hidden-object lists
    void SetHogList(Str scene);
    bool OnHogObjectFound(Str scene, int id, CBaseRegion* owner, kvtgame::CStaticObject3D* object);
    void ClearFloatingTexts();
    void SetFloatingTextHighlight(const CBaseRegion* region, float alpha);

    // ---- Hints
    void ShowHintMarker(const kvtmath::Vec3& point, kvtgame::CBaseGeometryObject* target, int index, CBaseBack* owner);
    void ShowHintMarkerMap(const kvtmath::Vec3& point, kvtgame::CBaseGeometryObject* target, int index);
    void ShowHintOnItem(Str name);
    void HideHintMarkers();
    void StopHintParticles();
    bool RenderHintMarkers(); // false: none is active
    void ApplyHintTime();
    void ApplyHintTimeHog();
    void ApplySkipTime();
    void ApplyDifficulty();

    // ---- Cursor. Model and target are those of an exit: its arrow and its hit mesh.
    void SetCursorByName(Str word, kvtgame::CStaticObject3D* model = nullptr,
                         kvtgame::CTriangleObject3D* target = nullptr);
    void SetCursorType(ECursorKind kind, kvtgame::CBaseGeometryObject* model = nullptr,
                       kvtgame::CTriangleObject3D* target = nullptr);
    void SetShowCursorIcon(bool on);
    void UpdateCursor(float dt, Cursor cursor);
    void RenderPointer(); // the carried item, and what else goes with it: an arrow at an exit, gears beside an item
    bool IsCursorOverInterface(Cursor cursor, int areas = PanelArea::All) const;
    EMouseOwner ClaimCursor(Cursor cursor) const; // which of the things that it steps lies there; Nobody: none

    // ---- Received item, pop-ups, slide
    bool ShowReceivedItem(Str name, int count);
    int UpdatePredmetMenu(float dt, Cursor cursor); // a CPredmetMenu::EAnswer
    void RenderPredmetMenu();
    void RenderPopups();
    void RenderSceneNotes(); // those of them that diary and map cover
    void UpdateSlide(float dt, Cursor cursor);
    float GetSlideOffset() const;
    void StartPlotTimeChange();
    void UpdatePlotTimeChange(float dt);
    void HighlightDiaryButton();
    void OnDiaryClosed();
    kvtmath::Vec3 GetDiaryButtonPos() const;
    kvtmath::Vec3 GetHintButtonPos() const;
    kvtmath::Vec3 GetMapButtonPos() const;
    void OpenMagicMachineBack();

    // ---- Lent to episode and scenes; the panel keeps owning them. Null when their models are missing.
    kvtgame::CStaticObject3D* GetDarkScreen() const;
    kvtgame::CStaticObject3D* GetDarkScreen1() const;
    kvtgame::CStaticObject3D* GetDarkScreen2() const;
    kvtgame::CStaticObject3D* GetDarkScreen3() const;
    kvtgame::CStaticObject3D* GetDarkScreen4() const;
    kvtgame::CStaticObject3D* GetHoleModel() const;
    kvtgame::CTriangleObject3D* GetPortalTrig() const;
    kvtgame::CParticleSystem* GetLevelParticleSystemA() const;
    kvtgame::CParticleSystem* GetLevelParticleSystemB() const;
    kvtgame::CParticleSystem* GetRegionParticleSystemA(bool global) const;
    kvtgame::CParticleSystem* GetRegionParticleSystemB(bool global) const;

    const SPanelParts& GetParts() const { return *Parts; } // to look at

private:
    struct SWidgets // of the form; each may be null
    {
        kvtgame::CGUIBaseObject *Board = nullptr, *HogBoard = nullptr, *DarkBoard = nullptr, *MinigameSlot = nullptr;
        kvtgame::CGUIBaseObject *LeftSide = nullptr, *RightSide = nullptr, *RightTop = nullptr;
        kvtgame::CGUIBaseObject *BMenu = nullptr, *BMove = nullptr;
        kvtgame::CGUILabel *LInventory = nullptr, *LOstalos = nullptr, *LOstalosUse = nullptr;
        kvtgame::CGUILabel *LTextMiniGame = nullptr, *LTextMiniGamePush = nullptr;
    };

    // GamePanel
    void FindWidgets();
    void LoadLentModels(unsigned flags);
    void RegisterPickObjects();

    // GamePanelModes
    bool IsDialogMode() const { return Shows().Play == SPanelMode::Listen; }
    void EnterMode(Str word, Str key, Str option);
    void EnterHogMode(Str key);
    void EnterMinigameMode(Str word, Str key, Str option);
    void EnterDialogMode(Str word);
    void ShowMinigameTitle();
    void ShowArrows();
    void ResetWindows();

    // GamePanelItems
    CItemRow& GetShownRow() const;
    SPanelItem* FindItem(Str name) const; // in any row; null: none has it
    void RestoreInventory();              // anew from the player's record
    void EmptyRow(CItemRow& row);
    void UpdateItems(float dt, Cursor cursor);
    void UpdateItemClicks(Cursor cursor);
    void ShowItemName(const SPanelItem& item, Cursor cursor) const;
    void ClickItem(std::wstring name);
    void OpenPlaceOf(const SPanelItem& item);
    void UpdateCarriedItem(float dt, Cursor cursor);

    // GamePanelHints
    void UpdateHintSkipRecharge(float dt);
    void UpdateHintSkip(float dt, Cursor cursor, Str tipKey, bool tipOpen);
    void RenderHintSkip();

    // GamePanelFrame
    void UpdateDialogModes(float dt, Cursor cursor);
    void UpdatePlay(float dt, Cursor cursor);
    void UpdateButtons(float dt, Cursor cursor);
    void UpdateExits(float dt, Cursor cursor);
    bool IsWantedInView(const kvtmath::Vec3& cursorPoint) const;
    bool IsPortalShown() const;
    bool IsCursorOnPortal(Cursor cursor) const;
    CBaseRegion* GetFrontRegion() const; // null: she looks at no close-up

    // GamePanelRender
    void PlaceCorners(float out);
    void RenderBoard();
    void RenderButtons();
    bool RenderCarriedItem(); // false: a close-up has drawn it, and nothing else belongs on the cursor

    std::unique_ptr<SPanelParts> Parts;
    std::unique_ptr<SPanelLoans> Loans;
    SWidgets Widgets;
    CBaseEpisod* Episod = nullptr;
    bool IsMagicMachineBack = false;

    EMode Mode = Push;
    std::wstring PressedItem;    // where the button went down last
    std::wstring PressedFind;    // the same, if she can drag it away from beside the words
    bool PressedOwnSlot = false; // of what she carries
    float PushAlpha = 0;         // of the inventory's caption; the captions of the other modes have the rest
    float DialogSlide = 0;       // of the modes that move the corners, 0 to 1
};

inline CGamePanel* g_pGamePanel = nullptr; // CGame owns it
