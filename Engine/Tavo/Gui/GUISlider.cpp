#include "Tavo/Gui/GUISlider.h"

#include "Tavo/Core/Xml.h"
#include "Tavo/Gui/MouseCursor.h"

#include <algorithm>

namespace kvtgame {

int32_t CGUISlider::Load(const TiXmlElement* element, unsigned flags)
{
    CGUIBaseObject::Load(element, flags);
    std::wstring knob, fill, file = GetDefaultFileModel();
    float border = 0;
    kvt::Read(element, "Knob", knob);
    kvt::Read(element, "Fill", fill);
    kvt::Read(element, "FileModel", file);
    kvt::Read(element, "Border", border);
    Parts.resize(2);
    if (!knob.empty())
    {
        Parts[0].LoadModel(file, knob, flags);
    }
    if (!fill.empty() && Parts[1].LoadModel(file, fill, flags, border))
    {
        Parts[1].SetSize(Picture.GetWidth(), Picture.GetHeight());
    }
    SetRender2D(GetRender2D());
    return 0;
}

AABBox3 CGUISlider::GetAABBoxPr() const
{
    AABBox3 knob = Parts[0].GetBox();
    knob.min += GetKnobPlace();
    knob.max += GetKnobPlace();
    return Parts[0].IsEmpty() ? Picture.GetBox() : kvtmath::Join(Picture.GetBox(), knob);
}

void CGUISlider::SetPos(float t)
{
    Pos = std::clamp(t, 0.0f, 1.0f);
}

Vec3 CGUISlider::GetKnobPlace() const
{
    const AABBox3 rail = Picture.GetBox();
    return {rail.min.x + (rail.max.x - rail.min.x) * Pos, 0, (rail.min.z + rail.max.z) / 2};
}

void CGUISlider::TakeInput(const CMouseCursor& cursor)
{
    const AABBox3 rail = kvtmath::TransformAABBox3(Picture.GetBox(), GetTempMatrix3D());
    const float length = rail.max.x - rail.min.x;
    if ((GetEvent() & EventHeld) && length > 0)
    {
        SetPos((cursor.GetPosition3D().x - rail.min.x) / length);
    }
}

void CGUISlider::Draw()
{
    Picture.Draw(GetTempMatrix3D(), GetAlpha());
    Parts[1].SetPart(Pos);
    Parts[1].Draw(GetTempMatrix3D(), GetAlpha());
    const bool lit = GetActive() || (GetEvent() & EventHeld);
    Parts[0].Draw(GetTempMatrix3D(), GetAlpha(), lit ? 1.2f : 1, GetKnobPlace());
}

std::unique_ptr<CGUIBaseObject> CGUISlider::Copy() const
{
    return std::make_unique<CGUISlider>(*this);
}

}
