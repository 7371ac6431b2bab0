/*
 * Keeps one mesh with its placement and draws it in several manners. Both ways of loading end in
 * LoadModel for a mesh, which takes over the mesh, adopts its transform as the placement and then
 * saves that as home. Every drawing method passes a small function to Draw, which sets the world
 * matrix before calling it, so none depends on a matrix left by an earlier draw. Without a render
 * system or with an empty mesh nothing is drawn.
 */
#include "Tavo/Objects/StaticObject3D.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>

namespace kvtgame {

bool CStaticObject3D::LoadModel(const std::wstring& file, const std::wstring& model, unsigned flags)
{
    // Loading goes into a fresh mesh that replaces the old one even if nothing was loaded; the
    // result tells which it was.
    kvtcore::CMesh mesh;
    if (kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2())
    {
        render->LoadMesh(file, mesh, model, flags);
    }
    return LoadModel(mesh);
}

bool CStaticObject3D::LoadModel(const kvtcore::CMesh& mesh)
{
    Mesh = mesh;
    SetLocationMatrix3D(Mesh.GetTransform());
    SaveHome();
    return !Mesh.IsEmpty();
}

int32_t CStaticObject3D::Load(const TiXmlElement* element, const std::wstring& file, unsigned flags)
{
    // The caller's file stands in when the element has no FileModel. Without NameModel the load is
    // not even tried, and the present mesh stays.
    std::wstring model, container = file;
    kvt::Read(element, "FileModel", container);
    return kvt::Read(element, "NameModel", model) && LoadModel(container, model, flags) ? 0 : KVT_FAIL;
}

int CStaticObject3D::Load(unsigned flags)
{
    Mesh.Load(flags);
    return 1;
}

int CStaticObject3D::UnLoad(unsigned flags)
{
    Mesh.UnLoad(flags);
    return 1;
}

void CStaticObject3D::Release()
{
    Mesh.Release();
}

template <class F> void CStaticObject3D::Draw(F draw, const Vec3& shift)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || Mesh.IsEmpty())
    {
        return;
    }
    Mat4 place = GetDrawMatrix();
    // Elements 12 and 14 are the translation in x and z. The shift is added after alignment and is
    // neither turned nor scaled with the model.
    place.m[12] += shift.x;
    place.m[14] += shift.z;
    render->SetWorldMatrix(place);
    draw(*render);
}

Mat4 CStaticObject3D::GetDrawMatrix() const
{
    const kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || !GetRender2D())
    {
        return GetTempMatrix3D();
    }
    // The reference corner is the one with the least x and the greatest z, in the mesh's own
    // coordinates.
    const AABBox3& box = Mesh.GetBox();
    return render->AlignToPixels(GetTempMatrix3D(), {box.min.x, 0, box.max.z});
}

int CStaticObject3D::Render()
{
    Draw([&](kvtcore::CRenderSystem& render) { render.DrawMesh(Mesh); });
    return 0;
}

void CStaticObject3D::RenderAsOverlay(float k)
{
    Draw([&](kvtcore::CRenderSystem& render) { render.DrawOverlay(Mesh, std::clamp(k, 0.f, 1.f)); });
}

void CStaticObject3D::RenderColor(float r, float g, float b, float a)
{
    Draw([&](kvtcore::CRenderSystem& render) { render.DrawColor(Mesh, r, g, b, a); });
}

void CStaticObject3D::RenderShadow(float dx, float dz, float k, const Vec3& color)
{
    Draw([&](kvtcore::CRenderSystem& render) { render.DrawShadow(Mesh, k, color); }, {dx, 0, dz});
}

void CStaticObject3D::RenderTruncateTexture()
{
    Draw([&](kvtcore::CRenderSystem& render) { render.DrawMask(Mesh); });
}

void CStaticObject3D::SetTexture(const kvtcore::CTexture& texture)
{
    Mesh.SetTexture(texture);
}

bool CStaticObject3D::SetTexture(const std::wstring& file)
{
    kvtcore::CTexture texture;
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || render->LoadTextureFile(file, texture, 0) < 0)
    {
        return false;
    }
    SetTexture(texture);
    return true;
}

void CStaticObject3D::SetNewOpornPoint3D(const Vec3& point)
{
    // A place of (100, 0, 50) and a point of (10, 0, 5) give (90, 0, 45), which also becomes the
    // new home.
    SetPosition3D(GetPosition3D() - point);
    SaveHome();
}

void CStaticObject3D::SetAlpha(float alpha)
{
    Mesh.SetAlphaAll(alpha);
}

float CStaticObject3D::GetAlpha() const
{
    return Mesh.GetAlpha();
}

AABBox3 CStaticObject3D::GetAABBoxPr() const
{
    return Mesh.GetBox();
}

}
