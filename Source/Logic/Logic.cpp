/*
 * Tears down the story's global scenes and forms and passes upkeep calls on to them. ReInit,
 * ReInitChangeFov and ReLoadTexts go through ForEachObject, so objects kept in a further
 * collection must be added there to be reached.
 */
#include "Logic/Logic.h"

#include "Interface/WindowKit/BaseWindowAnimation.h"
#include "Levels/BaseLevel.h"
#include "Logic/BaseEpisod.h"
#include "Regions/BaseRegion.h"
#include "Roliki/BaseRolik.h"
#include "Tavo/Gui/DialogManager.h"

CLogic::CLogic() = default;

CLogic::~CLogic()
{
    // The episode works on the scenes, so it is closed while they still exist.
    CloseEpisod();
    g_Levels.clear();
    g_Regions.clear();
    g_pRegionForm.reset();
    g_pGlobalRegionForm.reset();
    g_RolikMap.clear();
    g_pDialogManager.reset();
}

template <class F> void CLogic::ForEachObject(F call)
{
    const auto all = [&](const auto& objects) {
        for (const auto& object : objects)
        {
            call(*object);
        }
    };
    const auto allNamed = [&](const auto& objects) {
        for (const auto& [name, object] : objects)
        {
            call(*object);
        }
    };
    if (g_pDialogManager)
    {
        call(*g_pDialogManager);
    }
    all(g_Levels);
    all(g_Regions);
    allNamed(g_RolikMap);
    // Either shared form may be null and is skipped; entries of the collections must not be null.
    for (CBaseWindowAnimation* form : {g_pRegionForm.get(), g_pGlobalRegionForm.get()})
    {
        if (form)
        {
            call(*form);
        }
    }
    allNamed(RegionForms);
}

void CLogic::ReInit()
{
    ForEachObject([](kvtgame::CBaseObject& object) { object.ReInit(); });
    if (Episod)
    {
        Episod->ReInit();
    }
}

void CLogic::ReInitChangeFov()
{
    ForEachObject([](kvtgame::CBaseObject& object) { object.ReInitLayout(); });
    if (Episod)
    {
        Episod->ReInitChangeFov();
    }
}

void CLogic::ReLoadTexts()
{
    ReLoadPredmetTexts();
    ForEachObject([](kvtgame::CBaseObject& object) { object.ReLoadTexts(); });
    // ReLoadFormTexts is called on scenes and close-ups alone, hence these loops outside
    // ForEachObject.
    for (const auto& level : g_Levels)
    {
        level->ReLoadFormTexts();
    }
    for (const auto& region : g_Regions)
    {
        region->ReLoadFormTexts();
    }
}
