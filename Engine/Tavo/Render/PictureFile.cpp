#include "Tavo/Render/PictureFile.h"

#include "Tavo/Core/Text.h"

#include <algorithm>
#include <string_view>
#include <utility>

#include <SDL_image.h>

namespace kvtcore {
namespace {

constexpr std::string_view PngSignature = "\x89PNG";

size_t ReadWord(std::string_view bytes)
{
    size_t word = 0;
    for (const unsigned char byte : bytes.substr(0, 4))
    {
        word = word << 8 | byte;
    }
    return word;
}

// The decoder does not notice the end of the file: in a PNG whose chunks do not lead to the last one, it may go round
// for ever.
bool IsCutPng(std::string_view bytes)
{
    constexpr size_t signature = 8, word = 4; // a chunk: a word each for length and type, the data, a word for the sum
    if (!bytes.starts_with(PngSignature))
    {
        return false;
    }
    for (size_t chunk = signature; chunk + 3 * word <= bytes.size();)
    {
        if (bytes.substr(chunk + word, word) == "IEND")
        {
            return false;
        }
        chunk += 3 * word + ReadWord(bytes.substr(chunk));
    }
    return true;
}

Surface Decode(SPackedPicture& packed)
{
    std::string bytes(packed.File.GetSize(), 0);
    bytes.resize(packed.File.Read(bytes.data(), 1, bytes.size()));
    if (bytes.empty() || IsCutPng(bytes))
    {
        return nullptr;
    }
    Surface surface(IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, packed.Ending.c_str()));
    if (!surface || surface->w > MaxPictureSize || surface->h > MaxPictureSize)
    {
        return nullptr;
    }
    return surface;
}

// From the order of a PNG with transparency, and back.
uint32_t SwapRedAndBlue(uint32_t pixel)
{
    return (pixel & 0xFF00FF00) | (pixel & 0xFF) << 16 | (pixel >> 16 & 0xFF);
}

uint32_t Premultiply(uint32_t argb)
{
    const uint32_t alpha = argb >> 24;
    uint32_t redBlue = (argb & 0x00FF00FF) * alpha + 0x00800080;
    uint32_t green = ((argb >> 8) & 0xFF) * alpha + 0x80;
    redBlue = ((redBlue + ((redBlue >> 8) & 0x00FF00FF)) >> 8) & 0x00FF00FF;
    green = (green + (green >> 8)) >> 8;
    return (alpha << 24) | redBlue | (green << 8);
}

// Several threads may unpack at once, but they would race to begin.
void PrepareUnpacking()
{
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG);
}

}

void SSurfaceDeleter::operator()(SDL_Surface* surface) const
{
    SDL_FreeSurface(surface);
}

CPixels::CPixels(int width, int height)
    : Memory(SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888))
{}

CPixels::CPixels(Surface decoded) : Memory(std::move(decoded))
{
    if (Memory && Memory->format->format == SDL_PIXELFORMAT_ABGR8888)
    {
        std::ranges::transform(GetArgb(), GetArgb().begin(), SwapRedAndBlue);
    }
    else if (Memory && Memory->format->format != SDL_PIXELFORMAT_ARGB8888)
    {
        Memory.reset(SDL_ConvertSurfaceFormat(Memory.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    }
}

int CPixels::GetWidth() const
{
    return Memory ? Memory->w : 0;
}

int CPixels::GetHeight() const
{
    return Memory ? Memory->h : 0;
}

std::span<uint32_t> CPixels::GetArgb() const
{
    return Memory ? std::span(static_cast<uint32_t*>(Memory->pixels), size_t(Memory->w) * size_t(Memory->h))
                  : std::span<uint32_t>();
}

CPixels CPixels::Shrink(float scale) const
{
    CPixels small;
    small.Memory.reset(SDL_CreateRGBSurfaceWithFormat(0, int(float(Memory->w) * scale), int(float(Memory->h) * scale),
                                                      32, Memory->format->format));
    SDL_SoftStretchLinear(Memory.get(), nullptr, small.Memory.get(), nullptr);
    return small;
}

SPackedPicture OpenPicture(const std::wstring& file)
{
    SPackedPicture packed{.File = {}, .Ending = kvt::ToUtf8(file.substr(std::min(file.rfind(L'.') + 1, file.size())))};
    packed.File.OpenFS(file);
    return packed;
}

size_t GuessPixels(SPackedPicture packed)
{
    constexpr size_t width = 16, height = 20;
    std::string head(height + 4, 0);
    const bool isPng = packed.File.Read(head.data(), head.size(), 1) == 1 && head.starts_with(PngSignature);
    return isPng ? ReadWord(head.substr(width)) * ReadWord(head.substr(height)) : packed.File.GetSize();
}

CPixels Unpack(SPackedPicture packed)
{
    return CPixels(Decode(packed));
}

bool IsOpaque(std::span<const uint32_t> argb)
{
    uint32_t common = 0xFF000000;
    for (const uint32_t pixel : argb) // all of them: without a way out this is faster than the memory
    {
        common &= pixel;
    }
    return common == 0xFF000000;
}

void Premultiply(std::span<uint32_t> argb)
{
    if (!IsOpaque(argb))
    {
        std::ranges::transform(argb, argb.begin(), [](uint32_t pixel) { return Premultiply(pixel); });
    }
}

CPixels UnpackForCard(SPackedPicture packed)
{
    constexpr float smaller = 768.f / 1080; // models are painted for a window 1080 high
    const bool shrinks = packed.ForSmallWindow;
    CPixels pixels = Unpack(std::move(packed));
    Premultiply(pixels.GetArgb());
    return shrinks && pixels.GetArgb().size() > LargePicture ? pixels.Shrink(smaller) : std::move(pixels);
}

std::future<CPixels> UnpackInThread(SPackedPicture packed)
{
    PrepareUnpacking();
    return std::async(
        std::launch::async,
        [](SPackedPicture own) {
            CPixels pixels = UnpackForCard(std::move(own));
            SDL_TLSCleanup(); // SDL keeps the complaint about a damaged picture for each thread
            return pixels;
        },
        std::move(packed));
}

CPictureUnpackers::~CPictureUnpackers()
{
    {
        const std::lock_guard lock(Guard);
        Packed.clear();
        IsOver = true;
    }
    Changed.notify_all();
    std::ranges::for_each(Threads, &std::thread::join);
}

void CPictureUnpackers::Add(SPackedPicture packed)
{
    if (Threads.empty())
    {
        PrepareUnpacking();
    }
    {
        const std::lock_guard lock(Guard);
        Packed.emplace_back(Added++, std::move(packed));
    }
    Changed.notify_all();
    if (Threads.size() < MostThreads)
    {
        Threads.emplace_back(&CPictureUnpackers::Work, this);
    }
}

std::pair<size_t, CPixels> CPictureUnpackers::TakeNext()
{
    std::unique_lock lock(Guard);
    Changed.wait(lock, [this] { return !Ready.empty(); });
    std::pair<size_t, CPixels> next = std::move(Ready.front());
    Ready.pop_front();
    ++Taken;
    return next;
}

void CPictureUnpackers::Work()
{
    std::unique_lock lock(Guard);
    for (;;)
    {
        Changed.wait(lock, [this] { return IsOver || !Packed.empty(); });
        if (IsOver)
        {
            break;
        }
        auto [number, packed] = std::move(Packed.front());
        Packed.pop_front();
        lock.unlock();
        CPixels pixels = UnpackForCard(std::move(packed));
        lock.lock();
        Ready.emplace_back(number, std::move(pixels));
        Changed.notify_all();
    }
    SDL_TLSCleanup();
}

}
