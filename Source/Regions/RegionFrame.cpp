#include "Regions/BaseRegion.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Particles/ParticleSystem.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// A click with the empty hand beside the frame, its press as well as its release. Not while a puzzle is on show:
// whoever misses its edge would have to begin anew.
bool IsClickedBeside(Cursor cursor, float middle)
{
    constexpr float halfWidth = 470, halfHeight = 308; // of the frame
    constexpr int beside = -2;                         // no entry has this number
    const bool busy =
        g_pGamePanel && (!g_pGamePanel->IsCarryingNothing() || g_pGamePanel->Shows().Play == SPanelMode::Solve);
    if (!cursor || busy)
    {
        return false;
    }
    const kvtmath::Vec3 point = cursor->GetPosition3D();
    if (std::abs(point.x) < halfWidth && std::abs(point.z - middle) < halfHeight)
    {
        return false;
    }
    if (MousePressed())
    {
        g_MouseOwner.NotePress(beside);
    }
    return MouseReleased() && g_MouseOwner.WasPressed(beside);
}

}

int CBaseRegion::Update(float dt, Cursor cursor)
{
    if (Form)
    {
        Form->CBaseWindowAnimation::Update(dt, nullptr); // its decorations; the button is asked below
    }
    if (Life == ELife::Started || Life == ELife::Opening)
    {
        UpdateOpening(dt, cursor);
        return Stay;
    }
    if (Life != ELife::Shown) // UpdateOpenClose steps it while it closes
    {
        return Stay;
    }
    if (CloseResult)
    {
        return std::exchange(CloseResult, 0); // an answer that its opener does not know must not stop it
    }
    if (IsReadyToFinish())
    {
        return Finished;
    }
    if (UpdateCloseButton(dt, cursor))
    {
        return Close;
    }
    if (kvtgame::CParticleSystem* glints = Sparkles->GetZoneSystem())
    {
        glints->Update(dt, nullptr); // close-ups glint at twice the pace of scenes
    }
    UpdateScene(dt, cursor);
    if (g_pGamePanel)
    {
        g_pGamePanel->SetFloatingTextHighlight(this, 1);
    }
    return Stay;
}

// Only once the player has seen, and Ibby has said, everything that followed from what she did.
bool CBaseRegion::IsReadyToFinish()
{
    const auto speaks = [](const SDelayedAction& waiting) { return waiting.Action.Type == ActionType::Tips; };
    return CBaseBack::IsIdle() && !Fades->IsAnyFading() && !Dimmer.IsMoving() && FlushDeferredActions() &&
           std::ranges::none_of(DelayedActions, speaks) && HasNothingLeft();
}

bool CBaseRegion::UpdateCloseButton(float dt, Cursor cursor)
{
    const auto beside = [&] {
        return OwnerScene && IsClosable() && IsClickedBeside(g_MouseOwner.Pass(cursor, *this), GetViewOffsetY());
    };
    const Cursor onButton = g_MouseOwner.Pass(cursor, *this, EMouseOwner::CloseButton);
    const bool clicked = !IsCovered() && (Clicked(CloseButton, dt, onButton) || beside()); // the one above may share it
    const bool hint = Queue->GetHintText() == L"HintCloseRegion";
    const bool free = hint || (CBaseBack::IsIdle() && FlushDeferredActions());
    if (!CloseRequest && !(clicked && free && CanPick()))
    {
        return false;
    }
    CloseRequest = false;
    return MayClose();
}

bool CBaseRegion::MayClose()
{
    if (Episode)
    {
        Episode->RunAction(L"a_hide_HintCloseRegion");
    }
    return true;
}

// ---- Drawing

int CBaseRegion::Render()
{
    if (RenderOwner)
    {
        return 0;
    }
    if (OwnerScene)
    {
        Dimmer.Render(1);
    }
    RenderPicture();
    Camera->GetTrip().RenderHole();
    return 0;
}

int CBaseRegion::RenderOverlay()
{
    if (RenderOwner)
    {
        RenderPicture();
        Dimmer.Render(1);
        Camera->GetTrip().RenderHole();
    }
    RenderEntries(1);
    Debug->RenderSelectedTriangle();
    return CBaseBack::RenderOverlay(); // received item, hint text, overlay fade
}

void CBaseRegion::RenderPicture()
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    render->SetChangingSize(Life != ELife::Shown);
    RenderEntries(0);
    RenderSwirls();
    Sparkles->RenderSparkles();
    if (Form && ShowFrame)
    {
        RenderFrame();
    }
    render->SetChangingSize(false);
}

// Close-ups share it, so its button is hidden only for the moment.
void CBaseRegion::RenderFrame()
{
    const bool hidesButton = !Closable && IsShown(CloseButton);
    if (hidesButton)
    {
        CloseButton->SetVisible(false);
    }
    Form->Render();
    if (hidesButton)
    {
        CloseButton->SetVisible(true);
    }
}

void CBaseRegion::RenderDimmer(float factor)
{
    if (!OwnerScene)
    {
        Dimmer.Render(factor);
    }
}
