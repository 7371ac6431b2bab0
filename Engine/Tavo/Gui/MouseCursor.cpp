#include "Tavo/Gui/MouseCursor.h"

#include "Tavo/Core/Find.h"
#include "Tavo/Core/NumberedName.h"
#include "Tavo/Core/Xml.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>
#include <cmath>
#include <tinyxml.h>
#include <utility>

using kvt::None;

namespace kvtgame {

namespace {

constexpr float GrowDuration = 0.15f; // seconds
constexpr float GrowFrom = 0.4f;      // size at the start
constexpr float HintWidth = 420;      // units: longer names get a second line
constexpr int MostFrames = 100;       // of one animated look

// How far a span must move to lie inside of the view.
float IntoView(float from, float to, float viewSize)
{
    return std::max(-viewSize / 2 - from, 0.0f) - std::max(to - viewSize / 2, 0.0f);
}

}

CMouseCursor::~CMouseCursor() = default;

int32_t CMouseCursor::Load(const std::wstring& file)
{
    TiXmlDocument document;
    const TiXmlElement* cursors =
        kvt::LoadXml(document, file) ? kvt::FirstChildElementUpper(&document, "Cursors") : nullptr;
    if (!cursors)
    {
        return KVT_FAIL;
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(cursors, "Cursor"))
    {
        LoadLook(element);
    }
    for (const TiXmlElement* element : kvt::ElementsUpper(cursors, "Hint"))
    {
        Hints.emplace_back().Load(element, 0);
    }
    std::wstring name;
    kvt::Read(cursors, "Default", name);
    Default = Look = FindLook(name);
    return 0;
}

void CMouseCursor::LoadLook(const TiXmlElement* element)
{
    SLook look;
    SGUIDefaults defaults;
    std::wstring model;
    int count = 1;
    defaults.ReadAround(element);
    kvt::Read(element, "Name", look.Name);
    kvt::Read(element, "Model", model);
    kvt::Read(element, "Count", count);
    kvt::Read(element, "Speed", look.Speed);
    for (int i = 1; i <= std::clamp(count, 1, MostFrames); ++i)
    {
        CGUIPicture frame;
        if (frame.LoadModel(defaults.FileModel, kvt::NumberedName(model, i), 0))
        {
            frame.SetRender2D(true);
            look.Frames.push_back(std::move(frame));
        }
    }
    Looks.push_back(std::move(look));
}

int CMouseCursor::FindLook(const std::wstring& name) const
{
    const int look = kvt::IndexOf(Looks, name, &SLook::Name);
    return look == None || Looks[look].Frames.empty() ? None : look;
}

void CMouseCursor::NextFrame(float dt)
{
    Time += dt;
    GrowTime = GetGrowTime() + dt;
    LastLook = std::exchange(Look, Default);
    Animate = false;
    Visible = true;
    Hint = nullptr;

    const auto* mouse = CGlobalMouseGetInstance2();
    if (mouse && (mouse->GetPoint() != MousePoint || mouse->IsInside() != MouseInside))
    {
        Position = MousePoint = mouse->GetPoint();
        Inside = MouseInside = mouse->IsInside();
    }
}

void CMouseCursor::SetPosition3D(const Vec3& point)
{
    Position = {point.x, 0, point.z};
    Inside = true;
}

void CMouseCursor::SetCursor(const std::wstring& name, bool animate)
{
    const int look = FindLook(name);
    Look = look == None ? Default : look;
    Animate = animate;
}

void CMouseCursor::SetHint(const Vec3& point, const std::wstring& box, const std::wstring& text,
                           CTextBox::EAlignH alignH, CTextBox::EAlignV alignV)
{
    Hint = kvt::Find(
        Hints, box, [](const CTextBox& b) -> auto& { return b.GetName(); });
    if (Hint)
    {
        Hint->SetText(text, HintWidth);
        Hint->SetAnchor(alignH, alignV);
        Hint->SetPosition3D(point);
        Hint->Show(0);
    }
}

float CMouseCursor::GetGrowTime() const
{
    return Look == LastLook ? GrowTime : Animate ? 0 : GrowDuration;
}

void CMouseCursor::Render()
{
    RenderHint();
    const auto* mouse = CGlobalMouseGetInstance2();
    const bool isFinger = mouse && mouse->IsTouch();
    if (!Visible || !Inside || isFinger || Look == None)
    {
        return;
    }
    SLook& look = Looks[size_t(Look)];
    const float grown = std::min(GetGrowTime() / GrowDuration, 1.0f);
    const float size = std::lerp(GrowFrom, 1.0f, grown);
    const size_t frame = size_t(Time * std::max(look.Speed, 0.0f)) % look.Frames.size();
    look.Frames[frame].Draw(kvtmath::ScaleMatrix4x4({size, 1, size}) * kvtmath::TranslationMatrix4x4(Position), 1);
}

void CMouseCursor::RenderHint()
{
    const auto* render = CGlobalRenderSystemGetInstance2();
    if (!Hint || !render)
    {
        return;
    }
    const Rect2 rect = Hint->GetRectRender();
    Hint->AddPosition3D(
        {IntoView(rect.x1, rect.x2, render->GetViewWidth()), 0, IntoView(rect.y2, rect.y1, render->GetViewHeight())});
    Hint->Render();
}

}
