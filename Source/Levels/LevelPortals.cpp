#include "Levels/BaseLevel.h"

#include "App/Source/BaseAppSettings.h"
#include "Interface/Panel/GamePanel.h"
#include "Levels/Parts/BackZones.h"
#include "Levels/Parts/SceneCamera.h"
#include "Logic/ActionSounds.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Challenge.h"
#include "Tavo/Input/InputMouseWinPC.h"
#include "Tavo/Render/RenderSystem.h"

#include <algorithm>

kvtgame::CTriangleObject3D* g_pPortalTriangle = nullptr;
std::wstring g_OpenPortalName;

namespace {

constexpr float LowerEdge = -200; // z: a way below this leads back
constexpr float Foremost = 1000;  // y

bool IsOpen(const SBackZone& zone)
{
    return ToZoneState(CurrentLogic().GetLogicValue(ToWord(EZoneKind::Portal), zone.Name)) == ZoneActive;
}

bool IsLow(const SBackObject& portal)
{
    return portal.KeepMatrices == PortalShape || (portal.Triangle && portal.Triangle->GetPosition3D().z < LowerEdge);
}

// False: it cannot be loaded, and the mesh stays as it is. Its address stays in any case: the panel may point at it.
bool ReplaceShape(kvtgame::CTriangleObject3D& mesh, Str file, Str name)
{
    kvtgame::CTriangleObject3D shape;
    if (!shape.LoadModel(file, name, KVT_LM_GEOMETRY))
    {
        return false;
    }
    mesh = shape;
    return true;
}

}

std::vector<int> CBaseLevel::GetPortalEntries() const
{
    std::vector<int> open;
    for (const SBackZone& zone : Zones->GetSimple(EZoneKind::Portal))
    {
        const SBackObject& entry = Entries[zone.EntryIndex];
        if (entry.ZoneState == ZoneActive && entry.Triangle)
        {
            open.push_back(zone.EntryIndex);
        }
    }
    return open;
}

// ---- The way back. It bears the shape of the panel's button at the lower edge of the view, however high that is. The
// drawing's mesh says where along that edge.

int CBaseLevel::UpdatePortals()
{
    if (!IsOpened())
    {
        return 1;
    }
    ForgetPortalShape();
    for (const SBackZone& zone : Zones->GetSimple(EZoneKind::Portal))
    {
        SBackObject& entry = Entries[zone.EntryIndex];
        const bool hasShape = entry.KeepMatrices == PortalShape;
        const bool takes = IsLow(entry) && !g_pPortalTriangle && IsOpen(zone);
        if (!(takes && TakeStandardPortalShape(entry, zone.Name)) && hasShape)
        {
            TakeOwnPortalShape(entry); // there is but one such button
        }
    }
    return 1;
}

bool CBaseLevel::TakeStandardPortalShape(SBackObject& entry, Str zone)
{
    const std::wstring file = L"I_Game_panel.KVTT", forFingers = L"B_PortalTab_T";
    const auto* mouse = CGlobalMouseGetInstance2();
    auto* render = CGlobalRenderSystemGetInstance2();
    const float x = entry.Triangle->GetPosition3D().x; // of the drawing's own mesh
    const bool touch = mouse && mouse->IsTouch() && render && render->HasModel(file, forFingers);
    if (!ReplaceShape(*entry.Triangle, file, touch ? forFingers : L"B_Portal_T"))
    {
        return false;
    }
    entry.Triangle->SetPositionX3D(x);
    entry.Triangle->AddPositionZ3D(-BaseAppSettings.InterfaceOffsetY);
    entry.Triangle->SetPositionY3D(Foremost);
    entry.KeepMatrices = PortalShape;
    g_pPortalTriangle = entry.Triangle.get();
    g_OpenPortalName = zone;
    return true;
}

void CBaseLevel::TakeOwnPortalShape(SBackObject& entry)
{
    if (ReplaceShape(*entry.Triangle, FileTriangle, entry.TriangleModel))
    {
        entry.Triangle->SetWorldMatrix3D(Camera->GetMatrix());
        entry.KeepMatrices = entry.File.KeepMatrices;
    }
}

// Another scene may bear it by now.
void CBaseLevel::ForgetPortalShape()
{
    const auto bears = [](const SBackObject& entry) { return entry.Triangle.get() == g_pPortalTriangle; };
    if (g_pPortalTriangle && std::ranges::any_of(Entries, bears))
    {
        g_pPortalTriangle = nullptr;
        g_OpenPortalName.clear();
    }
}

// ---- Leaving

void CBaseLevel::GetZoneCursor(EZoneKind kind, int entry)
{
    if (kind != EZoneKind::Portal)
    {
        CBaseBack::GetZoneCursor(kind, entry);
        return;
    }
    const SBackObject& portal = Entries[entry];
    if (g_pGamePanel && portal.ZoneState == ZoneActive)
    {
        g_pGamePanel->SetCursorType(ECursorKind::Portal, portal.Object.get(), portal.Triangle.get());
    }
}

int CBaseLevel::RunZoneClick(int entry, Str zoneClass, EZoneKind kind, Str zone)
{
    const bool isWayBack = g_pPortalTriangle && Entries[entry].Triangle.get() == g_pPortalTriangle;
    constexpr float onTheWay = 0.5f; // seconds: who waits longer means the scene
    if (isWayBack && LateClicks.Age < onTheWay)
    {
        return 0;
    }
    if (kind == EZoneKind::Region)
    {
        ClickedRegion = {zone, ResolveRegion(zone)};
    }
    else if (kind == EZoneKind::Portal)
    {
        g_Challenge.TurnAway();
    }
    const int result = CBaseBack::RunZoneClick(entry, zoneClass, kind, zone);
    if (kind != EZoneKind::Portal)
    {
        return result;
    }
    if (isWayBack)
    {
        ReturnFromSideTrip();
    }
    constexpr int ownWay = 2; // the list shows the leaving itself
    if (result != ownWay && Episode && Episode->IsLeavingLevel())
    {
        LeaveThroughPortal(entry, zone);
    }
    return result;
}

// Only for a player who came here on a side trip; otherwise the scripts say where a portal leads.
void CBaseLevel::ReturnFromSideTrip()
{
    if (Episode && CameFromOtherBack && !PrevBackName.empty())
    {
        Episode->OpenLevel(PrevBackName);
    }
}

// Where the camera looks while the player leaves: at a mesh for just that, or else at the door. Null: at the lower edge
// there is none.
const kvtgame::CTriangleObject3D* CBaseLevel::FindExitView(const SBackObject& portal, Str zone) const
{
    if (const SBackObject* own = GetEntry(GetEntryIndexByTriangleName(L"TPOC_" + zone)))
    {
        return own->Triangle.get();
    }
    return IsLow(portal) ? nullptr : portal.Triangle.get();
}

void CBaseLevel::LeaveThroughPortal(int entry, Str zone)
{
    if (!Episode->GetTransitionSoundPlayed())
    {
        PlaySteps();
    }
    Episode->SetTransitionSoundPlayed(false);

    const kvtgame::CTriangleObject3D* target = FindExitView(Entries[entry], zone);
    if (target && Camera->GetTrip().GetState() == CCameraTravel::Idle &&
        Episode->RunAction(L"beg_camera_portal_" + zone))
    {
        Camera->GoTo({.Point = target->GetPosition3D(), .Zoom = 1.5f, .Hole = 1.5f, .Speed = 0.5f});
    }
    if (g_pGamePanel)
    {
        g_pGamePanel->SetCursorType(ECursorKind::Plain);
    }
}
