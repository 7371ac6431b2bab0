#include "Regions/4-StormOnLoan/Region_17_4.h"

#include "Objects/source/MaxAnim2.h"
#include "Tavo/Particles/ParticleEffect.h"

using ParticleEngine::CParticleEffect;

namespace {

const SceneClass<CRegion_17_4> Joins{L"Back_17_reg_4.xml"};

}

void CRegion_17_4::Start()
{
    Flames[0] = {Effect<CMaxAnim2>(*this, L"A_ModelFireKistochka"),
                 Effect<CParticleEffect>(*this, L"A_B17R4_FireZberegach_effekt")};
    Flames[1] = {Effect<CMaxAnim2>(*this, L"A_ModelFireKolba"),
                 Effect<CParticleEffect>(*this, L"A_B17R4_FireZberegachKolba_effekt")};
    for (const SFlame& flame : Flames)
    {
        if (flame.Bearer && !flame.Bearer->IsPlaying())
        {
            flame.Bearer->Stop(0); // at its first frame: before any it does not tell where it is
        }
    }
}

// Also while the close-up opens and closes.
void CRegion_17_4::UpdateLogic(float dt, Cursor cursor)
{
    for (const auto& [bearer, fire] : Flames)
    {
        if (IsOpened() && bearer && fire)
        {
            fire->SetPosition3DWithParticles(bearer->GetAnimPosition());
            fire->SetDirection3D(bearer->GetAnimDirection());
        }
    }
    CRegionPuzzle::UpdateLogic(dt, cursor);
}
