/*
 * Passes the panel's hint and skip calls on to the button set in HintSkip and to HintMarkers,
 * adding what the panel itself knows: the mode, the episode and the player's settings. The mode
 * picks one of three timers, and recharge, update and render each ask for it anew, so the button
 * follows a change of mode without being told. Markers either point at a place in a scene or at an
 * item's slot on the panel.
 */
#include "Interface/Panel/GamePanel.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Players/InfoPlayer.h"

using kvtmath::Vec3;

namespace {

constexpr const wchar_t* HintSound = L"I_Poyavlenie_podskazki_1";

// What the button in the corner is in this mode.
CRecharge::ETimer GetTimer(const CGamePanel& panel)
{
    // Story and Listen both end in Hint. MinigamePush plays as Solve and so gets Skip, HogSame
    // plays as Search and gets HogHint.
    const SPanelMode::EPlay play = panel.Shows().Play;
    return play == SPanelMode::Solve    ? CRecharge::Skip
           : play == SPanelMode::Search ? CRecharge::HogHint
                                        : CRecharge::Hint;
}

}

// ---- Hint and skip buttons

void CGamePanel::ApplyHintTime()
{
    Parts->HintSkip.Get(CRecharge::Hint).Rescale(float(TempPlayer.HintTime));
}

void CGamePanel::ApplyHintTimeHog()
{
    Parts->HintSkip.Get(CRecharge::HogHint).Rescale(float(TempPlayer.HintTime));
}

void CGamePanel::ApplySkipTime()
{
    Parts->HintSkip.Get(CRecharge::Skip).Rescale(float(TempPlayer.SkipTime));
}

void CGamePanel::ApplyDifficulty()
{
    constexpr float developersWait = 3; // seconds
    Parts->HintSkip.ApplyDifficulty();
    if (Parts->Cheats.DevFlag)
    {
        // Comes after ApplyDifficulty, so that the short wait replaces the lengths of the
        // difficulty.
        Parts->HintSkip.SetAllLengths(developersWait);
    }
    UpdateHintSkipRecharge(0);
}

// Nothing recharges while people talk.
void CGamePanel::UpdateHintSkipRecharge(float dt)
{
    if (!IsDialogMode())
    {
        Parts->HintSkip.UpdateRecharge(GetTimer(*this), dt);
    }
}

void CGamePanel::UpdateHintSkip(float dt, Cursor cursor, Str tipKey, bool tipOpen)
{
    const bool autoPlayIsBusy = g_AutoPlayTargetPending || Parts->HintMarkers.HasAutoPlayReport();
    // Episod is dereferenced here, so an episode must be set before this is called.
    Parts->HintSkip.Update(GetTimer(*this), {dt, cursor, *Episod, tipKey, tipOpen, IsMagicMachineBack, autoPlayIsBusy});
}

void CGamePanel::RenderHintSkip()
{
    Parts->HintSkip.Render(GetTimer(*this), IsMagicMachineBack);
}

Vec3 CGamePanel::GetHintButtonPos() const
{
    return Parts->HintSkip.GetHintPos();
}

// ---- Markers

void CGamePanel::ShowHintMarker(const Vec3& point, kvtgame::CBaseGeometryObject* target, int index, CBaseBack* owner)
{
    // Valid indices run from 0 to MarkerCount - 1; with another one there is neither marker nor
    // sound.
    if (index < 0 || index >= CHintMarkers::MarkerCount)
    {
        return;
    }
    std::optional<kvtgame::CStaticObject3D> arrow = Parts->Pointer.MakeArrow(target);
    if (arrow)
    {
        arrow->SetPosition3D(target->GetPosition3D());
    }
    Parts->HintMarkers.Show(index, point, owner, std::move(arrow));
    PlaySound(HintSound);
}

void CGamePanel::ShowHintMarkerMap(const Vec3& point, kvtgame::CBaseGeometryObject* target, int index)
{
    ShowHintMarker(point, target, index, nullptr);
}

void CGamePanel::ShowHintOnItem(Str name)
{
    PlaySound(HintSound);
    // Asked before the test, because the call also scrolls the inventory to the item. With the
    // item in her hand the row still moves, and just the marker is left out.
    const Vec3 place = GetItemScreenPos(name, true);
    if (!IsCarrying(name))
    {
        Parts->HintMarkers.ShowOnPanel(place);
    }
}

void CGamePanel::HideHintMarkers()
{
    Parts->HintMarkers.Hide();
}

void CGamePanel::StopHintParticles()
{
    Parts->HintMarkers.StopParticles();
}

bool CGamePanel::RenderHintMarkers()
{
    return Parts->HintMarkers.RenderTarget();
}
