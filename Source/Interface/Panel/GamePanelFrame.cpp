/*
 * Steps the panel once a frame and settles which thing under the cursor may react to it. Update
 * takes one of two paths, dialog or play, by the mode that Shows describes; both move the slide,
 * whose offset the way-back button and the item test follow. ClaimCursor names an owner for the
 * cursor, and the steps fetch their share through g_MouseOwner under the same names. The tests for
 * portal and interface lean on each other, so their order matters. Update must find an episode,
 * because the steps below it use Episod unchecked.
 */
#include "Interface/Panel/GamePanel.h"

#include "App/Source/DevConsole.h"
#include "GameState.h"
#include "Helpers/source/Motion.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/Key.h"
#include "Tavo/Render/DeviceServices.h"

using kvtmath::Vec3;

namespace {

// A box that does not exist counts as closed.
bool IsOpen(const CHintMenu* box)
{
    return box && box->IsShown();
}

// The tutorial points at an item of the inventory.
bool DoesTipPointAtBoard()
{
    // HintPMPlus counts in the first and second box, HintPMVzatPesok only in the third. A match
    // keeps the board in view through IsWantedInView.
    const std::wstring inRegion = GetTipKey(g_pHintMenu2);
    return inRegion == L"HintPanelVzatSovok" || inRegion == L"HintPMPlus" || inRegion == L"HintPMPlusSecond" ||
           GetTipKey(g_pHintMenu3) == L"HintPMVzatPesok" || GetTipKey(g_pHintMenu1) == L"HintPMPlus";
}

}

// ---- One frame

int CGamePanel::Update(float dt, Cursor cursor)
{
    if (!Episod)
    {
        return 0;
    }
    if (AreCheatsOn())
    {
        Parts->Cheats.Update(dt, *Episod);
    }
    // Taken once, before the steps that read it; calls from outside Update see the value of the
    // last frame.
    IsMagicMachineBack = IsInMagicMachine(*Episod);
    Parts->HintMarkers.ReportToAutoPlay();
    if (g_pHelpMessageWindow && !Episod->IsDiaryOrMapState()) // it waits in the scene behind them
    {
        g_pHelpMessageWindow->Update(dt, g_MouseOwner.Pass(cursor, EMouseOwner::HelpMessage));
    }
    PanelNotices::Update(dt, cursor, Parts->PredmetMenu);
    if (IsDialogMode())
    {
        UpdateDialogModes(dt, cursor);
    }
    else
    {
        UpdatePlay(dt, cursor);
    }
    return 0;
}

void CGamePanel::UpdateDialogModes(float dt, Cursor cursor)
{
    constexpr float slideTime = 0.5f; // seconds
    // Asked again in each frame of a dialog mode; there may be no such device.
    if (kvtcore::CDeviceBackLightWinPC* light = CGlobalDeviceBackLightGetInstance2())
    {
        light->KeepOn();
    }
    if (Shows().Frame == SPanelMode::Alone)
    {
        Parts->Dialog.Update(dt, g_MouseOwner.Pass(cursor, EMouseOwner::Dialog), *Episod);
    }
    else if (Shows().Frame == SPanelMode::Over)
    {
        if (g_pDialogInterface)
        {
            // Gets no cursor, unlike the dialog that stands alone, so here it moves without
            // reacting to the mouse.
            g_pDialogInterface->Update(dt, nullptr);
        }
    }
    else
    {
        // The step is a share of the whole way: a dt of 0.05 gives 0.1, so the corners need about
        // ten such frames, or half a second.
        Approach(DialogSlide, 1, dt / slideTime);
        // Items in flight go on while the corners move; from a slide of 1 on, they are settled.
        DialogSlide < 1 ? Parts->Inventory.FlyQuietly(dt) : Parts->Inventory.Settle();
        UpdateSlide(dt, cursor);
    }
}

void CGamePanel::UpdatePlay(float dt, Cursor cursor)
{
    // Goes first, so that the tests for buttons and items below use this frame's offset.
    UpdateSlide(dt, cursor);
    Approach(PushAlpha, Shows().Play == SPanelMode::Story ? 1 : 0, dt);
    // The flag tells the words whether things are still listed before them, as in Hog2.
    Parts->HogWords.Update(dt, Episod, Parts->Hog2Push.GetCount() > 0);
    Parts->FloatingTexts.Update(dt);
    UpdateCursor(dt, cursor);
    UpdateHintSkipRecharge(dt);

    if (Episod->GetState() == CBaseEpisod::Playing)
    {
        g_Challenge.Update(dt);
    }

    // Buttons, exits and items work with the panel's share. The slide, the pointer and the carried
    // item take the cursor itself, since they must follow it wherever it lies.
    const Cursor own = g_MouseOwner.Pass(cursor, EMouseOwner::Panel);
    UpdateButtons(dt, own);
    UpdateExits(dt, own);
    UpdateItems(dt, own);
    UpdateCarriedItem(dt, cursor);
    if (IsShown(g_pBonusGameWindow))
    {
        g_pBonusGameWindow->Update(dt, nullptr);
    }
}

// While a tip box is open, only the button that it speaks of works.
void CGamePanel::UpdateButtons(float dt, Cursor cursor)
{
    // Any open box sets tipOpen, but the second and third give their key only while a region or a
    // global region exists. The keys are joined: one key beside two empty ones stays as it is,
    // while two keys together equal neither.
    const bool tipOpen = IsOpen(g_pHintMenu1) || IsOpen(g_pHintMenu2) || IsOpen(g_pHintMenu3);
    const std::wstring tipKey = GetTipKey(g_pHintMenu1) + GetTipKey(GetOpenRegion() ? g_pHintMenu2 : nullptr) +
                                GetTipKey(Episod->HasGlobalRegion() ? g_pHintMenu3 : nullptr);

    // Asked before the key and kept, so that the button is stepped in each frame, also when the
    // key is pressed.
    const bool menuClicked = Clicked(Widgets.BMenu, dt, cursor);
    if (menuClicked || KeyPressed(Key::Menu))
    {
        Episod->RequestInGameMenu();
    }
    // A click on the menu button is used up, so the companion is not stepped with it. The key
    // alone does not hold the companion back.
    if (!menuClicked)
    {
        Parts->Companion.UpdateFrame(dt, cursor, Episod, tipKey, tipOpen);
    }
    UpdateHintSkip(dt, cursor, tipKey, tipOpen);
    // Stepped in every mode, but it can be reached only by mouse and in Story; otherwise it gets
    // null.
    Parts->Slide.UpdateLock(dt, Shows().Play == SPanelMode::Story && !IsFinger() ? cursor : nullptr);
}

// ---- In and out of view

void CGamePanel::UpdateSlide(float dt, Cursor cursor)
{
    using EPull = CPanelSlide::EPull;
    // Modes that move the corners steer the slide by themselves and ignore the cursor; only they
    // pass a drop.
    if (Shows().MovesCorners())
    {
        Parts->Slide.Update(dt, Shows().Slide == SPanelMode::Returns ? EPull::In : EPull::Out,
                            Parts->Layout.DialogDrop);
    }
    else
    {
        // Without a cursor the slide gets no pull at all, which differs from Out: the board is not
        // sent away.
        const EPull pull = !cursor ? EPull::None : IsWantedInView(cursor->GetPosition3D()) ? EPull::In : EPull::Out;
        Parts->Slide.Update(dt, pull, 0);
    }
    // Must come after the slide has moved, or the button would trail it by a frame.
    Parts->PortalButton.Follow(GetSlideOffset());
    Parts->HintMarkers.Update(dt);
}

bool CGamePanel::IsWantedInView(const Vec3& cursorPoint) const
{
    // Without an episode the state counts as Playing, so the rules below still decide.
    const int state = Episod ? Episod->GetState() : CBaseEpisod::Playing;
    if (state != CBaseEpisod::Playing && state != CBaseEpisod::LevelStarts && state != CBaseEpisod::LevelCloses)
    {
        return false;
    }
    // Each of these reasons suffices wherever the cursor is, also in the magic machine, where the
    // cursor alone cannot call the board.
    if (Shows().Slide == SPanelMode::Stays || Parts->HintMarkers.IsItemHintPending() || DoesTipPointAtBoard())
    {
        return true;
    }
    return !IsMagicMachineBack && Parts->Slide.IsCalledBy(cursorPoint);
}

float CGamePanel::GetSlideOffset() const
{
    return Parts->Slide.GetOffset();
}

// ---- Ways out

void CGamePanel::UpdateExits(float dt, Cursor cursor)
{
    constexpr float besideLists = 40; // the boards of the other modes are full to their edge
    // Acts on the press, not on the release. In diary and map GetFrontRegion is null, so they are
    // not closed from here.
    if (CBaseRegion* region = GetFrontRegion(); region && MousePressed() && IsCursorOnPortal(cursor))
    {
        // The global region belongs to the episode and is closed through it; another region is
        // only asked to close.
        region == Episod->GetGlobalRegion() ? Episod->CloseGlobalRegion() : region->SetCloseRequest(true);
    }
    if (Widgets.BMove)
    {
        // Counted from the saved place, not the current one, so the shift does not add up: a saved
        // 100 gives 140 in every frame, never 180.
        Widgets.BMove->SetPositionX3D(Widgets.BMove->GetSavePosX() +
                                      (Shows().Board == SPanelMode::Plain ? 0 : besideLists));
    }

    const CBaseLevel* level = Episod->GetLevel();
    if (!level || Episod->IsDiaryOrMapState())
    {
        Parts->MoveArrows.Hide();
        return;
    }
    if (IsFinger() && Clicked(Widgets.BMove, dt, cursor))
    {
        FoldSatchel();
        Parts->MoveArrows.Show(*level, Parts->Pointer);
    }
    // Stands after the tap, so arrows called up while a region is open are hidden again in the
    // same frame.
    if (level->IsRegionOpen())
    {
        Parts->MoveArrows.Hide();
    }
    Parts->MoveArrows.Update(dt, *level, Parts->Pointer);
}

// It also leads out of diary, map and the Engine's scene.
bool CGamePanel::IsPortalShown() const
{
    const bool overWindow =
        Episod && (Episod->GetState() == CBaseEpisod::DiaryOpen || Episod->GetState() == CBaseEpisod::DiaryCloses ||
                   Episod->GetState() == CBaseEpisod::MapOpen || Episod->GetState() == CBaseEpisod::MapCloses);
    const CBaseRegion* region = GetFrontRegion();
    // A region that cannot be closed rules the button out, while no region does not. Beyond that,
    // one reason is enough: a portal triangle, diary or map, or the magic machine.
    return Parts->PortalButton.HasModels() && (!region || region->IsClosable()) && CPortalButton::IsWayOpen() &&
           (g_pPortalTriangle || overWindow || IsMagicMachineBack);
}

bool CGamePanel::IsCursorOnPortal(Cursor cursor) const
{
    if (!cursor || !IsPortalShown() || g_GameState == GameState::PauseMenu)
    {
        return false;
    }
    if (IsFinger() && (IsMagicMachineBack || (Episod && Episod->IsDiaryOrMapState())))
    {
        return false;
    }
    const CBaseRegion* region = GetFrontRegion();
    // The interface and the region's own close button go before the arrow. IsCursorOverInterface
    // tests the arrow's shape itself; calling this method from there would never end.
    return Parts->PortalButton.IsUnder(cursor->GetPosition3D()) && !IsCursorOverInterface(cursor) &&
           !(region && region->IsCursorOnCloseButton(cursor));
}

CBaseRegion* CGamePanel::GetFrontRegion() const
{
    const CBaseLevel* level = Episod && !Episod->IsDiaryOrMapState() ? Episod->GetLevel() : nullptr;
    // The cast gives null when the full scene is in front, so a result means a close-up.
    return level ? dynamic_cast<CBaseRegion*>(&level->GetFrontView()) : nullptr;
}

// ---- The cursor

void CGamePanel::SetCursorByName(Str word, kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* target)
{
    SetCursorType(CPanelCursor::FindKind(word), model, target);
}

void CGamePanel::SetCursorType(ECursorKind kind, kvtgame::CBaseGeometryObject* model,
                               kvtgame::CTriangleObject3D* target)
{
    Parts->Pointer.SetKind(kind);
    if (kind != ECursorKind::Portal)
    {
        return;
    }
    std::optional<kvtgame::CStaticObject3D> arrow = Parts->Pointer.MakeArrow(model);
    // The target is tested first because GetPortalTrig may be null, and a missing target would
    // then pass for the way back.
    const bool wayBack = target && (target == GetPortalTrig() || target == g_pPortalTriangle);
    // Worked out before the next line moves the arrow away. Without an arrow the direction is that
    // of the way back.
    const Vec3 direction = arrow && !wayBack ? GetExitDirection(*arrow, target) : WayBackDirection;
    Parts->Pointer.SetPortal(std::move(arrow), direction);
}

void CGamePanel::SetShowCursorIcon(bool on)
{
    Parts->Pointer.ShowGearIcon(on);
}

void CGamePanel::UpdateCursor(float dt, Cursor cursor)
{
    Parts->Pointer.Update(dt, cursor);
}

// The order of the tests is the order of precedence: the help message goes before a dialog that
// stands alone, and that dialog takes the cursor wherever it lies.
EMouseOwner CGamePanel::ClaimCursor(Cursor cursor) const
{
    const bool inScene = !Episod || !Episod->IsDiaryOrMapState();
    if (inScene && g_pHelpMessageWindow && g_pHelpMessageWindow->IsCursorOver(cursor))
    {
        return EMouseOwner::HelpMessage;
    }
    if (Shows().Frame == SPanelMode::Alone)
    {
        return EMouseOwner::Dialog;
    }
    if (PanelNotices::IsCursorOver(cursor))
    {
        return EMouseOwner::Notice;
    }
    // The row is asked for only in modes that have one, and is searched at the place to which the
    // slide has moved it.
    const bool onItem =
        Shows().Row != SPanelMode::NoRow && GetShownRow().FindAt(cursor->GetPosition3D(), GetSlideOffset()) >= 0;
    const bool onArrow = GetFrontRegion() && IsCursorOnPortal(cursor); // in a full scene it is one of its zones
    return onItem || onArrow || IsCursorOverInterface(cursor) ? EMouseOwner::Panel : EMouseOwner::Nobody;
}

bool CGamePanel::IsCursorOverInterface(Cursor cursor, int areas) const
{
    if (!cursor || !cursor->IsWindow())
    {
        return false;
    }
    const Vec3 point = cursor->GetPosition3D();
    const CPanelSlide& slide = Parts->Slide;
    // For a finger the way-back shape wins over all that lies beneath it, so this stands before
    // the other tests.
    if (IsFinger() && Parts->PortalButton.GetPortalTrig().PickOrthoPointY(point))
    {
        return false;
    }
    if ((IsFinger() && Widgets.BMove && Widgets.BMove->TestPickCursor(cursor)) ||
        Parts->Companion.IsCursorOverPanel(cursor, Episod))
    {
        return true;
    }
    // The tip of the arrow that leads back lies over the board, but belongs to the scene.
    const bool onBoard = slide.IsOnBoard(point, Shows().Slide == SPanelMode::Stays) &&
                         !(Parts->PortalButton.IsOnArrow(point) && CPortalButton::IsWayOpen());
    // Where the board cannot be called, the edge belongs to the arrow.
    const bool callsBoard =
        slide.IsOnLowerEdge(point) && !IsMagicMachineBack && !(Episod && Episod->IsDiaryOrMapState());
    // Leaving out PanelArea::Board drops only the board and its edge; notices and the left corner
    // still count.
    if (((areas & PanelArea::Board) && (onBoard || callsBoard)) || PanelNotices::IsCursorOver(cursor) ||
        slide.IsOnLeftCorner(point))
    {
        return true;
    }
    if (slide.IsOnRightCorner(point)) // asking for a hint does not take the item out of the player's hand
    {
        // False only if the caller leaves out HintButton, hints are on and the cursor is on the
        // hint button; the rest of the corner counts as interface.
        return (areas & PanelArea::HintButton) || !TempPlayer.Hint || !Parts->HintSkip.IsCursorOnHint(cursor);
    }
    return Parts->Inventory.IsCursorOnArrow(cursor) ||
           (Shows().Play == SPanelMode::Story && slide.IsCursorOnLock(cursor)) ||
           (Widgets.BMenu && Widgets.BMenu->TestPickCursor(cursor));
}
