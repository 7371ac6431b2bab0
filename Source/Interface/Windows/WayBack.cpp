#include "Interface/Windows/WayBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Tavo/Gui/MouseCursor.h"
#include "Tavo/Objects/TriangleObject3D.h"

bool PointsAtWayBack(Cursor cursor, kvtgame::CStaticObject3D* arrow)
{
    kvtgame::CTriangleObject3D* portal = g_pGamePanel ? g_pGamePanel->GetPortalTrig() : nullptr;
    if (!portal || !cursor || g_pGamePanel->IsCursorOverInterface(cursor))
    {
        return false;
    }
    const kvtmath::Vec3 point = cursor->GetPosition3D();
    const kvtmath::Vec3 slide{0, 0, float(PanelHeight)}; // the arrow has gone down with the board; its shape has not
    if (!portal->PickOrthoPointY(point) && !portal->PickOrthoPointY(point + slide))
    {
        return false;
    }
    g_pGamePanel->SetCursorByName(L"portal", arrow, portal);
    return true;
}
