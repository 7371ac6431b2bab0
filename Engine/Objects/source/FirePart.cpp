#include "Objects/source/FirePart.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Random.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvt::FirstChildElementUpper;
using kvtmath::FullTurn;
using kvtmath::HalfTurn;

namespace {

// How much faster than the game's time each part runs.
constexpr float FirePace = 1.32f, FlamePace = 4.42f, GlowPace = 2, BirthPace = 2;

// All fires share them: several in one scene take turns instead of flaring up in step.
float FlameClock = 0, GlowClock = 0;

float FirePartFlameSize(float t)
{
    return 40 - 20 * t;
}

// From yellow to red.
uint32_t FirePartFlameColor(float t)
{
    constexpr float Green[] = {0.7f, 0.5f, 0.24f, 0};
    const int third = int(t / 0.334f - 0.01f);
    const float green = std::lerp(Green[third], Green[third + 1], t / 0.33f - float(third));
    return WithAlpha(0xFF0000 | uint32_t(255 * std::max(green, 0.f)) << 8, std::sin(HalfTurn * t));
}

int FirePartFlameFrame(float t)
{
    return 6 + int(20 * t - 0.001f);
}

float FirePartOverlaySize(float t)
{
    return 40 - 40 * t;
}

uint32_t FirePartOverlayColor(float t)
{
    constexpr float Peak = 0.1f, PeakAlpha = 0.2f;
    return WithAlpha(0xFFFFFF, PeakAlpha * (t < Peak ? t / Peak : (1 - t) / (1 - Peak)));
}

std::unique_ptr<PointsSystem> MakeSystem(const SPointsSystemParams& params)
{
    auto system = std::make_unique<PointsSystem>();
    return system->Init(params) ? std::move(system) : nullptr;
}

}

int32_t CFirePart::Load(const TiXmlElement* properties, const std::wstring& modelFile, unsigned flags)
{
    Release();
    kvt::Read(properties, "Scale", Scale);
    if (const TiXmlElement* element = FirstChildElementUpper(properties, "Fire"))
    {
        if (auto fire = std::make_unique<CFire>(); fire->Load(element, modelFile, flags) >= 0)
        {
            const float alpha = fire->GetAlpha(); // its own holds until the scene fades the whole
            Origin = fire->GetFireBase();
            Fire = AddPart(std::move(fire));
            Fire->SetAlpha(alpha);
        }
    }
    if (const TiXmlElement* element = FirstChildElementUpper(properties, "FirePart"))
    {
        LoadParticles(element, flags);
        if (EffectArea area; area.Load(FirstChildElementUpper(element, "Pos"), modelFile))
        {
            Origin = area.Pivot + area.GetFoot();
        }
    }
    SaveHome();
    return 0;
}

void CFirePart::LoadParticles(const TiXmlElement* element, unsigned flags)
{
    SPointsSystemParams both;
    both.Acceleration = {0, 0, 20};
    both.Drag = 0.01f;
    const TiXmlElement* force = FirstChildElementUpper(element, "F");
    kvt::Read(force, "x", both.Acceleration.x);
    kvt::Read(force, "y", both.Acceleration.y);
    kvt::Read(force, "z", both.Acceleration.z);
    kvt::Read(force, "Ks", both.Drag);

    if (const TiXmlElement* fire = FirstChildElementUpper(element, "Fire"))
    {
        SPointsSystemParams flames = both;
        FlameEmitter = {.Dx = 20, .Dz = 10, .DVx = 5, .DVz = 20, .DTime = 0.1f, .Below = 0.3f};
        flames.Texture = ReadEmitter(fire, FlameEmitter, L"FX_part_fire_x32_2.tga", flags);
        flames.Capacity = 200;
        flames.Life = 2;
        flames.FrameCount = 32;
        flames.Size = [scale = Scale](float t) { return FirePartFlameSize(t) * scale; };
        flames.Color = FirePartFlameColor;
        flames.Frame = FirePartFlameFrame;
        Flames = MakeSystem(flames);
    }
    if (const TiXmlElement* overlay = FirstChildElementUpper(element, "Overlay"))
    {
        SPointsSystemParams glows = both;
        GlowEmitter = {.Dx = 12, .DVx = 20, .DVz = 50, .DTime = 0.15f};
        glows.Texture = ReadEmitter(overlay, GlowEmitter, L"spot_part.tga", flags);
        glows.Setting = L"MT_PARTICLE_OVERLAY";
        glows.Capacity = 50;
        glows.Size = [scale = Scale](float t) { return FirePartOverlaySize(t) * scale; };
        glows.Color = FirePartOverlayColor;
        Glows = MakeSystem(glows);
    }
}

// Answers the picture of its particles.
kvtcore::CTexture CFirePart::ReadEmitter(const TiXmlElement* element, SEmitter& emitter, std::wstring picture,
                                         unsigned flags)
{
    kvt::Read(element, "Dx", emitter.Dx);
    kvt::Read(element, "Dz", emitter.Dz);
    kvt::Read(element, "DVx", emitter.DVx);
    kvt::Read(element, "DVz", emitter.DVz);
    ReadInterval(element, "DTime", emitter.DTime);
    kvt::Read(element, "Texture", picture);
    return AddPicture(picture, flags);
}

void CFirePart::Release()
{
    Fire = nullptr;
    Flames.reset();
    Glows.reset();
    Origin = {};
    Scale = 1;
    CEffectObject::Release();
}

int CFirePart::Update(float dt, kvtgame::CMouseCursor* cursor)
{
    if (Fire)
    {
        Fire->Update(dt * FirePace, cursor);
    }
    if (Flames)
    {
        Emit(*Flames, FlameEmitter, FlameClock, dt);
        Flames->UpdateParticles(dt * FlamePace);
    }
    if (Glows)
    {
        Emit(*Glows, GlowEmitter, GlowClock, dt);
        Glows->UpdateParticles(dt * GlowPace);
    }
    return 0;
}

void CFirePart::Emit(PointsSystem& system, const SEmitter& emitter, float& clock, float dt) const
{
    for (int births = CountTicks(clock, dt * BirthPace, emitter.DTime); births > 0; --births)
    {
        const kvtmath::Vec3 place{RangeValue{-emitter.Dx, emitter.Dx}.Draw(), 0,
                                  emitter.Dz * (2 * kvt::RandomUnit() - emitter.Below)};
        const kvtmath::Vec3 velocity{RangeValue{-emitter.DVx, emitter.DVx}.Draw(), 0, emitter.DVz * kvt::RandomUnit()};
        const float spin = RangeValue{0.4f, 0.8f}.Draw();
        system.AddParticle({.Position = Origin + place * Scale,
                            .Velocity = velocity * Scale,
                            .Angle = FullTurn * kvt::RandomUnit(),
                            .Spin = kvt::PickRandom(2) ? -spin : spin});
    }
}

int CFirePart::Render()
{
    if (Flames)
    {
        Flames->Render(GetTempMatrix3D(), GetAlpha());
    }
    if (Fire)
    {
        Fire->Render();
    }
    if (Glows)
    {
        Glows->Render(GetTempMatrix3D(), GetAlpha());
    }
    return 0;
}
