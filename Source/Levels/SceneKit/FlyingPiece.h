#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Pieces.h"

// A piece that is sent from place to place, and takes its hit mesh along. It knows where it is, so a puzzle goes on
// when a model is missing.
class CFlyingPiece : public SOverlayPiece
{
public:
    CFlyingPiece() = default;
    // Its home is where the drawing has the mesh or, without one, the model.
    explicit CFlyingPiece(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh = nullptr);

    void Put(const kvtmath::Vec3& place);                           // ends a flight
    void FlyTo(const kvtmath::Vec3& to, float rate, float hop = 0); // as a Flight
    void Step(float dt);

    bool IsFlying() const { return Way.Running(); }
    const kvtmath::Vec3& GetHome() const { return Home; }
    const kvtmath::Vec3& GetPlace() const { return Place; }

private:
    void Show(const kvtmath::Vec3& place);

    kvtmath::Vec3 Home, Place;
    Flight Way;
};
