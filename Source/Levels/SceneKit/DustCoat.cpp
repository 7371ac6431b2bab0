/*
 * Keeps one point for each vertex of a model and fades the vertices that were wiped. Wipe only
 * marks points; Step then lowers their amounts and writes them into the mesh as alpha, so Points
 * must stay in the order of the vertices.
 */
#include "Levels/SceneKit/DustCoat.h"

#include "Helpers/source/Motion.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

constexpr float FadeRate = 4; // in a second

float DistanceToWay(const Vec3& point, const Vec3& from, const Vec3& to)
{
    const Vec3 way = to - from, there = point - from;
    const float length = way.x * way.x + way.z * way.z;
    // The length is squared, as is the product above it. On a way from x 0 to 10, a point at 15
    // gives 150 / 100, clamped to 1, and is measured from the end. A way of no length is measured
    // from its start.
    const float along = length > 0 ? std::clamp((there.x * way.x + there.z * way.z) / length, 0.f, 1.f) : 0;
    return kvtmath::Distance2D(point, from + way * along);
}

}

DustCoat::DustCoat(kvtgame::CStaticObject3D* model, const FCounts& counts) : Model(model)
{
    if (!Model)
    {
        return;
    }
    for (const kvtcore::SVertex& vertex : Model->GetMesh().GetVertices())
    {
        const Vec3 at = Model->GetPosition3D() + vertex.Place;
        Points.push_back({{at.x, 0, at.z}, counts(at)});
    }
    Step(0);
}

void DustCoat::Wipe(const Vec3& from, const Vec3& to, float radius)
{
    for (SPoint& point : Points)
    {
        point.Wiped |= DistanceToWay(point.Place, from, to) < radius;
    }
}

void DustCoat::Step(float dt)
{
    constexpr uint32_t white = 0xFFFFFF;
    for (size_t i = 0; i < Points.size(); i++)
    {
        SPoint& point = Points[i];
        Approach(point.Amount, point.Wiped ? 0.f : 1.f, FadeRate * dt);
        // Half an amount gives alpha 127 over white. Without a model there are no points, so this
        // is not reached.
        Model->GetMesh().EditVertices()[i].Color = uint32_t(point.Amount * 255) << 24 | white;
    }
}

Vec3 DustCoat::FindNearest(const Vec3& place) const
{
    const SPoint* nearest = nullptr;
    for (const SPoint& point : Points)
    {
        const bool nearer =
            !nearest || kvtmath::Distance2D(point.Place, place) < kvtmath::Distance2D(nearest->Place, place);
        if (point.Counts && !point.Wiped && nearer)
        {
            nearest = &point;
        }
    }
    return nearest ? nearest->Place : place;
}

float DustCoat::GetLeft() const
{
    const auto all = std::ranges::count_if(Points, &SPoint::Counts);
    const auto left = std::ranges::count_if(Points, [](const SPoint& point) { return point.Counts && !point.Wiped; });
    // Dust of which nothing counts is reported as gone.
    return all > 0 ? float(left) / float(all) : 0;
}
