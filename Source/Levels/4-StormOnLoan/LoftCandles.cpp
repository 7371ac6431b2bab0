#include "Levels/4-StormOnLoan/LoftCandles.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Logic/BaseEpisod.h"

#include <algorithm>

using kvt::None;

namespace {

constexpr float FarEdge = -176, SizeThere = 0.72f, Growth = 0.003f; // of the rug; for each unit that a stick is nearer

std::wstring KeyOf(int place)
{
    return kvt::Format(L"B31Stick%.2d", place + 1);
}

int GetKept(int place) // a candle, or None
{
    return FindValue(KeyOf(place)) - 1;
}

}

void LoftCandles::Keep(const CandleSet& set)
{
    for (int place = 0; place < CandleSet::Places; place++)
    {
        CurrentLogic().SetLogicValue(L"find", KeyOf(place), set.GetSet(place) + 1);
    }
}

void LoftCandles::Load(const CBaseBack& loft)
{
    CandleSet common; // for games that were saved before the loft kept hers
    common.Solve();
    bool isKept = false;
    for (int place = 0; place < CandleSet::Places; place++)
    {
        isKept |= GetKept(place) != None;
    }
    Candles.clear();
    for (int place = 0; place < CandleSet::Places; place++)
    {
        if (const int candle = isKept ? GetKept(place) : common.GetSet(place); candle != None)
        {
            Candles.push_back({Model(loft, L"S_Candle_%d", CandleSet::GetHome(candle) + 1),
                               PlaceOf(Mesh(loft, L"T_Stick_%.2d", place + 1))});
        }
    }
    std::ranges::sort(Candles, std::greater(), [](const SCandle& candle) { return candle.Stick.z; });
}

void LoftCandles::Render() const
{
    for (const SCandle& candle : Candles)
    {
        PlaceAll(candle.Stick, candle.Model);
        ScaleAll(SizeThere + Growth * (FarEdge - candle.Stick.z), candle.Model);
        RenderAll(candle.Model);
    }
}
