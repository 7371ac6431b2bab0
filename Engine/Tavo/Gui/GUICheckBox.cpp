#include "Tavo/Gui/GUICheckBox.h"

#include "Tavo/Core/Xml.h"

namespace kvtgame {

namespace {

constexpr float CaptionGap = 8; // units between box and caption

}

int32_t CGUICheckBox::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIButton::Load(element, flags);
    if (!kvt::FindUpper(element, "TextX"))
    {
        CaptionPlace.x = Picture.GetBox().max.x + CaptionGap;
        Caption.SetAlign(0);
    }
    Tick = Caption;
    Tick.SetKey({});
    Tick.SetAlign(1);
    Tick.SetText(L"×");
    return 0;
}

AABBox3 CGUICheckBox::GetAABBoxPr() const
{
    AABBox3 caption = Caption.GetBox();
    caption.min += CaptionPlace;
    caption.max += CaptionPlace;
    return Caption.GetText().empty() ? Picture.GetBox() : kvtmath::Join(Picture.GetBox(), caption);
}

void CGUICheckBox::TakeInput(const CMouseCursor&)
{
    if (GetEvent() & EventClick)
    {
        Checked = !Checked;
    }
}

void CGUICheckBox::Draw()
{
    DrawLook();
    if (Checked && Parts[LookCheck].IsEmpty())
    {
        Tick.Render(GetTempMatrix3D(), GetAlpha());
    }
    else if (Checked)
    {
        Parts[LookCheck].Draw(GetTempMatrix3D(), GetAlpha());
    }
    Caption.Render(GetTempMatrix3D(), GetAlpha(), CaptionPlace);
}

std::unique_ptr<CGUIBaseObject> CGUICheckBox::Copy() const
{
    return std::make_unique<CGUICheckBox>(*this);
}

}
