#include "Levels/4-StormOnLoan/Level_34_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/ROLuchi.h"
#include "Objects/source/SimpleFrameAnim.h"
#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <cmath>

using kvtmath::HalfTurn;
using kvtmath::Vec3;

namespace {

constexpr float Radii[] = {200, 150, 118, 82};                             // by stand
constexpr int ObjectNumbers[] = {8, 13, 6, 4, 1, 14, 16, 5, 2, 19, 15, 7}; // by candle
constexpr float FlightSpeed = 1500;                                        // units a second

}

// Each on its stand.
void CLevel_34_MG::LoadCandles()
{
    for (int i = 0; i < StandCount; i++)
    {
        Stands[i] = {{Model(*this, L"S_Svecha_%.2d", i + 1)},
                     Mesh(*this, L"TM_Svecha_%.2d", i + 1),
                     Effect<ParticleEngine::CParticleEffect>(*this, L"A_effect_svechka%d", i + 1),
                     {}};
        if (Stands[i].Sparks)
        {
            Stands[i].Sparks->Start(true);
        }
    }
    for (int i = 0; i < CandleCount; i++)
    {
        Candle& candle = Candles[i] = {};
        candle.Lit = Model(*this, L"S_Zajennaja_%.2d", ObjectNumbers[i]);
        candle.Circle = Model(*this, L"S_Krug_%.2d", ObjectNumbers[i]);
        candle.Light = Effect<CROLuchi>(*this, L"S_Overlay_%.2d", ObjectNumbers[i]);
        candle.Home = i / CandlesOfAStand;
        candle.Radius = Radii[candle.Home];
        candle.Position = Stands[candle.Home].GetPositionXZ();
        Stands[candle.Home].Candles.push_back(&candle);
    }
}

void CLevel_34_MG::Candle::StartFlight(const Vec3& target, bool returning)
{
    Returning = returning;
    Highlight = false;
    Way.StartSpeed(Position, target, FlightSpeed);
}

bool CLevel_34_MG::Candle::Update(float dt)
{
    UpdateAll(dt, Light);
    StepFlare(Glow, Highlight, dt);
    if (!Way.Running())
    {
        return false;
    }
    const bool arrives = Way.Step(dt);
    Position = Way.Place();
    return arrives;
}

// On its way home it swells, as if it were lifted towards the eye.
void CLevel_34_MG::Candle::RenderCandle(CSimpleFrameAnim* flame) const
{
    PlaceAll(Position, Lit, flame);
    ScaleAll(Returning && Way.Running() ? 1 + 3 * std::sin(HalfTurn * Way.T()) : 1, Lit);
    DrawGlowing(Lit, Glow);
    RenderAll(flame);
}

void CLevel_34_MG::Candle::RenderLight() const
{
    PlaceAll(Position, Light ? Light->GetModel() : nullptr, Circle);
    RenderAll(Light);
    DrawGlowing(Circle, Glow);
}

CLevel_34_MG::Candle* CLevel_34_MG::CandleStand::TakeCandle()
{
    Candle* candle = Candles.back();
    Candles.pop_back();
    return candle;
}
