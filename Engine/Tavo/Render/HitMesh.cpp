#include "Tavo/Render/HitMesh.h"

#include "Tavo/Render/Containers.h"

namespace kvtcore {
namespace {

const SHitShape& NoShape()
{
    static const SHitShape none;
    return none;
}

}

const kvtmath::Mat4& CHitMesh::GetTransform() const
{
    return Shape ? Shape->Transform : NoShape().Transform;
}

const kvtmath::AABBox3& CHitMesh::GetBox() const
{
    return Shape ? Shape->Box : NoShape().Box;
}

std::span<const kvtmath::Vec3> CHitMesh::GetCorners() const
{
    return Shape ? Shape->Corners : NoShape().Corners;
}

}
