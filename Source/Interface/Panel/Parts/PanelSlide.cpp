/*
 * Slides the board along z between two stops and carries its widgets with it, by adding one shared
 * offset to the position each has saved. Load collects shapes, lock buttons and riders, Layout
 * then pins the edge shapes and puts the board out of view, and Update moves it by the pull it is
 * given. The player's PanelLocked flag selects which of the two lock buttons is live, and also
 * keeps the board called into view.
 */
#include "Interface/Panel/Parts/PanelSlide.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/PanelDefine.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/GUIBaseObject.h"

#include <algorithm>

using kvtmath::Vec3;

void CPanelSlide::Load(const kvtgame::CGUIBaseObject& form)
{
    LoadPanelMesh(TrigCenter, L"CursorPanelCenter_T", L"Kursor_panel_T");
    LoadPanelMesh(TrigCenterHog, L"CursorPanelCenterHog_T");
    LoadPanelMesh(TrigUp, L"CursorPanelUp_T", L"TPanelUp");
    LoadPanelMesh(TrigLeft, L"CursorPanelLeft_T", L"TPanelButtonLeft");
    LoadPanelMesh(TrigRight, L"CursorPanelRight_T", L"TPanelButtonRight");
    LockOpen = {form.GetChild(L"BLockOpen"), form.GetChild(L"BLockOpenName")};
    LockClosed = {form.GetChild(L"BLockClose"), form.GetChild(L"BLockCloseName")};

    // TrigUp, TrigLeft and TrigRight are left out on purpose: they stay at the screen's edge, so
    // that the cursor can still meet them when the board is away.
    Riders = {&TrigCenter, &TrigCenterHog, LockOpen.Button, LockClosed.Button};
    for (const wchar_t* name :
         {L"gp_bottom", L"gp_hog_panel", L"gp_hog_panel_dark", L"gp_mini_game_push_decor", L"LInventory", L"LOstalos",
          L"LOstalosUse", L"LTipsMiniGame", L"LTextMiniGame", L"LTextMiniGamePush", L"BLeft", L"BRight", L"B_Move"})
    {
        Riders.push_back(form.GetChild(name));
    }
    // MoveRiders uses every pointer unchecked, so names that the form lacks are dropped here.
    std::erase(Riders, nullptr);
    HideLockNames();
}

void CPanelSlide::Layout()
{
    PinToEdge(&TrigUp, 0, -1);
    PinToEdge(&TrigLeft, -1, -1);
    PinToEdge(&TrigRight, 1, -1);
    SlideOffset = -BaseAppSettings.InterfaceOffsetY - float(PanelHeight);
    MoveRiders();
}

// ---- Motion

void CPanelSlide::Update(float dt, EPull pull, float extraDrop)
{
    constexpr float acceleration = 2500; // units a second, each second
    const float top = -BaseAppSettings.InterfaceOffsetY;
    const float bottom = top - float(PanelHeight) - extraDrop;

    if (pull != EPull::None)
    {
        // A pull of 0.1 seconds changes the speed by 250 units a second. An opposite pull first
        // has to brake the board.
        SlideVelocity += (pull == EPull::In ? acceleration : -acceleration) * dt;
    }
    // When extraDrop shrinks while the board is down, the clamp lifts it to the new bottom at
    // once.
    SlideOffset = std::clamp(SlideOffset + SlideVelocity * dt, bottom, top);
    // The exact comparison works because clamp returns the bound itself. Speed kept at a stop
    // would delay the way back.
    if (SlideOffset == top || SlideOffset == bottom)
    {
        SlideVelocity = 0;
    }
    MoveRiders();
}

void CPanelSlide::MoveRiders()
{
    for (kvtgame::CBaseGeometryObject* rider : Riders)
    {
        // Counted from the saved position and not the current one, or the offset would add up
        // frame by frame.
        rider->SetPositionZ3D(rider->GetSavePosZ() + SlideOffset);
    }
}

// ---- Shapes

bool CPanelSlide::IsCalledBy(const Vec3& point) const
{
    return TempPlayer.PanelLocked || IsFinger() || IsOnBoard(point, false) || IsOnLowerEdge(point);
}

bool CPanelSlide::IsOnBoard(const Vec3& point, bool ofList) const
{
    return (ofList ? TrigCenterHog : TrigCenter).PickOrthoPointY(point);
}

bool CPanelSlide::IsOnLowerEdge(const Vec3& point) const
{
    return !TempPlayer.PanelLocked && TrigUp.PickOrthoPointY(point);
}

// ---- The lock

const CPanelSlide::SLock& CPanelSlide::GetLock() const
{
    return TempPlayer.PanelLocked ? LockClosed : LockOpen;
}

void CPanelSlide::UpdateLock(float dt, Cursor cursor)
{
    const SLock& lock = GetLock();
    if (Clicked(lock.Button, dt, cursor))
    {
        FoldSatchel();
        TempPlayer.PanelLocked = !TempPlayer.PanelLocked;
        HideLockNames();
        // The flag has changed, but lock still refers to the old button, whose name must not fade
        // in again.
        return;
    }
    FadeName(lock.Name, lock.Button && lock.Button->GetActive(), dt);
}

bool CPanelSlide::IsCursorOnLock(Cursor cursor) const
{
    return !IsFinger() && GetLock().Button && GetLock().Button->TestPickCursor(cursor);
}

void CPanelSlide::HideLockNames()
{
    HideName(LockOpen.Name);
    HideName(LockClosed.Name);
}

void CPanelSlide::RenderLock() const
{
    const SLock& lock = GetLock();
    if (lock.Button)
    {
        lock.Button->Render();
        // A lock may have a button without a name; RenderAt accepts the null, but the alpha has to
        // be asked for with care.
        RenderAt(lock.Name, lock.Button->GetPosition3D(), lock.Name ? lock.Name->GetAlpha() : 0);
    }
}
