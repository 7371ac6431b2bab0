#include "Tavo/Gui/GUIGroup.h"

#include "Tavo/Gui/GUICommands.h"

#include <algorithm>

namespace kvtgame {

int CGUIGroup::Load(unsigned flags)
{
    for (const auto& widget : Widgets)
    {
        widget->Load(flags);
    }
    return 1;
}

int CGUIGroup::UnLoad(unsigned flags)
{
    for (const auto& widget : Widgets)
    {
        widget->UnLoad(flags);
    }
    return 1;
}

int CGUIGroup::Update(float dt, CMouseCursor* cursor)
{
    if (GetVisible())
    {
        CGUICommands::Visit([&] {
            for (const auto& widget : Widgets)
            {
                widget->Update(dt, cursor);
            }
        });
    }
    return 0;
}

int CGUIGroup::Render()
{
    if (GetVisible())
    {
        for (const auto& widget : Widgets)
        {
            widget->Render();
        }
    }
    return 0;
}

void CGUIGroup::Release()
{
    Widgets.clear();
}

void CGUIGroup::ReLoadTexts()
{
    for (const auto& widget : Widgets)
    {
        widget->ReLoadTexts();
    }
}

void CGUIGroup::ClearState()
{
    CGUIBaseObject::ClearState();
    for (const auto& widget : Widgets)
    {
        widget->ClearState();
    }
}

void CGUIGroup::SetAlpha(float alpha)
{
    CGUIBaseObject::SetAlpha(alpha);
    for (const auto& widget : Widgets)
    {
        widget->SetAlpha(alpha);
    }
}

void CGUIGroup::SetRender2D(bool on)
{
    CGUIBaseObject::SetRender2D(on);
    for (const auto& widget : Widgets)
    {
        widget->SetRender2D(on);
    }
}

void CGUIGroup::UpdateTempMatrix()
{
    CGUIBaseObject::UpdateTempMatrix();
    for (const auto& widget : Widgets)
    {
        widget->SetWorldMatrix3D(GetTempMatrix3D());
    }
}

void CGUIGroup::LoadTransformForMesh()
{
    for (const auto& widget : Widgets)
    {
        widget->LoadTransformForMesh();
    }
    CGUIBaseObject::LoadTransformForMesh();
}

AABBox3 CGUIGroup::GetAABBoxPr() const
{
    AABBox3 all;
    for (const auto& widget : Widgets)
    {
        if (widget->GetVisible())
        {
            all = kvtmath::Join(all, widget->GetAABBox(ESpace::Parent));
        }
    }
    return all;
}

bool CGUIGroup::HitTest(const Vec3& point) const
{
    return std::ranges::any_of(Widgets, [&](const auto& w) { return w->GetVisible() && w->HitTest(point); });
}

void CGUIGroup::AddWidget(std::unique_ptr<CGUIBaseObject> widget)
{
    widget->SetWorldMatrix3D(GetTempMatrix3D());
    Widgets.push_back(std::move(widget));
}

}
