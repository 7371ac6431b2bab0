#pragma once

#include "Levels/SceneKit/PuzzleFrame.h"

class CMaxAnim2;
namespace ParticleEngine {
class CParticleEffect;
}

// The burner under the baker's oven. The script lights it; the class keeps the flame on the marker that runs round the
// ring of jets.
class CLevel_101_reg_Svetilnik : public CRegionPuzzle
{
public:
    CLevel_101_reg_Svetilnik() : CRegionPuzzle({}) {}

    void UpdateLogic(float dt, Cursor cursor) override;

protected:
    void Start() override;

private:
    CMaxAnim2* Marker = nullptr;
    ParticleEngine::CParticleEffect* Flame = nullptr;
};
