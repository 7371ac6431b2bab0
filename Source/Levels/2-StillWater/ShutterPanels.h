#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <array>
#include <optional>
#include <vector>

// The rules of the chandler's shutter: the nine blocks of a picture slide in a frame. Each belongs to a group that has
// a speed of its own; at first these are the three rows. Blocks stop at the frame and at their own group, and pass over
// the others. One that is let go where it fits a slower neighbour joins its group, and lies exactly beside it from then
// on. Blocks count from 0, row by row.
class ShutterPanels
{
public:
    static constexpr int Count = 9;

    enum EAxis
    {
        X,
        Z
    };
    enum ESpeed
    {
        Slow,
        Medium,
        Fast
    };
    struct SBox
    {
        std::array<float, 2> Low{}, High{}; // by axis
    };
    using Group = std::vector<int>;

    ShutterPanels() = default;
    ShutterPanels(const SBox& frame, const std::array<SBox, Count>& outlines); // as they lie in the whole picture

    // By so many units of a wheel; negative: left or down. It goes in whole steps, unless it is less than one. Answers
    // how far the wheel has gone.
    float Push(EAxis axis, float amount);
    bool JoinBlocks(); // true: some block fits a neighbour, also from earlier

    bool IsSolved() const;
    kvtmath::Vec3 GetShift(int block) const; // from its place in the picture
    ESpeed GetSpeed(int block) const { return Blocks[block].Speed; }
    const std::array<Group, 3>& GetGroups() const { return Groups; } // by speed

private:
    struct SDirection
    {
        EAxis Axis;
        float Sense; // 1 or -1

        // Edges, measured so that "further on" is always "greater".
        float Leading(const SBox& box) const { return Sense > 0 ? box.High[Axis] : -box.Low[Axis]; }
        float Trailing(const SBox& box) const { return Sense > 0 ? box.Low[Axis] : -box.High[Axis]; }
        bool InLine(const SBox& a, const SBox& b) const; // they overlap across it
    };
    struct SBlock
    {
        SBox Home, Now;
        ESpeed Speed = Slow;
        std::vector<int> Neighbours; // in the picture
        bool Joined = false;         // has fitted one of them
        bool Held = false;           // during one push: the group's first block waits for it
        bool Touched = false;        // during one push: another presses on it
        int Contact = kvt::None;     // the block into which it has run
    };

    void FindNeighbours();

    void PushBlock(int block, const SDirection& direction, float step);
    bool HitsFrame(int block, const SDirection& direction, float way) const;
    bool RunsIntoGroup(int block, const SDirection& direction, float way);
    bool WaitsForGroup(int block, const SDirection& direction, float way);
    std::optional<int> FindNextInGroup(int block, const SDirection& direction, float side) const;
    bool IsGroupSettled(int block) const;

    static void MoveTo(SBlock& block, const kvtmath::Vec3& shift);
    bool JoinOneBlock(bool& anyFits);
    float GetMisfit(int a, int b) const;

    SBox Frame;
    std::array<SBlock, Count> Blocks;
    std::array<Group, 3> Groups;
};
