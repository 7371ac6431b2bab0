#pragma once

#include "Tavo/Core/Find.h"
#include "Tavo/Math/Math.h"

#include <deque>

// The rules of the crossing: a boat on a channel of three lanes, and the flotsam that comes to meet it. x runs across,
// y towards the boat, z upwards. The boat stays at its y; the channel moves. Velocities are units for each step.
namespace LongCut {

constexpr float StepTime = 1 / 60.f; // seconds
constexpr float LaneWidth = 630;
constexpr float Stretch = 4096; // of wall and water, after which their pictures repeat
constexpr int DebrisKinds = 7;

enum ESide
{
    Left = -1,
    Right = 1
};

struct SBoatPoint
{
    void Float();
    void Damp();

    kvtmath::Vec3 Position, Velocity;
};

// Its two sides are points on a rigid rod.
struct SBoat
{
    void Reset(); // in the middle lane, and settled
    void Step();

    SBoatPoint Port, Starboard;
    float Roll = 0; // radians; positive: the right side is higher
    kvtmath::Vec3 Eye;
};

struct SObstacle
{
    int Kind; // from 0
    kvtmath::Vec3 Position;
};

class SRiver
{
public:
    void Reset(int kinds); // so many can be shown; 0: the channel stays empty
    void Scroll(float way);
    void StopSpawning() { Density = 0; }
    void Clear();

    // The height of the highest outline that lies between two places of a point of the hull; 0: none does.
    float SweepHeight(const kvtmath::Vec3& from, const kvtmath::Vec3& to) const;
    const std::deque<SObstacle>& GetDebris() const { return Debris; } // the nearest first
    float GetWallScroll() const { return WallScroll; }

private:
    void Spawn(float y);

    int Kinds = 0, Spawned = 0;
    float WallScroll = 0, SinceSpawn = 0;
    float Density = 0; // pieces on a stretch
    std::deque<SObstacle> Debris;
};

// One try, from casting off to the crash.
class Race
{
public:
    static constexpr float Duration = 60;   // seconds
    static constexpr float TopSpeed = 0.4f; // stretches a second

    explicit Race(int debrisKinds = 0);

    void Start() { Started = true; }
    bool IsChangingLane(ESide side) const { return LaneChange == side; }
    bool StartLaneChange(ESide side); // true: it leads into the outer lane of that side
    void Step();
    bool TakeWin(); // true once for each minute that she has lasted
    void Skip();    // nothing is in her way any more

    bool HasCrashed() const;
    int GetLastHit() const { return LastHit; } // the kind of flotsam that the hull met last, or None
    bool IsStarted() const { return Started; }
    float GetElapsed() const { return Elapsed; }
    float GetSpeed() const { return Speed; }
    const SBoat& GetBoat() const { return Boat; }
    const SRiver& GetRiver() const { return River; }

private:
    void Steer();
    void HullContact(float way);

    SBoat Boat;
    SRiver River;
    kvtmath::Vec3 LastPort, LastStarboard;
    int LastHit = kvt::None;
    bool Started = false;
    float Elapsed = 0, Speed = 0;
    int LaneChange = 0; // a side, or 0
    float TargetX = 0;
};

}
