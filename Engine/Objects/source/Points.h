#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Mesh.h"

#include <cstdint>
#include <functional>
#include <vector>

// What all particles of a system share. The functions are asked with the part of its life that a particle has behind
// it, 0 to 1; where one is missing, the particle's own value holds.
struct SPointsSystemParams
{
    kvtcore::CTexture Texture;
    std::wstring Setting = L"MT_PARTICLE";
    int Capacity = 10;
    float Life = 1; // seconds, above 0
    kvtmath::Vec3 Acceleration;
    float Drag = 0;                   // grows with the square of the speed
    int FrameCount = 1;               // side by side in the picture
    std::function<float(float)> Size; // half of width and height
    std::function<uint32_t(float)> Color;
    std::function<int(float)> Frame;
};

struct SPointParticle
{
    kvtmath::Vec3 Position, Velocity;
    float Angle = 0; // radians, counter-clockwise
    float Spin = 0;  // radians a second, clockwise
    float HalfWidth = 5, HalfHeight = 5;
    uint32_t Color = 0x55FFFFFF;
    float Age = 0; // seconds
};

// Flames, glows, drops of rain: small pictures that fly on by themselves until their life is over, drawn in one call.
// No type of scene object: an effect owns it, and decides when and where a particle is born.
class PointsSystem
{
public:
    bool Init(SPointsSystemParams params);            // false without a picture: it then takes no particles
    void AddParticle(const SPointParticle& particle); // nothing when the system is full
    void UpdateParticles(float dt);
    void Render(const kvtmath::Mat4& world, float alpha);
    void Clear() { Particles.clear(); }

private:
    SPointsSystemParams Params;
    int32_t Setting = -1;
    size_t Capacity = 0;
    std::vector<SPointParticle> Particles;
    std::vector<kvtcore::SVertex> Vertices; // kept for their memory
};
