#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

namespace kvtcore {

class CPicture;

// A shared picture: copying copies the reference. It comes from an image file and is read at the first draw, or the
// program writes it. Colours are 0xAARRGGBB, not multiplied by their alpha; the first row is the upper one, v = 0.
class CTexture
{
public:
    bool IsEmpty() const { return !Picture; }
    const std::wstring& GetName() const; // its file; empty when the program writes it

    void Load(unsigned flags);   // KVT_LM_TEXTURES: now, not at the first draw
    void UnLoad(unsigned flags); // KVT_LM_TEXTURES: drops the file's content; the next draw brings it back
    void Release();

    bool GetPixels(std::vector<uint32_t>& argb, int& width, int& height) const; // of an image file
    // Written by the program, as often as every frame.
    void SetPixels(std::span<const uint32_t> argb, int width, int height);

    bool operator==(const CTexture&) const = default; // the same picture

private:
    friend class CRenderSystem;
    std::shared_ptr<CPicture> Picture;
};

}
