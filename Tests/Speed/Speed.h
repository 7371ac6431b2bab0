#pragma once

#include <cstddef>

namespace benchmark {
class State;
}

// Ends the render system's frame and waits until it is drawn. Without a display nothing else does: frames would pile up
// in memory, and their page faults would be measured.
void EndFrame();

double GetThreadMilliseconds(); // CPU time that the game's own thread has used

// How often memory was taken since the program's start.
size_t CountAllocations();

// Adds the column "taken" to a benchmark: how often memory was taken in each round since `before`.
void ReportAllocations(benchmark::State& state, size_t before);
