#pragma once

#include "Tavo/Core/TextManager.h"
#include "Tavo/Math/Math.h"
#include "Tavo/Render/TextPicture.h"

#include <string>

class TiXmlElement;

namespace kvtgame {

struct SGUIDefaults;

// One text of a widget: a label, a caption, a line of a list. It knows its key, so that it can follow a change of the
// language, and draws itself about the point that its owner gives.
class CGUIText
{
public:
    // Attributes NameText, KeyText, Font, Size, TextColor, Align.
    void Load(const TiXmlElement* element, const SGUIDefaults& defaults);
    void ReLoadText();                  // of the key, when there is one
    void Set(const std::wstring& text); // as it stands
    void SetMaxLength(float length);    // where lines break; 0: only at "\n"
    void SetColor(uint32_t argb);
    void SetStyle(const SFontStyle& style);

    const std::wstring& Get() const { return Text; }
    const SFontStyle& GetStyle() const { return Style; }
    kvtmath::Vec3 GetSize() const;   // x, z in units
    kvtmath::AABBox3 GetBox() const; // about its place; Align decides where it lies in x
    void Render(const kvtmath::Mat4& world, float alpha) const;

private:
    void Layout();

    SInitInfoKeyText Key;
    std::wstring Text;
    SFontStyle Style;
    uint32_t Color = 0xFFFFFFFF;
    float MaxLength = 0;
    CTextPicture Picture;
};

}
