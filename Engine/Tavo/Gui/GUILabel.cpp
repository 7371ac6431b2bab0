#include "Tavo/Gui/GUILabel.h"

#include "Tavo/Core/Xml.h"

#include <algorithm>

namespace kvtgame {

int32_t CGUILabel::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIBaseObject::Load(element, flags);
    Caption.Load(element, GetDefaults());
    float width = 0;
    kvt::Read(element, "Width", width);
    Caption.SetMaxLength(width);
    return 0;
}

void CGUILabel::ReLoadTexts()
{
    Caption.ReLoadText();
}

AABBox3 CGUILabel::GetAABBoxPr() const
{
    return Caption.GetBox();
}

void CGUILabel::SetText(const std::wstring& text)
{
    Caption.SetText(text);
}

void CGUILabel::SetText(int number)
{
    Caption.SetText(std::to_wstring(number));
}

void CGUILabel::SetTextKey(const std::wstring& name)
{
    Caption.SetKey({GetDefaultKeyText(), name});
}

void CGUILabel::SetColorText(float r, float g, float b, float a)
{
    const auto byte = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
    Caption.SetColor(byte(a) << 24 | byte(r) << 16 | byte(g) << 8 | byte(b));
}

void CGUILabel::GetTextLenght(float& width, float& height) const
{
    const Vec3 size = Caption.GetSize();
    width = size.x;
    height = size.z;
}

void CGUILabel::Draw()
{
    CGUIBaseObject::Draw();
    Caption.Render(GetTempMatrix3D(), GetAlpha());
}

std::unique_ptr<CGUIBaseObject> CGUILabel::Copy() const
{
    return std::make_unique<CGUILabel>(*this);
}

}
