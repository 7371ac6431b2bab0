#include "Speed/Speed.h"

#include "Tavo/Render/RenderSystem.h"

#include <atomic>
#include <cstdlib>
#include <ctime>
#include <new>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

static std::atomic<size_t> Taken = 0;

void* operator new(size_t size)
{
    ++Taken;
    if (void* memory = std::malloc(size ? size : 1))
    {
        return memory;
    }
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept
{
    std::free(memory);
}

void operator delete(void* memory, size_t) noexcept
{
    std::free(memory);
}

void EndFrame()
{
    CGlobalRenderSystemGetInstance2()->EndFrame();
    glFinish();
}

double GetThreadMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

size_t CountAllocations()
{
    return Taken;
}

void ReportAllocations(benchmark::State& state, size_t before)
{
    state.counters["taken"] = double(CountAllocations() - before) / double(state.iterations());
}
