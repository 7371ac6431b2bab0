#include "Levels/BaseBack.h"

#include "App/Source/DevConsole.h"
#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/SceneCamera.h"
#include "Levels/Parts/SceneQueue.h"
#include "Levels/Parts/ZoneClicks.h"

#include <algorithm>

// ---- The pointer on a zone

void CBaseBack::GetZoneCursor(EZoneKind kind, int)
{
    const SZoneKind& row = Describe(kind);
    if (g_pGamePanel && row.Cursor != ECursorKind::Plain && (kind != EZoneKind::Morph || TempPlayer.MorfCursor))
    {
        g_pGamePanel->SetCursorType(row.Cursor);
        g_pGamePanel->SetShowCursorIcon(row.TakesItems() && !g_pGamePanel->IsCarryingNothing());
    }
}

int CBaseBack::RunZoneClick(int index, Str zoneClass, EZoneKind kind, Str zone)
{
    const SBackObject& entry = Entries[index];
    Str word = ToWord(kind);
    int result = RunBackAction(L"mc_" + entry.TriangleModel);
    for (const std::wstring& name : {word + L"_" + zone, word, zoneClass})
    {
        if (result == 0 || kind == EZoneKind::None)
        {
            break;
        }
        // The list before may have ended the zone.
        const int answer = entry.CanBePicked() ? RunBackAction(L"mc_" + name) : 0;
        result = answer == 0 ? 0 : std::max(result, answer);
    }
    return result;
}

// ---- Tips

void CBaseBack::ShowTipText(Str key)
{
    if (!key.empty())
    {
        ShowTip(key, L"k_game_text");
    }
}

void CBaseBack::ShowTip(Str key, Str section, const wchar_t* box)
{
    Tips->ShowTip(key, section, box);
}

void CBaseBack::ClearTips(bool stopDialogs)
{
    Tips->ClearTips(stopDialogs);
}

// ---- Hints on objects

void CBaseBack::ShowHint(int index, kvtgame::CBaseGeometryObject* target, int marker, bool hideFirst)
{
    if (g_pGamePanel && hideFirst)
    {
        g_pGamePanel->HideHintMarkers();
    }
    const SBackObject* entry = GetEntry(index);
    if (!entry)
    {
        return;
    }
    if (g_AutoPlayMode != 0)
    {
        Clicks->SetAutoPlayTarget(index);
    }
    if (GetFlurry()->IsActive())
    {
        GetFlurry()->LogEvent("Hint", "Value|" + kvt::ToUtf8(GetName() + L"_" + entry->TriangleModel));
    }

    kvtmath::Vec3 place;
    if (!entry->FindHintPlace(place))
    {
        return;
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->ShowHintMarker(place, target, marker, this);
    }
    if (!Camera->IsLocked())
    {
        Camera->GlideToSee(*entry, place);
    }
}

void CBaseBack::ShowHintOnObject(Str name)
{
    const int entry = FindEntry(name);
    if (entry >= 0)
    {
        ShowHint(entry, nullptr, CHintSearch::FirstMarker, true);
    }
}

// ---- Hint texts: the scene waits until the player has read them

int CBaseBack::ShowHintText(Str name)
{
    if (!Camera->IsLocked())
    {
        Camera->GlideToRest(0, false);
    }
    Queue->AddHintText(name);
    return 1;
}

void CBaseBack::HideHintText(Str)
{
    Queue->CloseHintText();
}
