#pragma once

#include "Helpers/source/Motion.h"
#include "Levels/4-StormOnLoan/DarkFloor.h"
#include "Levels/BaseLevel.h"
#include "Levels/SceneKit/Carry.h"
#include "Levels/SceneKit/Pieces.h"

#include <array>
#include <vector>

class CROLuchi;
class CSimpleFrameAnim;
namespace ParticleEngine {
class CParticleEffect;
}

// The candles: twelve of four sizes are carried from their stands to sixteen candlesticks on the floor. It is solved
// when no dark spot is left.
class CLevel_34_MG : public CBaseLevel
{
public:
    int OnActionEvent(Str name, int type) override;
    void UpdateLogic(float dt, Cursor cursor) override;
    void RenderEntry(SBackObject& entry) override;

private:
    static constexpr int StandCount = 4, CandlesOfAStand = 3, CandleCount = 12, PlaceCount = 16;

    struct Candle
    {
        kvtgame::CStaticObject3D *Lit = nullptr, *Circle = nullptr;
        CROLuchi* Light = nullptr;
        int Home = 0; // its stand
        float Radius = 0;
        kvtmath::Vec3 Position;
        Flight Way;
        bool Returning = false;
        bool Highlight = false; // a finger has chosen it: it pulses where it is, until the second tap
        float Glow = 0;

        void StartFlight(const kvtmath::Vec3& target, bool returning);
        bool Update(float dt); // true: it arrives
        void RenderCandle(CSimpleFrameAnim* flame) const;
        void RenderLight() const;
    };

    struct CandleStand : SPiece
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        ParticleEngine::CParticleEffect* Sparks = nullptr;
        std::vector<Candle*> Candles; // the last lies on top

        Candle* TakeCandle();
    };

    struct Place
    {
        kvtgame::CTriangleObject3D* HitMesh = nullptr;
        kvtmath::Vec3 Position;
        Candle* Held = nullptr;
    };

    void Start();
    void LoadPieces();
    void LoadCandles();
    void Skip();
    void Reset();

    void UpdateGame(float dt, const Pointer& pointer);
    void Arrive(Candle& candle);
    void PickCandle(const Pointer& pointer);
    void Take(Candle& candle, const Pointer& pointer);
    void CarryCandle(const Pointer& pointer);
    void SetOn(Place& place, Candle& candle);
    void ReturnCandle(Candle* candle);
    void RemoveFromDrawn(Candle& candle) { std::erase(DrawnCandles, &candle); }
    bool AreAllSet() const; // on places, and none in the air
    void CheckLight();

    void RenderDarkness() const;
    void RenderEyes() const;
    void RenderStand(const CandleStand& stand) const;
    void DrawCountDigit(const kvtmath::Vec3& point, size_t n) const;

    std::array<Candle, CandleCount> Candles;
    std::array<CandleStand, StandCount> Stands;
    std::array<Place, PlaceCount> Places;
    std::vector<Candle*> DrawnCandles; // held, flying or on a place; the last is on top
    std::array<SPiece, CandlesOfAStand + 1> CountDigits;
    SPiece DarkDot, Eyes;
    CSimpleFrameAnim* Flame = nullptr; // drawn once for each candle
    DarkFloor DarkCells;               // as it is shown: every drawn candle counts
    std::vector<int> WatchedFrom;      // cells. Once no candle is left, eyes look out of what is dark
    float BlinkTime = 0;               // seconds

    Carry Hand{LiftedPiece(false)};
    Candle* Carried = nullptr;

    bool Skipped = false; // neither it nor a win lets her play on before the next start
    bool Won = false;
};
