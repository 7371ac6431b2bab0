#include "Tavo/Render/RenderSystem.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Result.h"
#include "Tavo/Input/Camera.h"
#include "Tavo/Render/Containers.h"
#include "Tavo/Render/DrawQueue.h"
#include "Tavo/Render/HitMesh.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/MeshPoint.h"
#include "Tavo/Render/Picture.h"
#include "Tavo/Render/RenderSettings.h"
#include "Tavo/Render/Window.h"

#include <algorithm>
#include <cmath>

#include <SDL.h>

using kvtmath::Mat4;
using kvtmath::Vec3;

namespace kvtcore {
namespace {

constexpr int32_t DefaultSetting = -1;
constexpr std::array<float, 3> White = {1, 1, 1};

// Multiplies colours 0xAARRGGBB by one factor for each channel.
class CTint
{
public:
    CTint(const std::array<float, 3>& color, float alpha)
        : Factors{ToFixed(color[2]), ToFixed(color[1]), ToFixed(color[0]), ToFixed(alpha)},
          Changes(std::ranges::any_of(Factors, [](uint32_t factor) { return factor != One; }))
    {}

    uint32_t operator()(uint32_t argb) const
    {
        if (!Changes)
        {
            return argb;
        }
        uint32_t result = 0;
        for (int channel = 0; channel < 4; ++channel)
        {
            const uint32_t value = ((argb >> (channel * 8)) & 0xFF) * Factors[channel] + One / 2;
            result |= std::min(value / One, 255u) << (channel * 8);
        }
        return result;
    }

private:
    static constexpr uint32_t One = 1 << 12;
    static uint32_t ToFixed(float factor) { return uint32_t(std::clamp(factor, 0.f, 255.f) * One + 0.5f); }

    uint32_t Factors[4];
    bool Changes;
};

void ApplyMatrix(const std::optional<Mat4>& matrix, float u, float v, float& toU, float& toV)
{
    toU = matrix ? u * matrix->m[0] + v * matrix->m[4] + matrix->m[8] : u;
    toV = matrix ? u * matrix->m[1] + v * matrix->m[5] + matrix->m[9] : v;
}

}

// Everything that makes one draw different from another.
struct CRenderSystem::SLook
{
    EDraw Kind;
    const std::wstring& Name; // for Record
    const CTexture& Texture;
    bool Repeat;
    int32_t Setting;
    Color Tint;
    float Alpha;
};

CRenderSystem::CRenderSystem()
    : Settings(std::make_unique<CRenderSettings>()), Containers(std::make_unique<CContainers>()),
      Pictures(std::make_unique<CPictures>())
{}

CRenderSystem::~CRenderSystem()
{
    Textures[0].Release();
    Textures[1].Release();
    Pictures->FreeBelow(); // while there is a queue that can
}

int32_t CRenderSystem::Init(CWindow* window)
{
    Window = window;
    if (Window)
    {
        Queue = std::make_unique<CDrawQueue>();
        if (!Queue->Init())
        {
            LogError(L"The graphics driver cannot draw");
            Queue.reset();
            Window = nullptr;
            return KVT_FAIL;
        }
    }
    UpdateView();
    return 0;
}

int32_t CRenderSystem::LoadSettings(const std::wstring& file)
{
    return Settings->Load(file);
}

void CRenderSystem::UpdateView()
{
    int width = 1024, height = 768;
    if (Window)
    {
        Window->GetPixelSize(width, height);
    }
    const SViewFit fit(width, height);
    const bool wasSmall = IsWindowSmall();
    ViewWidth = fit.Width;
    ViewHeight = fit.Height;
    PixelScale = fit.Scale;
    if (IsWindowSmall() != wasSmall)
    {
        Pictures->TellAll(&CPicture::FollowWindow);
    }
}

Mat4 CRenderSystem::AlignToPixels(const Mat4& world, const Vec3& corner) const
{
    Mat4 placed = world;
    placed.m[12] = placed.m[13] = placed.m[14] = 0;
    if (placed == Mat4{})
    {
        const auto align = [this](float units, float middle) {
            return std::round((units + middle) * PixelScale) / PixelScale - middle;
        };
        placed.m[12] = align(world.m[12] + corner.x, ViewWidth / 2) - corner.x;
        placed.m[13] = world.m[13];
        placed.m[14] = -align(-world.m[14] - corner.z, ViewHeight / 2) - corner.z;
        return placed;
    }
    return world;
}

void CRenderSystem::BeginFrame()
{
    FollowLanguage();
    if (Queue)
    {
        CDrawQueue::SArea area;
        Window->GetPixelSize(area.Width, area.Height);
        area.ViewWidth = int(std::lround(ViewWidth * PixelScale));
        area.ViewHeight = int(std::lround(ViewHeight * PixelScale));
        Queue->Begin(area);
    }
    kvtgame::CCamera camera;
    camera.FovX = ViewWidth;
    camera.FovY = ViewHeight;
    SetCamera(camera);
    World = {};
    Setting = DefaultSetting;
    DepthTest = ChangingSize = false;
    for (int stage = 0; stage < 2; ++stage)
    {
        Textures[stage].Release();
        TextureMatrix[stage].reset();
    }
}

void CRenderSystem::EndFrame()
{
    if (Queue)
    {
        Queue->End();
        SDL_GL_SwapWindow(Window->Get());
    }
}

std::vector<uint32_t> CRenderSystem::ReadScreen() const
{
    return Queue ? Queue->Read() : std::vector<uint32_t>();
}

void CRenderSystem::Record(std::vector<SDraw>* list)
{
    Records = list;
}

void CRenderSystem::SetCamera(const kvtgame::CCamera& camera)
{
    if (Queue)
    {
        kvtgame::CCamera updated = camera;
        updated.Update();
        Queue->SetCamera(updated.View * updated.Projection);
    }
}

void CRenderSystem::SetWorldMatrix(const Mat4& m)
{
    World = m;
}

int32_t CRenderSystem::FindRenderSettings(const std::wstring& name) const
{
    return Settings->Find(name);
}

void CRenderSystem::SetRenderSettings(int32_t id)
{
    Setting = id;
}

void CRenderSystem::SetTexture(int stage, const CTexture& texture)
{
    if (stage == 0 || stage == 1)
    {
        Textures[stage] = texture;
    }
}

void CRenderSystem::SetTextureMatrix(int stage, const Mat4& m)
{
    if (stage == 0 || stage == 1)
    {
        TextureMatrix[stage] = m;
    }
}

void CRenderSystem::ClearTextureMatrix(int stage)
{
    if (stage == 0 || stage == 1)
    {
        TextureMatrix[stage].reset();
    }
}

void CRenderSystem::SetDepthMode(bool test, bool clear)
{
    DepthTest = test;
    if (clear && Queue)
    {
        Queue->ClearDepth();
    }
}

void CRenderSystem::DrawMesh(const CMesh& mesh)
{
    Draw(EDraw::Plain, mesh, mesh.GetRenderSettings(), mesh.Color, mesh.Alpha);
}

void CRenderSystem::DrawMeshWith(const CMesh& mesh)
{
    Draw(EDraw::Plain, mesh, Setting, mesh.Color, mesh.Alpha);
}

void CRenderSystem::DrawOverlay(const CMesh& mesh, float k)
{
    Draw(EDraw::Overlay, mesh, DefaultSetting, mesh.Color, std::min(k, 1.f));
}

void CRenderSystem::DrawColor(const CMesh& mesh, float r, float g, float b, float a)
{
    const Color color = {mesh.Color[0] * r, mesh.Color[1] * g, mesh.Color[2] * b};
    Draw(EDraw::Color, mesh, mesh.GetRenderSettings(), color, mesh.Alpha * a);
}

void CRenderSystem::DrawShadow(const CMesh& mesh, float k, const Vec3& color)
{
    Draw(EDraw::Shadow, mesh, DefaultSetting, {color.x, color.y, color.z}, k);
}

void CRenderSystem::DrawMask(const CMesh& mesh)
{
    Draw(EDraw::Mask, mesh, DefaultSetting, White, 1);
}

void CRenderSystem::DrawTriangles(std::span<const SVertex> v)
{
    static const std::wstring none;
    Draw({EDraw::Triangles, none, Textures[0], false, Setting, White, 1}, v, {});
}

void CRenderSystem::DrawText(const std::wstring& text, const CTexture& picture, std::span<const SVertex> v)
{
    Draw({EDraw::Text, text, picture, false, DefaultSetting, White, 1}, v, {});
}

void CRenderSystem::Draw(EDraw kind, const CMesh& mesh, int32_t setting, const Color& color, float alpha)
{
    Draw({kind, mesh.GetNameModel(), mesh.Texture, !mesh.Clamp, setting, color, alpha}, mesh.GetVertices(),
         mesh.GetTriangles());
}

// Without triangles the vertices make one with each three.
void CRenderSystem::Draw(const SLook& look, std::span<const SVertex> vertices, std::span<const uint16_t> triangles)
{
    if (vertices.size() < 3 || !(look.Alpha > 0))
    {
        return;
    }
    const size_t corners = triangles.empty() ? vertices.size() / 3 * 3 : triangles.size();
    if (Records)
    {
        Records->push_back({look.Kind, look.Name, look.Texture.GetName(), Settings->Get(look.Setting).Name, World,
                            look.Alpha, int(corners / 3), std::vector<SQueuedVertex>(vertices.size())});
        PlaceVertices(look, vertices, Records->back().Vertices.data());
    }
    SDrawState state;
    if (!Queue || !MakeState(look, state))
    {
        return;
    }
    state.MipMaps = IsMuchSmaller(look.Texture, vertices[0], vertices[1]) &&
                    (ChangingSize ? look.Texture.Picture->HasMipMaps() : look.Texture.Picture->MakeMipMaps());
    const CDrawQueue::SRoom room = Queue->Add(state, vertices.size(), corners);
    PlaceVertices(look, vertices, &room.Vertices[0]);
    for (size_t i = 0; i < corners; ++i)
    {
        room.Triangles[i] = room.Base + uint32_t(triangles.empty() ? i : triangles[i]);
    }
}

void CRenderSystem::PlaceVertices(const SLook& look, std::span<const SVertex> vertices, SQueuedVertex* placed) const
{
    const CTint tint(look.Tint, look.Alpha);
    const uint32_t whiten = look.Kind == EDraw::Shadow ? 0x00FFFFFF : 0;
    const bool brightens = Settings->Get(look.Setting).Blend == EBlend::Brighten;
    for (size_t i = 0; i < vertices.size(); ++i)
    {
        const SVertex& from = vertices[i];
        SQueuedVertex& to = placed[i];
        to.Place = kvtmath::Transform(from.Place, World);
        to.Color = tint(from.Color | whiten);
        ApplyMatrix(TextureMatrix[0], from.U, from.V, to.U, to.V);
        ApplyMatrix(TextureMatrix[1], from.U, from.V, to.SecondU, to.SecondV);
        if (brightens) // its picture is the view
        {
            to.U = to.Place.x / ViewWidth + 0.5f;
            to.V = to.Place.z / ViewHeight + 0.5f;
        }
    }
}

// False: a picture cannot be shown.
bool CRenderSystem::MakeState(const SLook& look, SDrawState& state) const
{
    const SRenderSetting& setting = Settings->Get(look.Setting);
    const bool plain = look.Kind == EDraw::Plain || look.Kind == EDraw::Color;
    state.Join = look.Kind == EDraw::Shadow ? EJoin::Silhouette : setting.Join;
    state.Blend = look.Kind == EDraw::Overlay ? EBlend::Light : setting.Blend;
    state.DepthTest = DepthTest;
    state.DepthWrite = look.Kind == EDraw::Mask                ? EDepthWrite::Mask
                       : plain && state.Blend == EBlend::Cover ? EDepthWrite::Visible
                                                               : EDepthWrite::None;
    state.Second = Textures[1].IsEmpty() ? ESecond::None : setting.Second;
    state.Repeat[0] = look.Repeat || setting.Wrap;
    state.Repeat[1] = setting.WrapSecond;
    if (state.Blend == EBlend::Brighten)
    {
        state.Picture[0] = Pictures->GetBelow();
        return state.Picture[0] != 0;
    }
    // Windows fade in. What they read at their first draw may come while nobody sees it yet: they open without a hitch.
    constexpr float hardlyVisible = 0.2f;
    const bool waits = look.Alpha >= hardlyVisible;
    return UsePicture(state, 0, look.Texture, waits) &&
           (state.Second == ESecond::None || UsePicture(state, 1, Textures[1], waits));
}

// False: there is a picture, but it cannot be shown.
bool CRenderSystem::UsePicture(SDrawState& state, int stage, const CTexture& texture, bool waits) const
{
    if (texture.IsEmpty())
    {
        return true;
    }
    state.Picture[stage] = waits ? texture.Picture->Prepare() : texture.Picture->PrepareMeanwhile();
    return state.Picture[stage] != 0;
}

// Whether the picture has more than 1.6 pixels for each of the window's. Items and pointers are drawn so large that
// they stay sharp in the largest window; without mip maps they would look frayed in a small one. Scenes have 1.5 at
// most, and are to do without: making mip maps takes most of a frame.
bool CRenderSystem::IsMuchSmaller(const CTexture& texture, const SVertex& a, const SVertex& b) const
{
    if (texture.IsEmpty())
    {
        return false;
    }
    const Vec3 way = kvtmath::Transform(b.Place, World) - kvtmath::Transform(a.Place, World);
    const float pixels = std::hypot(way.x, way.z) * PixelScale;
    const float texels =
        std::hypot((b.U - a.U) * float(texture.Picture->GetWidth()), (b.V - a.V) * float(texture.Picture->GetHeight()));
    constexpr float muchSmaller = 1.6f;
    return texels > pixels * muchSmaller;
}

// Pictures with words have another version for each language, under the same name.
void CRenderSystem::FollowLanguage()
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (files && files->GetLanguage() != Language)
    {
        Language = files->GetLanguage();
        Pictures->TellAll(&CPicture::FollowLanguage);
    }
}

int32_t CRenderSystem::LoadMesh(const std::wstring& file, CMesh& mesh, const std::wstring& name, unsigned flags)
{
    mesh.Release();
    mesh.Model = Containers->FindModel(file, name);
    if (!mesh.Model)
    {
        Containers->LogMissing(file, name);
        return KVT_FAIL;
    }
    mesh.Clamp = !mesh.Model->Wrap;
    mesh.ModelSettings = mesh.Model->Render.empty() ? -1 : FindRenderSettings(mesh.Model->Render);
    if (!mesh.Model->Picture.empty())
    {
        mesh.Texture.Picture = Pictures->Find(mesh.Model->Picture);
    }
    mesh.Load(flags);
    return 0;
}

int32_t CRenderSystem::LoadMeshPoint(const std::wstring& file, CMeshPoint& points, const std::wstring& name)
{
    points.Set = Containers->FindSet(file, name);
    if (!points.Set)
    {
        Containers->LogMissing(file, name);
    }
    return points.Set ? 0 : KVT_FAIL;
}

int32_t CRenderSystem::LoadHitMesh(const std::wstring& file, CHitMesh& mesh, const std::wstring& name)
{
    mesh.Shape = Containers->FindMesh(file, name);
    if (!mesh.Shape)
    {
        Containers->LogMissing(file, name);
    }
    return mesh.Shape ? 0 : KVT_FAIL;
}

int32_t CRenderSystem::LoadModelTransform(Mat4& m, const std::wstring& file, const std::wstring& name)
{
    if (const auto model = Containers->FindModel(file, name))
    {
        m = model->Transform;
        return 0;
    }
    CHitMesh mesh;
    const int32_t result = LoadHitMesh(file, mesh, name);
    m = result < 0 ? m : mesh.GetTransform();
    return result;
}

int32_t CRenderSystem::LoadModelBox(kvtmath::AABBox3& box, const std::wstring& file, const std::wstring& name)
{
    if (const auto model = Containers->FindModel(file, name))
    {
        box = model->Box;
        return 0;
    }
    CHitMesh mesh;
    const int32_t result = LoadHitMesh(file, mesh, name);
    box = result < 0 ? box : mesh.GetBox();
    return result;
}

int CRenderSystem::GetModelCount(const std::wstring& file)
{
    const SContainer* container = Containers->Find(file);
    return container ? container->Models.GetCount() : 0;
}

bool CRenderSystem::HasModel(const std::wstring& file, const std::wstring& name)
{
    return !name.empty() && Containers->FindModel(file, name);
}

int32_t CRenderSystem::LoadTextureFile(const std::wstring& file, CTexture& texture, unsigned flags)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (!files || !files->Exists(file))
    {
        return KVT_FAIL;
    }
    texture.Picture = Pictures->Find(file);
    texture.Load(flags);
    return 0;
}

}
