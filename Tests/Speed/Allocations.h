#pragma once

#include <cstddef>

namespace benchmark {
class State;
}

// How often memory was taken since the program's start.
size_t CountAllocations();

// Adds the column "taken" to a benchmark: how often memory was taken in each round since `before`.
void ReportAllocations(benchmark::State& state, size_t before);
