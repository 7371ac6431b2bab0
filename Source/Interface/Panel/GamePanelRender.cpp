/*
 * Draws the panel in three passes: Render for board, corners and buttons, RenderPopups for what
 * lies over the scene, RenderPointer for the carried item and the icons at the cursor. Later calls
 * paint over earlier ones, so the order within a pass settles what lies on top. The mode row from
 * Shows picks the widgets, while PushAlpha and DialogSlide give the fades and slides between
 * modes.
 */
#include "Interface/Panel/GamePanel.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/MouseCursor.h"

using kvtmath::Vec3;

namespace {

// No episode counts as not playing; whoever wants to draw without one has to test for that
// separately, as RenderPopups does.
bool IsPlaying(const CBaseEpisod* episode)
{
    return episode && episode->GetState() == CBaseEpisod::Playing;
}

void RenderDialogFrame()
{
    if (g_pDialogInterface)
    {
        g_pDialogInterface->Render();
    }
}

}

// ---- The panel itself, between the two layers of a scene

int CGamePanel::Render()
{
    if (IsHidden())
    {
        return 0;
    }
    // The arrows are drawn in two turns, here with false and in RenderPointer with true. This one
    // comes before the test for Alone, so a framed talk does not stop it.
    Parts->MoveArrows.Render(false);
    if (Shows().Frame == SPanelMode::Alone)
    {
        RenderDialogFrame();
        return 0;
    }

    if (Shows().MovesCorners())
    {
        // With DialogSlide at 0.25, corners that leave are a quarter of the way out, and the
        // others still have three quarters to come back.
        PlaceCorners(Shows().Slide == SPanelMode::Leaves ? DialogSlide : 1 - DialogSlide);
    }
    if (IsFinger() && !TempPlayer.IsExtras() && g_pGPSubMenuVH)
    {
        g_pGPSubMenuVH->RenderShadowLayers();
    }
    RenderFaded(Widgets.RightSide);
    RenderFaded(Widgets.LeftSide);
    if (IsPlaying(Episod))
    {
        // Drawn after the sides and before the board, so an item in flight passes behind the
        // board.
        Parts->Carried.RenderFlights();
    }
    RenderBoard();
    RenderButtons();
    if (Shows().MovesCorners())
    {
        // The shift holds only for the drawing above. It is undone before the return for the Over
        // frame, so both ways out leave the corners at home.
        PlaceCorners(0);
    }

    if (Shows().Frame == SPanelMode::Over)
    {
        RenderDialogFrame();
        return 0;
    }
    Parts->FloatingTexts.Render(GetSlideOffset(), Shows().Words == SPanelMode::AllWords);
    if (IsPortalShown())
    {
        // A finger does not hover, so the button lights up for it only while it is held down.
        Parts->PortalButton.Render(IsCursorOnPortal(BaseAppSettings.MouseCursor) && (!IsFinger() || MouseDown()));
    }
    return 0;
}

void CGamePanel::PlaceCorners(float out)
{
    Parts->Corners.Place(out);
    Parts->Companion.SlideOut(out);
}

void CGamePanel::RenderBoard()
{
    const SPanelMode& mode = Shows();
    const float offset = GetSlideOffset();
    // The captions cross-fade: with PushAlpha at 0.25 the inventory caption has 0.25 and those of
    // puzzles and searches have 0.75.
    const float captionAlpha = 1 - PushAlpha;

    // By EBoard.
    kvtgame::CGUIBaseObject* const boards[] = {nullptr, Widgets.Board, Widgets.HogBoard, Widgets.DarkBoard};
    // Dialog2 has no board and still gets here, so RenderFaded is handed the null entry then.
    RenderFaded(boards[mode.Board]);
    // Tested first, because this mode plays as Solve too and would otherwise get the label of the
    // plain puzzle.
    if (mode.Row == SPanelMode::PuzzleItem)
    {
        RenderFaded(Widgets.MinigameSlot);
        RenderFaded(Widgets.LTextMiniGamePush, captionAlpha);
    }
    else if (mode.Play == SPanelMode::Solve || mode.Words == SPanelMode::CountOnly)
    {
        RenderFaded(Widgets.LTextMiniGame, captionAlpha);
    }
    else if (mode.ListsThings())
    {
        RenderFaded(Widgets.LOstalosUse, captionAlpha);
    }
    else if (mode.Row == SPanelMode::Inventory)
    {
        RenderFaded(Widgets.LInventory, PushAlpha);
    }

    // GetShownRow falls back on the inventory when no other row fits, so without this test the
    // modes with no row would show it.
    if (mode.Row != SPanelMode::NoRow)
    {
        GetShownRow().RenderBack(offset);
    }
    if (mode.Words == SPanelMode::AllWords)
    {
        Parts->HogWords.Render(offset);
    }
    else if (mode.Words == SPanelMode::FourWords)
    {
        Parts->HogWords.RenderBesideItems(offset, captionAlpha);
        RenderFaded(Widgets.LOstalos, captionAlpha);
    }
}

// Its own widgets and those of the companion overlap, so they take turns.
void CGamePanel::RenderButtons()
{
    CGamePanelVH& companion = Parts->Companion;
    companion.RenderDiaryButton(Episod);
    companion.RenderMapButton(Episod);
    companion.RenderMapOpen(Episod);
    RenderHintSkip();
    RenderFaded(Widgets.RightTop);
    if (Shows().Play == SPanelMode::Story && !IsFinger())
    {
        Parts->Slide.RenderLock();
    }
    Parts->Inventory.RenderArrows();
    if (IsFinger())
    {
        RenderFaded(Widgets.BMove);
    }

    if (!TempPlayer.IsExtras())
    {
        companion.RenderAdditions();
    }
    // Together with the opposite test in RenderPopups this draws the button in one of the two
    // passes, not in both.
    if (!TempPlayer.IsPartReplay()) // else it comes with the pop-ups
    {
        companion.RenderStrategyButton();
    }
    companion.RenderReloadButton(GetSlideOffset());
    companion.RenderDiaryOpening(Episod);
    RenderFaded(Widgets.BMenu);
    companion.RenderDiaryTop();
    companion.RenderDiaryParticles();
    companion.RenderDiaryName();
}

// ---- Over the whole scene

void CGamePanel::RenderPopups()
{
    if (!AutoPlay::HidesHints())
    {
        Parts->HintMarkers.RenderEffects();
    }
    if (!Episod || IsPlaying(Episod))
    {
        GetShownRow().RenderFront(GetSlideOffset(), Parts->Pointer.GetPulsePhase());
    }
    if (!Episod || !Episod->IsDiaryOrMapState())
    {
        RenderSceneNotes();
    }
    PanelNotices::Render();
    if (TempPlayer.IsPartReplay())
    {
        Parts->Companion.RenderStrategyButton();
    }
    if (TempPlayer.IsPlotTimeChangePending())
    {
        Parts->Companion.RenderPlotTimeChange();
    }
}

void CGamePanel::RenderSceneNotes()
{
    RenderShown(g_pHelpMessageWindow);
    RenderShown(g_pBonusGameWindow);
}

// ---- On the cursor

bool CGamePanel::RenderCarriedItem()
{
    const CGamePanelVH::SLayout& layout = Parts->Layout;
    const Vec3 point = Parts->Pointer.GetPoint() + Vec3{0, CursorDepth, 0};
    const Vec3 place = point + (TempPlayer.CursorWindows ? layout.CarriedOffsetWin : layout.CarriedOffset);
    // When the regions answer yes, nothing is drawn here, and the false makes RenderPointer leave
    // out its icons and arrows too. Episod must be set; RenderPointer sees to that with IsPlaying.
    if (Episod->QueryRegions(GetCarriedItem(), place))
    {
        return false;
    }
    if (IsFinger())
    {
        Parts->Carried.RenderLiftedObject(Parts->Pointer.GetPulsePhase());
        return true;
    }
    Parts->Carried.Render(place);
    // Only an item found in the inventory row gets its count beside it; one from a scene or a
    // search list has none.
    if (const SPanelItem* item = Parts->Inventory.Find(GetCarriedItem()))
    {
        item->RenderCount(item->CountLabel.get(), item->Held, point + layout.CarriedOffset, 1);
    }
    return true;
}

void CGamePanel::RenderPointer()
{
    // The order of the tests matters: RenderCarriedItem draws, and may be called only while
    // playing and with something in her hand.
    if (IsPlaying(Episod) && !IsCarryingNothing() && !RenderCarriedItem())
    {
        return;
    }
    const kvtgame::CMouseCursor* cursor = BaseAppSettings.MouseCursor;
    if (!IsFinger() && !IsDialogMode() && cursor && cursor->IsWindow())
    {
        Parts->Pointer.RenderGearIcon();
        Parts->Pointer.RenderPortalArrow();
    }
    Parts->MoveArrows.Render(true);
}
