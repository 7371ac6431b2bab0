#include "Regions/6-ThirteenthStroke/Level_101_reg_Svetilnik.h"

#include "Benches/SceneBench.h"
#include "Objects/source/MaxAnim2.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <gtest/gtest.h>

TEST(Level_101_reg_Svetilnik, TheFlameFollowsItsMarkerAtEveryVisit)
{
    SceneBench<CLevel_101_reg_Svetilnik> burner(L"Back_101_reg_Svetilnik.xml");
    for (int visit = 0; visit < 2; visit++)
    {
        burner.Start();
        CMaxAnim2* marker = Effect<CMaxAnim2>(*burner, L"A_Metka_EffectOgonGorelka_02");
        const auto* flame = Effect<ParticleEngine::CParticleEffect>(*burner, L"A_EffectOgonGorelka_02");
        const kvtmath::Vec3 atRest = flame->GetPosition3D();
        marker->PlayMode(2);
        burner.Step(0.5f);
        EXPECT_GT(kvtmath::Distance2D(flame->GetPosition3D(), atRest), 50);
        EXPECT_LT(kvtmath::Distance2D(flame->GetPosition3D(), marker->GetAnimPosition()), 1);
        burner.Leave();
    }
    EXPECT_EQ(burner.CountProblems(), 0);
}
