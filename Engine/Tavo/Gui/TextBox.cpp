#include "Tavo/Gui/TextBox.h"

#include "Tavo/Core/Xml.h"

#include <algorithm>
#include <cmath>

namespace kvtgame {

int32_t CTextBox::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIBaseObject::Load(element, flags);
    Text.Load(element, GetDefaults());
    kvt::Read(element, "MarginX", MarginX);
    kvt::Read(element, "MarginZ", MarginZ);
    kvt::Read(element, "AlignH", AlignH);
    kvt::Read(element, "AlignV", AlignV);

    Vec3 place; // where the frame was drawn says nothing about where the box stands
    kvt::Read(element, "PosX", place.x);
    kvt::Read(element, "PosY", place.y);
    kvt::Read(element, "PosZ", place.z);
    SetPosition3D(place);
    SaveHome();
    Layout();
    return 0;
}

int CTextBox::ReInit()
{
    Layout();
    return 0;
}

void CTextBox::ReLoadTexts()
{
    Text.ReLoadText();
    Layout();
}

AABBox3 CTextBox::GetAABBoxPr() const
{
    return Box;
}

void CTextBox::SetText(const std::wstring& text, float maxLength)
{
    Text.SetText(text);
    Text.SetMaxLength(maxLength);
    Layout();
}

void CTextBox::SetKey(const SInitInfoKeyText& key)
{
    Text.SetKey(key);
    Layout();
}

void CTextBox::SetAnchor(EAlignH alignH, EAlignV alignV)
{
    AlignH = alignH;
    AlignV = alignV;
    Layout();
}

Vec3 CTextBox::GetContentSize() const
{
    return Text.GetSize();
}

void CTextBox::Layout()
{
    const Vec3 size = GetContentSize() + Vec3{2 * MarginX, 0, 2 * MarginZ};
    Box.min.x = -size.x * float(AlignH) / float(Right);
    Box.max.x = Box.min.x + size.x;
    Box.max.z = size.z * float(AlignV) / float(Bottom);
    Box.min.z = Box.max.z - size.z;
    Picture.SetSize(size.x, size.z);
}

AABBox3 CTextBox::GetContentBox() const
{
    const Vec3 margin{MarginX, 0, MarginZ};
    return {Box.min + margin, Box.max - margin};
}

void CTextBox::Show(float fadeTime)
{
    Shown = true;
    FadeSpeed = fadeTime > 0 ? 1 / fadeTime : 0;
    Fade = fadeTime > 0 ? Fade : 1;
}

void CTextBox::Hide(float fadeTime)
{
    Shown = false;
    FadeSpeed = fadeTime > 0 ? 1 / fadeTime : 0;
    Fade = fadeTime > 0 ? Fade : 0;
}

void CTextBox::Advance(float dt)
{
    Fade = std::clamp(Fade + (Shown ? dt : -dt) * FadeSpeed, 0.0f, 1.0f);
}

void CTextBox::DrawFrame(float alpha)
{
    Picture.Draw(GetTempMatrix3D(), alpha, 1, Box.min - Picture.GetBox().min);
}

void CTextBox::Draw()
{
    if (Text.GetText().empty())
    {
        return;
    }
    const float alpha = GetAlpha() * Fade;
    const AABBox3 content = GetContentBox();
    const float x = std::lerp(content.min.x, content.max.x, float(Text.GetAlign()) / 2);
    DrawFrame(alpha);
    Text.Render(GetTempMatrix3D(), alpha, {x, 0, (content.min.z + content.max.z) / 2});
}

std::unique_ptr<CGUIBaseObject> CTextBox::Copy() const
{
    return std::make_unique<CTextBox>(*this);
}

}
