#include "Tavo/Objects/TriangleObject3D.h"

#include "Tavo/Core/Random.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

namespace kvtgame {

namespace {

// Twice the signed area of a, b, p in x and z. In double a point on the line between two triangles is found in one of
// them, however they are turned.
double Side(const Vec3& a, const Vec3& b, const Vec3& p)
{
    return (double(b.x) - a.x) * (double(p.z) - a.z) - (double(b.z) - a.z) * (double(p.x) - a.x);
}

// The height at which the triangle passes the point; from both faces.
bool HeightAt(const Vec3& a, const Vec3& b, const Vec3& c, const Vec3& point, float& y)
{
    const double atC = Side(a, b, point), atA = Side(b, c, point), atB = Side(c, a, point);
    const double whole = atA + atB + atC;
    const bool inside = (atA >= 0 && atB >= 0 && atC >= 0) || (atA <= 0 && atB <= 0 && atC <= 0);
    if (!inside || whole == 0)
    {
        return false;
    }
    y = float((a.y * atA + b.y * atB + c.y * atC) / whole);
    return true;
}

}

bool CTriangleObject3D::LoadModel(const std::wstring& file, const std::wstring& mesh, unsigned)
{
    Release();
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->LoadHitMesh(file, Mesh, mesh);
    }
    SetLocationMatrix3D(Mesh.GetTransform());
    SaveHome();
    return !Mesh.IsEmpty();
}

void CTriangleObject3D::Release()
{
    Mesh.Release();
    Areas.clear();
}

bool CTriangleObject3D::PickOrthoPointY(const Vec3& point) const
{
    float y;
    return PickOrthoPointY(point, y);
}

bool CTriangleObject3D::PickOrthoPointY(const Vec3& point, float& y) const
{
    const AABBox3 box = GetAABBox(ESpace::View);
    if (Mesh.IsEmpty() || point.x < box.min.x || point.x > box.max.x || point.z < box.min.z || point.z > box.max.z)
    {
        return false;
    }
    const std::span<const Vec3> corners = Mesh.GetCorners();
    const Mat4& place = GetTempMatrix3D();
    bool hit = false;
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
    {
        float height;
        if (HeightAt(Transform(corners[i], place), Transform(corners[i + 1], place), Transform(corners[i + 2], place),
                     point, height) &&
            (!hit || height > y))
        {
            y = height;
            hit = true;
        }
    }
    return hit;
}

void CTriangleObject3D::CreateRegion()
{
    Areas.clear();
    const std::span<const Vec3> corners = Mesh.GetCorners();
    float sum = 0;
    for (size_t i = 0; i + 2 < corners.size(); i += 3)
    {
        const Vec3 normal = kvtmath::Cross(corners[i + 1] - corners[i], corners[i + 2] - corners[i]);
        sum += std::sqrt(kvtmath::Dot(normal, normal));
        Areas.push_back(sum);
    }
}

Vec3 CTriangleObject3D::RandomPoint() const
{
    if (!HasRegion())
    {
        return GetPosition3D();
    }
    const auto area = std::lower_bound(Areas.begin(), Areas.end() - 1, kvt::RandomUnit() * Areas.back());
    const Vec3* corner = Mesh.GetCorners().data() + (area - Areas.begin()) * 3;
    // Two parts of the edges that leave the first corner; past the middle they are folded back into the triangle.
    float u = kvt::RandomUnit(), v = kvt::RandomUnit();
    if (u + v > 1)
    {
        u = 1 - u;
        v = 1 - v;
    }
    const Vec3 point = corner[0] + (corner[1] - corner[0]) * u + (corner[2] - corner[0]) * v;
    return Transform(point, GetLocationMatrix3D());
}

AABBox3 CTriangleObject3D::GetAABBoxPr() const
{
    return Mesh.GetBox();
}

}
