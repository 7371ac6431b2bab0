#include "Tavo/Render/Picture.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/DrawQueue.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <deque>
#include <future>
#include <utility>

#include <SDL_image.h>
#include <epoxy/gl.h>

namespace kvtcore {
namespace {

constexpr int MaxSize = 16384; // pixels; what graphics cards take
constexpr int MipMapCount = 3; // enough for an eighth of the full size

struct SSurfaceDeleter
{
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, SSurfaceDeleter>;

// The decoder does not notice the end of the file: in a PNG whose chunks do not lead to the last one, it may go round
// for ever.
bool IsCutPng(std::string_view bytes)
{
    constexpr size_t signature = 8, word = 4; // a chunk: a word each for length and type, the data, a word for the sum
    if (!bytes.starts_with("\x89PNG"))
    {
        return false;
    }
    for (size_t chunk = signature; chunk + 3 * word <= bytes.size();)
    {
        if (bytes.substr(chunk + word, word) == "IEND")
        {
            return false;
        }
        size_t length = 0;
        for (const unsigned char byte : bytes.substr(chunk, word))
        {
            length = length << 8 | byte;
        }
        chunk += 3 * word + length;
    }
    return true;
}

struct SPacked
{
    kvtfile::CFileWinPC File; // not open: there is no such file
    std::string Ending;       // TGA files can only be told by it
};

SPacked OpenFile(const std::wstring& file)
{
    SPacked packed{.File = {}, .Ending = kvt::ToUtf8(file.substr(std::min(file.rfind(L'.') + 1, file.size())))};
    packed.File.OpenFS(file);
    return packed;
}

Surface Decode(SPacked& packed)
{
    std::string bytes(packed.File.GetSize(), 0);
    bytes.resize(packed.File.Read(bytes.data(), 1, bytes.size()));
    if (bytes.empty() || IsCutPng(bytes))
    {
        return nullptr;
    }
    Surface surface(IMG_LoadTyped_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, packed.Ending.c_str()));
    if (!surface || surface->w > MaxSize || surface->h > MaxSize)
    {
        return nullptr;
    }
    if (surface->format->palette || surface->format->format == SDL_PIXELFORMAT_UNKNOWN)
    {
        surface.reset(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_ARGB8888, 0));
    }
    return surface;
}

// No pixels: it is damaged. Any thread may do this: it reads an open file, and logs nothing.
SPixels Unpack(SPacked packed)
{
    const Surface surface = Decode(packed);
    if (!surface)
    {
        return {};
    }
    SPixels pixels{std::vector<uint32_t>(size_t(surface->w) * size_t(surface->h)), surface->w, surface->h};
    if (SDL_ConvertPixels(surface->w, surface->h, surface->format->format, surface->pixels, surface->pitch,
                          SDL_PIXELFORMAT_ARGB8888, pixels.Argb.data(), surface->w * 4) != 0)
    {
        return {};
    }
    return pixels;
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

bool IsOpaque(std::span<const uint32_t> argb)
{
    uint32_t common = 0xFF000000;
    for (const uint32_t pixel : argb) // all of them: without a way out this is faster than the memory
    {
        common &= pixel;
    }
    return common == 0xFF000000;
}

// As the graphics card gets them.
void Premultiply(std::vector<uint32_t>& argb)
{
    if (!IsOpaque(argb))
    {
        std::ranges::transform(argb, argb.begin(), [](uint32_t pixel) { return Premultiply(pixel); });
    }
}

SPixels UnpackForCard(SPacked packed)
{
    SPixels pixels = Unpack(std::move(packed));
    Premultiply(pixels.Argb);
    return pixels;
}

// A smaller file is unpacked before a thread has started.
bool IsWorthAThread(const SPacked& packed)
{
    constexpr size_t smallest = 32 << 10; // bytes
    return packed.File.GetSize() >= smallest;
}

std::future<SPixels> UnpackInThread(SPacked packed)
{
    IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); // else the threads would race to do it
    return std::async(
        std::launch::async,
        [](SPacked own) {
            SPixels pixels = UnpackForCard(std::move(own));
            SDL_TLSCleanup(); // SDL keeps the complaint about a damaged picture for each thread
            return pixels;
        },
        std::move(packed));
}

bool LogIfDamaged(const std::wstring& file, const SPixels& pixels)
{
    if (pixels.Argb.empty())
    {
        LogError(L"Picture %s cannot be read", file);
    }
    return pixels.Argb.empty();
}

// Each pixel is the mean of four; of an odd size the last row or column goes lost.
SPixels Halve(const SPixels& from)
{
    const int width = std::max(from.Width / 2, 1), height = std::max(from.Height / 2, 1);
    SPixels half{std::vector<uint32_t>(size_t(width) * size_t(height)), width, height};
    const size_t right = from.Width > 1 ? 1 : 0, below = from.Height > 1 ? size_t(from.Width) : 0;
    const auto even = [](uint32_t argb) { return argb & 0x00FF00FF; }; // two channels, with room for their sums
    uint32_t* to = half.Argb.data();
    for (int y = 0; y < height; ++y)
    {
        const uint32_t* pixel = &from.Argb[size_t(y) * 2 * size_t(from.Width)];
        for (int x = 0; x < width; ++x, pixel += 2)
        {
            const uint32_t a = pixel[0], b = pixel[right], c = pixel[below], d = pixel[below + right];
            const uint32_t redBlue = even(a) + even(b) + even(c) + even(d) + 0x00020002;
            const uint32_t alphaGreen = even(a >> 8) + even(b >> 8) + even(c >> 8) + even(d >> 8) + 0x00020002;
            *to++ = even(redBlue >> 2) | even(alphaGreen >> 2) << 8;
        }
    }
    return half;
}

// Without a size in its name the format is that of the content: nothing is converted.
void Upload(int level, int width, int height, const uint32_t* argb)
{
    glTexImage2D(GL_TEXTURE_2D, level, GL_RGBA, width, height, 0, GL_BGRA, GL_UNSIGNED_BYTE, argb);
}

CDrawQueue* GetQueue()
{
    const CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    return render ? render->GetQueue() : nullptr;
}

}

bool ReadPixels(const std::wstring& file, SPixels& pixels)
{
    pixels = Unpack(OpenFile(file));
    return !LogIfDamaged(file, pixels);
}

CPicture::~CPicture()
{
    Free();
    CRenderSystem* render = CGlobalRenderSystemGetInstance2();
    if (render && !File.empty())
    {
        render->GetPictures().Forget(File);
    }
}

bool CPicture::MakeMipMaps()
{
    if (!MipMaps && Id && !File.empty())
    {
        MipMaps = true;
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, Id);
        // Made here: a software renderer takes a whole frame for glGenerateMipmap.
        SPixels pixels{std::vector<uint32_t>(size_t(Width) * size_t(Height)), Width, Height};
        glGetTexImage(GL_TEXTURE_2D, 0, GL_BGRA, GL_UNSIGNED_BYTE, pixels.Argb.data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, MipMapCount);
        Upload(0, Width, Height, pixels.Argb.data()); // again: only now the driver makes room for all
        for (int level = 1; level <= MipMapCount && std::max(pixels.Width, pixels.Height) > 1; ++level)
        {
            pixels = Halve(pixels);
            Upload(level, pixels.Width, pixels.Height, pixels.Argb.data());
        }
    }
    return MipMaps;
}

unsigned CPicture::Prepare()
{
    if (WantsFile())
    {
        TakeFile(Coming.valid() ? Coming.get() : UnpackForCard(OpenFile(File)));
    }
    return Id;
}

unsigned CPicture::PrepareMeanwhile()
{
    if (WantsFile() && !Coming.valid())
    {
        SPacked packed = OpenFile(File);
        if (!IsWorthAThread(packed))
        {
            TakeFile(UnpackForCard(std::move(packed)));
            return Id;
        }
        Coming = UnpackInThread(std::move(packed));
    }
    const bool stillComes = Coming.valid() && Coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    return stillComes ? 0 : Prepare();
}

bool CPicture::WantsFile() const
{
    return !Id && !Failed && !File.empty() && GetQueue() && ReadsFiles;
}

void CPicture::TakeFile(const SPixels& pixels)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    Path = files ? files->Find(File).native() : std::string();
    Failed = LogIfDamaged(File, pixels);
    if (!Failed)
    {
        Store(pixels.Argb.data(), pixels.Width, pixels.Height);
    }
}

void CPicture::Drop()
{
    if (!File.empty())
    {
        Free();
    }
}

void CPicture::Write(std::span<const uint32_t> argb, int width, int height)
{
    CDrawQueue* queue = GetQueue();
    if (width < 1 || height < 1 || width > MaxSize || height > MaxSize ||
        argb.size() < size_t(width) * size_t(height) || !queue)
    {
        return;
    }
    if (Id && queue->IsWaiting(Id))
    {
        Free(); // the queue keeps the old one for what was drawn with it
    }
    argb = argb.first(size_t(width) * size_t(height));
    if (IsOpaque(argb)) // films are
    {
        Store(argb.data(), width, height);
        return;
    }
    std::vector<uint32_t> premultiplied(argb.begin(), argb.end());
    Premultiply(premultiplied);
    Store(premultiplied.data(), width, height);
}

void CPicture::Store(const uint32_t* content, int width, int height)
{
    const bool sameSize = Id && width == Width && height == Height;
    if (!Id)
    {
        glGenTextures(1, &Id);
    }
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, Id);
    if (sameSize)
    {
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, width, height, GL_BGRA, GL_UNSIGNED_BYTE, content);
    }
    else
    {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, 0); // first, or the driver keeps room for mip maps
        Upload(0, width, height, content);
        Width = width;
        Height = height;
    }
}

void CPicture::FollowLanguage()
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    if ((Id || Failed || Coming.valid()) && files && files->Find(File) != Path)
    {
        Drop();
        Failed = false;
    }
}

void CPicture::Free()
{
    CDrawQueue* queue = GetQueue();
    if (Id && queue)
    {
        queue->FreePicture(Id);
    }
    Id = 0;
    MipMaps = false;
    Coming = {};
}

CPictureBatch::CPictureBatch() : Outer(std::exchange(Current, this)) {}

CPictureBatch::~CPictureBatch()
{
    Current = Outer;
    constexpr size_t atOnce = 4; // each holds its picture twice for a moment

    std::deque<std::pair<CPicture*, std::future<SPixels>>> running;
    const auto finishOldest = [&] {
        running.front().first->TakeFile(running.front().second.get());
        running.pop_front();
    };
    for (const std::shared_ptr<CPicture>& picture : Waiting)
    {
        if (!picture->WantsFile() || picture->Coming.valid())
        {
            picture->Prepare();
            continue;
        }
        SPacked packed = OpenFile(picture->GetFile());
        if (!IsWorthAThread(packed))
        {
            picture->TakeFile(UnpackForCard(std::move(packed)));
            continue;
        }
        if (running.size() == atOnce)
        {
            finishOldest();
        }
        running.emplace_back(picture.get(), UnpackInThread(std::move(packed)));
    }
    while (!running.empty())
    {
        finishOldest();
    }
}

void CPictureBatch::Load(const std::shared_ptr<CPicture>& picture)
{
    if (!Current)
    {
        picture->Prepare();
    }
    else if (std::ranges::find(Current->Waiting, picture) == Current->Waiting.end())
    {
        Current->Waiting.push_back(picture);
    }
}

std::shared_ptr<CPicture> CPictures::Find(const std::wstring& file)
{
    std::weak_ptr<CPicture>& known = Pictures[file];
    std::shared_ptr<CPicture> picture = known.lock();
    if (!picture)
    {
        picture = std::make_shared<CPicture>(file);
        known = picture;
    }
    return picture;
}

unsigned CPictures::GetBelow()
{
    if (!Below)
    {
        Below.emplace(std::wstring());
    }
    if (!Below->Prepare())
    {
        constexpr uint32_t pixel = 0xFF000000;
        Below->Write({&pixel, 1}, 1, 1);
    }
    return Below->Prepare();
}

void CPictures::FollowLanguage()
{
    for (const auto& [file, known] : Pictures)
    {
        if (const std::shared_ptr<CPicture> picture = known.lock())
        {
            picture->FollowLanguage();
        }
    }
}

}
