#pragma once

#include <chrono>
#include <cstddef>
#include <string_view>

namespace benchmark {
class State;
}

// Ends the render system's frame and waits until it is drawn. Without a display nothing else does: frames would pile up
// in memory, and their page faults would be measured.
void EndFrame();

struct SFrameTime // in milliseconds
{
    double Clock = 0;
    double Thread = 0; // CPU time of the game's own thread
};

// Times a frame until it is drawn.
class CFrameClock
{
public:
    CFrameClock() { Start(); }

    void Start();
    SFrameTime Stop() const;

private:
    std::chrono::steady_clock::time_point ClockStart;
    double ThreadStart = 0;
};

// How often memory was taken since the program's start.
size_t CountAllocations();

// Adds the column "taken" to a benchmark: how often memory was taken in each round since `before`.
void ReportAllocations(benchmark::State& state, size_t before);

// Adds a line to the file that the variable FRAMES names: the frame's times; the brightest of some pixels, since a
// black picture can take its time; and where it was. The same frames of two runs stand in the same lines.
void LogFrame(std::string_view where, const SFrameTime& time);
