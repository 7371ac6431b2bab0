#pragma once

#include "Levels/4-StormOnLoan/CandleSet.h"

class CBaseBack;
namespace kvtgame {
class CStaticObject3D;
}

// The candles on the rug of the Weather Loft burn where she has set them in their puzzle: the saved game keeps it.
class LoftCandles
{
public:
    static void Keep(const CandleSet& set);

    void Load(const CBaseBack& loft);
    void Render() const;

private:
    struct SCandle
    {
        kvtgame::CStaticObject3D* Model; // one for all of its size
        kvtmath::Vec3 Stick;
    };

    std::vector<SCandle> Candles; // the farthest first
};
