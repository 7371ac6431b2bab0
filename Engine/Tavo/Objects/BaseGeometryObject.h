#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Objects/BaseObject.h"

#include <vector>

namespace kvtgame {

using kvtmath::AABBox3;
using kvtmath::Mat4;
using kvtmath::Rect2;
using kvtmath::Vec3;

enum class ESpace // that a box is measured in
{
    Own,    // the object's frame
    Parent, // by A alone
    View    // by T
};

// An object with a place in its parent's frame. Its own placement A is scale, turn and place; the parent hands down
// its matrix P (SetWorldMatrix3D); the object is drawn and hit by T = A x P. Places and angles are kept as they were
// set and never taken back out of a matrix: puzzles compare them exactly.
class CBaseGeometryObject : public CBaseObject
{
public:
    // Every setter ends in UpdateTempMatrix, and all forms of one value go through its virtual setter: a class that
    // overrides that one has caught them all.
    virtual void SetPosition3D(const Vec3& position);
    virtual Vec3 GetPosition3D() const;
    void SetPositionX3D(float x);
    void SetPositionY3D(float y);
    void SetPositionZ3D(float z);
    void AddPosition3D(const Vec3& d);
    void AddPositionX3D(float d);
    void AddPositionZ3D(float d);

    virtual void SavePos();
    virtual Vec3 GetSavePos() const;
    float GetSavePosX() const { return GetSavePos().x; }
    float GetSavePosZ() const { return GetSavePos().z; }
    void LoadPos();
    void LoadPosX();
    void LoadPosZ();

    // Turn: by angles (applied x, y, z), by direction and up, or by a matrix; the last call holds.
    virtual void SetAngleAxisY(float angle);                   // radians, counter-clockwise on the screen
    float GetAngleAxisY() const { return Placement.Angles.y; } // the sum of what was set and added
    void RotateAxisY(float angle);
    void SetAngleAxisX(float angle);
    void SetAngleAxisZ(float angle);
    virtual void SetDirection3D(const Vec3& direction); // (0, 0, 1): not turned. Zero and NaN keep the last good turn
    Vec3 GetDirection3D() const;
    virtual void SetUp3D(const Vec3& up);
    virtual void SetOrientationMatrix3D(const Mat4& m); // taken as it is, also when it squeezes

    virtual void SetScale(const Vec3& scale); // negative: mirrored
    virtual Vec3 GetScale() const { return Placement.Scale; }
    void SetScaleX(float scale);
    void SetScaleY(float scale);
    void SetScaleZ(float scale);

    virtual void SetLocationMatrix3D(const Mat4& m); // A as a whole; the scale is part of it and reads 1
    Mat4 GetLocationMatrix3D() const;
    virtual void SetWorldMatrix3D(const Mat4& m);
    const Mat4& GetWorldMatrix3D() const { return World; }
    const Mat4& GetTempMatrix3D() const { return Temp; }
    virtual void UpdateTempMatrix();     // overrides call the base, then hand T to their children as P
    virtual void LoadTransformForMesh(); // back to the home placement; P becomes the identity

    virtual void SetRender2D(bool on); // at rest: a model that is neither turned nor scaled stands on whole pixels
    bool GetRender2D() const { return Render2D; }
    virtual AABBox3 GetAABBoxPr() const;                      // in its own frame; empty here
    virtual AABBox3 GetAABBox(ESpace space) const;            // around all eight corners
    virtual bool InRect(const Rect2& rect) const;             // its box meets the rectangle in x and z
    virtual std::vector<std::wstring> GetModelsNames() const; // scene models that this object draws itself
    void SetPriority(int level) { Priority = level; }
    bool IsUpdateForPriority() const { return true; } // a desktop is always fast enough

    // The last step of every loader: saves the place, then takes the placement of this moment as home.
    void SaveHome();

private:
    struct SPlacement
    {
        Vec3 Position, SavedPosition;
        Vec3 Angles;
        Vec3 Direction{0, 0, 1}, Up{0, 1, 0};
        Vec3 Scale{1, 1, 1};
        Mat4 Turn;
    };

    void TurnByAngles();
    void TurnByDirection();

    SPlacement Placement, Home;
    Mat4 World, Temp;
    int Priority = 3; // normal
    bool Render2D = false;
};

}
