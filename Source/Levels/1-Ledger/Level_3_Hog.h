#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/1-Ledger/DustCoat.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Tutorial.h"

#include <optional>

namespace ParticleEngine {
class CParticleEffect;
}

// The Long Shelf, her first scene of hidden things. First she wipes: where the mop goes, the dust goes, and a press
// cleans a whole patch. The search begins when enough is gone.
class CLevel_3_Hog : public Tutored<CBaseLevel>
{
public:
    CLevel_3_Hog();

    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;

private:
    void FindMop();
    void Mop(const Pointer& pointer);
    kvtmath::Vec3 FindPatch(const kvtmath::Vec3& place) const;
    void Scrub();

    DustCoat Dust;
    SPiece MopModel;
    ParticleEngine::CParticleEffect* Cloud = nullptr;
    std::optional<kvtmath::Vec3> MopPlace; // none before she moves it
    bool IsClean = false;                  // the story has been told
    Timer Scrubbing;
};
