#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Pointer.h"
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
    UpdateScene(dt, cursor, 0);
    return 0;
}

void CBaseBack::UpdateScene(float dt, Cursor cursor, int force)
{
    RunDueActions(dt);
    UpdateZoneSparkles(dt);
    UpdateObjects(dt, cursor, force);
    UpdateLogic(dt, cursor);
    UpdateCameraMove(dt, false);
    UpdateAlphaFades(dt, 1);
    UpdateWait(dt);
    UpdateBackFade(dt);
    UpdateTransition(dt);
    UpdateOverlayFade(dt);
    UpdateZoneHighlights(dt);
    UpdateSounds(dt);
    UpdateHintText(dt, cursor);
    UpdateItemMenu(dt, cursor);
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

int CBaseBack::UpdateObjects(float dt, Cursor cursor, int force)
{
    UpdateDebugSelection();
    for (SBackObject& entry : Entries)
    {
        UpdateEntry(entry, dt, cursor, !entry.KeepModelMatrix);
    }

    const bool clicked = Pointer(*this, cursor).Released;
    const bool free = cursor && !force && DebugPick == EDebugPick::None && CanPick();
    const int nearest = free ? UpdateMouse(dt, cursor, clicked) : -1;
    if (SceneForm)
    {
        SceneForm->Update(dt, free ? cursor : nullptr);
    }
    if (clicked || g_AutoPlayMode == 0)
    {
        AutoPlayTarget = -1;
    }
    DebugFind = false;
    Turn(PulsePhase, dt);
    return nearest;
}

int CBaseBack::UpdateMouse(float dt, Cursor cursor, bool clicked)
{
    HoverTipKind = EHoverTip::None;
    if (DebugFind)
    {
        FindAllPieces(cursor);
    }
    const int nearest = PickEntry(cursor, clicked);
    if (g_pGamePanel && nearest >= 0 && nearest == TransitionTarget && GetBlockingMode() == ModeTransition)
    {
        g_pGamePanel->UpdateCursor(dt, cursor);
    }
    if (clicked && nearest < 0)
    {
        NoteMiss(cursor);
    }
    if (HoverTipKind != EHoverTip::None)
    {
        ShowItemCountTip(HoverTipItem, true, HoverTipKind == EHoverTip::TooFewPieces);
    }
    return nearest;
}

// Of all meshes under the cursor the nearest one gets the mouse, those marked so also behind others.
int CBaseBack::PickEntry(Cursor cursor, bool clicked)
{
    const kvtmath::Vec3 point = cursor->GetPosition3D();
    int nearest = -1;
    float nearestY = std::numeric_limits<float>::lowest();
    std::vector<int> always;
    for (int i = 0; i < int(Entries.size()); ++i)
    {
        const SBackObject& entry = Entries[size_t(i)];
        float y = 0;
        if (!entry.CanBePicked() || !entry.Update || !entry.Triangle || !entry.Triangle->PickOrthoPointY(point, y))
        {
            continue;
        }
        if (entry.PickAlways)
        {
            always.push_back(i);
        }
        // The way back may lie over other things; automatic play takes it only when it was sent there.
        const bool wayBack = g_AutoPlayMode != 0 && clicked && entry.Triangle.get() == g_pPortalTriangle;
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
            OnMouseClick(entry, clicked, cursor);
        }
    }
    if (CanPick()) // the others may have started something
    {
        OnMouseClick(nearest, clicked, cursor);
    }
    return nearest;
}

// Clicking wildly costs the record of the quick find.
void CBaseBack::NoteMiss(Cursor cursor)
{
    if (ModeStack.empty() && g_pGamePanel && g_pGamePanel->GetMode() == CGamePanel::HogPushForm &&
        !IsCursorOnPanel(cursor))
    {
        TempPlayer.QuickFindMiss = 1;
    }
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
