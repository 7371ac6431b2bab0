#pragma once

#include "Tavo/Core/FileSystem.h"

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <future>
#include <mutex>
#include <span>
#include <string>
#include <thread>
#include <utility>
#include <vector>

// How the pictures come out of their files. All but the opening may be done by any thread: it logs nothing.
namespace kvtcore {

constexpr int MaxPictureSize = 16384; // pixels, both ways; what graphics cards take

// 0xAARRGGBB, rows from the top.
struct SPixels
{
    std::vector<uint32_t> Argb; // none: the file is damaged or missing
    int Width = 0, Height = 0;
};

struct SPackedPicture
{
    kvtfile::CFileWinPC File; // not open: there is no such file
    std::string Ending;       // TGA files can only be told by it
};

SPackedPicture OpenPicture(const std::wstring& file);
SPixels Unpack(SPackedPicture packed);
SPixels UnpackForCard(SPackedPicture packed); // premultiplied
std::future<SPixels> UnpackInThread(SPackedPicture packed);

bool IsOpaque(std::span<const uint32_t> argb);
void Premultiply(std::vector<uint32_t>& argb);

// Several threads that unpack for the card. What is ready first comes first, so that none of them waits for a large
// one.
class CPictureUnpackers
{
public:
    CPictureUnpackers() = default;
    ~CPictureUnpackers();
    CPictureUnpackers(const CPictureUnpackers&) = delete;
    CPictureUnpackers& operator=(const CPictureUnpackers&) = delete;

    void Add(SPackedPicture packed);
    bool IsEmpty() const { return Added == Taken; }
    bool IsFull() const { return Added - Taken == MostThreads; } // take one first: ready ones need memory too
    std::pair<size_t, SPixels> TakeNext(); // waits for it; the number counts from 0, in the order of Add

private:
    static constexpr size_t MostThreads = 3; // each holds its picture twice for a moment

    void Work();

    size_t Added = 0, Taken = 0;
    std::vector<std::thread> Threads;

    std::mutex Guard; // of all below
    std::condition_variable Changed;
    std::deque<std::pair<size_t, SPackedPicture>> Packed;
    std::deque<std::pair<size_t, SPixels>> Ready;
    bool IsOver = false;
};

}
