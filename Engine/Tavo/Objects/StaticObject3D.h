#pragma once

#include "Tavo/Objects/BaseGeometryObject.h"
#include "Tavo/Render/Mesh.h"

namespace kvtcore {
class CTexture;
}

namespace kvtgame {

// A picture in its place: what scenes, panels and puzzles are made of. Drawing changes nothing, so a model may be
// moved and drawn several times within a frame.
class CStaticObject3D : public CBaseGeometryObject
{
public:
    using CBaseGeometryObject::Load;

    // Both end with the model's home placement.
    bool LoadModel(const std::wstring& file, const std::wstring& model, unsigned flags);
    bool LoadModel(const kvtcore::CMesh& mesh); // a mesh from a table, with its placement
    // The element's NameModel and FileModel.
    int32_t Load(const TiXmlElement* element, const std::wstring& file, unsigned flags) override;
    int Load(unsigned flags) override;
    int UnLoad(unsigned flags) override;
    void Release() override;

    int Render() override;
    // Once more, added as light; k alone is its strength. The second follows the depth mode as the first does.
    void RenderAsOverlay(float k);
    void RenderAsOverlayZ(float k) { RenderAsOverlay(k); }
    void RenderColor(float r, float g, float b, float a);                   // picture times colour; a x own alpha
    void RenderShadow(float dx, float dz, float k, const Vec3& color = {}); // silhouette in one colour, k alone
    void RenderTruncateTexture();                                           // the mask of a masked pass

    void SetTexture(const kvtcore::CTexture& texture);
    bool SetTexture(const std::wstring& file);  // false: no such file, and nothing changes
    void SetNewOpornPoint3D(const Vec3& point); // the point becomes the pivot: place := place - point

    void SetAlpha(float alpha) override; // one value with that of the mesh
    float GetAlpha() const override;
    AABBox3 GetAABBoxPr() const override;
    kvtcore::CMesh& GetMesh() { return Mesh; }
    const kvtcore::CMesh& GetMesh() const { return Mesh; }

private:
    template <class F> void Draw(F draw, const Vec3& shift = {});
    Mat4 GetDrawMatrix() const;

    kvtcore::CMesh Mesh;
};

using CBaseStaticObject = CStaticObject3D;

}
