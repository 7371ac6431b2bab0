#include "Interface/Panel/Parts/CarriedItem.h"

#include <algorithm>

using kvtmath::Vec3;

void CCarriedItem::TakeFromPanel(Str name, kvtgame::CStaticObject3D& model)
{
    TakeFromScene(name, nullptr, nullptr);
    Model = &model;
    FromPanel = true;
}

void CCarriedItem::TakeFromScene(Str name, kvtgame::CStaticObject3D* model, kvtgame::CTriangleObject3D* source)
{
    Name = name;
    Model = model;
    Source = source;
    FromPanel = false;
    IgnoreNextRelease = true;
    if (!model)
    {
        return;
    }
    const kvtmath::Mat4 world = model->GetWorldMatrix3D();
    model->LoadTransformForMesh();
    model->SetWorldMatrix3D(world);
    HomePos = model->GetPosition3D();
    std::erase_if(ReturnFlights, [&](const SReturnFlight& flight) { return flight.Model.Get() == model; });
}

void CCarriedItem::SendHome()
{
    if (IsSceneObject())
    {
        ReturnFlights.push_back({Model, Model->GetPosition3D(), HomePos});
    }
}

void CCarriedItem::Drop()
{
    Name.clear();
    Model = nullptr;
    Source = nullptr;
}

void CCarriedItem::Reset()
{
    Drop();
    for (const SReturnFlight& flight : ReturnFlights)
    {
        if (flight.Model)
        {
            flight.Model->SetPosition3D(flight.Home);
        }
    }
    ReturnFlights.clear();
}

bool CCarriedItem::IsClickedHome(const Vec3& cursorPoint)
{
    constexpr float nearHome = 25;
    constexpr Vec3 besideCursor{47, 0, -30}; // about where the thing itself hangs
    if (IgnoreNextRelease)
    {
        IgnoreNextRelease = MouseDown();
        return false;
    }
    if (!MouseReleased() || !IsSceneObject())
    {
        return false;
    }
    const Vec3 home = kvtmath::Transform(HomePos, Model->GetWorldMatrix3D());
    return kvtmath::Distance2D(home, cursorPoint) < nearHome ||
           (!IsFinger() && kvtmath::Distance2D(HomePos, Model->GetPosition3D()) < nearHome) ||
           (Source && (Source->PickOrthoPointY(cursorPoint) || Source->PickOrthoPointY(cursorPoint + besideCursor)));
}

void CCarriedItem::UpdateFlights(float dt)
{
    constexpr float duration = 1 / 3.0f; // seconds
    constexpr float height = 0.3f;       // of the distance
    for (SReturnFlight& flight : ReturnFlights)
    {
        flight.Time = std::min(flight.Time + dt / duration, 1.0f);
        if (flight.Model)
        {
            const bool home = flight.Time == 1;
            flight.Model->SetPosition3D(home ? flight.Home
                                             : GetHopPlace(flight.Start, flight.Home, flight.Time, height));
        }
    }
    if (std::erase_if(ReturnFlights, [](const SReturnFlight& flight) { return flight.Time == 1; }) > 0)
    {
        PlaySound(L"I_Popadanie_obekta");
    }
}

// An object of a scene keeps the scene's matrix, so that it is as large as it was and finds its way home.
void CCarriedItem::Render(const Vec3& point) const
{
    if (Model)
    {
        RenderAt(Model.Get(), kvtmath::Transform(point, kvtmath::InverseMatrix4x4(Model->GetWorldMatrix3D())));
    }
}

void CCarriedItem::RenderFlights() const
{
    for (const SReturnFlight& flight : ReturnFlights)
    {
        RenderFaded(flight.Model.Get());
    }
}

void CCarriedItem::RenderLiftedObject(float pulsePhase) const
{
    if (IsSceneObject())
    {
        RenderLifted(*Model.Get(), HomePos, pulsePhase);
    }
}
