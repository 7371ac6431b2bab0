#include "Objects/source/MaxAnim.h"

#include "Helpers/source/BinaryReader.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <optional>
#include <utility>

using kvtmath::Vec3;

namespace {

Vec3 ReadVector(CBinaryReader& reader)
{
    const float x = reader.ReadFloat(), y = reader.ReadFloat();
    return {x, y, reader.ReadFloat()};
}

void ReadFrames(CBinaryReader& reader, KeyTracks& tracks, bool& movesTexture)
{
    tracks = {};
    tracks.Count = reader.ReadCount(0);
    if (tracks.Count == 0)
    {
        return;
    }
    const int frameRate = reader.ReadInt();
    tracks.FrameRate = frameRate > 0 ? frameRate : tracks.FrameRate;
    tracks.TicksPerFrame = reader.ReadInt();
    movesTexture = reader.ReadInt() != 0;
    tracks.Duration = reader.ReadFloat();
    bool whole = !reader.IsFailed();
    const auto check = [&](const wchar_t* field) { // only the first that is missing is logged
        if (std::exchange(whole, !reader.IsFailed()) && !whole)
        {
            kvtcore::LogError(L"Error reading Skadr %s from .anim file.", field);
        }
    };
    for (int frame = 0; frame < tracks.Count && !reader.IsFailed(); ++frame)
    {
        tracks.Position.push_back(ReadVector(reader));
        check(L"Pos");
        tracks.Direction.push_back(ReadVector(reader));
        check(L"Dir");
        tracks.Up.push_back(ReadVector(reader));
        check(L"Up");
        tracks.Scale.push_back(ReadVector(reader));
        check(L"Scale");
        tracks.Alpha.push_back(reader.ReadFloat());
        check(L"Alpha");
        reader.ReadInt(); // means nothing
        check(L"Vertex poiner");
        tracks.U.push_back(reader.ReadFloat());
        tracks.V.push_back(-reader.ReadFloat());
        check(L"UV");
    }
}

template <class Corner> void ReadCorners(CBinaryReader& reader, int frames, std::vector<Corner>& corners)
{
    constexpr size_t PlaceSize = 12;
    corners.resize(size_t(reader.ReadCount(PlaceSize * size_t(frames))));
    for (int frame = 0; frame < frames; ++frame)
    {
        for (size_t i = 0; i < corners.size(); ++i)
        {
            corners[i].Vertex = i;
            corners[i].Places.push_back(ReadVector(reader));
        }
    }
}

}

bool CMaxAnim::LoadModel(const std::wstring& file, const std::wstring& name, unsigned flags)
{
    const bool loaded = CKeyframePlayer::LoadModel(file, name, flags);
    SetTargetModel(Model.get());
    return loaded;
}

bool CMaxAnim::LoadAnimation(const std::wstring& file, const std::wstring& node)
{
    if (file.empty() || node.empty())
    {
        kvtcore::LogError(L"FileAnim or NameAnim in MaxAnim is empty");
        return false;
    }
    const std::wstring baked = GetBakedFile(file, node, L".anim");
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
    CBinaryReader reader;
    reader.Open(file);
    ReadFrames(reader, Tracks, MovesTexture);
    if (Tracks.Count > 0 && reader.ReadInt() != 0)
    {
        ReadCorners(reader, Tracks.Count, Corners);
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
    const bool asOverlay = IsOverlay();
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
    CKeyframePlayer::UpdateTempMatrix();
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
    CKeyframePlayer::LoadTransformForMesh();
}

kvtgame::AABBox3 CMaxAnim::GetAABBoxPr() const
{
    kvtgame::AABBox3 box = Model ? Model->GetAABBox(kvtgame::ESpace::Parent) : kvtgame::AABBox3{};
    return Target ? kvtmath::Join(box, Target->GetAABBox(kvtgame::ESpace::Parent)) : box;
}

bool CMaxAnim::InRect(const kvtgame::Rect2& rect) const
{
    return Target && Target->InRect(rect);
}
