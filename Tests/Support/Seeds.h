#pragma once

#include <cstdio>
#include <cstdlib>

#include <gtest/gtest.h>

// For tests that play by chance: SEEDS=100-199 in the environment plays these in place of the usual few.
inline auto GetSeeds(unsigned first, unsigned last)
{
    if (const char* seeds = std::getenv("SEEDS"); seeds && std::sscanf(seeds, "%u-%u", &first, &last) == 1)
    {
        last = first;
    }
    return testing::Range(first, last + 1);
}
