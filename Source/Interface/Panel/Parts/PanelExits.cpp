/*
 * Places and draws the way back at the lower edge, and short-lived arrows at the exits of a scene.
 * The way back is loaded, laid out, and then moved by Follow, which starts from saved positions so
 * that offsets do not add up. The other arrows are copies that Show makes with a base and a
 * direction; Update rocks them around that base until their time is up, and Render draws them in
 * two passes, split by OnTop.
 */
#include "Interface/Panel/Parts/PanelExits.h"

#include "Levels/BaseLevel.h"

using kvtmath::Vec3;

Vec3 GetExitDirection(const kvtgame::CStaticObject3D& arrow, const kvtgame::CTriangleObject3D* shape)
{
    // The height is dropped before the length is taken: an arrow at (100, 0, 50) with its shape at
    // (130, 7, 90) gives (30, 0, 40) and so (0.6, 0, 0.8).
    const Vec3 way = shape ? shape->GetPosition3D() - arrow.GetPosition3D() : Vec3{0, 0, 1};
    return kvtmath::Normalize({way.x, 0, way.z});
}

// ---- The way back

void CPortalButton::Load(unsigned flags)
{
    LoadPanelModel(PortalDef, L"B_Portal_def", flags);
    LoadPanelModel(PortalSel, L"B_Portal_sel", flags);
    LoadPanelMesh(PortalTrigMouse, L"B_Portal_T");
    LoadPanelMesh(PortalTrigTouch, L"B_PortalTab_T");
    LoadPanelMesh(TrigPortalArrow, L"B_Portal_small_T", L"TPanelPortalArrow");
}

void CPortalButton::Layout()
{
    constexpr float beforeTheScene = 1000;
    // Both shapes are laid out, whichever is in use, so that a change between mouse and finger
    // needs no new layout.
    for (kvtgame::CTriangleObject3D* shape : {&PortalTrigMouse, &PortalTrigTouch})
    {
        PinToEdge(shape, 0, -1);
        shape->SetPositionY3D(beforeTheScene);
    }
}

void CPortalButton::Follow(float slideOffset)
{
    // How far the scene's shape stands from the saved place of ours: 300 against 260 moves
    // everything by 40. Without a scene shape nothing is moved aside.
    const float aside = g_pPortalTriangle ? g_pPortalTriangle->GetPosition3D().x - GetPortalTrig().GetSavePosX() : 0;
    for (auto* part : std::initializer_list<kvtgame::CBaseGeometryObject*>{&PortalDef, &PortalSel, &TrigPortalArrow})
    {
        part->SetPositionX3D(part->GetSavePosX() + aside);
        part->SetPositionZ3D(part->GetSavePosZ() + slideOffset);
    }
    // The hit shapes go aside but do not slide with the board; IsUnder makes up for that.
    for (kvtgame::CTriangleObject3D* shape : {&PortalTrigMouse, &PortalTrigTouch})
    {
        shape->SetPositionX3D(shape->GetSavePosX() + aside);
    }
    // Comes after our shapes have moved. The x stays as it was, because the shift was taken from
    // it; the other coordinates come from our shape. An empty mesh leaves the scene's shape where
    // it is.
    if (g_pPortalTriangle && !GetPortalTrig().GetMesh().IsEmpty()) // the view may have changed since it was made
    {
        g_pPortalTriangle->SetPosition3D(GetPortalTrig().GetPosition3D());
    }
}

bool CPortalButton::IsWayOpen()
{
    const SLogicSimpleObject* portal = CurrentLogic().FindLogicValue(ToWord(EZoneKind::Portal), g_OpenPortalName);
    // A portal that the logic does not list counts as open.
    return !portal || portal->State == ZoneActive;
}

kvtgame::CTriangleObject3D& CPortalButton::GetPortalTrig()
{
    return IsFinger() ? PortalTrigTouch : PortalTrigMouse;
}

bool CPortalButton::IsUnder(const Vec3& point) const
{
    const kvtgame::CTriangleObject3D& shape = IsFinger() ? PortalTrigTouch : PortalTrigMouse;
    const Vec3 slide{0, 0, float(PanelHeight)}; // the arrow may have gone down with the board; its shape has not
    // The second test covers the board's slide: with a height of 100, a point at z = -350 is also
    // tried at -250.
    return shape.PickOrthoPointY(point) || shape.PickOrthoPointY(point + slide);
}

float CPortalButton::GetHeight() const
{
    const kvtmath::AABBox3 box = PortalDef.GetAABBoxPr();
    return box.max.z - box.min.z;
}

void CPortalButton::Render(bool lit)
{
    (lit ? PortalSel : PortalDef).Render();
}

// ---- Arrows at all exits

void CMoveArrows::Show(const CBaseLevel& level, const CPanelCursor& look)
{
    constexpr float lowerEdge = -200;
    Arrows.clear();
    // Showing the arrows again starts their five seconds anew.
    Time = 0;
    for (int index : level.GetPortalEntries())
    {
        const SBackObject& exit = *level.GetEntry(index);
        if (const auto arrow = look.MakeArrow(exit.Object.get()))
        {
            // An arrow whose home is at z = -250 is the way back, points down and is drawn above
            // the panel; one at -150 points towards its shape and is drawn below it.
            const bool wayBack = arrow->GetPosition3D().z < lowerEdge;
            const Vec3 direction = wayBack ? WayBackDirection : GetExitDirection(*arrow, exit.Triangle.get());
            Arrows.push_back({*arrow, exit.Triangle->GetPosition3D(), direction, wayBack});
        }
    }
}

void CMoveArrows::Update(float dt, const CBaseLevel& level, const CPanelCursor& look)
{
    constexpr float life = 5; // seconds
    Time += dt;
    if (Time >= life)
    {
        Hide();
    }
    kvtmath::Mat4 scene;
    level.GetCameraMatrix(scene);
    for (SMoveArrow& arrow : Arrows)
    {
        // The way back does not get the scene's camera matrix, so it stays at the edge while the
        // others move with the view.
        arrow.Model.SetWorldMatrix3D(arrow.OnTop ? kvtmath::Mat4{} : scene);
        // Starts from Base in every step, so the swing does not pile up.
        arrow.Model.SetPosition3D(look.Rock(arrow.Base, arrow.Direction));
    }
}

void CMoveArrows::Render(bool onTop)
{
    for (SMoveArrow& arrow : Arrows)
    {
        if (arrow.OnTop == onTop)
        {
            RenderFaded(&arrow.Model);
        }
    }
}
