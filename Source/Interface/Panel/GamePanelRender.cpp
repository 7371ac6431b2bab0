#include "Interface/Panel/GamePanel.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/DialogInterface.h"
#include "Interface/Panel/Parts/PanelNotices.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Interface/Windows/BonusGameWindow.h"
#include "Interface/Windows/GPSubMenuVH.h"
#include "Logic/BaseEpisod.h"
#include "Players/InfoPlayer.h"
#include "Tavo/Gui/MouseCursor.h"

using kvtmath::Vec3;

namespace {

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
    Parts->MoveArrows.Render(false);
    if (Mode == Dialog)
    {
        RenderDialogFrame();
        return 0;
    }

    if (IsDialogSlideMode())
    {
        PlaceCorners(Mode == DialogDown ? DialogSlide : 1 - DialogSlide);
    }
    if (IsFinger() && !TempPlayer.IsExtras() && g_pGPSubMenuVH)
    {
        g_pGPSubMenuVH->RenderShadowLayers();
    }
    RenderFaded(Widgets.RightSide);
    RenderFaded(Widgets.LeftSide);
    if (IsPlaying(Episod))
    {
        Parts->Carried.RenderFlights();
    }
    RenderBoard();
    RenderButtons();
    if (IsDialogSlideMode())
    {
        PlaceCorners(0);
    }

    if (Mode == Dialog2)
    {
        RenderDialogFrame();
        return 0;
    }
    Parts->FloatingTexts.Render(GetSlideOffset(), Mode == Hog);
    if (IsPortalShown())
    {
        Parts->PortalButton.Render(IsCursorOnPortal(BaseAppSettings.MouseCursor) && (!IsFinger() || MouseDown()));
    }
    return 0;
}

void CGamePanel::PlaceCorners(float out)
{
    Parts->Corners.Place(out);
    if (g_pGamePanelVH)
    {
        g_pGamePanelVH->SlideOut(out);
    }
}

void CGamePanel::RenderBoard()
{
    constexpr size_t wordsBesideItems = 4;
    const float offset = GetSlideOffset();
    const float captionAlpha = 1 - PushAlpha;
    switch (Mode)
    {
    case Push:
    case DialogDown:
    case DialogUp:
        RenderFaded(Widgets.Board);
        Parts->Inventory.RenderBack(offset);
        RenderFaded(Widgets.LInventory, PushAlpha);
        break;
    case Hog:
        RenderFaded(Widgets.DarkBoard);
        Parts->HogWords.Render(offset);
        break;
    case Hog2:
        RenderFaded(Widgets.HogBoard);
        Parts->Hog2Push.RenderBack(offset);
        Parts->HogWords.Render(offset, wordsBesideItems, captionAlpha);
        break;
    case HogPush:
    case HogPushForm:
        RenderFaded(Widgets.HogBoard);
        RenderFaded(Widgets.LOstalosUse, captionAlpha);
        Parts->HogPush.RenderBack(offset);
        break;
    case HogSame:
    case Minigame:
        RenderFaded(Widgets.DarkBoard);
        RenderFaded(Widgets.LTextMiniGame, captionAlpha);
        break;
    case MinigamePush:
        RenderFaded(Widgets.DarkBoard);
        RenderFaded(Widgets.MinigameSlot);
        RenderFaded(Widgets.LTextMiniGamePush, captionAlpha);
        Parts->Inventory.RenderBack(offset);
        break;
    case Dialog:
    case Dialog2:
        break;
    }
}

// The widgets of the two forms overlap, so they take turns.
void CGamePanel::RenderButtons()
{
    CGamePanelVH* companion = g_pGamePanelVH;
    if (companion)
    {
        companion->RenderDiaryButton(Episod);
        companion->RenderMapButton(Episod);
        companion->RenderMapOpen(Episod);
    }
    RenderHintSkip();
    RenderFaded(Widgets.RightTop);
    if (Mode == Push && !IsFinger())
    {
        Parts->Slide.RenderLock();
    }
    Parts->Inventory.RenderArrows();
    if (IsFinger())
    {
        RenderFaded(Widgets.BMove);
    }
    if (!companion)
    {
        RenderFaded(Widgets.BMenu);
        return;
    }

    if (!TempPlayer.IsExtras())
    {
        companion->RenderAdditions();
    }
    if (!TempPlayer.IsPartReplay()) // else it comes with the pop-ups
    {
        companion->RenderStrategyButton();
    }
    companion->RenderReloadButton(GetSlideOffset());
    companion->RenderDiaryOpening(Episod);
    RenderFaded(Widgets.BMenu);
    companion->RenderDiaryTop();
    companion->RenderDiaryParticles();
    companion->RenderDiaryName();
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
    PanelNotices::Render();
    if (TempPlayer.IsPartReplay() && g_pBonusGameWindow)
    {
        g_pBonusGameWindow->Render();
    }
    if (TempPlayer.IsPartReplay() && g_pGamePanelVH)
    {
        g_pGamePanelVH->RenderStrategyButton();
    }
    if (TempPlayer.IsPlotTimeChangePending() && g_pGamePanelVH)
    {
        g_pGamePanelVH->RenderPlotTimeChange();
    }
}

// ---- On the cursor

void CGamePanel::RenderCarriedItem()
{
    if (IsPlaying(Episod) && !IsCarryingNothing() && !RenderItemInHand())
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

bool CGamePanel::RenderItemInHand()
{
    const CGamePanelVH::SLayout& layout = Parts->Layout;
    const Vec3 point = Parts->Pointer.GetPoint() + Vec3{0, CursorDepth, 0} +
                       (TempPlayer.CursorWindows ? layout.CarriedOffsetWin : layout.CarriedOffset);
    if (Episod->QueryRegions(GetCarriedItem(), point))
    {
        return false;
    }
    if (IsFinger())
    {
        Parts->Carried.RenderLiftedObject(Parts->Pointer.GetPulsePhase());
        return true;
    }
    Parts->Carried.Render(point);
    if (const SPanelItem* item = Parts->Inventory.Find(GetCarriedItem()))
    {
        item->RenderCount(item->CountLabel.get(), item->Held, point, 1);
    }
    return true;
}
