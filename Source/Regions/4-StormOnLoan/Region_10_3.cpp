#include "Regions/4-StormOnLoan/Region_10_3.h"

#include "Objects/source/MaxAnim.h"
#include "Tavo/Particles/ParticleEffect.h"

using ParticleEngine::CParticleEffect;

namespace {

const SceneClass<CRegion_10_3> Joins{L"Back_10_reg_3.xml"};

constexpr float KeeperHeight = 280, BladeHeight = 200; // y: above the picture, towards the player

void Hold(CParticleEffect& effect, const kvtmath::Vec3& place, float height)
{
    effect.SetPosition3DWithParticles({place.x, height, place.z});
}

}

void CRegion_10_3::Start()
{
    Keeper = Effect<CParticleEffect>(*this, L"A_effectFireKeeper02");
    Blade = Effect<CParticleEffect>(*this, L"A_effectBladeFire");
    KeeperPointer = Effect<CMaxAnim>(*this, L"A_effectFireKeeper02Pointer");
}

void CRegion_10_3::Step(float, const Pointer&)
{
    if (Keeper && Blade && KeeperPointer)
    {
        Hold(*Blade, Blade->GetPosition3D(), BladeHeight);
        Hold(*Keeper, KeeperPointer->GetAnimPosition(), KeeperHeight);
    }
}
