#pragma once

#include "Tavo/Core/Find.h"

#include <array>
#include <bitset>

// The rules of the bridge. A node holds one timber: it is a place from post to post, or a spot where a timber is
// stranded. It is lit when it can be reached from the first place over timbers. A timber on no node is on the cart or
// in her hand. Nodes and timbers count from 0, the spots after the places.
class BridgeSite
{
public:
    static constexpr int PlaceCount = 11, NodeCount = 14, TimberCount = 6;
    using Nodes = std::bitset<NodeCount>;

    BridgeSite(); // the long timbers are stranded on the spots
    static BridgeSite Finished();

    bool Lay(int timber, int place); // false: the place is not free, or the timber is too short for it
    void Clear(int node) { Lying[size_t(node)] = kvt::None; }

    Nodes FindLit() const;
    bool IsFree(int place) const { return GetTimber(place) == kvt::None && FindLit()[size_t(place)]; }
    int GetTimber(int node) const { return Lying[size_t(node)]; } // or None
    int FindNode(int timber) const;                               // or None
    bool IsSolved() const;

private:
    std::array<int, NodeCount> Lying;
};
