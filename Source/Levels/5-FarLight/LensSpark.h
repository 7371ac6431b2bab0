#pragma once

#include "Levels/5-FarLight/LensCracks.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

namespace ParticleEngine {
class CParticleEffect;
}

// The spark in the great lens. A green mark shows where each crack leads from here; a click sends the spark along it,
// and it must reach the wick alight. LensCracks has the rules.
class LensSpark
{
public:
    void Start(const CBaseBack& scene);
    void Reset();
    void Skip();
    bool Move(float dt); // true: it runs
    bool IsSolved() const { return Cracks.IsSolved(); }
    const LensCracks& GetCracks() const { return Cracks; }
    void Step(const Pointer& pointer);
    void StepLight(float dt);
    void Render() const;

private:
    using Effect3D = ParticleEngine::CParticleEffect;

    enum class ESkip
    {
        None,
        Due, // as soon as the crystal stands
        FadesOut,
        FadesIn,
        Travels
    };

    void Begin();
    void ReturnToSocket();
    void FindWays();
    void SetOut(const LensCracks::Way& way);
    void StartSegment();
    void Travel(float dt);
    void Arrive();
    void StepSkip(float dt);

    kvtmath::Vec3 GetPlace(int point) const; // zero when it is missing
    kvtmath::Vec3 GetPlaceOnSegment() const;
    void Put(const kvtmath::Vec3& place);
    void ShowLight();
    void StopMarkers(int mode);

    LensCracks Cracks;
    std::vector<kvtmath::Vec3> Places; // of the points
    std::array<LensCracks::Way, LensCracks::MostWays> Ways;
    LensCracks::Way Moving;                  // the points still to come; empty while the crystal stands
    float SegmentTime = 0, SegmentTimer = 0; // seconds: of the whole way to the next point, and of what is left
    ESkip Skipping = ESkip::None;
    float CrystalAlpha = 1;

    std::array<Effect3D*, LensCracks::MostWays> Markers{};
    Effect3D* Light = nullptr;
    SPiece Crystal, SwitchMark, Glass;
};
