#include "Tavo/Core/Random.h"

#include <numeric>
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

int CLots::Draw()
{
    if (Left.empty())
    {
        Left.resize(size_t(Count));
        std::iota(Left.begin(), Left.end(), 0);
        std::erase(Left, Count > 1 ? Last : -1); // it would come twice running
    }
    const auto drawn = Left.begin() + PickRandom(int(Left.size()));
    Last = *drawn;
    Left.erase(drawn);
    return Last;
}

}
