#include "Objects/source/MaxAnim.h"

#include "Helpers/source/BinaryReader.h"
#include "Helpers/source/PathTools.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <tinyxml.h>

using kvtmath::Vec3;

CMaxAnim::CMaxAnim() = default;
CMaxAnim::~CMaxAnim() = default;

int32_t CMaxAnim::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    std::wstring file = modelFile, name;
    kvt::Read(properties, "FileModel", file);
    if (kvt::Read(properties, "NameModel", name))
    {
        auto model = std::make_unique<kvtgame::CStaticObject3D>();
        if (model->LoadModel(file, name, flags))
        {
            Model = std::move(model);
            SetTargetModel(Model.get());
        }
    }
    if (const TiXmlElement* anim = kvt::FirstChildElementUpper(properties, "Anim"))
    {
        std::wstring animation, node;
        float speed = GetSpeed();
        kvt::Read(anim, "FileAnim", animation);
        kvt::Read(anim, "NameAnim", node);
        kvt::Read(anim, "Speed", speed);
        SetSpeed(speed);
        kvt::Read(anim, "Rotate", Rotate);
        kvt::Read(anim, "AlwaysVisible", AlwaysVisible);
        kvt::Read(anim, "OverlayAlpha", OverlayAlpha);
        kvt::Read(anim, "OverlayWithNormal", OverlayWithNormal);
        if (!LoadAnimation(animation, node))
        {
            return KVT_FAIL;
        }
    }
    SaveHome();
    return 0;
}

bool CMaxAnim::LoadAnimation(const std::wstring& file, const std::wstring& node)
{
    if (file.empty() || node.empty())
    {
        kvtcore::LogError(L"FileAnim or NameAnim in MaxAnim is empty");
        return false;
    }
    const SPathParts path = SplitPath(file);
    const bool isBaked = kvt::EqualNoCase(path.Extension, L".anim");
    const std::wstring baked = isBaked ? file : path.Folder + path.Name + L"." + node + L".anim";

    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (!(files && files->Exists(baked) && LoadAnimFile(baked)))
    {
        if (!ReadXaf(file, node, Tracks, Twins::Last))
        {
            kvtcore::LogError(L"Load animation %s", file);
            return false;
        }
        MovesTexture = !Tracks.U.empty() || !Tracks.V.empty();
        BindCorners();
    }
    Clock.Duration = Tracks.Duration;
    if (MovesTexture && Model)
    {
        Model->GetMesh().SetAllTextureClamp(false);
    }
    return true;
}

// The tracks worked out beforehand, lying beside the XAF file. False: damaged.
bool CMaxAnim::LoadAnimFile(const std::wstring& file)
{
    constexpr size_t FrameSize = 64, PlaceSize = 12;
    CBinaryReader reader;
    reader.Open(file);
    const auto readVector = [&] {
        const float x = reader.ReadFloat(), y = reader.ReadFloat();
        return Vec3{x, y, reader.ReadFloat()};
    };

    Tracks = {};
    Tracks.Count = reader.ReadCount(FrameSize);
    if (Tracks.Count > 0)
    {
        const int frameRate = reader.ReadInt();
        Tracks.FrameRate = frameRate > 0 ? frameRate : Tracks.FrameRate;
        Tracks.TicksPerFrame = reader.ReadInt();
        MovesTexture = reader.ReadInt() != 0;
        Tracks.Duration = reader.ReadFloat();
    }
    for (int frame = 0; frame < Tracks.Count; ++frame)
    {
        Tracks.Position.push_back(readVector());
        Tracks.Direction.push_back(readVector());
        Tracks.Up.push_back(readVector());
        Tracks.Scale.push_back(readVector());
        Tracks.Alpha.push_back(reader.ReadFloat());
        reader.ReadInt(); // means nothing
        Tracks.U.push_back(reader.ReadFloat());
        Tracks.V.push_back(-reader.ReadFloat());
    }
    if (Tracks.Count > 0 && reader.ReadInt() != 0)
    {
        Corners.resize(size_t(reader.ReadCount(PlaceSize * size_t(Tracks.Count))));
        for (int frame = 0; frame < Tracks.Count; ++frame)
        {
            for (size_t i = 0; i < Corners.size(); ++i)
            {
                Corners[i].Vertex = i;
                Corners[i].Places.push_back(readVector());
            }
        }
    }
    if (reader.IsFailed())
    {
        kvtcore::LogError(L"Damaged animation file %s", file);
        Corners.clear();
        MovesTexture = false;
        return false;
    }
    Corners.resize(std::min(Corners.size(), Model ? Model->GetMesh().GetVertices().size() : 0));
    return true;
}

// A vertex track moves the corners of the model that stand at the place of its first key; the corners stay at their
// own places outside its keys.
void CMaxAnim::BindCorners()
{
    const std::span<const kvtcore::SVertex> vertices =
        Model ? Model->GetMesh().GetVertices() : std::span<const kvtcore::SVertex>();
    for (size_t i = 0; i < vertices.size(); ++i)
    {
        MovedCorner corner{i, {}};
        for (const VertexTrack& track : Tracks.Vertices)
        {
            const Vec3 way = track.Places[size_t(track.First)] - vertices[i].Place;
            if (kvtmath::Dot(way, way) < 1)
            {
                corner.Places.resize(size_t(Tracks.Count), vertices[i].Place);
                std::copy(track.Places.begin() + track.First, track.Places.begin() + track.Last + 1,
                          corner.Places.begin() + track.First);
            }
        }
        if (!corner.Places.empty())
        {
            Corners.push_back(std::move(corner));
        }
    }
    Tracks.Vertices.clear();
}

void CMaxAnim::Release()
{
    Target = nullptr;
    Model.reset();
    Tracks = {};
    Corners.clear();
    MovesTexture = false;
}

int CMaxAnim::Load(unsigned flags)
{
    return Target ? Target->Load(flags) : 1;
}

int CMaxAnim::UnLoad(unsigned flags)
{
    return Target ? Target->UnLoad(flags) : 1;
}

void CMaxAnim::Play()
{
    Clock.Start(KeyframeClock::Once);
    Update(0, nullptr);
}

void CMaxAnim::PlayAndHold()
{
    Clock.Start(KeyframeClock::OnceAndHold);
    Update(0, nullptr);
}

void CMaxAnim::PlayBack()
{
    Clock.Start(KeyframeClock::Back);
    Update(0, nullptr);
}

void CMaxAnim::PlayLoop()
{
    Clock.Start(KeyframeClock::Loop);
    Update(0, nullptr);
}

void CMaxAnim::SetToEnd()
{
    Clock.ToEnd();
    ApplyFrame();
}

void CMaxAnim::PlayMode(int mode)
{
    switch (mode)
    {
    case ModePlay:
        return Play();
    case ModeLoop:
        return PlayLoop();
    case ModeHold:
        return PlayAndHold();
    case ModeEnd:
        return SetToEnd();
    case ModeLastPass:
        Clock.State = KeyframeClock::OnceAndHold;
        return;
    case ModeBack:
        return PlayBack();
    }
}

void CMaxAnim::Stop(int)
{
    if (AlwaysVisible)
    {
        Play(); // shows the first frame
    }
    Clock.State = KeyframeClock::Idle;
}

void CMaxAnim::SetTargetModel(kvtgame::CBaseGeometryObject* target)
{
    if (IsMovedBy(target))
    {
        return;
    }
    Target = target;
    if (target)
    {
        target->SetRender2D(false);
    }
}

void CMaxAnim::SetSpeed(float speed)
{
    if (speed >= 0)
    {
        Clock.Speed = speed;
    }
}

int CMaxAnim::Update(float dt, kvtgame::CMouseCursor*)
{
    if (Clock.Step(dt))
    {
        ApplyFrame();
    }
    return 0;
}

void CMaxAnim::ApplyFrame()
{
    int a, b;
    float weight;
    if (!Clock.GetFrames(Tracks, a, b, weight))
    {
        return;
    }
    Position = BlendFrames(Tracks.Position, a, b, weight, {});
    FrameAlpha = BlendFrames(Tracks.Alpha, a, b, weight, 1.f);
    U = BlendFrames(Tracks.U, a, b, weight, 0.f);
    V = BlendFrames(Tracks.V, a, b, weight, 0.f);
    if (Target)
    {
        Target->SetRender2D(false);
        Target->SetPosition3D(Position);
        if (Rotate)
        {
            Target->SetDirection3D(BlendFrames(Tracks.Direction, a, b, weight, {0, 0, 1}));
            Target->SetUp3D(BlendFrames(Tracks.Up, a, b, weight, {0, 1, 0}));
        }
        Target->SetScale(BlendFrames(Tracks.Scale, a, b, weight, {1, 1, 1}));
        Target->SetAlpha(GetAlpha() * FrameAlpha);
    }
    if (Model && !Corners.empty())
    {
        const std::span<kvtcore::SVertex> vertices = Model->GetMesh().EditVertices();
        for (const MovedCorner& corner : Corners)
        {
            vertices[corner.Vertex].Place = BlendFrames(corner.Places, a, b, weight, {});
        }
    }
}

int CMaxAnim::Render()
{
    if (!IsShown())
    {
        return 0;
    }
    std::optional<TextureShift> shift;
    if (MovesTexture)
    {
        shift.emplace(0, U, -V);
    }
    const bool asOverlay = OverlayAlpha > 0.01f;
    if (Target && (asOverlay ? OverlayWithNormal : DrawTarget))
    {
        Target->Render();
    }
    if (Model && asOverlay)
    {
        Model->RenderAsOverlay(GetAlpha() * FrameAlpha * OverlayAlpha);
    }
    return 0;
}

void CMaxAnim::RenderAsOverlay(float factor)
{
    if (!IsShown() || !Model)
    {
        return;
    }
    std::optional<TextureShift> shift;
    if (MovesTexture)
    {
        shift.emplace(0, U, 0.5f - V); // half a picture further than the plain draw
    }
    Model->RenderAsOverlay(GetAlpha() * (factor > 1 ? FrameAlpha : factor));
}

void CMaxAnim::RenderTruncateTexture()
{
    if (IsShown() && Model)
    {
        Model->RenderTruncateTexture();
    }
}

void CMaxAnim::SetAlpha(float alpha)
{
    CBaseGeometryObject::SetAlpha(alpha);
    if (Target)
    {
        Target->SetAlpha(FrameAlpha * alpha);
    }
}

void CMaxAnim::SetRender2D(bool on)
{
    CBaseGeometryObject::SetRender2D(on);
    if (Target)
    {
        Target->SetRender2D(on);
    }
}

void CMaxAnim::UpdateTempMatrix()
{
    CBaseGeometryObject::UpdateTempMatrix();
    if (Model)
    {
        Model->SetWorldMatrix3D(GetTempMatrix3D());
    }
    if (Target && Target.Get() != Model.get())
    {
        Target->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

void CMaxAnim::LoadTransformForMesh()
{
    if (Target)
    {
        Target->LoadTransformForMesh();
    }
    CBaseGeometryObject::LoadTransformForMesh();
    if (Clock.State != KeyframeClock::Idle)
    {
        ApplyFrame(); // what is held or plays goes on from where it was
    }
}

kvtgame::AABBox3 CMaxAnim::GetAABBoxPr() const
{
    kvtgame::AABBox3 box = Model ? Model->GetAABBox(2) : kvtgame::AABBox3{};
    return Target ? kvtmath::Join(box, Target->GetAABBox(2)) : box;
}

bool CMaxAnim::InRect(const kvtgame::Rect2& rect) const
{
    return Target && Target->InRect(rect);
}
