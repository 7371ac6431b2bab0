#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"

#include <array>

class CMaxAnim2;
namespace ParticleEngine {
class CParticleEffect;
}

// The fuse: a string is pasted, and painted with cold fire. The script does all that; the class keeps a flame on the
// brush and one on the flask, wherever they move.
class CRegion_17_4 : public CRegionPuzzle
{
public:
    CRegion_17_4() : CRegionPuzzle({}) {}

    void UpdateLogic(float dt, Cursor cursor) override;

protected:
    void Start() override;

private:
    struct SFlame
    {
        CMaxAnim2* Bearer = nullptr;
        ParticleEngine::CParticleEffect* Fire = nullptr;
    };

    std::array<SFlame, 2> Flames;
};
