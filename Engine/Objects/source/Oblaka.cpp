#include "Objects/source/Oblaka.h"

#include "Tavo/Core/Log.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"

#include <algorithm>

using kvt::FirstChildElementUpper;
using kvtmath::Vec3;

namespace {

constexpr int MostClouds = 100, MostParts = 100, MostFrames = 256;

Vec3 ReadSize(const TiXmlElement* element)
{
    Vec3 size;
    kvt::Read(element, "W", size.x);
    kvt::Read(element, "H", size.z);
    return size;
}

}

int32_t COblaka::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    if (!NamesModel(properties))
    {
        return KVT_FAIL;
    }
    if (!Area.Load(properties, modelFile))
    {
        kvtcore::LogError(L"Load oblaka emiter model.");
        return 0;
    }
    ReadProperties(properties);
    const std::wstring picture = kvt::ValueUnicode(kvt::FindUpper(properties, "Texture"));
    Strip = AddPicture(picture, flags);
    if (Strip.IsEmpty())
    {
        kvtcore::LogError(L"Clouds have no picture \"%s\"", picture);
    }
    Setting = FindRenderSetting(kvt::ValueUnicode(kvt::FindUpper(properties, "Render")));
    Interval = Own.Interval.Draw();

    int first = 0;
    kvt::Read(properties, "BeginCountOblaka", first);
    for (int i = 0; i < std::min(first, Own.MaxCountOblaka); ++i)
    {
        CreateGroup(RangeValue{Area.Box.min.x, Area.Box.max.x}.Draw());
    }
    SaveHome();
    return 0;
}

void COblaka::ReadProperties(const TiXmlElement* properties)
{
    ReadWithin(properties, "MaxCountOblaka", Own.MaxCountOblaka, 0, MostClouds);
    ReadWithin(properties, "CountCadr", Own.CountCadr, 0, MostFrames);
    ReadNotNegative(properties, "MinDeltaTime", "MaxDeltaTime", Own.Interval);

    const TiXmlElement* wind = FirstChildElementUpper(properties, "Veter");
    ReadNotNegative(wind, "MinSila", "MaxSila", Own.Sila);
    Own.Dir = kvtmath::ReadVec3Attributes(FirstChildElementUpper(wind, "Dir"));

    const TiXmlElement* cloud = FirstChildElementUpper(properties, "Oblako");
    Own.CloudSize = ReadSize(cloud);
    ReadWithin(cloud, "MaxCountPart", Own.MaxCountPart, 0, MostParts);
    ReadParticle(FirstChildElementUpper(properties, "Particle"));
}

void COblaka::ReadParticle(const TiXmlElement* particle)
{
    Own.PartSize = ReadSize(particle);
    ReadNotNegative(particle, "MinAlpha", "MaxAlpha", Own.Alpha);
    Own.Alpha = {std::min(Own.Alpha.Min, 1.f), std::min(Own.Alpha.Max, 1.f)};
    Own.Spin.ReadAsGiven(particle, "MinSpeedAngle", "MaxSpeedAngle");
    kvt::Read(particle, "BegRotatePart", Own.BegRotatePart);

    const TiXmlElement* scale = FirstChildElementUpper(particle, "Scale");
    ReadNotNegative(scale, "MinX", "MaxX", Own.ScaleX);
    ReadNotNegative(scale, "MinY", "MaxY", Own.ScaleY);
}

void COblaka::Release()
{
    Own = {};
    Clouds.clear();
    Strip.Release();
    Clock = Interval = 0;
    CEffectObject::Release();
}

void COblaka::SetAlpha(float alpha)
{
    CEffectObject::SetAlpha(std::clamp(alpha, 0.f, 1.f));
}

void COblaka::CreateGroup(float x)
{
    const int count = Own.MaxCountPart / 2 + int(0.5f * float(Own.MaxCountPart) * kvt::RandomUnit());
    if (count == 0)
    {
        return;
    }
    SOblakoGroup& cloud = Clouds.emplace_back();
    for (int i = 0; i < count; ++i)
    {
        const Vec3 middle = cloud.Parts.emplace_back(CreatePart()).Offset;
        cloud.Bounds = kvtmath::Join(cloud.Bounds, {middle - Own.PartSize / 2, middle + Own.PartSize / 2});
    }
    cloud.Velocity = Own.Sila.Min < Own.Sila.Max ? Own.Dir * Own.Sila.Draw() : Vec3{};
    cloud.Position = {x, 0, RangeValue{Area.Box.max.z, Area.Box.min.z}.Draw()};
}

COblaka::SOblakoPart COblaka::CreatePart() const
{
    const auto within = [](float limit) { return RangeValue{-limit, limit}.Draw(); };
    return {.Offset = {within(Own.CloudSize.x / 2), 0, within(Own.CloudSize.z / 2)},
            .Width = Own.PartSize.x * Own.ScaleX.Draw(),
            .Height = Own.PartSize.z * Own.ScaleY.Draw(),
            .Angle = within(Own.BegRotatePart),
            .Spin = Own.Spin.Draw(),
            .Alpha = Own.Alpha.Draw(),
            .Frame = kvt::PickRandom(Own.CountCadr)};
}

bool COblaka::HasLeft(const SOblakoGroup& cloud) const
{
    const Vec3 least = cloud.Position + cloud.Bounds.min, most = cloud.Position + cloud.Bounds.max;
    const Vec3& wind = cloud.Velocity;
    return (wind.x > 0 && least.x > Area.Box.max.x) || (wind.x < 0 && most.x < Area.Box.min.x) ||
           (wind.z > 0 && least.z > Area.Box.max.z) || (wind.z < 0 && most.z < Area.Box.min.z);
}

int COblaka::Update(float dt, kvtgame::CMouseCursor*)
{
    for (SOblakoGroup& cloud : Clouds)
    {
        cloud.Position += Vec3{cloud.Velocity.x, 0, cloud.Velocity.z} * dt;
        for (SOblakoPart& part : cloud.Parts)
        {
            part.Angle += part.Spin * dt;
        }
    }
    std::erase_if(Clouds, [this](const SOblakoGroup& cloud) { return HasLeft(cloud); });

    Clock += dt;
    if (Interval > 0 && Clock >= Interval && int(Clouds.size()) < Own.MaxCountOblaka)
    {
        CreateGroup(0);
        Clock -= Interval;
        Interval = Own.Interval.Draw();
    }
    return 0;
}

int COblaka::Render()
{
    const float frameWidth = Own.CountCadr > 0 ? 1 / float(Own.CountCadr) : 0;
    Vertices.clear();
    for (const SOblakoGroup& cloud : Clouds)
    {
        for (const SOblakoPart& part : cloud.Parts)
        {
            const float u = float(part.Frame) * frameWidth; // frames are shown mirrored
            AddQuad(Vertices, Area.Pivot + cloud.Position + part.Offset, part.Width, part.Height, part.Angle,
                    WithAlpha(0xFFFFFF, part.Alpha * GetAlpha()), u + frameWidth, 0, u, 1);
        }
    }
    DrawQuads(Vertices, GetTempMatrix3D(), Strip, Setting);
    return 0;
}
