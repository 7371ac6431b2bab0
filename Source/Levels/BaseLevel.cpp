#include "Levels/BaseLevel.h"

#include "App/Source/DevConsole.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/LevelHints.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Tavo/Sound/GameSoundSystem.h"

CBaseLevel::CBaseLevel()
{
    Hints = std::make_unique<CLevelHints>(*this);
}

CBaseLevel::~CBaseLevel()
{
    CBaseLevel::Release();
}

CLevelHints& CBaseLevel::GetHints() const
{
    return static_cast<CLevelHints&>(*Hints);
}

bool CBaseLevel::HasHintTargets(bool restoreFirst) const
{
    return GetHints().HasHintTargets(restoreFirst);
}

int CBaseLevel::InitBack(CBaseEpisod* episode, CBaseBack* owner)
{
    ClickedRegion = {};
    Host.Forget();
    Regions.clear();
    if (!CBaseBack::InitBack(episode, owner))
    {
        return 0;
    }
    const SLogicBackCounter* counter = CurrentLogic().FindBackCounter(GetName());
    if (!counter)
    {
        kvtcore::LogError(L"No find info sadanies back %s", GetName());
        return 0;
    }
    for (const auto& [name, rest] : counter->Regions)
    {
        CBaseRegion* region = CBaseEpisod::FindRegion(name);
        if (!region)
        {
            kvtcore::LogWarning(L"Region %s of back %s is not in the table", name, GetName());
        }
        else if (region->InitBack(episode, this))
        {
            Regions[name] = region;
        }
    }
    return 1;
}

void CBaseLevel::ResetBack()
{
    CBaseBack::ResetBack();
    ClickedRegion = {};
    Host.Forget();
    Regions.clear();
}

int CBaseLevel::StartBack(int flags)
{
    CameFromOtherBack = false;
    PrevBackName.clear();
    ClickedRegion = {};
    Host.Forget();
    g_InfoBackName = GetName();
    g_InfoRegionName.clear();

    ClearTips(true);
    Queue->TakeHintBox(g_pHintMenu1);
    if (g_pGamePanel)
    {
        g_pGamePanel->ResetPanel();
        Sparkles->TakeSparkles(g_pGamePanel->GetLevelParticleSystemA(), g_pGamePanel->GetLevelParticleSystemB());
    }

    if (!CBaseBack::StartBack(flags))
    {
        return 0;
    }
    for (const auto& [name, region] : Regions) // the scene's first lists may have opened one already
    {
        if (!region->StartBack(0))
        {
            return 0;
        }
    }
    RefreshRegionZoneSparkles();
    return 1;
}

int CBaseLevel::StartBackFrom(Str previousBack, int flags)
{
    const std::wstring previous = previousBack; // may be our own name of it
    const int result = StartBack(flags);
    if (result)
    {
        CameFromOtherBack = true;
        PrevBackName = previous;
    }
    return result;
}

void CBaseLevel::BeginLeave()
{
    Life = ELife::Closing;
    Sounds->StopAmbientSounds(0);
    Sounds->StopMusic(0);
    RunBackAction(L"a_back_end");
}

void CBaseLevel::TakeUp(const SOpenEnds& ends)
{
    Life = ELife::Closing;
    DelayedActions = ends.Level.Waiting;
    if (CBaseRegion* region = FindRegion(ends.CloseUp.Name))
    {
        Host.TakeUp(*region, ends.CloseUpZone, ends.CloseUp.Waiting);
        AddRegionMode();
    }
}

int CBaseLevel::RestoreBack()
{
    int result = CBaseBack::RestoreBack();
    ForEachRegion([&](CBaseRegion& region) { result = result ? region.RestoreBack() : 0; });
    return result;
}

// While the picture is still black nobody sees how long it takes; at the click on a close-up it would be a hitch.
int CBaseLevel::Load(unsigned flags)
{
    ForEachRegion([flags](CBaseRegion& region) { region.Load(flags); });
    return CBaseBack::Load(flags);
}

int CBaseLevel::UnLoad(unsigned flags)
{
    ForEachRegion([flags](CBaseRegion& region) { region.UnLoad(flags); });
    if (kvtgame::CGameSoundSystem* sound = CGlobalGameSoundSystemGetInstance())
    {
        for (const wchar_t* found :
             {L"I_CollectionMoveMenuPredmet", L"I_MorfingMoveMenuPredmet", L"I_MagicMashineMoveMenuPredmet"})
        {
            constexpr float fade = 2; // seconds
            sound->Stop(found, fade);
        }
    }
    ForgetPortalShape();
    Host.Forget();
    return CBaseBack::UnLoad(flags);
}

void CBaseLevel::Release()
{
    ForgetPortalShape();
    Regions.clear();
    Host.Forget();
    CBaseBack::Release();
}

bool CBaseLevel::PreUpdate()
{
    return UpdatePortals() >= 0;
}
