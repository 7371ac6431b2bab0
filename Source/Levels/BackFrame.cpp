#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

void Turn(float& phase, float by)
{
    phase = std::fmod(phase + by, FullTurn);
}

bool IsPieceMesh(Str name) // of a complex zone
{
    return name.starts_with(L"TK") || name.starts_with(L"THK");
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
        UpdateEntry(entry, dt, nullptr);
    }
}

void CBaseBack::UpdateEntry(SBackObject& entry, float dt, Cursor cursor)
{
    if (entry.Object && entry.Visible && entry.Update && !entry.TypeDriven)
    {
        if (entry.RotateSpeed != 0)
        {
            entry.Object->RotateAxisY(entry.RotateSpeed * dt);
        }
        if (!entry.KeepModelMatrix)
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
    HoverTipKind = -1;
    HoverTipItem.clear();
    if (g_AutoPlayMode == 0)
    {
        AutoPlayTarget = -1;
    }
    UpdateDebugSelection();
    for (SBackObject& entry : Entries)
    {
        UpdateEntry(entry, dt, cursor);
    }

    const auto* mouse = CGlobalMouseGetInstance2();
    const bool clicked = mouse && mouse->IsButton(0, 4);
    const bool free = cursor && !force && !DebugPick && CanPick();
    int nearest = -1;
    if (free)
    {
        nearest = PickEntry(cursor, clicked);
        if (g_pGamePanel && nearest >= 0 && nearest == TransitionTarget && GetBlockingMode() == ModeTransition)
        {
            g_pGamePanel->UpdateCursor(dt, cursor);
        }
        if (clicked && nearest < 0)
        {
            NoteMiss(cursor);
        }
    }
    DebugFind = false;
    if (HoverTipKind > 0)
    {
        ShowItemCountTip(HoverTipItem, true, HoverTipKind == 2);
    }

    if (SceneForm)
    {
        SceneForm->Update(dt, free ? cursor : nullptr);
    }
    if (clicked)
    {
        AutoPlayTarget = -1;
    }
    Turn(PulsePhase, dt);
    return nearest;
}

// Of all meshes under the cursor the nearest one gets the mouse, those marked so also behind others.
int CBaseBack::PickEntry(Cursor cursor, bool clicked)
{
    const kvtmath::Vec3 point = cursor->GetPosition3D();
    int nearest = -1;
    float nearestY = -10000;
    std::vector<int> pieces, always;
    for (int i = 0; i < int(Entries.size()); ++i)
    {
        const SBackObject& entry = Entries[size_t(i)];
        if (!entry.Open || !entry.Update || !entry.Triangle || entry.ZoneState != 1)
        {
            continue;
        }
        if (DebugFind && IsPieceMesh(entry.TriangleModel))
        {
            pieces.push_back(i);
        }
        float y = 0;
        if (!entry.Triangle->PickOrthoPointY(point, y))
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

    for (const int piece : pieces)
    {
        OnEmptyClick(piece, true, cursor);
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
        !g_pGamePanel->IsCursorOverInterface(cursor, 1, 1, 1))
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
    // Nothing beyond the edges of the picture may show. Scenes are at least as high as the design area.
    if (Rest.Scale >= 1)
    {
        const float halfWidth = BaseAppSettings.ScreenWidth / 2, halfHeight = BaseAppSettings.ScreenHeight / 2;
        const float sideways = halfWidth * (Rest.Scale - 1);
        const float upwards = std::max(384.f, halfHeight) * Rest.Scale - halfHeight;
        Rest.Pan.x = std::clamp(Rest.Pan.x, -sideways, sideways);
        Rest.Pan.z = std::clamp(Rest.Pan.z, -upwards, upwards);
    }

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
