#include "Tavo/Objects/PointObject3D.h"

#include "Tavo/Render/RenderSystem.h"

namespace kvtgame {

bool CPointObject3D::LoadModel(const std::wstring& file, const std::wstring& set, unsigned)
{
    Points.Release();
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (render && render->LoadMeshPoint(file, Points, set) < 0)
    {
        Points.Release();
    }
    SetLocationMatrix3D(Points.IsEmpty() ? Mat4{} : Points.GetTransform());
    SaveHome();
    return !Points.IsEmpty();
}

void CPointObject3D::Release()
{
    Points.Release();
}

int CPointObject3D::GetCountPoint() const
{
    return Points.IsEmpty() ? 0 : Points.GetCountPoint();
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
    for (int i = 0; i < GetCountPoint(); ++i)
    {
        points.push_back(GetPoint(i));
    }
    return points;
}

}
