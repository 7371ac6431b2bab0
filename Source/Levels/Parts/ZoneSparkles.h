#pragma once

#include "Tavo/Math/Math.h"

#include <vector>

class CBaseBack;

namespace kvtgame {
class CParticleSystem;
}

struct SZoneSparkle
{
    enum EState
    {
        Idle,
        Waiting,
        Shown
    };
    enum EKind
    {
        VaryingTime,
        FixedTime
    };

    int Entry = -1;
    EKind Kind = VaryingTime;
    EState State = Idle;
    int EmiterId = -1;
    float Timer = 0; // seconds
};

// The glints over what is worth a look in one scene.
class CZoneSparkles
{
public:
    explicit CZoneSparkles(const CBaseBack& scene) : Scene(scene) {}

    // The panel lends its systems from a full start until the scene is left. The zones glint in the second one.
    void TakeSparkles(kvtgame::CParticleSystem* a, kvtgame::CParticleSystem* b);
    void GiveBack();
    kvtgame::CParticleSystem* GetZoneSystem() const { return SparklesB; } // null: none is lent

    void AddZoneSparkle(int entry, SZoneSparkle::EKind kind = SZoneSparkle::VaryingTime); // one at most
    void RemoveZoneSparkle(int entry);
    void Clear() { ZoneSparkles.clear(); }

    void UpdateZoneSparkles(float dt); // whose turn it is
    void UpdateParticles(float dt);
    void RenderSparkles() const;

private:
    const CBaseBack& Scene;
    std::vector<SZoneSparkle> ZoneSparkles;
    kvtgame::CParticleSystem* SparklesA = nullptr;
    kvtgame::CParticleSystem* SparklesB = nullptr;
};
