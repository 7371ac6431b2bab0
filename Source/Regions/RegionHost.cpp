#include "Regions/RegionHost.h"

#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HelpMessageWindow.h"
#include "Levels/Parts/BackSounds.h"
#include "Logic/Logic.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Gui/DialogManager.h"

bool CRegionHost::IsClosing() const
{
    return Region && Region->GetLife() == CBaseBack::ELife::Closing;
}

void CRegionHost::Take(CBaseRegion& region, const SLook& look)
{
    Region = &region;
    Finished = false;
    region.Load(KVT_LM_GEOMETRY);
    region.SetZoneName(look.Zone);
    region.SetClosable(look.Closable);
    region.SetShowFrame(look.ShowFrame);
    region.SetRenderOwner(look.RenderOwner);
    region.SetClosePoint(look.From);
    CBaseRegion::ClearPlayersHand();
    // What is still said spoke of the scene, and would cover the close-up.
    if (g_pHelpMessageWindow)
    {
        g_pHelpMessageWindow->GiveWay();
    }
    if (g_pDialogManager)
    {
        g_pDialogManager->GiveWay();
    }
}

bool CRegionHost::Start()
{
    return Region && Region->StartBack(CBaseBack::StartFull);
}

void CRegionHost::TakeUp(CBaseRegion& region, const std::wstring& zone, const std::vector<SDelayedAction>& waiting)
{
    Take(region, {.Zone = zone});
    region.Life = CBaseBack::ELife::Shown;
    region.DelayedActions = waiting;
}

bool CRegionHost::Update(float dt, Cursor cursor)
{
    if (IsClosing())
    {
        return Region->UpdateOpenClose(dt, cursor);
    }
    const int answer = Region ? Region->Update(dt, cursor) : int(CBaseRegion::CloseAtOnce);
    if (answer == CBaseRegion::Close)
    {
        Region->StartClose(0);
    }
    else if (answer == CBaseRegion::Finished)
    {
        Finished = Region->StartClose(CBaseRegion::FinishDelay);
    }
    return answer != CBaseRegion::CloseAtOnce;
}

bool CRegionHost::BeginClose()
{
    if (!Region || !Region->StartClose(0))
    {
        return false;
    }
    Finished = Region->HasNothingLeft();
    return true;
}

std::optional<CRegionHost::SGone> CRegionHost::End(bool early)
{
    if (!Region || !Region->IsOpened())
    {
        Forget();
        return {};
    }
    CBaseRegion& region = *Region;
    region.CloseNow();
    if (region.IsGlobalRegion())
    {
        region.GetSounds().StopAllSounds();
    }
    Forget();
    region.UnLoad(KVT_LM_GEOMETRY | (region.IsGlobalRegion() ? KVT_LM_TEXTURES : 0)); // else they go with its scene
    if (g_pGamePanel)
    {
        g_pGamePanel->ClearFloatingTexts();
    }
    return SGone{region.GetName(), region.GetZoneName(), Finished || (early && region.HasNothingLeft())};
}
