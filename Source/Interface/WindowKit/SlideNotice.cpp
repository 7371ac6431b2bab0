#include "Interface/WindowKit/SlideNotice.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/ClearPlace.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Tavo/Gui/GUILabel.h"
#include "Tavo/Objects/StaticObject3D.h"

#include <algorithm>
#include <utility>

namespace {

constexpr float SlideIn = 1, SlideOut = 4, TimeEnd = 5; // seconds at which it is in, leaves and is gone
constexpr float ClickEnd = 3.9f;                        // a click takes it there
constexpr float SoundDelay = 0.01f;

}

void SMoveMenuElement::SetPlace(const kvtmath::Vec3& place)
{
    for (kvtgame::CBaseGeometryObject* part :
         {static_cast<kvtgame::CBaseGeometryObject*>(Object), static_cast<kvtgame::CBaseGeometryObject*>(Label),
          static_cast<kvtgame::CBaseGeometryObject*>(Model.get())})
    {
        if (part)
        {
            part->SetPosition3D(place);
        }
    }
}

CSlideNotice::CSlideNotice(int side, std::vector<const wchar_t*> in, const wchar_t* out, int vertical)
    : Side(side), Vertical(vertical), SoundsIn(std::move(in)), SoundOut(out)
{}

SMoveMenuElement& CSlideNotice::AddObject(const wchar_t* widget, const wchar_t* name, int id)
{
    SMoveMenuElement& element = Elements.emplace_back();
    element.Object = GetChild(widget);
    element.Name = name;
    element.Id = id;
    return element;
}

SMoveMenuElement& CSlideNotice::AddLabel(const wchar_t* widget, const wchar_t* name)
{
    SMoveMenuElement& element = Elements.emplace_back();
    element.Label = GetChild<kvtgame::CGUILabel>(widget);
    element.Name = name;
    return element;
}

// The form has the notice as it is shown.
void CSlideNotice::Layout()
{
    const kvtgame::CGUIBaseObject* window = GetChild(L"Window");
    SlideDistance = window ? window->GetRectRender().width * float(Side) : 0;
    for (SMoveMenuElement& element : Elements)
    {
        const kvtgame::CBaseGeometryObject* part = element.Model.get();
        part = part ? part : element.Label;
        part = part ? part : element.Object;
        element.HomePosition = part ? part->GetPosition3D() : kvtmath::Vec3{};
    }
    ReInitLayout();
    Hide();
}

int CSlideNotice::ReInitLayout()
{
    const kvtmath::Vec3 edge{BaseAppSettings.InterfaceOffsetX * float(Side), 0,
                             BaseAppSettings.InterfaceOffsetY * float(Vertical) + Rise};
    for (SMoveMenuElement& element : Elements)
    {
        element.ShownPosition = element.HomePosition + edge;
        element.HiddenPosition = element.ShownPosition + kvtmath::Vec3{SlideDistance, 0, 0};
        element.SetPlace(element.HiddenPosition);
    }
    return kvtgame::CGUIForm::ReInitLayout();
}

void CSlideNotice::Start()
{
    ClearState();
    SetVisible(false); // it does not stand in its own way
    Time = Rise = 0;
    ReInitLayout();
    Rise = KeepsItsHeight() ? 0 : ChooseRise();
    ReInitLayout();
    SetVisible(true);
}

kvtmath::AABBox3 CSlideNotice::GetArea() const
{
    kvtmath::AABBox3 area;
    for (const SMoveMenuElement& element : Elements)
    {
        if (element.Object && IsDrawn(element))
        {
            const kvtmath::AABBox3 now = element.Object->GetAABBox(kvtgame::ESpace::Parent);
            const kvtmath::Vec3 way = element.ShownPosition - element.Object->GetPosition3D();
            area = kvtmath::Join(area, {now.min + way, now.max + way});
        }
    }
    return area;
}

// The rows are those in which the notices have their places. At the left they may also go up to the edge, where a
// close-up ends and nothing else is.
float CSlideNotice::ChooseRise() const
{
    constexpr float row = 85, aboveTheNotebook = 235, belowAdvice = 75; // units
    const kvtmath::AABBox3 box = GetArea();
    const float top = BaseAppSettings.ScreenHeight / 2 - (Side > 0 ? belowAdvice : 0);
    const float bottom = aboveTheNotebook - BaseAppSettings.ScreenHeight / 2;
    std::vector<kvtmath::Vec3> steps{{}};
    for (float way = row; way < top - bottom; way += row)
    {
        for (const float up : {way, -way})
        {
            if (box.min.z + up >= bottom && box.max.z + up <= top)
            {
                steps.push_back({0, 0, up});
            }
        }
    }
    if (Side < 0)
    {
        steps.push_back({0, 0, top - box.max.z});
    }
    return ClearPlace::ChooseStep(box, steps, ClearPlace::FindAll(ClearPlace::EClicks::Stay)).z;
}

void CSlideNotice::Hide()
{
    SetVisible(false);
    ClearState();
    Time = 0;
}

int CSlideNotice::Update(float dt, Cursor cursor)
{
    if (!GetVisible() || IsWaiting())
    {
        return 0;
    }
    if (Time >= TimeEnd)
    {
        Time = 0;
        End();
        return 0;
    }

    const float before = std::exchange(Time, Time + dt);
    const auto passes = [&](float moment) { return before < moment && Time >= moment; };
    if (passes(SoundDelay))
    {
        std::ranges::for_each(SoundsIn, PlaySound);
    }
    if (passes(SlideOut + SoundDelay))
    {
        PlaySound(SoundOut);
    }

    Slide(std::clamp(before < SlideIn ? 1 - Time : Time - SlideOut, 0.f, 1.f));
    UpdateClicks(dt, cursor);
    return 0;
}

void CSlideNotice::Slide(float out)
{
    for (SMoveMenuElement& element : Elements)
    {
        element.SetPlace(kvtmath::Lerp(element.ShownPosition, element.HiddenPosition, out));
    }
}

void CSlideNotice::UpdateClicks(float dt, Cursor cursor)
{
    for (const SMoveMenuElement& element : Elements)
    {
        if (Time <= SlideIn || Time >= ClickEnd)
        {
            return;
        }
        if (IsDrawn(element) && Clicked(element.Object, dt, cursor))
        {
            Time = ClickEnd;
            ClearState();
            DropMouseRelease();
        }
    }
}

int CSlideNotice::Render()
{
    if (!GetVisible())
    {
        return 0;
    }
    for (const SMoveMenuElement& element : Elements)
    {
        if (!IsDrawn(element))
        {
            continue;
        }
        if (element.Object)
        {
            element.Object->Render();
        }
        if (element.Label)
        {
            element.Label->Render();
        }
        if (element.Model && element.Model->GetVisible())
        {
            element.Model->Render();
        }
    }
    return 0;
}

bool CSlideNotice::IsCursorOver(Cursor cursor) const
{
    return GetVisible() && std::ranges::any_of(Elements, [this, cursor](const SMoveMenuElement& element) {
               return element.Object && IsDrawn(element) && element.Object->TestPickCursor(cursor);
           });
}

int CSlideNotice::UnLoad(unsigned flags)
{
    for (const SMoveMenuElement& element : Elements)
    {
        if (element.Model)
        {
            element.Model->UnLoad(flags);
        }
    }
    return kvtgame::CGUIForm::UnLoad(flags);
}

void CSlideNotice::Release()
{
    Elements.clear();
    kvtgame::CGUIForm::Release();
}
