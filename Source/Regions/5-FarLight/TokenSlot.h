#pragma once

#include "Tavo/Math/Math.h"

#include <optional>
#include <string_view>
#include <vector>

// A token in a slot that runs from node to node, level or upright. It follows a pull along the piece of slot that it is
// in, and round its corners; on a node it takes the way on which it is pulled harder.
class TokenSlot
{
public:
    // ways: for each node but the last, where the next one lies: 'U', 'D', 'L' or 'R'.
    TokenSlot(std::vector<kvtmath::Vec3> nodes, std::string_view ways, int start);

    void Pull(const kvtmath::Vec3& wanted);
    void Settle(); // on the nearest node

    const kvtmath::Vec3& GetPlace() const { return Place; }
    const kvtmath::Vec3& GetNodePlace(int node) const { return Nodes[node]; }
    int GetNode() const { return Node; }

private:
    kvtmath::Vec3 GetWayTo(int neighbour) const; // one unit long
    void ChooseWay(const kvtmath::Vec3& pull);
    bool PullAlong(const kvtmath::Vec3& wanted); // true: it has come to a node

    std::vector<kvtmath::Vec3> Nodes;
    std::string_view Ways;
    kvtmath::Vec3 Place;
    int Node;                  // the last that it has reached
    std::optional<int> Target; // while it is between two
    bool Jammed = false;       // pulled equally two ways: it stays until it is let go
};
