#include "Logic/BaseEpisod.h"

#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Core/Log.h"

#include <algorithm>
#include <utility>

// Close-ups that belong to no scene: an item that the player carries everywhere opens them. One at a time; a further
// one waits until the open one has closed. The level below stands still meanwhile, and the episode steps the panel.

void CBaseEpisod::OpenGlobalRegion(Str name, const kvtmath::Vec3& point, bool closable, bool showFrame)
{
    GlobalRegionRequest = {name, point, closable, showFrame};
}

void CBaseEpisod::UpdateGlobalRegion(float dt, Cursor cursor)
{
    if (!GlobalRegion)
    {
        if (GlobalRegionRequest)
        {
            StartGlobalRegion(*std::exchange(GlobalRegionRequest, {}));
        }
        return;
    }
    if (GlobalRegion->GetOpenState() != CBaseRegion::Closing)
    {
        UpdateOpenGlobalRegion(dt, cursor);
    }
    else if (!GlobalRegion->UpdateOpenClose(dt, cursor))
    {
        FinishGlobalRegion(GlobalRegionDone);
    }
    if (g_pGamePanel) // the level has not stepped it
    {
        g_pGamePanel->Update(dt, cursor);
    }
}

void CBaseEpisod::UpdateOpenGlobalRegion(float dt, Cursor cursor)
{
    switch (GlobalRegion->Update(dt, cursor))
    {
    case CBaseRegion::Close:
        BeginGlobalRegionClose(0, false);
        break;
    case CBaseRegion::Finished:
        BeginGlobalRegionClose(CBaseRegion::FinishDelay, true);
        break;
    case CBaseRegion::CloseAtOnce:
        GlobalRegion->CloseNow();
        FinishGlobalRegion(false);
        break;
    default:
        if (GlobalRegionRequest)
        {
            CloseGlobalRegion();
        }
        break;
    }
}

void CBaseEpisod::StartGlobalRegion(const SGlobalRegionRequest& request)
{
    const auto region = std::ranges::find(Regions, request.Name, &CBaseRegion::GetName);
    if (region == Regions.end())
    {
        kvtcore::LogError(L"No found global region %s", request.Name);
        return;
    }
    GlobalRegion = *region;
    GlobalRegion->Load(KVT_LM_GEOMETRY);
    GlobalRegion->SetZoneName(kvt::ToLower(request.Name));
    GlobalRegion->SetClosable(request.Closable);
    GlobalRegion->SetShowFrame(request.ShowFrame);
    GlobalRegion->SetRenderOwner(false);
    GlobalRegion->SetClosePoint(request.ClosePoint);
    CBaseRegion::ClearPlayersHand();
    GlobalRegion->StartBack(CBaseBack::StartFull);
    Level->OnPause();
}

// ---- Closing

bool CBaseEpisod::BeginGlobalRegionClose(float delay, bool done)
{
    if (!GlobalRegion->StartClose(delay))
    {
        return false;
    }
    GlobalRegionDone = done;
    return true;
}

void CBaseEpisod::CloseGlobalRegion()
{
    if (GlobalRegion && BeginGlobalRegionClose(0, false))
    {
        RunAction(L"close_glob_region_" + GlobalRegion->GetName()); // and once more when it has closed
        GlobalRegionDone = GlobalRegion->HasNothingLeft();
    }
}

void CBaseEpisod::CloseGlobalRegionNow()
{
    GlobalRegionRequest.reset();
    if (GlobalRegion)
    {
        GlobalRegion->CloseNow();
        FinishGlobalRegion(GlobalRegion->HasNothingLeft());
    }
}

void CBaseEpisod::FinishGlobalRegion(bool done)
{
    const std::wstring name = GlobalRegion->GetName();
    RunAction(L"close_glob_region_" + name);
    if (done)
    {
        RunAction(L"del_glob_region_" + name);
    }
    ClearGlobalRegion();
    if (g_pGamePanel)
    {
        g_pGamePanel->ClearFloatingTexts();
    }
    Level->OnUnPause();
}

// Nothing is heard of it.
void CBaseEpisod::ClearGlobalRegion()
{
    if (GlobalRegion)
    {
        GlobalRegion->StopAllSounds();
        GlobalRegion->LetGo();
        GlobalRegion->UnLoad(KVT_LM_GEOMETRY | KVT_LM_TEXTURES);
        GlobalRegion = nullptr;
    }
}

// ---- Questions, drawing

bool CBaseEpisod::IsGlobalRegionOpen(Str name) const
{
    return HasGlobalRegion() && GlobalRegion->GetName() == name;
}

bool CBaseEpisod::GlobalRegionPanelEvent(Cursor cursor) const
{
    return GlobalRegion && GlobalRegion->IsCursorOnCloseButton(cursor);
}

void CBaseEpisod::RenderGlobalRegion()
{
    if (GlobalRegion)
    {
        GlobalRegion->Render();
        GlobalRegion->RenderOverlay();
    }
}

void CBaseEpisod::RenderGlobalRegionBackFade(float factor)
{
    if (GlobalRegion)
    {
        GlobalRegion->RenderBackFade(factor);
    }
}
