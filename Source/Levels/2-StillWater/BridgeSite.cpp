#include "Levels/2-StillWater/BridgeSite.h"

#include <algorithm>
#include <numeric>

using kvt::None;

namespace {

struct SPlace
{
    int Size;                 // the shortest timber that spans it
    std::array<int, 6> Links; // nodes that a timber here lights, from 1; 0: no more
};

constexpr int F1 = 12, F2 = 13, F3 = 14; // the spots

constexpr SPlace Places[BridgeSite::PlaceCount] = {
    {1, {6, 9, 2, F2}},        {2, {1, 6, 9, 3, 5, F2}},  {1, {2, 8, 4, 5}},   {1, {3, 8, 11, F1}},
    {2, {2, 3, 11, F3}},       {3, {7, 10, 9, 2, 1, F2}}, {2, {10, 6}},        {2, {9, 10, 4, 3}},
    {2, {2, 1, 6, 10, 8, F2}}, {2, {6, 7, 8, 9}},         {2, {5, 4, F1, F3}},
};
constexpr int Lengths[BridgeSite::TimberCount] = {1, 1, 1, 3, 2, 2};
constexpr int Ends[] = {3, 6}; // the places that lead to the lamb and to the far bank

}

BridgeSite::BridgeSite()
{
    constexpr int firstLongTimber = 3;
    Lying.fill(None);
    std::iota(Lying.begin() + PlaceCount, Lying.end(), firstLongTimber);
}

BridgeSite BridgeSite::Finished()
{
    BridgeSite site;
    site.Lying = {0, 5, 1, 2, None, 3, 4, None, None, None, None, None, None, None};
    return site;
}

bool BridgeSite::Lay(int timber, int place)
{
    if (!IsFree(place) || Lengths[timber] < Places[place].Size)
    {
        return false;
    }
    Lying[size_t(place)] = timber;
    return true;
}

BridgeSite::Nodes BridgeSite::FindLit() const
{
    Nodes lit{1};
    for (Nodes known; std::exchange(known, lit) != lit;) // until a round lights nothing new
    {
        for (size_t place = 0; place < PlaceCount; place++)
        {
            for (const int link : Places[place].Links)
            {
                if (link != 0 && lit[place] && Lying[place] != None)
                {
                    lit.set(size_t(link - 1));
                }
            }
        }
    }
    return lit;
}

int BridgeSite::FindNode(int timber) const
{
    return kvt::IndexOf(Lying, timber);
}

bool BridgeSite::IsSolved() const
{
    const Nodes lit = FindLit();
    return std::ranges::all_of(Ends, [&](size_t place) { return lit[place] && Lying[place] != None; });
}
