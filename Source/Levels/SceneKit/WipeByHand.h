#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/DustCoat.h"
#include "Levels/SceneKit/Pieces.h"

#include <optional>

namespace ParticleEngine {
class CParticleEffect;
}

struct WipeRule
{
    float Radius, PatchRadius; // of what a stroke and a press clean
    const wchar_t* Sound;
    float SoundTime; // seconds
};

// How the player cleans something: where her mop or her cloth goes, the dust goes, and a press cleans a whole patch.
class WipeByHand
{
public:
    explicit WipeByHand(const WipeRule& rule) : Rule(rule) {}

    void Start(DustCoat dust, const SPiece& tool, ParticleEngine::CParticleEffect* cloud = nullptr);
    bool Wipe(const Pointer& pointer); // true, once: so little is left that it may go by itself
    void Step(float dt);               // what has been wiped fades, and the tool scrubs

private:
    kvtmath::Vec3 FindPatch(const kvtmath::Vec3& place) const;
    void Scrub();

    WipeRule Rule;
    DustCoat Dust;
    SPiece Tool;
    ParticleEngine::CParticleEffect* Cloud = nullptr;
    std::optional<kvtmath::Vec3> ToolPlace; // none before she moves it
    bool IsClean = false;
    Timer Scrubbing;
};
