#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"

class CMaxAnim;
namespace ParticleEngine {
class CParticleEffect;
}

// The kiln mouth. It has no puzzle: the class keeps the little flame that guards the ember on the beat which its
// pointer walks, and the poker's sparks on the poker.
class CRegion_10_3 : public CRegionPuzzle
{
public:
    CRegion_10_3() : CRegionPuzzle({}) {}

protected:
    void Start() override;
    void Step(float dt, const Pointer& pointer) override;

private:
    ParticleEngine::CParticleEffect *Keeper = nullptr, *Blade = nullptr;
    CMaxAnim* KeeperPointer = nullptr;
};
