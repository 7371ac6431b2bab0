#include "Levels/3-HideAndSeek/HullNet.h"

#include <algorithm>

namespace {

struct SStick
{
    int A, B; // the circles at its ends: from 1, as in the drawing
};

constexpr SStick Ends[HullNet::StickCount] = {
    {1, 2},   {2, 3},   {2, 4},   {1, 4},   {3, 4},   {3, 5},   {3, 6},   {5, 6},   {5, 7},   {6, 7},   {7, 8},
    {7, 9},   {8, 9},   {8, 10},  {9, 10},  {10, 11}, {10, 12}, {11, 12}, {11, 13}, {12, 13}, {13, 14}, {13, 15},
    {14, 15}, {14, 16}, {15, 16}, {1, 17},  {3, 19},  {7, 21},  {10, 23}, {13, 25}, {16, 27}, {4, 17},  {17, 18},
    {4, 18},  {4, 19},  {18, 19}, {6, 19},  {19, 20}, {6, 20},  {6, 21},  {20, 21}, {9, 21},  {21, 22}, {9, 22},
    {9, 23},  {22, 23}, {12, 23}, {23, 24}, {12, 24}, {12, 25}, {24, 25}, {15, 25}, {25, 26}, {15, 26}, {15, 27},
    {26, 27}, {17, 28}, {19, 30}, {21, 32}, {23, 34}, {25, 36}, {27, 38}, {18, 28}, {28, 29}, {18, 29}, {18, 30},
    {29, 30}, {20, 30}, {30, 31}, {20, 31}, {20, 32}, {31, 32}, {22, 32}, {32, 33}, {22, 33}, {22, 34}, {33, 34},
    {24, 34}, {34, 35}, {24, 35}, {24, 36}, {35, 36}, {26, 36}, {36, 37}, {26, 37}, {26, 38}, {37, 38}, {28, 39},
    {30, 43}, {32, 46}, {34, 49}, {36, 52}, {38, 55}, {29, 39}, {39, 42}, {29, 42}, {29, 43}, {42, 43}, {31, 43},
    {43, 45}, {31, 45}, {31, 46}, {45, 46}, {33, 46}, {46, 48}, {33, 48}, {33, 49}, {48, 49}, {35, 49}, {49, 51},
    {35, 51}, {35, 52}, {51, 52}, {37, 52}, {52, 54}, {37, 54}, {37, 55}, {54, 55}, {39, 41}, {43, 44}, {46, 47},
    {49, 50}, {52, 53}, {55, 56}, {41, 42}, {42, 44}, {44, 45}, {45, 47}, {47, 48}, {48, 50}, {50, 51}, {51, 53},
    {53, 54}, {54, 56},
};

// Circles from 1. All others thud.
constexpr int Tocks[] = {6, 7, 12, 15, 18, 22, 32, 34, 35, 38, 43, 51, 54};
constexpr int Tinks[] = {17, 33, 37, 44, 46, 47, 49, 50, 55};
constexpr int Clanks[] = {4, 25, 42};
constexpr int Damps[] = {7, 12, 17, 37, 44, 55}; // 37 and 55 share a stain

}

void HullNet::Tap(int circle)
{
    Heard.set(circle);
    if (IsSelected(circle))
    {
        return;
    }
    if (Selection.size() == 2)
    {
        Selection.erase(Selection.begin());
    }
    Selection.push_back(circle);
}

bool HullNet::IsSelected(int circle) const
{
    return std::ranges::count(Selection, circle) != 0;
}

bool HullNet::ShowsStick(int stick) const
{
    const int a = Ends[stick].A - 1, b = Ends[stick].B - 1;
    return IsSelected(a) || IsSelected(b);
}

bool HullNet::ShowsCircle(int circle) const
{
    for (int stick = 0; stick < StickCount; stick++)
    {
        if ((Ends[stick].A == circle + 1 || Ends[stick].B == circle + 1) && ShowsStick(stick))
        {
            return true;
        }
    }
    return Selection.empty() && circle == FirstCircle;
}

bool HullNet::IsOnlyDamp(int circle)
{
    return std::ranges::count(Damps, circle + 1) != 0;
}

int HullNet::GetKnock(int circle)
{
    const auto isIn = [&](const auto& group) { return std::ranges::count(group, circle + 1) != 0; };
    return isIn(Clanks) ? 4 : isIn(Tinks) ? 3 : isIn(Tocks) ? 2 : 1;
}
