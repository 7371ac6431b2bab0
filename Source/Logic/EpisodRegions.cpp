#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Core/Log.h"

#include <utility>

// Close-ups that belong to no scene: an item that the player carries everywhere opens them. One at a time; a further
// one waits until the open one has closed. The level below stands still meanwhile, and the episode steps the panel.

void CBaseEpisod::OpenGlobalRegion(Str name, const kvtmath::Vec3& point, bool closable, bool showFrame)
{
    GlobalRegionRequest = {name,
                           {.Zone = kvt::ToLower(name), .Closable = closable, .ShowFrame = showFrame, .From = point}};
}

void CBaseEpisod::UpdateGlobalRegion(float dt, Cursor cursor)
{
    if (!HasGlobalRegion())
    {
        if (GlobalRegionRequest)
        {
            StartGlobalRegion(*std::exchange(GlobalRegionRequest, {}));
        }
        return;
    }
    if (!Host.Update(dt, cursor))
    {
        EndGlobalRegion(false);
    }
    else if (GlobalRegionRequest)
    {
        CloseGlobalRegion();
    }
    if (g_pGamePanel) // the level has not stepped it
    {
        g_pGamePanel->Update(dt, cursor);
    }
}

void CBaseEpisod::StartGlobalRegion(const SGlobalRegionRequest& request)
{
    CBaseRegion** region = kvt::Find(Regions, request.Name, &CBaseRegion::GetName);
    if (!region)
    {
        kvtcore::LogError(L"No found global region %s", request.Name);
        return;
    }
    Host.Take(**region, request.Look);
    if (!Host.Start())
    {
        Host.End(true);
        return;
    }
    Level->OnPause();
}

// ---- Closing

void CBaseEpisod::CloseGlobalRegion()
{
    if (Host.BeginClose())
    {
        RunAction(L"close_glob_region_" + Host.Get()->GetName()); // and once more when it has closed
    }
}

void CBaseEpisod::CloseGlobalRegionNow()
{
    GlobalRegionRequest.reset();
    EndGlobalRegion(true);
}

// The story hears of it when it has gone: what its lists give is shown over the level.
void CBaseEpisod::EndGlobalRegion(bool early)
{
    const std::optional<CRegionHost::SGone> gone = Host.End(early);
    if (!gone)
    {
        return;
    }
    Level->OnUnPause();
    RunAction(L"close_glob_region_" + gone->Name);
    if (gone->Finished)
    {
        RunAction(L"del_glob_region_" + gone->Name);
    }
}

// ---- Questions, drawing

bool CBaseEpisod::IsGlobalRegionOpen(Str name) const
{
    return HasGlobalRegion() && GetGlobalRegion()->GetName() == name;
}

void CBaseEpisod::RenderGlobalRegion()
{
    if (CBaseRegion* region = GetGlobalRegion())
    {
        region->Render();
        region->RenderOverlay();
    }
}

void CBaseEpisod::RenderGlobalRegionDimmer(float factor)
{
    if (CBaseRegion* region = GetGlobalRegion())
    {
        region->RenderDimmer(factor);
    }
}
