#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/MouseOwner.h"
#include "Levels/SceneKit/Pointer.h"
#include "Logic/Challenge.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numbers>

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

void Turn(float& phase, float by)
{
    phase = std::fmod(phase + by, FullTurn);
}

}

int CBaseBack::Update(float dt, Cursor cursor)
{
    UpdateScene(dt, cursor);
    return 0;
}

void CBaseBack::UpdateScene(float dt, Cursor cursor)
{
    const Cursor own = g_MouseOwner.Pass(cursor, *this);
    RunDueActions(dt);
    UpdateZoneSparkles(dt);
    UpdateObjects(dt, own);
    UpdateLogic(dt, own);
    UpdateCameraMove(dt, false);
    UpdateAlphaFades(dt, 1);
    UpdateWait(dt);
    UpdateBackFade(dt);
    UpdateTransition(dt);
    UpdateOverlayFade(dt);
    UpdateZoneHighlights(dt);
    UpdateSounds(dt);
    UpdateHintText(dt, g_MouseOwner.Pass(cursor, EMouseOwner::TipBox));
    UpdateItemMenu(dt, g_MouseOwner.Pass(cursor, EMouseOwner::ItemWindow));
    UpdateHintAppearance();
    PollDebugKeys();
}

// Classes of scenes call this at the end of their own.
void CBaseBack::UpdateLogic(float dt, Cursor)
{
    for (kvtgame::CParticleSystem* sparkles : {SparklesA, SparklesB})
    {
        if (sparkles)
        {
            sparkles->Update(dt, nullptr);
        }
    }
}

int CBaseBack::UpdateAnimations(float dt, Cursor)
{
    UpdateEntryAnimations(dt);
    return 0;
}

// ---- Objects and mouse

void CBaseBack::UpdateEntryAnimations(float dt)
{
    for (SBackObject& entry : Entries)
    {
        UpdateEntry(entry, dt, nullptr, true);
    }
}

void CBaseBack::UpdateEntry(SBackObject& entry, float dt, Cursor cursor, bool stepsModel)
{
    if (entry.Object && entry.Visible && entry.Update && !entry.TypeDriven)
    {
        if (entry.RotateSpeed != 0)
        {
            entry.Object->RotateAxisY(entry.RotateSpeed * dt);
        }
        if (stepsModel)
        {
            entry.Object->Update(dt, cursor);
        }
    }
    if (entry.SwingSpeed != 0 && entry.Object)
    {
        Turn(entry.SwingPhase, entry.SwingSpeed * dt);
        const float sway = std::sin(entry.SwingPhase);
        entry.Object->SetPosition3D(entry.SwingBase + kvtmath::Vec3{sway * entry.SwingAmplitude, 0, sway});
    }
}

int CBaseBack::UpdateObjects(float dt, Cursor cursor)
{
    UpdateDebugSelection();
    for (SBackObject& entry : Entries)
    {
        UpdateEntry(entry, dt, cursor, !entry.KeepModelMatrix);
    }

    const bool free = cursor && DebugPick == EDebugPick::None && CanPick();
    const int nearest = free ? UpdateMouse(dt, cursor) : -1;
    if (SceneForm)
    {
        SceneForm->Update(dt, free ? cursor : nullptr);
    }
    if (Pointer(*this, cursor).Released || g_AutoPlayMode == 0)
    {
        AutoPlayTarget = -1;
    }
    DebugFind = false;
    Turn(PulsePhase, dt);
    return nearest;
}

int CBaseBack::UpdateMouse(float dt, Cursor cursor)
{
    HoverTipKind = EHoverTip::None;
    if (DebugFind)
    {
        FindAllPieces(cursor);
    }
    const Pointer pointer(*this, cursor);
    if (pointer.Pressed)
    {
        g_Challenge.TurnBack();
    }
    const int nearest = PickEntry(cursor);
    if (g_pGamePanel && nearest >= 0 && nearest == TransitionTarget && GetBlockingMode() == ModeTransition)
    {
        g_pGamePanel->UpdateCursor(dt, cursor);
    }
    if (pointer.Released && nearest < 0 && ModeStack.empty() && g_pGamePanel &&
        g_pGamePanel->Shows().Row == SPanelMode::Outlines)
    {
        g_Challenge.NoteMiss();
    }
    if (HoverTipKind != EHoverTip::None)
    {
        ShowItemCountTip(HoverTipItem, true, HoverTipKind == EHoverTip::TooFewPieces);
    }
    return nearest;
}

// Of all meshes under the cursor the nearest one gets the mouse, those marked so also behind others.
int CBaseBack::PickEntry(Cursor cursor)
{
    const Pointer pointer(*this, cursor);
    const bool clicks = pointer.Down || pointer.Released;
    int nearest = -1;
    float nearestY = std::numeric_limits<float>::lowest();
    std::vector<int> always;
    for (int i = 0; i < int(Entries.size()); ++i)
    {
        const SBackObject& entry = Entries[size_t(i)];
        float y = 0;
        if (!entry.CanBePicked() || !entry.Update || !entry.Triangle ||
            !entry.Triangle->PickOrthoPointY(pointer.View, y))
        {
            continue;
        }
        if (entry.PickAlways)
        {
            always.push_back(i);
        }
        // The way back may lie over other things; automatic play takes it only when it was sent there.
        const bool wayBack = g_AutoPlayMode != 0 && clicks && entry.Triangle.get() == g_pPortalTriangle;
        if (y > nearestY && (!wayBack || i == AutoPlayTarget))
        {
            nearest = i;
            nearestY = y;
        }
    }

    for (const int entry : always)
    {
        if (entry != nearest)
        {
            OnMouseClick(entry, cursor);
        }
    }
    if (CanPick()) // the others may have started something
    {
        OnMouseClick(nearest, cursor);
    }
    return nearest;
}

// ---- The scene's matrix

void CBaseBack::ApplyWorldMatrix()
{
    GiveWorldMatrix(false);
}

void CBaseBack::UpdateCameraMatrix()
{
    Rest.KeepInside(BaseAppSettings.ScreenWidth, BaseAppSettings.ScreenHeight);

    const float zoom = Travel.GetZoom();
    const kvtmath::Vec3 shift = Rest.Pan - Travel.GetOffset() * zoom;
    WorldMatrix = ViewOffsetMatrix;
    WorldMatrix.m[0] += zoom + Rest.Scale - 2;
    WorldMatrix.m[10] += zoom + Rest.Scale - 2;
    WorldMatrix.m[12] += shift.x;
    WorldMatrix.m[14] += shift.z + GetViewOffsetY();
    GiveWorldMatrix(true);
}

void CBaseBack::GiveWorldMatrix(bool followersOnly)
{
    for (SBackObject& entry : Entries)
    {
        if (entry.KeepMatrices || (followersOnly && !entry.FollowCamera))
        {
            continue;
        }
        if (entry.Triangle)
        {
            entry.Triangle->SetWorldMatrix3D(WorldMatrix);
        }
        if (entry.Object && !entry.KeepModelMatrix)
        {
            entry.Object->SetWorldMatrix3D(WorldMatrix);
        }
    }
    if (SparklesB)
    {
        SparklesB->SetWorldMatrix3D(WorldMatrix);
    }
    if (SceneForm)
    {
        SceneForm->SetWorldMatrix3D(WorldMatrix);
    }
}

void CBaseBack::SetAlphaAll(float alpha)
{
    for (SBackObject& entry : Entries)
    {
        if (entry.Object)
        {
            entry.Object->SetAlpha(alpha);
        }
    }
    if (SparklesB)
    {
        SparklesB->SetAlpha(alpha);
    }
    SetZoneHighlightAlpha(alpha);
}
