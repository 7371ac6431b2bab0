/*
 * Draws a scene's entries in order of depth: those below the panel first, then those above it,
 * each group followed by its highlight lights. Item menu, queue and flying notices have calls of
 * their own.
 */
#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/CollectionMove.h"
#include "Interface/Windows/GhostObjectMove.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneHighlights.h"

int CBaseBack::Render()
{
    RenderEntries(0);
    RenderEntries(1);
    return 0;
}

int CBaseBack::RenderOverlay()
{
    RenderItemMenu();
    Queue->Render();
    return 0;
}

void CBaseBack::RenderEntries(int pass)
{
    // What lies over everything else comes last.
    for (const bool top : {false, true})
    {
        // Within a group the order of Entries decides what covers what.
        for (SBackObject& entry : Entries)
        {
            if (entry.IsAbovePanel() == bool(pass) && bool(entry.TopRender) == top)
            {
                RenderInPlace(entry);
            }
        }
    }
    Highlights->RenderLights(pass != 0);
}

void CBaseBack::RenderInPlace(SBackObject& entry)
{
    if (!entry.Visible)
    {
        Debug->RenderHidden(entry);
    }
    else if (entry.CustomRender)
    {
        RenderEntry(entry);
    }
    else
    {
        // The qualified name keeps to this class's version; only entries marked CustomRender reach
        // an override.
        CBaseBack::RenderEntry(entry);
    }
    Debug->RenderZone(entry);
}

void CBaseBack::RenderEntry(SBackObject& entry)
{
    // The index comes from the address, so entry must be an element of Entries, never a copy. A
    // drawn highlight replaces the model.
    const bool isLight = entry.IsHighlight() && Highlights->RenderZoneHighlight(int(&entry - Entries.data()));
    if (!isLight && entry.Object)
    {
        entry.Object->Render();
    }
}

void CBaseBack::RenderItemMenu()
{
    if (GetBlockingMode() == ModeItem && g_pGamePanel)
    {
        g_pGamePanel->RenderPredmetMenu();
    }
}

void CBaseBack::RenderSwirls()
{
    // Once false, the window is not asked again until StopMorf sets the flag anew.
    MorphEffect = MorphEffect && g_pGhostObjectMove && g_pGhostObjectMove->RenderOverlay(Camera->GetMatrix());
    CollectionEffect = CollectionEffect && g_pCollectionMove && g_pCollectionMove->RenderOverlay(Camera->GetMatrix());
}
