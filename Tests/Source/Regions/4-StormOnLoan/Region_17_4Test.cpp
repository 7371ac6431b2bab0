#include "Regions/4-StormOnLoan/Region_17_4.h"

#include "Benches/SceneBench.h"
#include "Objects/source/MaxAnim2.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <gtest/gtest.h>

TEST(Region_17_4, EachFlameFollowsItsBearerAtEveryVisit)
{
    SceneBench<CRegion_17_4> bench(L"Back_17_reg_4.xml");
    for (const auto& [model, effect] : {std::pair(L"A_ModelFireKistochka", L"A_B17R4_FireZberegach_effekt"),
                                        {L"A_ModelFireKolba", L"A_B17R4_FireZberegachKolba_effekt"}})
    {
        bench.Start();
        CMaxAnim2* bearer = Effect<CMaxAnim2>(*bench, model);
        const auto* fire = Effect<ParticleEngine::CParticleEffect>(*bench, effect);
        const kvtmath::Vec3 atRest = fire->GetPosition3D();
        bearer->PlayMode(2);
        bench.Step(0.7f);
        EXPECT_GT(kvtmath::Distance2D(fire->GetPosition3D(), atRest), 20);
        EXPECT_LT(kvtmath::Distance2D(fire->GetPosition3D(), bearer->GetAnimPosition()), 1);
        bench.Leave();

        bench.Start();
        bench.Step(0.1f);
        bearer = Effect<CMaxAnim2>(*bench, model);
        fire = Effect<ParticleEngine::CParticleEffect>(*bench, effect);
        EXPECT_LT(kvtmath::Distance2D(fire->GetPosition3D(), PlaceOf(bearer->GetModel())), 1) << "It burns at rest too";
        bench.Leave();
    }
    EXPECT_EQ(bench.CountProblems(), 0);
}
