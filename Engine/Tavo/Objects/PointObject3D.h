#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/MeshPoint.h"

namespace kvtgame {

// A set of named places in a scene: the way of a bird, the seats of pieces.
class CPointObject3D : public CBaseGeometryObject
{
public:
    bool LoadModel(const std::wstring& file, const std::wstring& set, unsigned flags); // .KVTP; replaces the old points
    void Release() override;

    int GetCountPoint() const;
    // placed: with T; else relative to the set. Zero when out of range.
    Vec3 GetPoint(int index, bool placed = true) const;
    std::vector<Vec3> GetListPoint() const; // placed

private:
    kvtcore::CMeshPoint Points;
};

}
