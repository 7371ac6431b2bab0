#include "Tavo/Render/MeshPoint.h"

#include "Tavo/Render/Containers.h"

namespace kvtcore {
namespace {

const SPointSet& NoSet()
{
    static const SPointSet none;
    return none;
}

}

const kvtmath::Mat4& CMeshPoint::GetTransform() const
{
    return Set ? Set->Transform : NoSet().Transform;
}

int CMeshPoint::GetCountPoint() const
{
    return int(GetListPoint().size());
}

kvtmath::Vec3 CMeshPoint::GetPoint(int index) const
{
    return index >= 0 && index < GetCountPoint() ? Set->Points[size_t(index)] : kvtmath::Vec3();
}

const std::vector<kvtmath::Vec3>& CMeshPoint::GetListPoint() const
{
    return Set ? Set->Points : NoSet().Points;
}

}
