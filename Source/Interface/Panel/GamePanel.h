#pragma once

#include "Logic/LogicDefine.h"
#include "Tavo/Gui/GUIForm.h"

#include <memory>
#include <string>
#include <vector>

class CBaseBack;
class CBaseEpisod;
class CBaseRegion;

namespace kvtgame {
class CParticleSystem;
}

using Cursor = kvtgame::CMouseCursor*;

// The player's hands: the inventory at the lower edge with the item on the cursor, the lists of hidden-object scenes,
// hint and skip with their recharge, and the marker that a hint sends out. Scenes and episode say what the player got,
// used and may do; the scene on show steps and draws the panel, once a frame.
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
    bool PreUpdate() override;

    // ---- Who plays, and how
    void SetEpisod(CBaseEpisod* episode);
    CBaseEpisod* GetEpisod() const { return Episod; }
    CBaseRegion* GetOpenRegion() const; // open on the episode's level; null: none
    void ResetPanel();                  // a new scene starts
    void ClearLists();
    void SetMode(Str word, Str key = {}, Str extra = {}, Str option = {});
    int GetMode() const;
    int SetHidden(int hidden); // developers
    bool IsHidden() const;
    bool IsTapMove() const;  // zoom, drag and tap are on
    bool IsLogTexts() const { return LogTexts; } // developers: every text that is taken goes to the log

    // ---- Dialogs
    void StartDialog(Str file);
    void ResumeDialog();
    void ResumeDialogClearGuard();

    // ---- Items. Names compare exactly.
    void RestoreInventory(int kind, Str name, int count, int total,
                          Str origin); // 0 rebuild, 1 for push minigames, 2 add
    void AddInventoryItem(Str name, int count, int total, Str origin);
    void UseItem(Str name, int count);
    bool HasItem(Str name) const;
    void AddHogPushItem(Str name, int form, const kvtmath::Vec3& start);
    void AddHog2PushItem(Str name, int fly, const kvtmath::Vec3& start);
    bool IsInHog2PushList(Str name) const;
    bool IsHogPushItemLeft(Str name) const;
    void RunDelHPushActions();
    kvtmath::Vec3 GetItemScreenPos(Str name, int scroll = 0);
    void TakeItemOnCursor(Str name, kvtgame::CStaticObject3D* object, void* source);
    void ReturnCarriedItem(int mode = 1);
    const std::wstring& GetCarriedItem() const; // empty: nothing
    bool IsCarryingNothing() const;
    bool IsCarrying(Str name) const;
    bool IsCarryingActiveItem() const; // an object of the scene
    void RenderCarriedItem();

    // ---- Hidden-object lists
    void SetHogList(Str scene);
    bool OnHogObjectFound(Str scene, int id, CBaseRegion* owner, kvtgame::CStaticObject3D* object);
    void EndHogTimer();
    void ClearFloatingTexts();
    void SetFloatingTextHighlight(const CBaseRegion* region, float alpha);

    // ---- Hints
    void ShowHintMarker(const kvtmath::Vec3& point, kvtgame::CBaseGeometryObject* target, int index, CBaseBack* owner);
    void ShowHintMarkerMap(const kvtmath::Vec3& point, kvtgame::CBaseGeometryObject* target, int index);
    void ShowHintOnItem(Str name);
    void HideHintMarkers();
    void StopHintParticles();
    int RenderHintMarkers(); // 1 while one is active
    void ApplyHintTime();
    void ApplyHintTimeHog();
    void ApplySkipTime();
    int ApplyDifficulty();

    // ---- Cursor
    void SetCursorByName(Str word, kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* target);
    void SetCursorType(int kind, kvtgame::CBaseGeometryObject* model, kvtgame::CTriangleObject3D* target);
    void SetShowCursorIcon(int on);
    void UpdateCursor(float dt, Cursor cursor);
    bool IsCursorOverInterface(Cursor cursor, int center, int episode, int hintAsInterface) const;

    // ---- Received item, pop-ups, slide
    bool ShowReceivedItem(Str name, int count);
    int UpdatePredmetMenu(float dt, Cursor cursor); // 0 shown, -1 closes now, -2 closed
    void RenderPredmetMenu();
    int RenderPopups();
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
    kvtgame::CParticleSystem* GetRegionParticleSystemA() const;
    kvtgame::CParticleSystem* GetRegionParticleSystemB() const;

private:
    CBaseEpisod* Episod = nullptr;
    bool LogTexts = false;
};

inline CGamePanel* g_pGamePanel = nullptr; // CGame owns it
inline int PanelHeight = 85;               // how far the panel slides out of view
