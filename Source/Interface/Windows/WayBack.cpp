/*
 * Gives the cursor the passed arrow when it is on the panel's portal button and over nothing else
 * of the interface; without a panel or cursor it answers false.
 */
#include "Interface/Windows/WayBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Panel/Parts/PanelParts.h"
#include "Tavo/Gui/MouseCursor.h"

bool PointsAtWayBack(Cursor cursor, kvtgame::CStaticObject3D* arrow)
{
    if (!g_pGamePanel || !cursor || g_pGamePanel->IsCursorOverInterface(cursor) ||
        !g_pGamePanel->GetParts().PortalButton.IsUnder(cursor->GetPosition3D()))
    {
        return false;
    }
    g_pGamePanel->SetCursorByName(L"portal", arrow, g_pGamePanel->GetPortalTrig());
    return true;
}
