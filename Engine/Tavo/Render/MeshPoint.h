#pragma once

#include "Tavo/Math/Math.h"

#include <memory>
#include <vector>

namespace kvtcore {

struct SPointSet;

// A named set of points of a container: paths, places of pieces and rows. CRenderSystem fills it.
class CMeshPoint
{
public:
    bool IsEmpty() const { return !Set; }
    const kvtmath::Mat4& GetTransform() const; // the set's place
    int GetCountPoint() const;
    kvtmath::Vec3 GetPoint(int index) const; // seen from the set's place; zero when out of range
    const std::vector<kvtmath::Vec3>& GetListPoint() const;
    void Release() { Set.reset(); }

private:
    friend class CRenderSystem;
    std::shared_ptr<const SPointSet> Set;
};

}
