/*
 * Loads a set of points through the render system and hands them out by index, raw or carried
 * through the object's current matrix. LoadModel drops the old points first, so a failed load
 * leaves none of them behind.
 */
#include "Tavo/Objects/PointObject3D.h"

#include "Tavo/Render/RenderSystem.h"

namespace kvtgame {

bool CPointObject3D::LoadModel(const std::wstring& file, const std::wstring& set, unsigned)
{
    Points.Release();
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->LoadMeshPoint(file, Points, set);
    }
    SetLocationMatrix3D(Points.GetTransform());
    SaveHome();
    return !Points.IsEmpty();
}

void CPointObject3D::Release()
{
    Points.Release();
}

int CPointObject3D::GetCountPoint() const
{
    return Points.GetCountPoint();
}

Vec3 CPointObject3D::GetPoint(int index, bool placed) const
{
    if (index < 0 || index >= GetCountPoint())
    {
        return {};
    }
    const Vec3 point = Points.GetPoint(index);
    return placed ? Transform(point, GetTempMatrix3D()) : point;
}

std::vector<Vec3> CPointObject3D::GetListPoint() const
{
    std::vector<Vec3> points;
    // GetPoint places by default, so the list is a snapshot that goes stale once the object moves.
    for (int i = 0; i < GetCountPoint(); ++i)
    {
        points.push_back(GetPoint(i));
    }
    return points;
}

}
