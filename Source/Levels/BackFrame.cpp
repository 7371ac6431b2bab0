/*
 * Steps a scene once a frame and hands the camera's matrix to what stands in it. UpdateScene sets
 * the order: due actions first, then objects and mouse, then fades, highlights, sounds and the
 * queue. UpdateObjects moves the entries before it looks at the mouse, so clicks meet them at this
 * frame's places. The matrix is passed on in GiveWorldMatrix, either to all entries that take it
 * or just to those that follow the camera.
 */
#include "Levels/BaseBack.h"

#include "App/Source/DevConsole.h"
#include "Levels/MouseOwner.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneClicks.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Levels/SceneKit/Pointer.h"
#include "Tavo/Gui/GUIForm.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleSystem.h"

#include <cmath>

using kvtmath::FullTurn;

namespace {

void Turn(float& phase, float by)
{
    // Kept within one turn, since a phase that grew for hours would lose precision as a float. The
    // sign stays, so a negative speed turns the other way.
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
    // Objects and logic get the cursor as the mouse owner passes it on; the queue below gets the
    // one that came in.
    const Cursor own = g_MouseOwner.Pass(cursor, *this);
    RunDueActions(dt);
    Sparkles->UpdateZoneSparkles(dt);
    UpdateObjects(dt, own);
    UpdateLogic(dt, own);
    Fades->UpdateAlphaFades(dt, 1);
    Dimmer.Update(dt);
    Highlights->UpdateZoneHighlights(dt);
    Sounds->UpdateSounds(dt);
    Queue->Update(dt, cursor);
    Tips->UpdateHintAppearance(*this);
    Debug->PollDebugKeys();
}

void CBaseBack::UpdateLogic(float dt, Cursor)
{
    Sparkles->UpdateParticles(dt);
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
        // Steps the models that keep their own matrix too, which UpdateObjects leaves out, and
        // passes no cursor.
        UpdateEntry(entry, dt, nullptr, true);
    }
}

void CBaseBack::UpdateEntry(SBackObject& entry, float dt, Cursor cursor, bool stepsModel)
{
    // Hidden or stopped entries neither turn nor step their model. The swing below does not ask
    // for these flags and runs on.
    if (entry.Object && entry.Visible && entry.Update)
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

void CBaseBack::UpdateObjects(float dt, Cursor cursor)
{
    Debug->UpdateDebugSelection();
    for (SBackObject& entry : Entries)
    {
        // A model with its own matrix is not stepped here, but its turning and swinging still are.
        UpdateEntry(entry, dt, cursor, !entry.KeepModelMatrix);
    }

    const bool free = cursor && !Debug->IsChoosing() && CanPick();
    if (free)
    {
        Clicks->UpdateMouse(cursor);
    }
    if (SceneForm)
    {
        // The form gets its time in any case; without a free mouse it just sees no cursor.
        SceneForm->Update(dt, free ? cursor : nullptr);
    }
    // The target of the automatic play lasts until the mouse is released, and does not outlive
    // that mode.
    if (Pointer(*this, cursor).Released || g_AutoPlayMode == 0)
    {
        Clicks->SetAutoPlayTarget(-1);
    }
    Debug->ForgetFind();
}

// ---- The scene's matrix

void CBaseBack::ApplyWorldMatrix()
{
    GiveWorldMatrix(false);
}

void CBaseBack::UpdateCameraMatrix()
{
    // The camera has to compute its matrix first, or the followers would get the last one.
    Camera->UpdateMatrix();
    GiveWorldMatrix(true);
}

void CBaseBack::GetCameraMatrix(kvtmath::Mat4& out) const
{
    out = Camera->GetMatrix();
}

kvtmath::Vec3 CBaseBack::ScenePoint(Cursor cursor) const
{
    if (!cursor)
    {
        return {};
    }
    // The inverse matrix takes the cursor from the world into the scene's own coordinates, where
    // the height is then dropped. Without a cursor the answer is the origin.
    kvtmath::Vec3 point = kvtmath::Transform(cursor->GetPosition3D(), kvtmath::InverseMatrix4x4(Camera->GetMatrix()));
    point.y = 0;
    return point;
}

void CBaseBack::LockCamera()
{
    Camera->Lock();
}

void CBaseBack::ResetCamera(float vertical, bool atOnce)
{
    Camera->GlideToRest(vertical, atOnce);
}

void CBaseBack::FitToViewHeight(float height)
{
    Camera->FitToViewHeight(height);
}

void CBaseBack::SetViewOffset(const kvtmath::Mat4& offset)
{
    Camera->SetOffset(offset);
}

void CBaseBack::GiveWorldMatrix(bool followersOnly)
{
    const kvtmath::Mat4& matrix = Camera->GetMatrix();
    for (SBackObject& entry : Entries)
    {
        if (entry.KeepMatrices || (followersOnly && !entry.FollowCamera))
        {
            continue;
        }
        if (entry.Triangle)
        {
            entry.Triangle->SetWorldMatrix3D(matrix);
        }
        // A model that keeps its own matrix is left out, though its hit mesh has just received the
        // scene's.
        if (entry.Object && !entry.KeepModelMatrix)
        {
            entry.Object->SetWorldMatrix3D(matrix);
        }
    }
    // The glints and the form get the matrix on both paths, also when only followers are served.
    if (kvtgame::CParticleSystem* glints = Sparkles->GetZoneSystem())
    {
        glints->SetWorldMatrix3D(matrix);
    }
    if (SceneForm)
    {
        SceneForm->SetWorldMatrix3D(matrix);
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
    if (kvtgame::CParticleSystem* glints = Sparkles->GetZoneSystem())
    {
        glints->SetAlpha(alpha);
    }
    // Highlights keep this as a factor of their own, since their drawing sets the model's alpha
    // anew from it.
    Highlights->SetZoneHighlightAlpha(alpha);
}
