#include "Objects/source/MaxAnim2.h"

#include "Helpers/source/BinaryReader.h"
#include "Objects/source/EffectTools.h"
#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>

using kvtgame::CBaseGeometryObject;
using kvtmath::Vec3;

namespace {

constexpr std::string_view Magic = "KVTANIM2";

void ReadValue(CBinaryReader& reader, float& value)
{
    value = reader.ReadFloat();
}

void ReadValue(CBinaryReader& reader, Vec3& value)
{
    value = {reader.ReadFloat(), reader.ReadFloat(), reader.ReadFloat()};
}

// A flag, and after 1 a value for each frame. Grows with what is really there, whatever the count says.
template <class T> void ReadTrack(CBinaryReader& reader, int count, std::vector<T>& track)
{
    const bool present = reader.ReadByte() == 1;
    for (int frame = 0; present && frame < count && !reader.IsFailed(); ++frame)
    {
        ReadValue(reader, track.emplace_back());
    }
}

void ReadTracks(CBinaryReader& reader, KeyTracks& tracks)
{
    tracks.Count = reader.ReadCount(0); // a frame without tracks takes no room
    const int frameRate = reader.ReadInt();
    tracks.FrameRate = frameRate > 0 ? frameRate : tracks.FrameRate;
    tracks.TicksPerFrame = reader.ReadInt();
    tracks.Duration = reader.ReadFloat();
    for (std::vector<Vec3>* track : {&tracks.Position, &tracks.Direction, &tracks.Up, &tracks.Scale})
    {
        ReadTrack(reader, tracks.Count, *track);
    }
    for (std::vector<float>* track : {&tracks.Alpha, &tracks.U, &tracks.V})
    {
        ReadTrack(reader, tracks.Count, *track);
    }
    for (int left = reader.ReadInt(); left > 0 && !reader.IsFailed(); --left)
    {
        VertexTrack& track = tracks.Vertices.emplace_back();
        track.Number = reader.ReadInt();
        ReadTrack(reader, tracks.Count, track.Places);
    }
}

}

// ---- Loading

bool CMaxAnim2::Init(const std::wstring& modelFile, const std::wstring& model, const std::wstring& file,
                     const std::wstring& node, unsigned flags)
{
    Release();
    if (!LoadModel(modelFile, model, flags))
    {
        kvtcore::LogError(L"CMaxAnim2::Init. Load model.");
    }
    return LoadAnimation(file, node);
}

bool CMaxAnim2::LoadAnimation(const std::wstring& file, const std::wstring& node)
{
    FreeAnimation();
    if (file.empty() || node.empty())
    {
        kvtcore::LogError(L"CMaxAnim2::LoadAnimation. FileNameAnim or NameAnim is empty");
        return false;
    }
    const std::wstring baked = GetBakedFile(file, node, L".anim2");
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if (baked == file || (files && files->Exists(baked)))
    {
        if (!LoadAnimationFromBinFile(baked))
        {
            return false;
        }
    }
    else if (!ReadXaf(file, node, Tracks, Twins::First))
    {
        kvtcore::LogError(L"CMaxAnim2::LoadAnimationFromXAF. Load xaf file %s", file);
        return false;
    }
    Clock.Duration = Tracks.Duration;
    PrepareModel();
    return true;
}

bool CMaxAnim2::LoadAnimationFromBinFile(const std::wstring& file)
{
    CBinaryReader reader;
    if (!reader.Open(file))
    {
        kvtcore::LogError(L"CMaxAnim2::LoadAnimationFromBinFile. Load from file %s", file);
        return false;
    }
    if (!std::ranges::all_of(Magic, [&](char letter) { return reader.ReadByte() == letter; }) && !reader.IsFailed())
    {
        kvtcore::LogError(L"CMaxAnim2::LoadAnimationFromBinFile. Invaild type file anim %s", file);
        return false;
    }
    KeyTracks tracks;
    ReadTracks(reader, tracks);
    if (reader.IsFailed())
    {
        kvtcore::LogError(L"CMaxAnim2::LoadAnimationFromBinFile. Read data info from file anim %s", file);
        return false;
    }
    Tracks = std::move(tracks);
    return true;
}

// A corner takes the first track that has its number. Models from drawings have no numbers: there it is the first
// track that begins less than a unit away.
void CMaxAnim2::PrepareModel()
{
    Corners.clear();
    if (Model)
    {
        kvtcore::CMesh& mesh = Model->GetMesh();
        if (!Tracks.U.empty() || !Tracks.V.empty())
        {
            mesh.SetAllTextureClamp(false);
        }
        const std::span<const int32_t> numbers = mesh.GetSourceVertices();
        for (size_t i = 0; i < mesh.GetVertices().size(); ++i)
        {
            const auto moves = [&](const VertexTrack& track) {
                if (track.Places.empty())
                {
                    return false;
                }
                const Vec3 way = track.Places.front() - mesh.GetVertices()[i].Place;
                return numbers.empty() ? kvtmath::Dot(way, way) < 1 : track.Number == numbers[i];
            };
            if (const int track = kvt::IndexIf(Tracks.Vertices, moves); track != kvt::None)
            {
                Corners.emplace_back(i, size_t(track));
            }
        }
    }
    Update(0, nullptr);
}

void CMaxAnim2::SetModelCopy(const kvtgame::CStaticObject3D* model)
{
    if (!model)
    {
        return;
    }
    Model = std::make_unique<kvtgame::CStaticObject3D>(*model);
    Model->SetRender2D(false);
    Model->SetAlpha(FrameAlpha * GetAlpha());
    UpdateTempMatrix();
    PrepareModel();
}

void CMaxAnim2::FreeAnimation()
{
    Tracks = {};
    Corners.clear();
    Clock.Time = U = V = 0;
    Clock.Duration = FrameAlpha = 1;
    Position = {};
    Direction = {0, 0, 1};
    Up = {0, 1, 0};
    Scale = {1, 1, 1};
}

void CMaxAnim2::Release()
{
    FreeAnimation();
    Pending.clear();
    Active.clear();
    Model.reset();
    Clock = {};
    SetAlpha(1);
    AlwaysVisible = OverlayWithNormal = false;
    Rotate = RenderEnabled = true;
    OverlayAlpha = 0;
}

int CMaxAnim2::Load(unsigned flags)
{
    return Model ? Model->Load(flags) : 1;
}

int CMaxAnim2::UnLoad(unsigned flags)
{
    return Model ? Model->UnLoad(flags) : 1;
}

// ---- Objects that follow

void CMaxAnim2::AttachObject(CBaseGeometryObject* object, int mask, bool pending)
{
    if (!object || IsMovedBy(object))
    {
        return;
    }
    const auto isReplaced = [&](const SAttached& attached) {
        return !attached.Object || attached.Object.Get() == object;
    };
    std::erase_if(Pending, isReplaced);
    if (!pending)
    {
        std::erase_if(Active, isReplaced);
    }
    Pending.push_back({object, mask});
}

void CMaxAnim2::MergeAttachedObjects(int mode, bool clear, bool merge)
{
    if (clear)
    {
        Active.clear();
    }
    for (const SAttached& attached : merge ? std::span(Pending) : std::span<SAttached>())
    {
        std::erase_if(Active, [&](const SAttached& old) { return old.Object.Get() == attached.Object.Get(); });
        Active.push_back(attached);
    }
    mode == ModeBackLoop ? PlayBackLoop() : CKeyframePlayer::PlayMode(mode);
}

std::vector<const CBaseGeometryObject*> CMaxAnim2::GetTargets() const
{
    std::vector<const CBaseGeometryObject*> targets;
    for (const SAttached& attached : Pending) // those that follow are among them
    {
        targets.push_back(attached.Object.Get());
    }
    return targets;
}

std::vector<CBaseGeometryObject*> CMaxAnim2::GetMoved() const
{
    std::vector<CBaseGeometryObject*> moved = {Model.get()};
    for (const SAttached& attached : Active)
    {
        moved.push_back(attached.Object.Get());
    }
    std::erase(moved, nullptr);
    return moved;
}

// ---- Playing

void CMaxAnim2::Stop(int mode)
{
    if (mode == 0)
    {
        Play();
    }
    else if (mode == 2)
    {
        SetToEnd();
    }
    Clock.State = KeyframeClock::Idle;
}

void CMaxAnim2::SetTime(float time)
{
    Clock.Time = time;
    Update(0, nullptr);
}

void CMaxAnim2::SetSpeed(float speed)
{
    Clock.Speed = std::max(speed, 0.f);
}

void CMaxAnim2::ApplyFrame()
{
    int a, b;
    float weight;
    if (!Clock.GetFrames(Tracks, a, b, weight))
    {
        return;
    }
    const auto blend = [&](const auto& track, auto& value) { value = BlendFrames(track, a, b, weight, value); };
    blend(Tracks.Position, Position);
    blend(Tracks.Direction, Direction);
    blend(Tracks.Up, Up);
    blend(Tracks.Scale, Scale);
    blend(Tracks.Alpha, FrameAlpha);
    blend(Tracks.U, U);
    blend(Tracks.V, V);
    for (const SAttached& attached : Active)
    {
        Move(attached.Object.Get(), attached.Mask);
    }
    Move(Model.get(), TakesAll);
    for (const auto& [vertex, track] : Corners)
    {
        blend(Tracks.Vertices[track].Places, Model->GetMesh().EditVertices()[vertex].Place);
    }
}

void CMaxAnim2::Move(CBaseGeometryObject* object, int mask) const
{
    const auto takes = [&](int what, const auto& track) { return object && (mask & what) && !track.empty(); };
    if (takes(TakesPosition, Tracks.Position))
    {
        object->SetPosition3D(Position);
    }
    if (Rotate && takes(TakesDirection, Tracks.Direction))
    {
        object->SetDirection3D(Direction);
    }
    if (Rotate && takes(TakesUp, Tracks.Up))
    {
        object->SetUp3D(Up);
    }
    if (takes(TakesScale, Tracks.Scale))
    {
        object->SetScale(Scale);
    }
    if (takes(TakesAlpha, Tracks.Alpha))
    {
        object->SetAlpha(FrameAlpha * GetAlpha());
    }
}

// ---- What is shown

int CMaxAnim2::Render()
{
    if (!IsDrawn())
    {
        return 0;
    }
    const TextureShift shift(0, U, -V);
    if (!IsOverlay() || OverlayWithNormal)
    {
        Model->Render();
    }
    if (IsOverlay())
    {
        Model->RenderAsOverlay(FrameAlpha * GetAlpha() * OverlayAlpha);
    }
    return 0;
}

void CMaxAnim2::RenderAsOverlay(float factor)
{
    if (IsDrawn())
    {
        const TextureShift shift(0, U, -V);
        Model->RenderAsOverlay(FrameAlpha * GetAlpha() * std::min(factor, 1.f));
    }
}

void CMaxAnim2::RenderTruncateTexture()
{
    if (IsDrawn())
    {
        Model->RenderTruncateTexture();
    }
}

void CMaxAnim2::SetAlpha(float alpha)
{
    CKeyframePlayer::SetAlpha(std::clamp(alpha, 0.f, 1.f));
    for (CBaseGeometryObject* object : GetMoved())
    {
        object->SetAlpha(FrameAlpha * GetAlpha());
    }
}

void CMaxAnim2::LoadTransformForMesh()
{
    if (Model)
    {
        Model->LoadTransformForMesh();
    }
    CKeyframePlayer::LoadTransformForMesh();
}

kvtgame::AABBox3 CMaxAnim2::GetAABBoxPr() const
{
    kvtgame::AABBox3 box;
    for (const CBaseGeometryObject* object : GetMoved())
    {
        box = kvtmath::Join(box, object->GetAABBox(kvtgame::ESpace::Parent));
    }
    return box;
}

bool CMaxAnim2::InRect(const kvtgame::Rect2& rect) const
{
    const std::vector<CBaseGeometryObject*> moved = GetMoved();
    return !moved.empty() && std::ranges::all_of(moved, [&](const auto* object) { return object->InRect(rect); });
}
