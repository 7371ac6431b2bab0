#include "Tavo/Gui/GUIText.h"

#include "Tavo/Core/Text.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/GUIDefaults.h"

#include <algorithm>

namespace kvtgame {

using kvtmath::Vec3;

void CGUIText::Load(const TiXmlElement* element, const SGUIDefaults& defaults)
{
    Style.Font = defaults.Font;
    kvt::Read(element, "Font", Style.Font);
    kvt::Read(element, "Size", Style.Size);
    kvt::Read(element, "MaxHeight", MaxHeight);
    kvt::Read(element, "TextAlignV", AlignV);
    kvt::ReadColor(element, "TextColor", Style.Color);

    std::wstring align;
    kvt::Read(element, "Align", align);
    Style.Align = kvt::EqualNoCase(align, L"Left") ? 0 : kvt::EqualNoCase(align, L"Right") ? 2 : 1;

    LoadInitInfoKeyText(Key, element, defaults.KeyText);
    ReLoadText();
}

void CGUIText::SetKey(const SInitInfoKeyText& key)
{
    Key = key;
    Text.clear();
    ReLoadText();
}

void CGUIText::ReLoadText()
{
    const CTextManager* texts = CGlobalTextManagerGetInstance();
    if (texts && !Key.NameText.empty())
    {
        Text = texts->GetText(Key);
    }
    Picture = {}; // also a text that stays the same is written in the fonts of the new language
    Layout();
}

void CGUIText::SetText(const std::wstring& text)
{
    if (text != Text)
    {
        Text = text;
        Layout();
    }
}

void CGUIText::SetMaxLength(float length)
{
    if (length != MaxLength)
    {
        MaxLength = length;
        Layout();
    }
}

void CGUIText::SetColor(uint32_t argb)
{
    Tint = argb;
    if (Style.Color != 0xFFFFFFFF)
    {
        Style.Color = 0xFFFFFFFF;
        Layout();
    }
}

void CGUIText::SetAlign(int align)
{
    Style.Align = align;
    Layout();
}

void CGUIText::Layout()
{
    constexpr int smallest = 14; // that can still be read
    SFontStyle style = Style;
    Picture.SetText(Text, style, MaxLength);
    while (MaxHeight > 0 && GetSize().z > MaxHeight && style.Size > smallest)
    {
        style.Size -= 1;
        Picture.SetText(Text, style, MaxLength);
    }
}

Vec3 CGUIText::GetSize() const
{
    return Picture.GetSize();
}

float CGUIText::GetMiddle() const
{
    return GetSize().z * float(AlignV - 4) / 8;
}

kvtmath::AABBox3 CGUIText::GetBox() const
{
    const Vec3 size = GetSize();
    const float left = -size.x * float(Style.Align) / 2, middle = GetMiddle();
    return {{left, 0, middle - size.z / 2}, {left + size.x, 0, middle + size.z / 2}};
}

void CGUIText::Render(const kvtmath::Mat4& owner, float alpha, const Vec3& place, float maxWidth) const
{
    const auto opacity = uint32_t(std::clamp(alpha, 0.0f, 1.0f) * float(Tint >> 24) + 0.5f);
    if (opacity == 0 || Text.empty())
    {
        return;
    }
    kvtmath::Mat4 world = kvtmath::TranslationMatrix4x4(place + Vec3{0, 0, GetMiddle()}) * owner;
    const float width = GetSize().x;
    if (maxWidth > 0 && width > maxWidth)
    {
        const float k = maxWidth / width;
        world = kvtmath::ScaleMatrix4x4({k, 1, k}) * world;
    }
    Picture.Render(world, opacity << 24 | (Tint & 0xFFFFFF));
}

}
