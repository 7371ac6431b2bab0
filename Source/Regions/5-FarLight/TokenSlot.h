#pragma once

#include "Tavo/Math/Math.h"

#include <optional>
#include <span>
#include <string_view>
#include <vector>

// A token in a slot that runs from node to node, level or upright. It follows a pull along the piece of slot that it is
// in, and round its corners to where the hand points in the slot. If that points elsewhere, it takes on a node the way
// on which it is pulled harder. Slots cross and join: it stops where it touches another token, and never rests where
// one lies.
class TokenSlot
{
public:
    // ways: for each node but the last, where the next one lies: 'U', 'D', 'L' or 'R'.
    TokenSlot(std::vector<kvtmath::Vec3> nodes, std::string_view ways, int start);

    static constexpr float Width = 84; // of a token

    void Pull(const kvtmath::Vec3& wanted, std::span<const kvtmath::Vec3> others = {}); // where the others are
    void Settle(std::span<const kvtmath::Vec3> others = {}); // on the nearer end of its piece that it can reach

    const kvtmath::Vec3& GetPlace() const { return Place; }
    const kvtmath::Vec3& GetNodePlace(int node) const { return Nodes[node]; }
    int GetNode() const { return Node; }

private:
    kvtmath::Vec3 GetWayTo(int neighbour) const; // one unit long
    std::vector<kvtmath::Vec3> FindWay(const kvtmath::Vec3& wanted) const;
    void ChooseWay(const kvtmath::Vec3& pull);

    struct SPiece // of slot, from Node to Target
    {
        kvtmath::Vec3 Way; // one unit long
        float Length, Come;
    };
    SPiece GetPiece() const;
    bool PullAlong(const kvtmath::Vec3& wanted, std::span<const kvtmath::Vec3> others); // true: it has come to a node
    float Reach(const SPiece& piece, float to, std::span<const kvtmath::Vec3> others) const;

    std::vector<kvtmath::Vec3> Nodes;
    std::string_view Ways;
    kvtmath::Vec3 Place;
    int Node;                  // the last that it has reached
    std::optional<int> Target; // while it is between two
    bool Jammed = false;       // pulled equally two ways: it stays until it is let go
};
