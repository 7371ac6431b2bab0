/*
 * Moves a pool of short-lived pictures and turns them into quads for one draw call. Init fixes the
 * shared parameters and the capacity, AddParticle fills the pool, UpdateParticles moves and ages
 * it, and Render works from the ages that this leaves behind. A system whose Init failed has
 * capacity 0 and so ignores new particles.
 */
#include "Objects/source/Points.h"

#include "Objects/source/EffectTools.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <cmath>

bool PointsSystem::Init(SPointsSystemParams params)
{
    *this = {};
    if (params.Texture.IsEmpty())
    {
        kvtcore::LogError(L"No find texture for PointsSystem");
        return false;
    }
    Params = std::move(params);
    Setting = FindRenderSetting(Params.Setting);
    Capacity = size_t(std::max(Params.Capacity, 0));
    Particles.reserve(Capacity);
    return true;
}

void PointsSystem::AddParticle(const SPointParticle& particle)
{
    if (Particles.size() < Capacity)
    {
        Particles.push_back(particle);
    }
}

void PointsSystem::UpdateParticles(float dt)
{
    for (SPointParticle& particle : Particles)
    {
        kvtmath::Vec3& velocity = particle.Velocity;
        velocity += Params.Acceleration * dt;
        if (Params.Drag > 0) // it can stop a particle, but not throw it back
        {
            // Drag 0.01 at speed 200 over 0.1 seconds takes 0.01 * 200 * 0.1 = 0.2 of the
            // velocity.
            velocity -= velocity * std::min(Params.Drag * std::sqrt(Dot(velocity, velocity)) * dt, 1.f);
        }
        particle.Position += velocity * dt;
        particle.Angle -= particle.Spin * dt;
        particle.Age += dt;
    }
    // Dropped after ageing, so that Render asks the functions with at most 1 for these.
    std::erase_if(Particles, [this](const SPointParticle& particle) { return particle.Age > Params.Life; });
}

void PointsSystem::Render(const kvtmath::Mat4& world, float alpha)
{
    const float frameWidth = 1 / float(Params.FrameCount);
    Vertices.clear();
    for (const SPointParticle& particle : Particles)
    {
        const float t = particle.Age / Params.Life;
        const float width = 2 * (Params.Size ? Params.Size(t) : particle.HalfWidth);
        const float height = Params.Size ? width : 2 * particle.HalfHeight;
        const uint32_t color = Params.Color ? Params.Color(t) : particle.Color;
        // Of four frames, number 2 spans 0.5 to 0.75 of the picture.
        const float left = Params.Frame ? float(Params.Frame(t)) * frameWidth : 0;
        // The colour's own alpha is scaled: 0x55 is a third, so an alpha of 0.5 leaves a sixth.
        AddQuad(Vertices, particle.Position, width, height, particle.Angle,
                WithAlpha(color, float(color >> 24) / 255 * alpha), left, 0, left + frameWidth, 1);
    }
    DrawQuads(Vertices, world, Params.Texture, Setting);
}
