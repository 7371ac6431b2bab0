#include "Tavo/Render/Mesh.h"

#include "Tavo/Render/Containers.h"

#include <algorithm>
#include <utility>

namespace kvtcore {
namespace {

const SModel& NoModel()
{
    static const SModel none;
    return none;
}

}

const std::wstring& CMesh::GetNameModel() const
{
    return GetModel().Name;
}

const kvtmath::Mat4& CMesh::GetTransform() const
{
    return GetModel().Transform;
}

const kvtmath::AABBox3& CMesh::GetBox() const
{
    return GetModel().Box;
}

void CMesh::SetColor(float r, float g, float b)
{
    Color = {r, g, b};
}

std::span<const SVertex> CMesh::GetVertices() const
{
    return Edited.empty() ? GetModel().Vertices : Edited;
}

std::span<SVertex> CMesh::EditVertices()
{
    if (Edited.empty())
    {
        Edited = GetModel().Vertices;
    }
    return Edited;
}

void CMesh::SetNet(std::vector<SVertex> vertices, std::vector<uint16_t> triangles)
{
    const size_t count = vertices.size();
    if (triangles.size() % 3 != 0 || std::ranges::any_of(triangles, [count](uint16_t i) { return i >= count; }))
    {
        return;
    }
    auto model = std::make_shared<SModel>(GetModel());
    model->Vertices = std::move(vertices);
    model->Triangles = std::move(triangles);
    model->Source.clear();
    model->Box = FindBox(model->Vertices);
    Model = std::move(model);
    Edited.clear();
}

std::span<const uint16_t> CMesh::GetTriangles() const
{
    return GetModel().Triangles;
}

std::span<const int32_t> CMesh::GetSourceVertices() const
{
    return GetModel().Source;
}

void CMesh::Load(unsigned flags)
{
    Texture.Load(flags);
}

void CMesh::UnLoad(unsigned flags)
{
    Texture.UnLoad(flags);
}

void CMesh::Release()
{
    *this = {};
}

const SModel& CMesh::GetModel() const
{
    return Model ? *Model : NoModel();
}

}
