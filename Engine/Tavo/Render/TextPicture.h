#pragma once

#include "Tavo/Math/Math.h"
#include "Tavo/Render/Texture.h"

#include <cstdint>
#include <string>
#include <vector>

namespace kvtgame {

// How a text looks. Font names an entry of the language's font list; 0 takes size and colour from there.
struct SFontStyle
{
    std::wstring Font = L"text";
    float Size = 0;     // units
    uint32_t Color = 0; // 0xAARRGGBB
    int Align = 1;      // which edge stands at the text's place: 0 left, 1 middle, 2 right
    bool operator==(const SFontStyle&) const = default;
};

// One laid-out text; labels and text boxes hold it. Its size is known at once, also without a render system; its
// picture is made when it is first drawn, and anew when the window's scale has changed.
class CTextPicture
{
public:
    void SetText(const std::wstring& text, const SFontStyle& style, float maxLength); // 0: breaks only at "\n"
    const std::wstring& GetText() const { return Text; }
    kvtmath::Vec3 GetSize() const { return Size; }                // x, z in units
    void Render(const kvtmath::Mat4& world, uint32_t argb) const; // argb multiplies the text's own colour

private:
    void Rasterise(float scale) const;

    std::wstring Text;
    SFontStyle Style;
    float MaxLength = 0;
    std::vector<std::wstring> Lines;
    kvtmath::Vec3 Size;

    mutable kvtcore::CTexture Picture;
    mutable float PictureScale = 0; // pixels for one unit; 0: no picture yet
    mutable int PictureWidth = 0, PictureHeight = 0;
    mutable int PictureOverhang = 0; // pixels above the first line and below the last
};

}
