#pragma once

#include "Tavo/Math/Math.h"

#include <memory>
#include <span>

namespace kvtcore {

struct SHitShape;

// The shape of a clickable area, out of a container of hit meshes. CRenderSystem fills it; copies share the shape.
class CHitMesh
{
public:
    bool IsEmpty() const { return !Shape; }
    const kvtmath::Mat4& GetTransform() const;         // its place: the pivot
    const kvtmath::AABBox3& GetBox() const;            // in its own frame
    std::span<const kvtmath::Vec3> GetCorners() const; // seen from the pivot; three for each triangle
    void Release() { Shape.reset(); }

private:
    friend class CRenderSystem;
    std::shared_ptr<const SHitShape> Shape;
};

}
