#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/HitMesh.h"

namespace kvtgame {

// A hit mesh: the invisible shape that the player points at. Scenes ask many of them in every frame, so a box test
// comes first. Place, turn, scale and parent matrix count as they are at the moment of the question, from both faces.
class CTriangleObject3D : public CBaseGeometryObject
{
public:
    bool LoadModel(const std::wstring& file, const std::wstring& mesh, unsigned flags); // .KVTT
    void Release() override;

    // The point of the cursor, seen along y; its own y does not count. Where several meshes are hit, the greatest
    // height wins.
    bool PickOrthoPointY(const Vec3& point) const;
    bool PickOrthoPointY(const Vec3& point, float& y) const; // y only changes on a hit

    void CreateRegion(); // areas of the triangles, for emitters
    bool HasRegion() const { return !Areas.empty(); }
    Vec3 RandomPoint() const; // spread evenly over the area, own placement applied

    AABBox3 GetAABBoxPr() const override;
    const kvtcore::CHitMesh& GetMesh() const { return Mesh; }

private:
    kvtcore::CHitMesh Mesh;
    std::vector<float> Areas; // running sum over the triangles
};

}
