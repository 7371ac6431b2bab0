#pragma once

#include "Tavo/Math/Math.h"

#include <string>
#include <vector>

// Animations made in a modelling program, as both keyframe players use them: read from an XAF file, worked out once
// for every frame, then only blended between two neighbouring frames.

struct VertexTrack
{
    int Number = 0;          // of the corner in the modelling program, from 0
    int First = 0, Last = 0; // frames of its first and last key
    std::vector<kvtmath::Vec3> Places;
};

struct KeyTracks // one value for each frame; a track that the animation does not have is empty
{
    int FrameRate = 30, TicksPerFrame = 160, Count = 0;
    float Duration = 1; // seconds
    std::vector<kvtmath::Vec3> Position, Direction, Up, Scale;
    std::vector<float> Alpha, U, V;    // V as in the XAF file: the picture moves by -V
    std::vector<VertexTrack> Vertices; // in document order
};

// Of two controllers of one kind the first with keys counts, or the last. The player that takes the first also wants
// no visibility below 0, and no vertex key without a place.
enum class Twins
{
    First,
    Last
};

// The tracks of one node: its own, then those that its parent has too in their place. False: no such file. A file
// without that node gives no frames.
bool ReadXaf(const std::wstring& file, const std::wstring& node, KeyTracks& tracks, Twins twins);

template <class T> T BlendFrames(const std::vector<T>& track, int a, int b, float weight, const T& missing)
{
    return track.empty() ? missing : track[size_t(a)] * (1 - weight) + track[size_t(b)] * weight;
}

// The time of a playing animation, and the two frames that it lies between.
class KeyframeClock
{
public:
    enum : int
    {
        Held = 1, // at the end
        Once = 2,
        OnceAndHold = 3,
        Loop = 4,
        Idle = 5,
        Back = 6,
        LoopBack = 7
    };

    void Start(int state); // from the beginning
    void ToEnd();
    bool Step(float dt);                                                          // false: no new frame to apply
    bool GetFrames(const KeyTracks& tracks, int& a, int& b, float& weight) const; // false: outside

    int State = Idle;
    float Time = 0, Duration = 1, Speed = 1;
};
