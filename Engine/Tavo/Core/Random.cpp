#include "Tavo/Core/Random.h"

#include <random>

namespace kvt {
namespace {

std::mt19937 Generator; // gives the same numbers on every system, unlike the distributions of the library

}

void SeedRandom(uint32_t seed)
{
    Generator.seed(seed);
}

int Rand()
{
    return int(Generator() >> 17);
}

float RandomUnit()
{
    return float(Rand()) / 32767;
}

int PickRandom(int n)
{
    return n < 1 ? 0 : int(uint64_t(Generator()) * uint64_t(n) >> 32);
}

}
