#include "Regions/6-ThirteenthStroke/Level_101_reg_Svetilnik.h"

#include "Objects/source/MaxAnim2.h"
#include "Tavo/Particles/ParticleEffect.h"

namespace {

const SceneClass<CLevel_101_reg_Svetilnik> Joins{L"Back_101_reg_Svetilnik.xml"};

}

void CLevel_101_reg_Svetilnik::Start()
{
    Marker = Effect<CMaxAnim2>(*this, L"A_Metka_EffectOgonGorelka_02");
    Flame = Effect<ParticleEngine::CParticleEffect>(*this, L"A_EffectOgonGorelka_02");
}

// Also while the close-up opens and closes.
void CLevel_101_reg_Svetilnik::UpdateLogic(float dt, Cursor cursor)
{
    if (IsOpened() && Marker && Flame)
    {
        Flame->SetPosition3DWithParticles(Marker->GetAnimPosition());
    }
    CRegionPuzzle::UpdateLogic(dt, cursor);
}
