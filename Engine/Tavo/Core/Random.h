#pragma once

#include <cstdint>
#include <vector>

// The one source of chance. The program seeds it at its start, each test with a number of its own.
namespace kvt {

void SeedRandom(uint32_t seed);
int Rand();            // 0 to 32767: meant wherever a rule of the game says rand()
float RandomUnit();    // Rand() / 32767, both ends included
int PickRandom(int n); // 0 to n - 1; 0 for n < 1

// Numbers drawn by chance, none of which comes again before all have come.
class CLots
{
public:
    explicit CLots(int count) : Count(count) {}
    int Draw(); // 0 to count - 1

private:
    int Count;
    int Last = -1;
    std::vector<int> Left;
};

}
