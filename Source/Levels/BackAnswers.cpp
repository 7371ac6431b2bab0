#include "Levels/BaseBack.h"

#include "App/Source/BaseAppSettings.h"
#include "App/Source/DevConsole.h"
#include "Helpers/source/Flurry.h"
#include "Interface/Panel/GamePanel.h"
#include "Interface/Windows/HintMenu.h"
#include "Levels/BaseLevel.h"
#include "Levels/Parts/BackTips.h"
#include "Levels/Parts/HintSearch.h"
#include "Levels/Parts/ZoneClicks.h"

#include <algorithm>
#include <cmath>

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
    if (!CameraLocked)
    {
        ResetCamera(GetHintView(*entry, place), false);
    }
}

// How far the view must go up (1) or down (-1) to show what is hinted at.
float CBaseBack::GetHintView(const SBackObject& entry, const kvtmath::Vec3& place) const
{
    constexpr float top = 276, bottom = -156; // what lies beyond pulls the view its way
    constexpr float worthMoving = 0.1f;
    const float height = WorldMatrix.m[14];
    const float room = BaseAppSettings.InterfaceOffsetY;
    const float now = room == 0 ? 0 : std::clamp(height / room, -1.f, 1.f);
    if (OwnerScene || (entry.Triangle && entry.Triangle.get() == g_pPortalTriangle))
    {
        return now;
    }
    const float z = height + place.z;
    const float wanted = z > top ? 1 : z < bottom ? -1 : now;
    return std::abs(wanted - now) >= worthMoving ? wanted : now;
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
    if (!CameraLocked)
    {
        ResetCamera(0, false);
    }
    HintTextName = name;
    PushMode(ModeHintText);
    return 1;
}

void CBaseBack::HideHintText(Str)
{
    if (!IsHintTextShown())
    {
        return;
    }
    if (HintBox && HintBox->GetCheck())
    {
        TempPlayer.Tutorial = TempPlayer.TutorialFeatures = TempPlayer.HelpTips = 0;
    }
    PopMode();
}

void CBaseBack::UpdateHintText(float dt, Cursor cursor)
{
    constexpr int nothingLeft = 0x80;
    const int answer = HintBox ? HintBox->UpdateQueue(dt, cursor) : nothingLeft;
    if (IsHintTextShown() && (answer & nothingLeft))
    {
        HideHintText(HintTextName);
    }
}

void CBaseBack::RenderHintText()
{
    if (HintBox)
    {
        HintBox->Render();
    }
}
