#include "Regions/5-FarLight/KeyMaze.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Angles.h"

#include <cmath>

using kvtmath::FullTurn;
using kvtmath::Vec3;

namespace {

// The neighbours of each node, eight nodes a row. Of two that lie equally low, the key takes the first.
// clang-format off
const std::vector<int> Links[] = {
    {1}, {0, 2, 29}, {1, 3}, {11, 2, 4}, {3, 5}, {6, 4}, {7, 5}, {20, 6, 8},
    {9, 7}, {8, 10}, {9}, {3, 13}, {13}, {12, 14, 11}, {13, 15}, {14, 16, 39},
    {15}, {18}, {17, 19}, {20, 18}, {7, 19, 21}, {22, 20}, {21, 23}, {22, 24},
    {23, 25}, {24, 26}, {25, 27}, {26}, {29}, {28, 30, 1}, {29, 31}, {30, 32},
    {31, 33, 45}, {32, 34}, {33}, {36}, {35, 37, 65}, {36, 38}, {37, 39}, {38, 40, 15},
    {39, 41}, {42, 40}, {41}, {44}, {43, 45}, {32, 44, 46}, {47, 45}, {46, 48},
    {47, 49, 84}, {50, 48}, {49, 51}, {50, 52}, {51, 53}, {52, 54}, {53}, {56},
    {55, 57}, {56, 58, 75}, {57, 59}, {58, 60}, {59}, {62}, {61, 63}, {62, 64},
    {63, 65, 69}, {64, 66, 36}, {67, 65}, {66}, {69}, {64, 68, 70}, {69, 71}, {70, 72},
    {71, 73}, {72, 74}, {73, 75}, {74, 76, 57}, {75, 77}, {78, 76}, {77, 79}, {78, 80},
    {79}, {82}, {81, 83}, {84, 82}, {48, 83, 85}, {86, 84}, {85, 87}, {88, 86},
    {89, 87}, {88, 90}, {91, 89}, {90, 92}, {93, 91}, {92, 94, 96}, {93}, {},
    {93},
};
// clang-format on

constexpr float LeastTurn = 2.8f, MostTurn = 3.1f; // radians, either way round: the gap is at the mouth

}

Vec3 KeyMaze::GetPlace(int node, float angle) const
{
    return node < std::ssize(Nodes) ? kvtmath::Transform(Nodes[node], kvtmath::RotationYMatrix4x4(angle)) : Vec3{};
}

Vec3 KeyMaze::GetPlaceBetween(int from, int to, float share, float angle) const
{
    const Vec3 a = GetPlace(from, angle), b = GetPlace(to, angle), chord = kvtmath::Lerp(a, b, share);
    const float radius = std::lerp(kvtmath::Distance2D(a, {}), kvtmath::Distance2D(b, {}), share);
    const float inside = kvtmath::Distance2D(chord, {});
    return inside > 0 ? chord * (radius / inside) : chord;
}

std::deque<int> KeyMaze::PlanSlide(int node, float angle) const
{
    std::deque<int> way;
    for (;;)
    {
        int lowest = node;
        for (const int neighbour : Links[node])
        {
            if (GetPlace(neighbour, angle).z < GetPlace(lowest, angle).z)
            {
                lowest = neighbour;
            }
        }
        if (lowest == node)
        {
            return way;
        }
        way.push_back(node = lowest);
    }
}

std::deque<int> KeyMaze::FindWayOut(int node)
{
    std::vector<int> next(std::size(Links), kvt::None);
    std::deque<int> reached{Exit};
    while (!reached.empty())
    {
        const int from = reached.front();
        reached.pop_front();
        for (const int neighbour : Links[from])
        {
            if (neighbour != next[from])
            {
                next[neighbour] = from;
                reached.push_back(neighbour);
            }
        }
    }
    std::deque<int> way;
    while (node != Exit)
    {
        way.push_back(node = next[node]);
    }
    return way;
}

bool KeyMaze::LetsOut(int node, float angle)
{
    const float turn = std::abs(std::remainder(angle, FullTurn));
    return node == Exit && turn >= LeastTurn && turn <= MostTurn;
}
