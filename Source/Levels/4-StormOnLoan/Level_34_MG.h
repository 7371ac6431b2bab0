#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/CandleSet.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/PuzzleFrame.h"

class CROLuchi;
class CSimpleFrameAnim;
namespace ParticleEngine {
class CParticleEffect;
}

// The candles: twelve of four sizes are carried from their stands to sixteen candlesticks on the floor. It is solved
// when no dark spot is left.
class CLevel_34_MG : public CLevelPuzzle
{
public:
    CLevel_34_MG();

private:
    struct SCandle
    {
        kvtgame::CStaticObject3D *Lit = nullptr, *Circle = nullptr;
        CROLuchi* Light = nullptr;
        kvtmath::Vec3 Position;
        Flight Way;
        bool Returning = false;
        float Glow = 0;

        void FlyTo(const kvtmath::Vec3& target, bool returning);
        bool Move(float dt); // true: it arrives
        void RenderCandle(CSimpleFrameAnim* flame) const;
        void RenderLight() const;
    };

    struct SStand : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        ParticleEngine::CParticleEffect* Sparks = nullptr;
    };

    struct SPlace
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
    };

    void Start() override;
    void Reset() override;
    void Skip() override;
    bool Move(float dt) override;
    bool IsSolved() const override;
    void Step(float dt, const Pointer& pointer) override;
    void StepAlways(float dt) override;
    void DrawPieces(const Anchor& anchor) override;

    void LoadStands();
    void LoadFloor();

    void Reach(const Pointer& pointer);
    void Take(int candle, const Pointer& pointer);
    void CarryCandle(const Pointer& pointer);
    void SetOn(int place, int candle);
    void SendHome(int candle);
    void FlyHome(int candle);

    void RenderDarkness() const;
    void RenderEyes() const;
    void RenderStand(int stand) const;

    CandleSet Rules;
    std::array<SCandle, CandleSet::Candles> Candles;
    std::array<SStand, CandleSet::Stands> Stands;
    std::array<SPlace, CandleSet::Places> Places;
    std::vector<int> Burning; // candles that are held, flying or on a place; the last is on top
    std::array<SPiece, CandleSet::OfAStand + 1> CountDigits;
    SPiece DarkDot, Eyes;
    CSimpleFrameAnim* Flame = nullptr; // drawn once for each candle
    DarkFloor Floor;                   // as it is shown: every burning candle counts
    float BlinkTime = 0;               // seconds

    Carry Hand{LiftedPiece(false)};
    int Held = kvt::None;
    bool Highlighted = false; // a finger has chosen it: it pulses where it is, until the second tap
};
