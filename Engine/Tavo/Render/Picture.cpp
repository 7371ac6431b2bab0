#include "Tavo/Render/Picture.h"

#include "Tavo/Core/FileSystem.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"
#include "Tavo/Render/DrawQueue.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <functional>
#include <utility>

#include <epoxy/gl.h>

namespace kvtcore {
namespace {

constexpr int MipMapCount = 3; // enough for an eighth of the full size

// A smaller file is unpacked before a thread has started.
bool IsWorthAThread(const SPackedPicture& packed)
{
    constexpr size_t smallest = 32 << 10; // bytes
    return packed.File.GetSize() >= smallest;
}

bool LogIfDamaged(const std::wstring& file, const CPixels& pixels)
{
    if (pixels.IsEmpty())
    {
        LogError(L"Picture %s cannot be read", file);
    }
    return pixels.IsEmpty();
}

// Each pixel is the mean of four; of an odd size the last row or column goes lost.
CPixels Halve(const CPixels& from)
{
    const int width = std::max(from.GetWidth() / 2, 1), height = std::max(from.GetHeight() / 2, 1);
    CPixels half(width, height);
    const size_t right = from.GetWidth() > 1 ? 1 : 0, below = from.GetHeight() > 1 ? size_t(from.GetWidth()) : 0;
    const auto even = [](uint32_t argb) { return argb & 0x00FF00FF; }; // two channels, with room for their sums
    uint32_t* to = half.GetArgb().data();
    for (int y = 0; y < height; ++y)
    {
        const uint32_t* pixel = &from.GetArgb()[size_t(y) * 2 * size_t(from.GetWidth())];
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

bool ReadPixels(const std::wstring& file, CPixels& pixels)
{
    pixels = Unpack(OpenPicture(file));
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
        CPixels pixels(Width, Height);
        glGetTexImage(GL_TEXTURE_2D, 0, GL_BGRA, GL_UNSIGNED_BYTE, pixels.GetArgb().data());
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_LEVEL, MipMapCount);
        Upload(0, Width, Height, pixels.GetArgb().data()); // again: only now the driver makes room for all
        for (int level = 1; level <= MipMapCount && std::max(pixels.GetWidth(), pixels.GetHeight()) > 1; ++level)
        {
            pixels = Halve(pixels);
            Upload(level, pixels.GetWidth(), pixels.GetHeight(), pixels.GetArgb().data());
        }
    }
    return MipMaps;
}

unsigned CPicture::Prepare()
{
    if (WantsFile())
    {
        TakeFile(Coming.valid() ? Coming.get() : UnpackForCard(Open()));
    }
    return Id;
}

unsigned CPicture::PrepareMeanwhile()
{
    if (WantsFile() && !Coming.valid())
    {
        SPackedPicture packed = Open();
        if (IsWorthAThread(packed))
        {
            Coming = UnpackInThread(std::move(packed));
            return 0; // on every machine, however quick the thread is
        }
        TakeFile(UnpackForCard(std::move(packed)));
        return Id;
    }
    const bool stillComes = Coming.valid() && Coming.wait_for(std::chrono::seconds(0)) != std::future_status::ready;
    return stillComes ? 0 : Prepare();
}

bool CPicture::WantsFile() const
{
    return !Id && !Failed && !File.empty() && GetQueue() && ReadsFiles;
}

SPackedPicture CPicture::Open() const
{
    SPackedPicture packed = OpenPicture(File);
    packed.ForSmallWindow = CGlobalRenderSystemGetInstance2()->IsWindowSmall();
    return packed;
}

void CPicture::TakeFile(const CPixels& pixels)
{
    const kvtfile::CFileSystem* files = CGlobalFileSystemGetInstance2();
    Path = files ? files->Find(File) : std::filesystem::path();
    Failed = LogIfDamaged(File, pixels);
    if (!Failed)
    {
        Store(pixels.GetArgb().data(), pixels.GetWidth(), pixels.GetHeight());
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
    if (width < 1 || height < 1 || width > MaxPictureSize || height > MaxPictureSize ||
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

void CPicture::FollowWindow()
{
    constexpr int least = LargePicture / 2; // pixels that a small window leaves them
    if (Coming.valid() || Width * Height > least)
    {
        Drop();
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
    // Large ones first: the threads end together, and the gaps that the last scene has left are not yet full of small
    // ones.
    std::ranges::stable_sort(Waiting, std::greater(), &SWaiting::Pixels);
    CPictureUnpackers unpackers;
    std::vector<CPicture*> unpacked; // in the order in which they went there
    const auto takeNext = [&] {
        const auto [number, pixels] = unpackers.TakeNext();
        unpacked[number]->TakeFile(pixels);
    };
    for (const auto& [pixels, picture] : Waiting)
    {
        if (!picture->WantsFile() || picture->Coming.valid())
        {
            picture->Prepare();
            continue;
        }
        if (unpackers.IsFull())
        {
            takeNext();
        }
        unpackers.Add(picture->Open());
        unpacked.push_back(picture.get());
    }
    while (!unpackers.IsEmpty())
    {
        takeNext();
    }
}

void CPictureBatch::Load(const std::shared_ptr<CPicture>& picture)
{
    if (!Current)
    {
        picture->Prepare();
    }
    else if (!kvt::Find(Current->Waiting, picture, &SWaiting::Picture))
    {
        Current->Waiting.emplace_back(picture->WantsFile() ? GuessPixels(OpenPicture(picture->GetFile())) : 0, picture);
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

void CPictures::TellAll(void (CPicture::*what)())
{
    for (const auto& [file, known] : Pictures)
    {
        if (const std::shared_ptr<CPicture> picture = known.lock())
        {
            (picture.get()->*what)();
        }
    }
}

}
