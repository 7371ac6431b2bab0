#pragma once

#include <clocale>

#include <malloc.h>

namespace kvt {

// The first step of every program that runs the game or parts of it.
inline void PrepareProcess()
{
    std::setlocale(LC_CTYPE, "C.UTF-8"); // comparing without case needs it
    // The software renderer gives large blocks back to the system after every draw otherwise, and needs ten times as
    // long for each change of picture.
    mallopt(M_MMAP_THRESHOLD, 32 << 20);
    mallopt(M_TRIM_THRESHOLD, 64 << 20);
    mallopt(M_ARENA_MAX, 1); // else each thread that unpacks pictures keeps its own heap, and their size with it
}

}
