#pragma once

#include "Tavo/Render/PictureFile.h"

#include <cstdint>
#include <future>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <unordered_map>
#include <vector>

namespace kvtcore {

// Reads an image file; logs a damaged one.
bool ReadPixels(const std::wstring& file, CPixels& pixels);

// One picture on the graphics card, shared by all textures that name its file. On the card colours are multiplied by
// their alpha, so that scaled edges have no dark rim.
class CPicture
{
public:
    static inline bool ReadsFiles = true; // false: tests in which nobody looks. A later draw reads what it needs

    explicit CPicture(const std::wstring& file) : File(file) {} // no file: the program writes it
    ~CPicture();
    CPicture(const CPicture&) = delete;
    CPicture& operator=(const CPicture&) = delete;

    const std::wstring& GetFile() const { return File; }
    int GetWidth() const { return Width; } // pixels; 0 before the first draw
    int GetHeight() const { return Height; }
    bool HasMipMaps() const { return MipMaps; }
    bool MakeMipMaps(); // false: not for what the program writes

    unsigned Prepare();          // its name on the card; reads the file when that must be. 0: nothing to draw
    unsigned PrepareMeanwhile(); // the same, but another thread reads a large file; 0 until that is done
    void Drop();                 // frees the card's memory of a file; what the program wrote stays
    void Write(std::span<const uint32_t> argb, int width, int height);
    void FollowLanguage(); // the file's name may stand for another one now
    void FollowWindow();   // it has become small, or no longer is: a large picture is read again when it is drawn

private:
    friend class CPictureBatch;
    bool WantsFile() const;
    SPackedPicture Open() const;
    void TakeFile(const CPixels& pixels); // premultiplied; none: it cannot be read
    void Store(const uint32_t* content, int width, int height);
    void Free();

    std::wstring File;
    std::filesystem::path Path; // of the file that was read
    std::future<CPixels> Coming;
    unsigned Id = 0;
    int Width = 0, Height = 0;
    bool MipMaps = false;
    bool Failed = false;
};

// While one lives, pictures that are asked to load only queue up. Its end reads them, several at once: unpacking is
// most of the time that a scene takes to open.
class CPictureBatch
{
public:
    CPictureBatch();
    ~CPictureBatch();
    CPictureBatch(const CPictureBatch&) = delete;
    CPictureBatch& operator=(const CPictureBatch&) = delete;

    static void Load(const std::shared_ptr<CPicture>& picture); // at once, if no batch lives

private:
    struct SWaiting
    {
        size_t Pixels;
        std::shared_ptr<CPicture> Picture;
    };

    static inline CPictureBatch* Current = nullptr;
    CPictureBatch* Outer;
    std::vector<SWaiting> Waiting;
};

// All pictures of files that somebody holds.
class CPictures
{
public:
    std::shared_ptr<CPicture> Find(const std::wstring& file); // makes it when nobody holds it yet
    void Forget(const std::wstring& file) { Pictures.erase(file); }
    void TellAll(void (CPicture::*what)());
    unsigned GetBelow(); // room on the card for what the view shows below a light; the draw queue fills it
    void FreeBelow() { Below.reset(); }

private:
    std::optional<CPicture> Below;
    std::unordered_map<std::wstring, std::weak_ptr<CPicture>> Pictures;
};

}
