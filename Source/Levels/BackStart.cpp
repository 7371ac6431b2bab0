#include "Levels/BaseBack.h"

#include "Helpers/source/PathTools.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/Map.h"
#include "Interface/Windows/Map/MapLocation.h"
#include "Levels/Parts/BackDebug.h"
#include "Levels/Parts/BackSaves.h"
#include "Levels/Parts/BackSounds.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/EntryFades.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneClicks.h"
#include "Levels/Parts/ZoneHighlights.h"
#include "Levels/Parts/ZoneSparkles.h"
#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Gui/GUIForm.h"

#include <algorithm>

CBaseBack::CBaseBack()
    : CActionHost(0), Zones(std::make_unique<CBackZones>(*this)), Clicks(std::make_unique<CZoneClicks>(*this)),
      Hints(std::make_unique<CHintSearch>(*this)), Tips(std::make_unique<CBackTips>()),
      Sounds(std::make_unique<CBackSounds>(*this)), Fades(std::make_unique<CEntryFades>(*this)),
      Saves(std::make_unique<CBackSaves>(*this, *Fades)), Sparkles(std::make_unique<CZoneSparkles>(*this)),
      Highlights(std::make_unique<CZoneHighlights>(*this)), Debug(std::make_unique<CBackDebug>(*this)),
      Queue(std::make_unique<CSceneQueue>(*this)), Camera(std::make_unique<CSceneCamera>(*this))
{}

CBaseBack::~CBaseBack()
{
    CBaseBack::Release();
}

int CBaseBack::InitBack(CBaseEpisod* episode, CBaseBack* owner)
{
    Episode = episode;
    OwnerScene = owner;
    ResetVisit();
    if (episode) // scripts and hints ask a scene before its first visit: it must not answer for the last player
    {
        ResetEntries();
        CBaseBack::RestoreBack();
    }
    return 1;
}

void CBaseBack::ResetBack()
{
    CBaseBack::InitBack(nullptr, nullptr);
    EndVisit();
    ModelsLoaded = EffectsLoaded = false; // the next story sees nothing of what scripts and classes did to them
}

int CBaseBack::StartBack(int flags)
{
    const bool full = flags & StartFull;
    ResetVisit();
    if (full)
    {
        Life = IsRegion() ? Life : ELife::Shown; // a close-up has begun to open
        TakePanelModels();
    }

    ResetEntries();
    Zones->ResetComplexZones();
    Saves->ApplySavedStates();
    Zones->ApplyZoneStates(full);
    SetRender2DAll(true);
    RunBackAction(L"a_global_ambient");

    if (flags & StartAbovePanel)
    {
        for (SBackObject& entry : Entries)
        {
            entry.LayerMark = entry.LayerMark == LayerBelow ? LayerAbove : entry.LayerMark;
        }
    }
    if (full)
    {
        RunBackAction(L"a_back_start");
        if (Episode) // the date stamp, which she takes from place to place, is shut at the start of each
        {
            Episode->RunAction(L"a_chk_state_B100Geksagon");
        }
        RunFirstVisit();
        if (g_pMap)
        {
            g_pMap->LoadLocationStates();
        }
    }
    HideCollected();
    UpdatePortals();
    return 1;
}

// Also for scenes that run: the map asks all of them what is left to do.
int CBaseBack::RestoreBack()
{
    Zones->ResetComplexZones();
    Saves->ApplySavedStates();
    Zones->ApplyZoneStates(false);
    return 1;
}

void CBaseBack::ClearBackSave()
{
    Saves->Clear();
}

// Nothing of the last visit is left.
void CBaseBack::ResetVisit()
{
    ClearTips(false);
    Tips->ForgetRefusal();
    Clicks->SetAutoPlayTarget(-1);
    MorphEffect = CollectionEffect = false;
    NamedValues.clear();

    PauseCount = 0;
    Queue->Reset();
    Camera->Reset(!g_pGamePanel || !g_pGamePanel->IsTapMove());
    Dimmer.Reset(nullptr);
    DelayedActions.clear();
    Fades->Clear();
    Sparkles->Clear();
    Highlights->Clear();

    Debug->Reset();
    Sounds->Clear();
}

void CBaseBack::EndVisit()
{
    Life = ELife::Away;
    Sparkles->GiveBack(); // the panel's particle systems serve the next scene
}

// The panel lends its dark screens to the scene on show.
void CBaseBack::TakePanelModels()
{
    if (!g_pGamePanel)
    {
        return;
    }
    Dimmer.Reset(OwnerScene   ? g_pGamePanel->GetDarkScreen4()
                 : IsRegion() ? g_pGamePanel->GetDarkScreen3()
                              : g_pGamePanel->GetDarkScreen2());
    Queue->TakeDarkScreen(g_pGamePanel->GetDarkScreen1());
    Camera->TakeHole(g_pGamePanel->GetHoleModel());
}

// Every object as the scene's file has it, in its place.
void CBaseBack::ResetEntries()
{
    for (SBackObject& entry : Entries)
    {
        const bool portalShape = entry.KeepMatrices == PortalShape;
        static_cast<SBackFlags&>(entry) = entry.File;
        entry.KeepMatrices = portalShape ? PortalShape : entry.KeepMatrices;
        entry.ZoneState = ZoneAbsent;
        entry.SwingSpeed = 0;
        RestorePlace(entry);
        if (auto* model = dynamic_cast<kvtgame::CStaticObject3D*>(entry.Object.get()))
        {
            model->SetAlpha(1);
        }
    }
    ApplyWorldMatrix();
}

void CBaseBack::RunFirstVisit()
{
    SLogicCounter* counter = FindCounter();
    if (counter && counter->Beg <= 0)
    {
        return;
    }
    if (RunBackAction(L"a_back_beg"))
    {
        DecBegCount();
    }
    TempPlayer.SetMapLocationState(SplitPath(GetName()).Name, SMapLocation::Active);
}

// Morphs and collectibles are gone for good, also when a part is played again.
void CBaseBack::HideCollected()
{
    const std::wstring name = SplitPath(GetName()).Name;
    const std::wstring_view start = L"Back_";
    const std::wstring morph = name.starts_with(start) ? L"B" + name.substr(start.size()) : name; // "B4_MG"
    if (kvt::Find(TempPlayer.FoundMorphs, morph))
    {
        SetObjectVisible(L"S_Morf_01", 0);
        SetObjectVisible(L"S_Morf_02", 0);
    }
    for (const std::wstring& item : TempPlayer.FoundCollectionItems)
    {
        SetObjectVisible(L"S_" + item, 0);
        SetObjectVisible(L"S_Mebel" + item, 0);
    }
}

// ---- Counters of things left to do

// A close-up's counter lies under its scene, that of a close-up without owner by itself.
SLogicCounter* CBaseBack::FindCounter(Str region) const
{
    SLogicSave& logic = CurrentLogic();
    if (IsGlobalRegion())
    {
        return kvt::Lookup(logic.Regions, GetName());
    }
    SLogicBackCounter* scene = logic.FindBackCounter(GetLevelName());
    if (!scene || (region.empty() && !OwnerScene))
    {
        return scene;
    }
    return kvt::Lookup(scene->Regions, OwnerScene ? GetName() : region);
}

void CBaseBack::DecBegCount(Str region)
{
    if (SLogicCounter* counter = FindCounter(region))
    {
        counter->Beg--;
    }
}

void CBaseBack::DecRestCount(Str region)
{
    if (SLogicCounter* counter = FindCounter(region))
    {
        counter->Rest--;
    }
}
