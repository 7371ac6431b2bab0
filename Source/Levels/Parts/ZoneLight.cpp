/*
 * Makes a soft patch of light in the shape of a mesh and draws it. The constructor does the
 * geometry once: it takes the hull of the mesh's corners in x and z, rounds it, and lays rings of
 * falling brightness around its edge. Render only turns brightness and strength into vertex
 * colours, so the light can move and breathe without a new shape.
 */
#include "Levels/Parts/ZoneLight.h"

#include "Tavo/Render/HitMesh.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

using kvtmath::Vec3;

namespace {

// The top byte stays free, because Render puts the alpha there.
constexpr uint32_t Lamplight = 0xE6B470; // RRGGBB

// Of the light's edge: a share of the way from the middle, in units at least and at most.
constexpr float Softness = 0.8f, LeastSoft = 24, MostSoft = 90;
constexpr float Outside = 0.4f; // this much of it lies beyond the outline
constexpr int Rings = 6;

float Turn(const Vec3& a, const Vec3& b, const Vec3& c) // above 0: counter-clockwise
{
    return (b.x - a.x) * (c.z - a.z) - (b.z - a.z) * (c.x - a.x);
}

std::vector<Vec3> FindHull(std::vector<Vec3> points)
{
    std::ranges::sort(points, [](const Vec3& a, const Vec3& b) { return a.x != b.x ? a.x < b.x : a.z < b.z; });
    std::vector<Vec3> hull;
    for (int side = 0; side < 2; ++side) // lower, then upper
    {
        const size_t first = hull.size();
        for (const Vec3& point : points)
        {
            // Points on a straight line are dropped too, as their turn is 0. Counting from "first"
            // keeps the second side from taking away points of the first.
            while (hull.size() >= first + 2 && Turn(hull[hull.size() - 2], hull.back(), point) <= 0)
            {
                hull.pop_back();
            }
            hull.push_back(point);
        }
        hull.pop_back(); // begins the other side
        std::ranges::reverse(points);
    }
    return hull;
}

// Cuts all corners off, again and again.
std::vector<Vec3> Round(std::vector<Vec3> outline)
{
    constexpr size_t enough = 24;
    // Each pass doubles the points: 4 become 8, 16, then 32. An empty outline would never grow, so
    // fewer than three are left alone.
    while (outline.size() > 2 && outline.size() < enough)
    {
        std::vector<Vec3> rounder;
        for (size_t i = 0; i < outline.size(); ++i)
        {
            const Vec3& next = outline[(i + 1) % outline.size()];
            rounder.push_back(kvtmath::Lerp(outline[i], next, 0.25f));
            rounder.push_back(kvtmath::Lerp(outline[i], next, 0.75f));
        }
        outline = std::move(rounder);
    }
    return outline;
}

}

CZoneLight::CZoneLight(const kvtcore::CHitMesh& mesh)
{
    const std::vector<Vec3> outline = Round(FindHull({mesh.GetCorners().begin(), mesh.GetCorners().end()}));
    Vec3 middle;
    for (const Vec3& point : outline)
    {
        middle += point / float(outline.size());
    }

    const auto at = [&](const Vec3& point, int ring) { // 0: the brightest, Rings: no light any more
        const float reach = kvtmath::Distance2D(middle, point);
        // With a reach of 100 the edge is 80 wide and runs from 52 to 132. With a reach of 10 it
        // is 24 wide and would begin at -4.4, so the distance is held at 0, in the middle.
        const float soft = std::clamp(reach * Softness, LeastSoft, MostSoft);
        const float way = float(ring) / Rings;
        const float distance = std::max(0.f, reach + soft * (way - 1 + Outside));
        // A reach of 0 would divide by zero. Light falls in a smooth curve, from 1 over 0.5 at
        // ring 3 to 0.
        return SCorner{reach > 0 ? kvtmath::Lerp(middle, point, distance / reach) : middle,
                       1 - way * way * (3 - 2 * way)};
    };
    for (size_t i = 0; i < outline.size(); ++i)
    {
        const Vec3 &a = outline[i], &b = outline[(i + 1) % outline.size()];
        Corners.insert(Corners.end(), {{middle, 1}, at(a, 0), at(b, 0)});
        for (int ring = 0; ring < Rings; ++ring)
        {
            // Two triangles fill the strip between two rings. With the one in the middle, each
            // side of the outline takes 39 corners.
            Corners.insert(Corners.end(), {at(a, ring), at(a, ring + 1), at(b, ring)});
            Corners.insert(Corners.end(), {at(b, ring), at(a, ring + 1), at(b, ring + 1)});
        }
    }
}

void CZoneLight::Render(const kvtmath::Mat4& place, float strength) const
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || Corners.empty())
    {
        return;
    }
    std::vector<kvtcore::SVertex> vertices;
    for (const SCorner& corner : Corners)
    {
        // Clamped first, so that alpha fits into its eight bits: a light of 0.5 at full strength
        // gives 128.
        const auto alpha = uint32_t(std::lround(std::clamp(corner.Light * strength, 0.f, 1.f) * 255));
        vertices.push_back({.Place = corner.Place, .Color = alpha << 24 | Lamplight});
    }
    render->SetWorldMatrix(place);
    render->SetRenderSettings(render->FindRenderSettings(L"MT_ZONE_LIGHT"));
    render->SetTexture(0, {});
    render->DrawTriangles(vertices);
    render->SetRenderSettings(-1);
}
