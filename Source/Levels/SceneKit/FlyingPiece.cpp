/*
 * Moves a model, its hit mesh and its followers as one. FlyTo starts a flight from the present
 * place, Step carries it on, and both Step and Put go through Show, which keeps Place and the
 * objects together.
 */
#include "Levels/SceneKit/FlyingPiece.h"

using kvtmath::Vec3;

CFlyingPiece::CFlyingPiece(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh,
                           std::vector<kvtgame::CBaseGeometryObject*> others)
    : SOverlayPiece{{model}, mesh}, Others(std::move(others))
{
    GoHome();
    if (mesh || model)
    {
        // The mesh goes before the model, and height is dropped: home lies at y 0.
        const Vec3 drawn = mesh ? mesh->GetSavePos() : model->GetSavePos();
        Home = {drawn.x, 0, drawn.z};
    }
    Put(Home);
}

void CFlyingPiece::Put(const Vec3& place)
{
    Way = {};
    Show(place);
}

void CFlyingPiece::FlyTo(const Vec3& to, float rate, float hop, Path path)
{
    Way.Start(Place, to, rate, path, hop);
}

bool CFlyingPiece::Step(float dt)
{
    if (!Way.Running())
    {
        return false;
    }
    const bool arrives = Way.Step(dt);
    Show(Way.Place());
    return arrives;
}

void CFlyingPiece::Show(const Vec3& place)
{
    Place = place;
    PlaceAll(place, Object, HitMesh);
    for (kvtgame::CBaseGeometryObject* other : Others)
    {
        PlaceAll(place, other);
    }
}
