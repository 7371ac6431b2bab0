/*
 * Simulates the particles of one emitter and draws them as textured squares in the x-z plane.
 * Start opens the births; each Update then ages the living, lets Bear add what has become due and
 * removes the dead. MakeParticle applies the placement once, at birth, and from then on a particle
 * moves only by its own speed, the force and MoveParticles. Due and LastPlace carry the fraction
 * of a birth and the emitter's position from one frame to the next.
 */
#include "Tavo/Particles/Emiter.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Objects/TriangleObject3D.h"
#include "Tavo/Render/Mesh.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>

namespace ParticleEngine {

using kvtmath::FullTurn;
using kvtmath::Mat4;
using kvtmath::Vec3;

namespace {

constexpr size_t MostParticles = 2000; // of one emitter, whatever its file asks for

uint32_t MixColors(uint32_t from, uint32_t to, float t, float alpha)
{
    const auto mix = [&](int shift, float k) {
        const float a = float(from >> shift & 0xFF), b = float(to >> shift & 0xFF);
        // Only the top byte, the opacity, is multiplied by alpha. Adding a half rounds to nearest:
        // halfway from 255 to 0 is 127.5 and gives 128.
        return uint32_t(std::clamp((a + (b - a) * t) * k, 0.0f, 255.0f) + 0.5f) << shift;
    };
    return mix(24, alpha) | mix(16, 1) | mix(8, 1) | mix(0, 1);
}

// Without the translation.
Vec3 TurnAndScale(const Vec3& v, const Mat4& m)
{
    // Subtracting the image of the origin removes the translation, which would otherwise be added
    // to every direction.
    return kvtmath::Transform(v, m) - kvtmath::Transform({}, m);
}

}

void CEmiter::Start()
{
    Bearing = true;
    BearingTime = 0;
    // A rate of 20 over 0.5 seconds brings Due to about 10.5: ten births, with a half left over.
    Due = 0.5f; // so that rounding never loses the last birth of a short burst
}

void CEmiter::Stop()
{
    Bearing = false;
}

void CEmiter::Clear()
{
    Particles.clear();
}

void CEmiter::Update(float dt, const Mat4& placement, const kvtgame::CTriangleObject3D* area)
{
    // The living go first, because Bear already advances each newborn by its own share of the
    // frame.
    for (SParticle& particle : Particles)
    {
        Advance(particle, dt);
    }
    const Vec3 place = kvtmath::Transform({}, placement);
    if (Bearing)
    {
        // Just after a Start LastPlace may be from an earlier run, so the first births get no way
        // back.
        Bear(dt, placement, area, BearingTime > 0 ? LastPlace - place : Vec3());
        Bearing = Settings.Time <= 0 || BearingTime < Settings.Time;
    }
    LastPlace = place;
    // A life of zero fails this test too, so Render does not divide by it.
    std::erase_if(Particles, [](const SParticle& particle) { return !(particle.Age < particle.Life); });
}

// Births are spread over the frame and over the way back to the emitter's last place: a slow frame does not come out
// as a puff, nor a fast emitter's trail as a row of dots.
void CEmiter::Bear(float dt, const Mat4& placement, const kvtgame::CTriangleObject3D* area, const Vec3& wayBack)
{
    // The last step is cut to the birth time that is left: with Time 1 and 0.95 used, a frame of
    // 0.1 counts as 0.05.
    const float time = Settings.Time > 0 ? std::min(dt, Settings.Time - BearingTime) : dt;
    BearingTime += time;
    for (Due += time * Settings.Rate; Due >= 1 && Particles.size() < MostParticles; Due -= 1)
    {
        // With rate 20, a frame of 0.1 and Due at 0.5 before it, Due becomes 2.5: one birth was
        // 0.075 seconds ago, the next 0.025. Due is below one between calls, so a frame of zero
        // length gives no births and the division by dt is not reached.
        const float ago = (Due - 1) / Settings.Rate;
        SParticle& particle = Particles.emplace_back(MakeParticle(placement, area));
        particle.Place += wayBack * std::min(ago / dt, 1.0f);
        Advance(particle, ago);
    }
    if (Due >= 1)
    {
        Due = 0; // what found no room is not made up for
    }
}

CEmiter::SParticle CEmiter::MakeParticle(const Mat4& placement, const kvtgame::CTriangleObject3D* area) const
{
    const float angle = Settings.Angle.Pick() / 360 * FullTurn;
    // Angle 0 gives +z and 90 gives -x before the placement turns it. The direction keeps the
    // placement's scale, so speeds grow with the effect.
    const Vec3 direction = TurnAndScale({-std::sin(angle), 0, std::cos(angle)}, placement);
    // The length of the first matrix row, the scale along x, serves for the whole square.
    const float scale = std::hypot(placement.m[0], placement.m[1], placement.m[2]);

    SParticle particle{};
    // An area brings its own placement; the one passed in then affects only direction, speed and
    // size.
    particle.Place = area ? area->RandomPoint() : kvtmath::Transform(PickPlace(), placement);
    particle.Speed = direction * Settings.Speed.Pick();
    particle.Life = Settings.Life.Pick();
    particle.Size = Settings.Size.Pick() * scale;
    particle.SizeEnd = Settings.KeepsSize ? particle.Size : Settings.SizeEnd.Pick() * scale;
    particle.Turn = Settings.Turn.Pick();
    particle.Angle = particle.Turn != 0 ? SRange{0, FullTurn}.Pick() : 0;
    return particle;
}

Vec3 CEmiter::PickPlace() const
{
    if (Settings.Radius > 0)
    {
        const float angle = SRange{0, FullTurn}.Pick();
        // The root spreads births evenly over the disc: a quarter of them fall within half the
        // radius, which holds a quarter of the area.
        const float radius = Settings.Radius * std::sqrt(SRange{0, 1}.Pick());
        return Settings.Place + Vec3{radius * std::cos(angle), 0, radius * std::sin(angle)};
    }
    const float x = SRange{-Settings.Width / 2, Settings.Width / 2}.Pick();
    return Settings.Place + Vec3{x, 0, SRange{-Settings.Height / 2, Settings.Height / 2}.Pick()};
}

void CEmiter::Advance(SParticle& particle, float dt) const
{
    // Uses the speed from before this step, so the place must come first. For a constant force the
    // result does not depend on the frame length: from rest, a force of 10 gives 5 units in a
    // second, in one step or two.
    particle.Place += particle.Speed * dt + Settings.Force * (dt * dt / 2);
    particle.Speed += Settings.Force * dt;
    particle.Angle += particle.Turn * dt;
    particle.Age += dt;
}

void CEmiter::MoveParticles(const Vec3& d)
{
    for (SParticle& particle : Particles)
    {
        particle.Place += d;
    }
    // Without this the next Update would take the jump for travel and strew births along it.
    LastPlace += d;
}

void CEmiter::Render(const Mat4& world, float alpha) const
{
    kvtcore::CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (!render || Particles.empty() || Settings.Texture.IsEmpty() || alpha <= 0)
    {
        return;
    }
    std::vector<kvtcore::SVertex> vertices;
    vertices.reserve(Particles.size() * 6);
    for (const SParticle& particle : Particles)
    {
        const float t = particle.Age / particle.Life;
        const float half = (particle.Size + (particle.SizeEnd - particle.Size) * t) / 2;
        const float c = half * std::cos(particle.Angle), s = half * std::sin(particle.Angle);
        const uint32_t color = MixColors(Settings.Color, Settings.ColorEnd, t, alpha);
        // With four frames and t at 0.6 the third is shown, u from 0.5 to 0.75. The minimum guards
        // the last frame against rounding.
        const float frame = std::min(std::floor(t * Settings.Frames), Settings.Frames - 1.0f);
        const float u1 = frame / Settings.Frames, u2 = (frame + 1) / Settings.Frames;

        const kvtcore::SVertex topLeft{particle.Place + Vec3{-c - s, 0, c - s}, color, u1, 0};
        const kvtcore::SVertex topRight{particle.Place + Vec3{c - s, 0, c + s}, color, u2, 0};
        const kvtcore::SVertex bottomRight{particle.Place + Vec3{c + s, 0, s - c}, color, u2, 1};
        const kvtcore::SVertex bottomLeft{particle.Place + Vec3{s - c, 0, -c - s}, color, u1, 1};
        vertices.insert(vertices.end(), {topLeft, topRight, bottomRight, topLeft, bottomRight, bottomLeft});
    }
    render->SetWorldMatrix(world);
    render->SetTexture(0, Settings.Texture);
    render->SetRenderSettings(Settings.RenderSettings);
    render->DrawTriangles(vertices);
}

kvtmath::AABBox3 CEmiter::GetArea() const
{
    // Half the larger birth size is added on each side: width 100 and sizes 16 to 32 reach 66 from
    // the middle.
    const float edge = std::max(Settings.Size.From, Settings.Size.To) / 2;
    const float x = edge + (Settings.Radius > 0 ? Settings.Radius : Settings.Width / 2);
    const float z = edge + (Settings.Radius > 0 ? Settings.Radius : Settings.Height / 2);
    return {Settings.Place - Vec3{x, 0, z}, Settings.Place + Vec3{x, 0, z}};
}

}
