/*
 * Counts how often memory is taken and times frames until they are drawn, for the benchmarks. The
 * replaced operator new feeds one counter; callers read it before their rounds, and
 * ReportAllocations divides the growth by the number of rounds. Whatever ends or times a frame
 * calls glFinish, so it needs a current GL context.
 */
#include "Speed/Speed.h"

#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <atomic>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <ctime>
#include <new>

#include <benchmark/benchmark.h>
#include <epoxy/gl.h>

static std::atomic<size_t> Taken = 0;

void* operator new(size_t size)
{
    ++Taken;
    // malloc(0) may return null, which would look like a lack of memory, so an empty request takes
    // one byte.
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

static double GetThreadMilliseconds()
{
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}

void CFrameClock::Start()
{
    glFinish();
    ClockStart = std::chrono::steady_clock::now();
    ThreadStart = GetThreadMilliseconds();
}

SFrameTime CFrameClock::Stop() const
{
    glFinish();
    const std::chrono::duration<double, std::milli> clock = std::chrono::steady_clock::now() - ClockStart;
    return {clock.count(), GetThreadMilliseconds() - ThreadStart};
}

size_t CountAllocations()
{
    return Taken;
}

void ReportAllocations(benchmark::State& state, size_t before)
{
    state.counters["taken"] = double(CountAllocations() - before) / double(state.iterations());
}

void LogFrame(std::string_view where, const SFrameTime& time)
{
    static FILE* const file = std::getenv("FRAMES") ? std::fopen(std::getenv("FRAMES"), "w") : nullptr;
    if (file)
    {
        uint32_t row[64] = {};
        int size[4] = {};
        glGetIntegerv(GL_VIEWPORT, size);
        unsigned brightest = 0;
        for (int y = 1; y < 8; ++y)
        {
            // Seven strips of 64 pixels across the middle, at 1/8 to 7/8 of the height: on 1366 by
            // 768 they start at x = 651, with y from 96 to 672.
            glReadPixels(size[0] + size[2] / 2 - 32, size[1] + size[3] * y / 8, 64, 1, GL_BGRA, GL_UNSIGNED_BYTE, row);
            for (const uint32_t pixel : row)
            {
                // The three low bytes are the colours. Alpha, on top, is left out, or opaque black
                // would count as 255.
                brightest = std::max({brightest, pixel & 0xFF, pixel >> 8 & 0xFF, pixel >> 16 & 0xFF});
            }
        }
        std::fprintf(file, "%.2f %.2f %u %.*s\n", time.Clock, time.Thread, brightest, int(where.size()), where.data());
    }
}
