#include "Levels/MouseOwner.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/WindowKit/WindowTools.h"
#include "Interface/Windows/HintMenu.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Input/InputMouseWinPC.h"

#include <algorithm>
#include <utility>

namespace {

using enum EMouseOwner;

bool IsOnTipBox(Cursor cursor)
{
    return std::ranges::any_of(std::array{g_pHintMenu1, g_pHintMenu2, g_pHintMenu3},
                               [=](const CHintMenu* box) { return box && box->IsUnder(cursor); });
}

bool IsCarryingItem()
{
    return g_pGamePanel && !g_pGamePanel->IsCarryingNothing();
}

}

void CMouseOwner::Decide(const CBaseBack* scene, Cursor cursor, float dt)
{
    RestLeft = scene ? RestLeft - dt : 0;
    const kvtcore::CInputMouseWinPC* mouse = CGlobalMouseGetInstance2();
    const int frame = mouse ? mouse->GetFrame() : 0;
    const bool lookedAway = std::exchange(Frame, frame) != frame - 1; // a menu has had the frames between
    const CBaseBack* before = std::exchange(Front, scene ? &scene->GetFrontView() : nullptr);
    const EMouseOwner found = cursor && !IsResting() ? FindOwner(scene, cursor) : Nobody;

    const bool held = !MousePressed() && (MouseDown() || MouseReleased());
    if (!held)
    {
        Owner = found;
        PressedEntries.clear();
        MayTakeItem = found == Panel || (found == Scene && !IsCarryingItem()); // again, from its empty slot
        DragsItem = false;
        return;
    }

    // What comes up under a held button takes the mouse from its owner, but must wait for a press of its own.
    const bool overtaken = (found == ItemWindow || found == Dialog) && found != Owner;
    if (lookedAway || overtaken || Front != before || IsResting())
    {
        Owner = Nobody;
        MayTakeItem = false;
    }
    DragsItem = MayTakeItem && IsCarryingItem();
    if (DragsItem) // she may drop it wherever it belongs
    {
        Owner = found;
    }
}

EMouseOwner CMouseOwner::FindOwner(const CBaseBack* scene, Cursor cursor) const
{
    if (scene && (scene->IsItemMenuOpen() || Front->IsItemMenuOpen()))
    {
        return ItemWindow;
    }
    if (scene && IsOnTipBox(cursor))
    {
        return TipBox;
    }
    if (const EMouseOwner claim = g_pGamePanel ? g_pGamePanel->ClaimCursor(cursor) : Nobody; claim != Nobody)
    {
        return claim;
    }
    const auto* region = dynamic_cast<const CBaseRegion*>(Front);
    if (!scene || (region && region->GetOpenState() != CBaseRegion::Open))
    {
        return Nobody;
    }
    return region && region->IsCursorOnCloseButton(cursor) ? CloseButton : Scene;
}

Cursor CMouseOwner::Pass(Cursor cursor, const CBaseBack& scene, EMouseOwner part) const
{
    return &scene == Front ? Pass(cursor, part) : nullptr;
}

bool CMouseOwner::WasPressed(int entry) const
{
    return kvt::Find(PressedEntries, entry);
}
