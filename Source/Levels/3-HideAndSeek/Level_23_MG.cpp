#include "Levels/3-HideAndSeek/Level_23_MG.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CLevel_23_MG> Joins{L"Back_23_MG.xml"};

constexpr auto Active = L"active_mg_b23_mg";
constexpr auto RoomAnchor = L"Back_1", BasketAnchor = L"S_Korzina";

constexpr int BasketOrder[] = {6, 4, 5, 2, 0, 1, 3}; // from the back of the basket to its front
constexpr float ViewHeight = 800;
constexpr float PickRate = 1; // in a second
constexpr GlowRule Glow{2, 2, 0.5f};

}

void CLevel_23_MG::SMushroom::Show(float way) const
{
    const float growing = std::max(1 - 2 * way, 0.f);
    SetAlpha(growing);
    Patch.SetAlpha(growing);
    InBasket.SetAlpha(std::max(2 * way - 1, 0.f));
}

void CLevel_23_MG::SMushroom::Pick()
{
    Show(1);
    Picked = true;
}

int CLevel_23_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { RequestReset(); }}});
}

void CLevel_23_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildPieces();
    SetCustomRender(RoomAnchor, 1);
    SetCustomRender(BasketAnchor, 1);
    Started = FindValue(Active) == ZoneActive;
    Over = FindValue(Active) == ZoneDone;
}

// The script runs the win list when all have arrived.
void CLevel_23_MG::Skip()
{
    if (Over || Skipping.Running())
    {
        return;
    }
    if (std::exchange(Picking, {}).Running())
    {
        Mushrooms[Current].Pick();
    }
    Current = None;
    Skipping.Start({}, {}, PickRate);
}

void CLevel_23_MG::RequestReset()
{
    Play(L"B23MG_Reset");
    ResetWanted = true;
}

void CLevel_23_MG::BuildPieces()
{
    for (int n = 1; SMushroom & mushroom : Mushrooms)
    {
        mushroom = {{{Model(*this, L"S_GribiSobiraem%d", n)}, Mesh(*this, L"T_GribiSobiraem%d", n)},
                    {Model(*this, L"S_Mebel%d", n)},
                    {Model(*this, L"S_GribKorzina%d", n)}};
        n++;
    }
    Front = {GetStaticObject(L"S_MebelGribi")};
    ResetMushrooms();
}

void CLevel_23_MG::ResetMushrooms()
{
    Current = None;
    Picking = Skipping = {};
    ResetWanted = false;
    for (SMushroom& mushroom : Mushrooms)
    {
        mushroom.Picked = false;
        mushroom.OverlayAmount = 0;
        mushroom.Show(0);
    }
}

void CLevel_23_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (!Over)
    {
        Step(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

// What fades goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_23_MG::Step(float dt, const Pointer& pointer)
{
    if (!Started)
    {
        Started = FindValue(Active) == ZoneActive;
    }
    else if (Skipping.Running())
    {
        UpdateSkip(dt);
    }
    else if (ResetWanted && !Picking.Running())
    {
        ResetMushrooms();
    }
    else
    {
        if (Picking.Running())
        {
            UpdatePick(Hurry(dt, pointer));
        }
        if (!Picking.Running() && !Over)
        {
            UpdateHover(dt, pointer);
        }
    }
}

void CLevel_23_MG::UpdateHover(float dt, const Pointer& pointer)
{
    Current = LightNearest(Mushrooms, pointer, dt, Glow, [this](int mushroom) { return !Mushrooms[mushroom].Picked; });
    if (Current != None && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B23MG_Sryvaem_grib");
        Picking.Start({}, {}, PickRate);
    }
}

void CLevel_23_MG::UpdatePick(float dt)
{
    const bool arrives = Picking.Step(dt);
    Mushrooms[Current].Show(Picking.T());
    if (arrives)
    {
        Mushrooms[std::exchange(Current, None)].Pick();
        CheckWin();
    }
}

void CLevel_23_MG::UpdateSkip(float dt)
{
    Over = Skipping.Step(dt);
    for (const SMushroom& mushroom : Mushrooms)
    {
        if (!mushroom.Picked)
        {
            mushroom.Show(Skipping.T());
        }
    }
}

void CLevel_23_MG::CheckWin()
{
    Over = std::ranges::all_of(Mushrooms, &SMushroom::Picked);
    if (Over)
    {
        RunAction(L"a_win_mg_b23_mg");
    }
}

void CLevel_23_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, RoomAnchor) && !Over)
    {
        RenderGrowing();
    }
    else if (kvt::EqualNoCase(entry.NameModel, BasketAnchor))
    {
        RenderBasket();
    }
}

void CLevel_23_MG::RenderGrowing() const
{
    for (const SMushroom& mushroom : Mushrooms)
    {
        mushroom.SPiece::Render();
    }
    for (const SMushroom& mushroom : Mushrooms)
    {
        mushroom.Patch.Render();
    }
    if (Current != None && Mushrooms[Current].Object)
    {
        Mushrooms[Current].Object->RenderAsOverlay(Mushrooms[Current].OverlayAmount);
    }
}

void CLevel_23_MG::RenderBasket() const
{
    if (Picking.Running()) // it comes out from behind whatever hid it
    {
        Mushrooms[Current].SPiece::Render();
    }
    for (const int i : BasketOrder)
    {
        Mushrooms[i].InBasket.Render();
    }
    if (Started)
    {
        Front.Render();
    }
}
