#pragma once

#include "Tavo/Particles/EffectFile.h"

#include <span>
#include <utility>
#include <vector>

namespace kvtgame {
class CTriangleObject3D;
}

namespace ParticleEngine {

// Gives birth to the particles of one kind, moves and draws them. They live in the frame of the effect's parent: the
// emitter may move on and leave them behind, and no matrix ever has to be inverted.
class CEmiter
{
public:
    struct SParticle
    {
        kvtmath::Vec3 Place, Speed;
        float Age, Life;
        float Size, SizeEnd;
        float Angle, Turn;
    };

    explicit CEmiter(SEmiterSettings settings) : Settings(std::move(settings)) {}

    void Start(); // births begin anew; the living particles stay
    void Stop();  // no more births
    void Clear(); // no living particles
    bool IsBearing() const { return Bearing; }
    int GetCount() const { return int(Particles.size()); }
    std::span<const SParticle> GetParticles() const { return Particles; }
    kvtcore::CTexture& GetTexture() { return Settings.Texture; }

    // Particles are born about the origin of the placement, or all over the area if there is one.
    void Update(float dt, const kvtmath::Mat4& placement, const kvtgame::CTriangleObject3D* area = nullptr);
    void MoveParticles(const kvtmath::Vec3& d);
    void Render(const kvtmath::Mat4& world, float alpha) const;

    kvtmath::AABBox3 GetArea() const; // what the newborn cover, about the emitter

private:
    void Bear(float dt, const kvtmath::Mat4& placement, const kvtgame::CTriangleObject3D* area,
              const kvtmath::Vec3& wayBack);
    SParticle MakeParticle(const kvtmath::Mat4& placement, const kvtgame::CTriangleObject3D* area) const;
    kvtmath::Vec3 PickPlace() const;
    void Advance(SParticle& particle, float dt) const;

    SEmiterSettings Settings;
    std::vector<SParticle> Particles;
    bool Bearing = false;
    float BearingTime = 0;
    float Due = 0;           // births that are due, with a part of the next one
    kvtmath::Vec3 LastPlace; // of the emitter
};

}
