#include "Levels/SceneKit/FlyingPiece.h"

using kvtmath::Vec3;

CFlyingPiece::CFlyingPiece(kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* mesh)
    : SOverlayPiece{{model}, mesh}
{
    Home = Place = mesh ? PlaceOf(mesh) : PlaceOf(model);
}

void CFlyingPiece::Put(const Vec3& place)
{
    Way = {};
    Show(place);
}

void CFlyingPiece::FlyTo(const Vec3& to, float rate, float hop)
{
    Way.Start(Place, to, rate, Path::Straight, hop);
}

void CFlyingPiece::Step(float dt)
{
    if (Way.Running())
    {
        Way.Step(dt);
        Show(Way.Place());
    }
}

void CFlyingPiece::Show(const Vec3& place)
{
    Place = place;
    PlaceAll(place, Object, HitMesh);
}
