#include "Levels/2-StillWater/ShutterPanels.h"

#include <algorithm>
#include <cmath>

using kvt::None;

namespace {

constexpr float Factors[] = {0.2f, 0.8f, 1.3f}; // by speed

// The rules see each block a little aside (x, z) of its drawing. So the edges of a row are not level, and its
// blocks reach the frame one after the other.
constexpr std::array<float, 2> Play[ShutterPanels::Count] = {{-2, 0}, {2, 0},   {4, 2}, {-2, 2}, {0, -2},
                                                             {2, 2},  {-2, -2}, {0, 2}, {4, -2}};

constexpr float NeighbourGap = 20;
// How far two blocks may be off their places beside each other.
constexpr float InStep = 0.3f, Settled = 1, Joining = 4, Solved = 5;

}

bool ShutterPanels::SDirection::InLine(const SBox& a, const SBox& b) const
{
    const EAxis across = Axis == X ? Z : X;
    return a.Low[across] < b.High[across] && b.Low[across] < a.High[across];
}

ShutterPanels::ShutterPanels(const SBox& frame, const std::array<SBox, Count>& outlines) : Frame(frame)
{
    for (int i = 0; i < Count; i++)
    {
        SBlock& block = Blocks[i];
        for (const EAxis axis : {X, Z})
        {
            block.Home.Low[axis] = outlines[i].Low[axis] + Play[i][axis];
            block.Home.High[axis] = outlines[i].High[axis] + Play[i][axis];
        }
        block.Now = block.Home;
        block.Speed = ESpeed(Fast - i / 3);
        Groups[block.Speed].push_back(i);
    }
    FindNeighbours();
}

void ShutterPanels::FindNeighbours()
{
    for (SBlock& block : Blocks)
    {
        for (int other = 0; other < Count; other++)
        {
            for (const SDirection& direction : {SDirection{Z, 1}, {Z, -1}, {X, 1}, {X, -1}})
            {
                const float edge = direction.Trailing(Blocks[other].Home);
                if (direction.InLine(block.Home, Blocks[other].Home) && direction.Trailing(block.Home) < edge &&
                    edge < direction.Leading(block.Home) + NeighbourGap)
                {
                    block.Neighbours.push_back(other);
                }
            }
        }
    }
}

kvtmath::Vec3 ShutterPanels::GetShift(int block) const
{
    const SBlock& one = Blocks[block];
    return {one.Now.Low[X] - one.Home.Low[X], 0, one.Now.Low[Z] - one.Home.Low[Z]};
}

void ShutterPanels::MoveTo(SBlock& block, const kvtmath::Vec3& shift)
{
    for (const auto& [axis, way] : {std::pair{X, shift.x}, {Z, shift.z}})
    {
        block.Now.Low[axis] = block.Home.Low[axis] + way;
        block.Now.High[axis] = block.Home.High[axis] + way;
    }
}

float ShutterPanels::GetMisfit(int a, int b) const
{
    return kvtmath::Distance2D(GetShift(a), GetShift(b));
}

// ---- Sliding

float ShutterPanels::Push(EAxis axis, float amount)
{
    for (SBlock& block : Blocks)
    {
        block.Held = block.Touched = false;
    }
    const SDirection direction{axis, amount < 0 ? -1.f : 1.f};
    const float step = std::min(std::abs(amount), 1.f);
    float gone = 0;
    for (; gone < std::abs(amount); gone += step)
    {
        for (int i = 0; i < Count; i++)
        {
            PushBlock(i, direction, step);
        }
    }
    return gone * direction.Sense;
}

void ShutterPanels::PushBlock(int block, const SDirection& direction, float step)
{
    SBlock& pushed = Blocks[block];
    const float way = Factors[pushed.Speed] * step;
    const bool groupAtFrame =
        std::ranges::any_of(Groups[pushed.Speed], [&](int member) { return HitsFrame(member, direction, way); });

    if (RunsIntoGroup(block, direction, way) || HitsFrame(block, direction, way) ||
        (groupAtFrame ? IsGroupSettled(block) : WaitsForGroup(block, direction, way)))
    {
        return;
    }
    pushed.Now.Low[direction.Axis] += way * direction.Sense;
    pushed.Now.High[direction.Axis] += way * direction.Sense;
    pushed.Touched = false;
}

bool ShutterPanels::HitsFrame(int block, const SDirection& direction, float way) const
{
    return direction.Leading(Blocks[block].Now) + way >= direction.Leading(Frame);
}

bool ShutterPanels::RunsIntoGroup(int block, const SDirection& direction, float way)
{
    SBlock& pushed = Blocks[block];
    bool stopped = false;
    for (const int member : Groups[pushed.Speed])
    {
        SBlock& other = Blocks[member];
        if (member == block || !direction.InLine(pushed.Now, other.Now))
        {
            continue;
        }
        const float front = direction.Leading(pushed.Now), back = direction.Trailing(other.Now);
        const bool belongsAhead =
            direction.InLine(pushed.Home, other.Home) && direction.Leading(other.Home) > direction.Leading(pushed.Home);
        if (front > back && belongsAhead)
        {
            pushed.Contact = member;
            other.Touched = true;
        }

        const bool bumps = front + way > back && back > direction.Trailing(pushed.Now);
        if (bumps && other.Contact != block)
        {
            other.Touched = stopped = true;
        }
        else if (!bumps && other.Contact == block)
        {
            other.Contact = None;
        }
    }
    return stopped;
}

// Away from the frame a group sorts itself: a block that has got ahead of the next one waits for it.
bool ShutterPanels::WaitsForGroup(int block, const SDirection& direction, float way)
{
    const std::optional<int> ahead = FindNextInGroup(block, direction, 1);
    const std::optional<int> partner = ahead ? ahead : FindNextInGroup(block, direction, -1);
    if (!partner || Blocks[block].Touched || (ahead && Blocks[block].Held))
    {
        return false;
    }
    const auto progress = [&](int i) { return direction.Trailing(Blocks[i].Now) - direction.Trailing(Blocks[i].Home); };
    const float lead = progress(block) - progress(*partner);
    if (std::abs(lead) <= InStep)
    {
        return false;
    }
    const bool waits = std::abs(lead + way) > std::abs(lead);
    if (!ahead)
    {
        Blocks[*partner].Held = waits;
    }
    return waits;
}

// In the whole picture. side 1: ahead of it, -1: behind it. Of two that are equally near, the one that joined later.
std::optional<int> ShutterPanels::FindNextInGroup(int block, const SDirection& direction, float side) const
{
    const auto distance = [&](int i) {
        return side * (direction.Trailing(Blocks[i].Home) - direction.Trailing(Blocks[block].Home));
    };
    std::optional<int> next;
    for (const int member : Groups[Blocks[block].Speed])
    {
        if (distance(member) > 0 && (!next || distance(member) <= distance(*next)))
        {
            next = member;
        }
    }
    return next;
}

// It has joined neighbours in its group, and lies exactly beside them: then the frame no longer shears them apart.
bool ShutterPanels::IsGroupSettled(int block) const
{
    bool any = false;
    for (const int neighbour : Blocks[block].Neighbours)
    {
        if (Blocks[neighbour].Speed == Blocks[block].Speed && Blocks[neighbour].Joined)
        {
            if (GetMisfit(block, neighbour) > Settled)
            {
                return false;
            }
            any = true;
        }
    }
    return any;
}

// ---- Joining

bool ShutterPanels::JoinBlocks()
{
    bool anyFits = false;
    while (JoinOneBlock(anyFits))
    {}
    for (const Group& group : Groups)
    {
        if (group.size() == 1)
        {
            Blocks[group.front()].Joined = false;
        }
    }
    return anyFits;
}

// True: a block has changed its group, which may draw others after it.
bool ShutterPanels::JoinOneBlock(bool& anyFits)
{
    for (int i = 0; i < Count; i++)
    {
        SBlock& block = Blocks[i];
        for (const int neighbour : block.Neighbours)
        {
            if (GetMisfit(i, neighbour) > Joining)
            {
                continue;
            }
            block.Joined = anyFits = true;
            if (Blocks[neighbour].Speed < block.Speed)
            {
                std::erase(Groups[block.Speed], i);
                block.Speed = Blocks[neighbour].Speed;
                Groups[block.Speed].push_back(i);
                MoveTo(block, GetShift(neighbour));
                return true;
            }
        }
    }
    return false;
}

bool ShutterPanels::IsSolved() const
{
    const auto liesRight = [this](int i) {
        return Blocks[i].Joined &&
               std::ranges::all_of(Blocks[i].Neighbours, [&](int other) { return GetMisfit(i, other) <= Solved; });
    };
    return Groups[Slow].size() == Count && std::ranges::all_of(Groups[Slow], liesRight);
}
