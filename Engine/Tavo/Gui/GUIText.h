#pragma once

#include "Tavo/Core/TextManager.h"
#include "Tavo/Render/TextPicture.h"

namespace kvtgame {

struct SGUIDefaults;

// One text of a widget: a label, a caption, a line of a list. It knows its key, so that it can follow a change of the
// language, and is drawn about its owner's place.
class CGUIText
{
public:
    // Attributes NameText, KeyText, Font, Size, TextColor, Align. With Size and MaxHeight, a text that would be
    // higher is written smaller. With TextAlignV 0 it hangs below its place, with 8 it stands on it; 4 is the middle.
    // (AlignV is that of the box around a text.)
    void Load(const TiXmlElement* element, const SGUIDefaults& defaults);
    void SetKey(const SInitInfoKeyText& key); // an empty key: no text
    void ReLoadText();                        // of the key, when there is one
    void SetText(const std::wstring& text);   // as it stands
    void SetMaxLength(float length);          // where lines break; 0: only at "\n"
    void SetColor(uint32_t argb);
    void SetAlign(int align); // as in SFontStyle

    const std::wstring& GetText() const { return Text; }
    int GetAlign() const { return Style.Align; }
    kvtmath::Vec3 GetSize() const;   // x, z in units
    kvtmath::AABBox3 GetBox() const; // in the owner's frame
    // maxWidth: a longer text is drawn smaller; 0: no limit
    void Render(const kvtmath::Mat4& owner, float alpha, const kvtmath::Vec3& place = {}, float maxWidth = 0) const;

private:
    void Layout();
    float GetMiddle() const; // above its place

    SInitInfoKeyText Key;
    std::wstring Text;
    SFontStyle Style;
    uint32_t Tint = 0xFFFFFFFF; // multiplies the colour of the style, so that a changing colour needs no new picture
    float MaxLength = 0, MaxHeight = 0;
    int AlignV = 4;
    CTextPicture Picture;
};

}
