#include "Tavo/Gui/GUIPicture.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIDefaults.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <utility>

namespace kvtgame {

using kvtcore::SVertex;

namespace {

// One axis of a net: where its lines stand in the widget and in the texture.
struct SLine
{
    float Place, Texture;
};

std::vector<SLine> MakeLines(float from, float to, float textureFrom, float textureTo, float border, float drawnSize)
{
    const float size = to - from;
    std::vector<SLine> lines{{from, textureFrom}};
    if (border > 0 && drawnSize > 2 * border)
    {
        const float edge = std::min(border, size / 2);
        const float textureEdge = (textureTo - textureFrom) * border / drawnSize;
        lines.push_back({from + edge, textureFrom + textureEdge});
        lines.push_back({to - edge, textureTo - textureEdge});
    }
    lines.push_back({to, textureTo});
    return lines;
}

// Ends the lines there, as if the rest of the picture were covered.
void CutLines(std::vector<SLine>& lines, float end)
{
    const auto last = std::find_if(lines.begin() + 1, lines.end() - 1, [&](const SLine& l) { return l.Place >= end; });
    const SLine& before = *(last - 1);
    const float length = last->Place - before.Place;
    const float k = length > 0 ? (end - before.Place) / length : 0;
    *last = {end, std::lerp(before.Texture, last->Texture, k)};
    lines.erase(last + 1, lines.end());
}

}

bool CGUIPicture::Load(const TiXmlElement* element, const SGUIDefaults& defaults, unsigned flags)
{
    std::wstring model, file = defaults.FileModel;
    kvt::Read(element, "Model", model);
    kvt::Read(element, "FileModel", file);
    kvt::Read(element, "Border", Border);
    kvt::Read(element, "Hollow", Hollow);
    kvt::ReadColor(element, "Color", Color);
    if (!model.empty())
    {
        LoadModel(file, model, flags, Border);
    }
    kvt::Read(element, "Width", Width);
    kvt::Read(element, "Height", Height);
    Loaded = Loaded || Color != 0 || (Width > 0 && Height > 0);
    Fit();
    return Loaded;
}

bool CGUIPicture::LoadModel(const std::wstring& file, const std::wstring& model, unsigned flags, float border)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    const std::wstring atRest = model + L"_def"; // buttons with several looks have one of this name
    const bool hasLooks = render && !render->HasModel(file, model) && render->HasModel(file, atRest);
    if (!Model.LoadModel(file, hasLooks ? atRest : model, flags))
    {
        return false;
    }
    File = file;
    Name = model;
    Border = border;
    Place = Model.GetPosition3D();
    Model.SetPosition3D({});
    Drawn = Model.GetMesh().GetBox();
    for (const SVertex& corner : Model.GetMesh().GetVertices())
    {
        U1 = corner.Place.x == Drawn.min.x ? corner.U : U1;
        U2 = corner.Place.x == Drawn.max.x ? corner.U : U2;
        V1 = corner.Place.z == Drawn.max.z ? corner.V : V1;
        V2 = corner.Place.z == Drawn.min.z ? corner.V : V2;
    }
    Width = Drawn.max.x - Drawn.min.x;
    Height = Drawn.max.z - Drawn.min.z;
    Loaded = true;
    return true;
}

CGUIPicture CGUIPicture::LoadLook(const wchar_t* suffix, unsigned flags) const
{
    CGUIPicture look;
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (Name.empty() || !render || !render->HasModel(File, Name + suffix) ||
        !look.LoadModel(File, Name + suffix, flags, Border))
    {
        return look;
    }
    look.Color = Color;
    if (Width != Drawn.max.x - Drawn.min.x || Height != Drawn.max.z - Drawn.min.z) // stretched
    {
        look.Width = Width;
        look.Height = Height;
    }
    look.Fit();
    return look;
}

bool CGUIPicture::LoadTexture(const std::wstring& file, unsigned flags)
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    kvtcore::CTexture texture;
    std::vector<uint32_t> pixels;
    int width = 0, height = 0;
    if (!render || render->LoadTextureFile(file, texture, flags) < 0 || !texture.GetPixels(pixels, width, height))
    {
        return false;
    }
    Loaded = true;
    SetSize(float(width), float(height));
    Model.SetTexture(texture);
    return true;
}

void CGUIPicture::Fill(float width, float height, uint32_t argb)
{
    Loaded = true;
    Color = argb;
    Width = width;
    Height = height;
    Fit();
}

AABBox3 CGUIPicture::GetBox() const
{
    return Loaded ? Model.GetAABBoxPr() : AABBox3();
}

void CGUIPicture::SetSize(float width, float height)
{
    if (width != Width || height != Height)
    {
        Width = std::max(width, 0.0f);
        Height = std::max(height, 0.0f);
        Fit();
    }
}

void CGUIPicture::SetPart(float t)
{
    const float part = std::clamp(t, 0.0f, 1.0f);
    if (std::exchange(Part, part) != part)
    {
        Fit();
    }
}

bool CGUIPicture::SetTexture(const std::wstring& file)
{
    return Loaded && Model.SetTexture(file);
}

bool CGUIPicture::HasColors() const
{
    return Loaded && (Color != 0 || !Name.empty() || !Model.GetMesh().GetTexture().IsEmpty());
}

void CGUIPicture::Fit()
{
    const float drawnWidth = Drawn.max.x - Drawn.min.x, drawnHeight = Drawn.max.z - Drawn.min.z;
    const bool asDrawn = Width == drawnWidth && Height == drawnHeight && Color == 0 && Part == 1 && !Hollow;
    if (!Loaded || (asDrawn && !HasOwnNet))
    {
        return; // the model's own net may have any shape
    }
    HasOwnNet = true;
    // The pivot keeps its share of the size: a line that begins at its pivot still does so when it is longer.
    const float left = drawnWidth > 0 ? Drawn.min.x * Width / drawnWidth : -Width / 2;
    const float top = drawnHeight > 0 ? Drawn.max.z * Height / drawnHeight : Height / 2;
    std::vector<SLine> columns = MakeLines(left, left + Width, U1, U2, Border, drawnWidth);
    CutLines(columns, left + Width * Part);
    const std::vector<SLine> rows = MakeLines(-top, Height - top, V1, V2, Border, drawnHeight);

    std::vector<SVertex> corners;
    std::vector<uint16_t> triangles;
    const uint32_t color = Color ? Color : 0xFFFFFFFF;
    for (const SLine& row : rows)
    {
        for (const SLine& column : columns)
        {
            corners.push_back({{column.Place, 0, -row.Place}, color, column.Texture, row.Texture});
        }
    }
    const size_t width = columns.size(), middle = width + 1;
    for (size_t i = 0; i + width < corners.size(); ++i)
    {
        if ((i + 1) % width != 0 && !(Hollow && i == middle))
        {
            for (const size_t corner : {i, i + 1, i + width + 1, i, i + width + 1, i + width})
            {
                triangles.push_back(uint16_t(corner));
            }
        }
    }
    Model.GetMesh().SetNet(std::move(corners), std::move(triangles));
}

void CGUIPicture::Draw(const Mat4& owner, float alpha, float light, const Vec3& offset)
{
    if (!HasColors())
    {
        return;
    }
    Model.SetPosition3D(offset);
    Model.SetWorldMatrix3D(owner);
    Model.SetAlpha(alpha);
    if (light < 1)
    {
        Model.RenderColor(light, light, light, 1);
        return;
    }
    Model.Render();
    if (light > 1)
    {
        Model.RenderAsOverlay((light - 1) * alpha);
    }
}

}
