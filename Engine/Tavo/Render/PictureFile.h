#pragma once

#include "Tavo/Core/FileSystem.h"

#include <condition_variable>
#include <cstdint>
#include <deque>
#include <future>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <thread>
#include <utility>
#include <vector>

struct SDL_Surface;

// How the pictures come out of their files. All but the opening may be done by any thread: it logs nothing.
namespace kvtcore {

constexpr int MaxPictureSize = 16384; // pixels, both ways; what graphics cards take

struct SSurfaceDeleter
{
    void operator()(SDL_Surface* surface) const;
};
using Surface = std::unique_ptr<SDL_Surface, SSurfaceDeleter>;

// 0xAARRGGBB, rows from the top. They stay in the memory that the decoder has filled: several large pictures are
// unpacked at once while a scene opens, and copies would double what that needs.
class CPixels
{
public:
    CPixels() = default;            // none: the file is damaged or missing
    CPixels(int width, int height); // black and clear
    explicit CPixels(Surface decoded);

    bool IsEmpty() const { return !Memory; }
    int GetWidth() const;
    int GetHeight() const;
    std::span<uint32_t> GetArgb() const;
    CPixels Shrink(float scale) const; // as a graphics card draws it so small

private:
    Surface Memory; // its pixels are 0xAARRGGBB, whatever its format says
};

struct SPackedPicture
{
    kvtfile::CFileWinPC File; // not open: there is no such file
    std::string Ending;       // TGA files can only be told by it
    bool ForSmallWindow = false;
};

SPackedPicture OpenPicture(const std::wstring& file);
size_t GuessPixels(SPackedPicture packed); // how many it has; without unpacking, only PNG files tell it
CPixels Unpack(SPackedPicture packed);
CPixels UnpackForCard(SPackedPicture packed); // premultiplied; a large one for a small window is smaller than its file
inline constexpr int LargePicture = 100'000;  // pixels; small ones need little, and some hold frames side by side
std::future<CPixels> UnpackInThread(SPackedPicture packed);

bool IsOpaque(std::span<const uint32_t> argb);
void Premultiply(std::span<uint32_t> argb);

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
    std::pair<size_t, CPixels> TakeNext(); // waits for it; the number counts from 0, in the order of Add

private:
    static constexpr size_t MostThreads = 3; // each holds a whole picture

    void Work();

    size_t Added = 0, Taken = 0;
    std::vector<std::thread> Threads;

    std::mutex Guard; // of all below
    std::condition_variable Changed;
    std::deque<std::pair<size_t, SPackedPicture>> Packed;
    std::deque<std::pair<size_t, CPixels>> Ready;
    bool IsOver = false;
};

}
