#include "Levels/BaseLevel.h"

#include "Interface/Menus/BeyondMenu.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/DialogManager.h"

#include <utility>

int CBaseLevel::Update(float dt, Cursor cursor)
{
    const bool covered = IsCovered();
    Camera->UpdateGlide(dt);
    LateClicks.Age += dt;
    if (CBaseBack::IsIdle() || GetBlockingMode() == ModeWait)
    {
        Camera->StepByHand(g_MouseOwner.Pass(cursor, *this));
    }
    ResetPanelHover();
    UpdateScene(dt, IsLateClick(cursor) ? nullptr : cursor);
    if (g_pGamePanel && !covered) // else the episode steps it
    {
        g_pGamePanel->Update(dt, cursor);
    }
    if (g_pDialogManager)
    {
        g_pDialogManager->Update(dt, cursor);
    }
    return 0;
}

int CBaseLevel::UpdateInBackground(float dt, Cursor cursor)
{
    UpdateEntryAnimations(dt);
    UpdateLogic(dt, nullptr);
    Camera->UpdateTrip(dt);
    if (g_pGamePanel)
    {
        g_pGamePanel->UpdateSlide(dt, cursor);
    }
    return 0;
}

void CBaseLevel::ResetPanelHover()
{
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorType(ECursorKind::Plain);
        g_pGamePanel->SetShowCursorIcon(false);
    }
}

void CBaseLevel::GetCameraMatrix(kvtmath::Mat4& out) const
{
    if (const CBaseRegion* region = GetOpenRegion())
    {
        region->GetCameraMatrix(out);
        return;
    }
    CBaseBack::GetCameraMatrix(out);
}

// ---- Drawing: the panel lies between the two layers of the scene, and a close-up below it

int CBaseLevel::Render()
{
    RenderOwnEntries(0);
    Debug->RenderSelectedTriangle();
    RenderSwirls();
    if (!IsObjectVisible(L"S_Dim")) // something lies open over the room
    {
        Sparkles->RenderSparkles();
    }
    Dimmer.Render(1);
    Camera->GetTrip().RenderHole();
    if (CBaseRegion* region = GetShownRegion())
    {
        region->Render();
    }
    if (IsCovered())
    {
        constexpr float darker = 1.2f;
        Episode->RenderGlobalRegionDimmer(darker);
    }
    if (g_pGamePanel && !NoPanelPass)
    {
        g_pGamePanel->Render();
    }
    RenderOwnEntries(1);
    if (CBaseRegion* region = GetShownRegion())
    {
        region->RenderOverlay();
    }
    return 0;
}

// The developers' picture of the hit meshes would be in the way of a close-up.
void CBaseLevel::RenderOwnEntries(int pass)
{
    const bool before = Debug->AreZonesShown();
    Debug->ShowZones(before && !IsRegionOpen());
    RenderEntries(pass);
    Debug->ShowZones(before);
}

int CBaseLevel::RenderOverlay()
{
    RenderItemMenu();
    if (g_pGamePanel && !NoPanelPass)
    {
        g_pGamePanel->RenderPopups();
    }
    if (g_pDialogManager && !IsShown(g_pBeyondMenu)) // the words about a small thing wait behind what is explained
    {
        g_pDialogManager->Render();
    }
    Queue->Render();
    if (g_pGamePanel && !NoPanelPass)
    {
        g_pGamePanel->RenderPointer();
    }
    return 0;
}

void CBaseLevel::RenderWithoutPanel()
{
    const bool before = std::exchange(NoPanelPass, true);
    Render();
    NoPanelPass = before;
}

void CBaseLevel::RenderOverlayWithoutPanel()
{
    const bool before = std::exchange(NoPanelPass, true);
    RenderOverlay();
    NoPanelPass = before;
}

void CBaseLevel::RenderBackAndPanel()
{
    RenderEntries(0);
    if (g_pGamePanel)
    {
        g_pGamePanel->Render();
        g_pGamePanel->RenderPopups();
    }
}
