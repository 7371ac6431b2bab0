#include "Levels/BaseBack.h"

#include "Interface/Panel/GamePanel.h"

#include <algorithm>

int CBaseBack::Render()
{
    RenderEntries(0);
    RenderEntries(1);
    return 0;
}

int CBaseBack::RenderOverlay()
{
    RenderItemMenu();
    RenderHintText();
    RenderOverlayFade();
    return 0;
}

void CBaseBack::RenderEntries(int pass)
{
    // What lies over everything else comes last.
    for (const bool top : {false, true})
    {
        for (SBackObject& entry : Entries)
        {
            if (entry.IsAbovePanel() == bool(pass) && bool(entry.TopRender) == top)
            {
                RenderInPlace(entry);
            }
        }
    }
}

void CBaseBack::RenderInPlace(SBackObject& entry)
{
    if (!entry.Visible)
    {
        RenderHidden(entry);
    }
    else if (entry.CustomRender)
    {
        RenderEntry(entry);
    }
    else
    {
        CBaseBack::RenderEntry(entry);
    }
    RenderZone(entry);
}

void CBaseBack::RenderEntry(SBackObject& entry)
{
    if (entry.IsHighlight())
    {
        const int index = int(&entry - Entries.data());
        const auto highlight = std::ranges::find(ZoneHighlights, index, &SZoneHighlight::HlEntry);
        if (highlight != ZoneHighlights.end())
        {
            RenderZoneHighlight(*highlight);
            return;
        }
    }
    if (entry.Object)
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
