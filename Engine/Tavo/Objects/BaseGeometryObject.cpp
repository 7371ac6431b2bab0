/*
 * Keeps an object's position, turn and scale and derives its matrices from them. Setters write to
 * Placement, and the turning ones also rebuild Turn, the only form of the turn that enters the
 * result; UpdateTempMatrix then combines it all with the parent's matrix. Angles, direction and up
 * are the inputs from which Turn is rebuilt. The box queries carry the box of GetAABBoxPr through
 * these matrices. SaveHome stores the placement to which LoadTransformForMesh returns.
 */
#include "Tavo/Objects/BaseGeometryObject.h"

#include <algorithm>
#include <cmath>

namespace kvtgame {

using kvtmath::Cross;
using kvtmath::Dot;
using kvtmath::Normalize;

namespace {

Mat4 MatrixOfRows(const Vec3& x, const Vec3& y, const Vec3& z)
{
    // Each row is where that axis of the object ends up; the translation stays zero.
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, 0, 0, 0, 1}};
}

Vec3 Row(const Mat4& m, int row)
{
    return {m.m[row * 4], m.m[row * 4 + 1], m.m[row * 4 + 2]};
}

bool HasDirection(const Vec3& v)
{
    const float square = Dot(v, v);
    // The square decides, so extreme lengths fail too: components of 1e20 overflow to infinity,
    // those of 1e-30 vanish to 0.
    return std::isfinite(square) && square > 0;
}

// The upright box around all eight corners of the transformed one.
AABBox3 BoxAround(const AABBox3& box, const Mat4& m)
{
    // Starts at the translation and adds the smaller and the larger share of each axis, which
    // gives the bounds of all corners without working them out. For x from 1 to 3 and an axis of
    // (-2, 0, 0) the shares are -2 and -6, so min gets -6 and max -2.
    AABBox3 result{Row(m, 3), Row(m, 3)};
    const auto add = [&](float from, float to, const Vec3& axis) {
        const Vec3 a = axis * from;
        const Vec3 b = axis * to;
        result.min += {std::min(a.x, b.x), std::min(a.y, b.y), std::min(a.z, b.z)};
        result.max += {std::max(a.x, b.x), std::max(a.y, b.y), std::max(a.z, b.z)};
    };
    add(box.min.x, box.max.x, Row(m, 0));
    add(box.min.y, box.max.y, Row(m, 1));
    add(box.min.z, box.max.z, Row(m, 2));
    return result;
}

}

void CBaseGeometryObject::SetPosition3D(const Vec3& position)
{
    Placement.Position = position;
    UpdateTempMatrix();
}

Vec3 CBaseGeometryObject::GetPosition3D() const
{
    return Placement.Position;
}

void CBaseGeometryObject::SetPositionX3D(float x)
{
    const Vec3 p = GetPosition3D();
    SetPosition3D({x, p.y, p.z});
}

void CBaseGeometryObject::SetPositionY3D(float y)
{
    const Vec3 p = GetPosition3D();
    SetPosition3D({p.x, y, p.z});
}

void CBaseGeometryObject::SetPositionZ3D(float z)
{
    const Vec3 p = GetPosition3D();
    SetPosition3D({p.x, p.y, z});
}

void CBaseGeometryObject::AddPosition3D(const Vec3& d)
{
    SetPosition3D(GetPosition3D() + d);
}

void CBaseGeometryObject::AddPositionX3D(float d)
{
    AddPosition3D({d, 0, 0});
}

void CBaseGeometryObject::AddPositionZ3D(float d)
{
    AddPosition3D({0, 0, d});
}

void CBaseGeometryObject::SavePos()
{
    // The saved position is part of Placement, so it is stored with the home placement and comes
    // back with it.
    Placement.SavedPosition = GetPosition3D();
}

Vec3 CBaseGeometryObject::GetSavePos() const
{
    return Placement.SavedPosition;
}

void CBaseGeometryObject::LoadPos()
{
    SetPosition3D(GetSavePos());
}

void CBaseGeometryObject::LoadPosX()
{
    SetPositionX3D(GetSavePosX());
}

void CBaseGeometryObject::LoadPosZ()
{
    SetPositionZ3D(GetSavePosZ());
}

void CBaseGeometryObject::SetAngleAxisY(float angle)
{
    Placement.Angles.y = angle;
    TurnByAngles();
}

void CBaseGeometryObject::RotateAxisY(float angle)
{
    // The sum is not wrapped: five quarter turns read as 1.25 turns, not as 0.25.
    SetAngleAxisY(GetAngleAxisY() + angle);
}

void CBaseGeometryObject::SetAngleAxisX(float angle)
{
    Placement.Angles.x = angle;
    TurnByAngles();
}

void CBaseGeometryObject::SetAngleAxisZ(float angle)
{
    Placement.Angles.z = angle;
    TurnByAngles();
}

// Builds the turn anew from all three angles, so whatever a direction, an up vector or a matrix
// had set is gone, while angles set earlier on the other axes count again.
void CBaseGeometryObject::TurnByAngles()
{
    const Vec3& angles = Placement.Angles;
    Placement.Turn = kvtmath::RotationYMatrix4x4(angles.y);
    // With y alone, Turn stays exactly the matrix of RotationYMatrix4x4, with no rounding from
    // further products.
    if (angles.x != 0 || angles.z != 0)
    {
        const float cosX = std::cos(angles.x), sinX = std::sin(angles.x);
        const float cosZ = std::cos(angles.z), sinZ = std::sin(angles.z);
        Placement.Turn = MatrixOfRows({1, 0, 0}, {0, cosX, sinX}, {0, -sinX, cosX}) * Placement.Turn *
                         MatrixOfRows({cosZ, sinZ, 0}, {-sinZ, cosZ, 0}, {0, 0, 1});
    }
    // Keeps both vectors in step with the matrix, so that a later SetDirection3D or SetUp3D starts
    // from this turn.
    Placement.Up = Row(Placement.Turn, 1);
    Placement.Direction = Row(Placement.Turn, 2);
    UpdateTempMatrix();
}

void CBaseGeometryObject::SetDirection3D(const Vec3& direction)
{
    if (HasDirection(direction))
    {
        Placement.Direction = Normalize(direction);
        TurnByDirection();
    }
}

Vec3 CBaseGeometryObject::GetDirection3D() const
{
    return Placement.Direction;
}

void CBaseGeometryObject::SetUp3D(const Vec3& up)
{
    if (HasDirection(up))
    {
        Placement.Up = Normalize(up);
        TurnByDirection();
    }
}

void CBaseGeometryObject::TurnByDirection()
{
    // Parallel while a caller sets first the one, then the other: the turn waits for the second.
    const Vec3 right = Cross(Placement.Up, Placement.Direction);
    // Both vectors have length 1, so this is the squared sine of the angle between them: the limit
    // lies near a millionth of a radian.
    if (Dot(right, right) > 1e-12f)
    {
        const Vec3 x = Normalize(right);
        // The direction is kept exactly and up gives way: direction (0, 0, 1) with up leaning to
        // (0, 1, 1) gives the middle row (0, 1, 0). Placement.Up keeps the vector as asked for, so
        // the next direction is combined with that one.
        Placement.Turn = MatrixOfRows(x, Cross(Placement.Direction, x), Placement.Direction);
    }
    UpdateTempMatrix();
}

void CBaseGeometryObject::SetOrientationMatrix3D(const Mat4& m)
{
    Placement.Turn = MatrixOfRows(Row(m, 0), Row(m, 1), Row(m, 2));
    // A matrix with a zero row is still used for Turn; only the vectors keep their last good
    // values. They are normalized because the rows may carry a scale.
    if (HasDirection(Row(m, 1)) && HasDirection(Row(m, 2)))
    {
        Placement.Up = Normalize(Row(m, 1));
        Placement.Direction = Normalize(Row(m, 2));
    }
    UpdateTempMatrix();
}

void CBaseGeometryObject::SetScale(const Vec3& scale)
{
    Placement.Scale = scale;
    UpdateTempMatrix();
}

void CBaseGeometryObject::SetScaleX(float scale)
{
    SetScale({scale, GetScale().y, GetScale().z});
}

void CBaseGeometryObject::SetScaleY(float scale)
{
    SetScale({GetScale().x, scale, GetScale().z});
}

void CBaseGeometryObject::SetScaleZ(float scale)
{
    SetScale({GetScale().x, GetScale().y, scale});
}

void CBaseGeometryObject::SetLocationMatrix3D(const Mat4& m)
{
    Placement.Position = Row(m, 3);
    // The rows of m already contain the scale; an old factor of 2 left here would be applied on
    // top of it.
    Placement.Scale = {1, 1, 1};
    Placement.Angles = {};
    // The qualified call passes by an override of SetOrientationMatrix3D, but the UpdateTempMatrix
    // at its end is still virtual. Position, scale and angles have to be set before it, as that is
    // the only update.
    CBaseGeometryObject::SetOrientationMatrix3D(m);
}

Mat4 CBaseGeometryObject::GetLocationMatrix3D() const
{
    // Scaling whole rows stretches the object along its own axes, before the turn: a scale in x on
    // an object turned by a quarter makes it longer in z.
    Mat4 m = MatrixOfRows(Row(Placement.Turn, 0) * Placement.Scale.x, Row(Placement.Turn, 1) * Placement.Scale.y,
                          Row(Placement.Turn, 2) * Placement.Scale.z);
    m.m[12] = Placement.Position.x;
    m.m[13] = Placement.Position.y;
    m.m[14] = Placement.Position.z;
    return m;
}

void CBaseGeometryObject::SetWorldMatrix3D(const Mat4& m)
{
    World = m;
    UpdateTempMatrix();
}

void CBaseGeometryObject::UpdateTempMatrix()
{
    // The own matrix acts first: position x = 10 under a parent that scales by 2 and moves by 5
    // ends at 10 * 2 + 5 = 25.
    Temp = GetLocationMatrix3D() * World;
}

void CBaseGeometryObject::LoadTransformForMesh()
{
    // Until SaveHome has been called, home is the default: the origin, not turned, scale 1.
    Placement = Home;
    World = {};
    UpdateTempMatrix();
}

void CBaseGeometryObject::SaveHome()
{
    // Has to come before the copy; otherwise home would hold an older saved position, and LoadPos
    // after LoadTransformForMesh would go there.
    SavePos();
    Home = Placement;
}

void CBaseGeometryObject::SetRender2D(bool on)
{
    Render2D = on;
}

AABBox3 CBaseGeometryObject::GetAABBoxPr() const
{
    return {};
}

AABBox3 CBaseGeometryObject::GetAABBox(ESpace space) const
{
    const AABBox3 box = GetAABBoxPr();
    // An empty box is returned untouched: through a matrix its zeros would become a point at the
    // object's position and no longer read as empty.
    if (space == ESpace::Own || box == AABBox3{})
    {
        return box;
    }
    return BoxAround(box, space == ESpace::View ? Temp : GetLocationMatrix3D());
}

bool CBaseGeometryObject::InRect(const Rect2& rect) const
{
    const AABBox3 box = GetAABBox(ESpace::View);
    // The corners of the rectangle may come in either order, and its y is compared with the box's
    // z. Touching counts: a box from 30 to 40 meets x1 = 100, x2 = 40.
    return box != AABBox3{} && box.min.x <= std::max(rect.x1, rect.x2) && box.max.x >= std::min(rect.x1, rect.x2) &&
           box.min.z <= std::max(rect.y1, rect.y2) && box.max.z >= std::min(rect.y1, rect.y2);
}

std::vector<std::wstring> CBaseGeometryObject::GetModelsNames() const
{
    return {};
}

}
