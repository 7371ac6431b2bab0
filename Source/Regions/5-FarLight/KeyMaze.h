#pragma once

#include "Tavo/Math/Math.h"

#include <deque>
#include <vector>

// The grooves of the lid: which nodes are linked is fixed, where they lie is up to the drawing.
class KeyMaze
{
public:
    static constexpr int Start = 11, Exit = 96;

    explicit KeyMaze(std::vector<kvtmath::Vec3> nodes = {}) : Nodes(std::move(nodes)) {}

    // angle: how far the lid is turned about the origin, in radians, counter-clockwise.
    kvtmath::Vec3 GetPlace(int node, float angle) const;
    // So far on the groove from one node to the next, 0 to 1. It runs round the lid or straight out.
    kvtmath::Vec3 GetPlaceBetween(int from, int to, float share, float angle) const;
    std::deque<int> PlanSlide(int node, float angle) const; // on to the lowest neighbour, while one is lower
    static std::deque<int> FindWayOut(int node);            // along the grooves, which never meet again
    static bool LetsOut(int node, float angle);

private:
    std::vector<kvtmath::Vec3> Nodes;
};
