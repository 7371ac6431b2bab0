#include "Tavo/Gui/GUIButton.h"

#include "Tavo/Core/Xml.h"

namespace kvtgame {

namespace {

// How a state without a picture of its own differs from rest.
struct SChange
{
    float Light;  // of picture and caption
    float Height; // units
};

constexpr SChange Changes[] = {{1.2f, 0}, {1, -1}, {0.55f, 0}, {1, 0}, {1, 0}};

}

int32_t CGUIButton::Load(const TiXmlElement* element, unsigned flags)
{
    CGUILabel::Load(element, flags);
    Caption.SetMaxLength(0);
    kvt::Read(element, "TextX", CaptionPlace.x);
    kvt::Read(element, "TextZ", CaptionPlace.z);
    Parts.clear();
    for (const wchar_t* suffix : {L"_sel", L"_down", L"_dis", L"_check"})
    {
        Parts.push_back(Picture.LoadLook(suffix, flags));
    }
    SetRender2D(GetRender2D());
    return 0;
}

bool CGUIButton::SetTexture(const std::wstring& file)
{
    if (!CGUILabel::SetTexture(file))
    {
        return false;
    }
    Parts.assign(LookCount, {}); // they show the old picture
    return true;
}

AABBox3 CGUIButton::GetAABBoxPr() const
{
    return Picture.IsEmpty() ? Caption.GetBox() : Picture.GetBox();
}

CGUIButton::ELook CGUIButton::GetLook() const
{
    if (!GetEnable())
    {
        return LookDisabled;
    }
    if (!GetActive())
    {
        return LookRest;
    }
    return GetEvent() & EventHeld ? LookDown : LookOver;
}

void CGUIButton::DrawLook()
{
    const ELook look = GetLook();
    if (look != LookRest && !Parts[look].IsEmpty())
    {
        Parts[look].Draw(GetTempMatrix3D(), GetAlpha());
        return;
    }
    const SChange& change = Changes[look];
    Picture.Draw(GetTempMatrix3D(), GetAlpha(), change.Light, {0, 0, change.Height});
}

void CGUIButton::Draw()
{
    DrawLook();
    const SChange& change = Changes[GetLook()];
    const float alpha = GetEnable() ? GetAlpha() : GetAlpha() * change.Light;
    Caption.Render(GetTempMatrix3D(), alpha, CaptionPlace + Vec3{0, 0, change.Height});
}

std::unique_ptr<CGUIBaseObject> CGUIButton::Copy() const
{
    return std::make_unique<CGUIButton>(*this);
}

}
