#pragma once

#include "Cursor.h"
#include "Helpers/source/PanZoom.h"
#include "Levels/Parts/CameraTravel.h"

class CBaseBack;
struct SBackObject;

// What the player sees of a scene: its picture at rest, which she may zoom and drag, the glide back there, and the
// trips on which scripts send the camera. The scene's matrix is made of all of them.
class CSceneCamera
{
public:
    explicit CSceneCamera(CBaseBack& scene) : Scene(scene) {}

    void Reset(bool locked);                       // at rest, for the next visit
    void TakeHole(kvtgame::CStaticObject3D* hole); // of the game panel, for the trips
    const kvtmath::Mat4& GetMatrix() const { return Matrix; }
    void UpdateMatrix();                                // from where the camera stands now
    void Pose(float scale, const kvtmath::Vec3& place); // of a close-up that opens or closes

    // ---- At rest
    void Lock() { Locked = true; } // neither zoom nor drag, and hints do not move the picture
    bool IsLocked() const { return Locked; }
    void StepByHand(Cursor cursor);
    void GlideToRest(float vertical, bool atOnce); // -1 to 1: to the lower or upper end of a picture that is too high
    void GlideToSee(const SBackObject& entry, const kvtmath::Vec3& place);
    void UpdateGlide(float dt);
    void FitToViewHeight(float height);                                 // a scene that is higher becomes smaller
    void SetOffset(const kvtmath::Mat4& offset) { OwnOffset = offset; } // by the scene's class, until the next visit

    // ---- Trips. They are steps of the scene's queue, which ends them; a scene that is being left needs none.
    bool GoTo(const CCameraTravel::STrip& trip);   // false: it is away already
    bool JumpTo(const CCameraTravel::STrip& trip); // stands there at once; false: it is on its way to another place
    void MoveTo(const kvtmath::Vec3& point);       // while it holds
    bool Return();                                 // false unless it holds
    void EndTrip();                                // back at once
    void UpdateTrip(float dt);
    const CCameraTravel& GetTrip() const { return Trip; }

private:
    CBaseBack& Scene;
    kvtmath::Mat4 Matrix, OwnOffset;
    bool Locked = true;
    PanZoom Rest;
    float GlideLeft = 0; // 1 to 0: how far the way to rest still is
    PanZoom GlideFrom;
    kvtmath::Vec3 GlideTo;
    CCameraTravel Trip;
};
