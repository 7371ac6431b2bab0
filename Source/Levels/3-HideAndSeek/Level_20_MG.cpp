#include "Levels/3-HideAndSeek/Level_20_MG.h"

#include "Levels/SceneKit/Scene.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_20_MG> Joins{L"Back_20_MG.xml"};

constexpr auto Id = L"B20_MG";
constexpr auto Cart = L"S_Telega";

constexpr int LastStage = 1;
constexpr float ViewHeight = 800;
constexpr float Reach = 35;                   // of a cell, for a box that is dropped
constexpr float FlightRate = 2, GrowRate = 2; // in a second
constexpr float SkipHop = 1.1f;
constexpr GlowRule Glow{2, 2, 0.7f};

}

int CLevel_20_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { Reset(); }}});
}

// Also a cart that is won looks its objects up: those of an earlier visit are gone.
void CLevel_20_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildBoxesAndGrids();
    ResetBoxes();
    Won = FindValue(L"complite_minigame_B20MG") == ZoneActive;
    for (const SStage& stage : Stages)
    {
        SetCustomRender(stage.Anchor, 1);
    }
    SetCustomRender(Cart, 1);
}

void CLevel_20_MG::Skip()
{
    if (Won || std::exchange(Skipping, true))
    {
        return;
    }
    Play(L"B20MG_Skip");
    Complete(Id);
    Hand.Reset();
    Carried = Hovered = nullptr;
    for (SStage& stage : Stages)
    {
        for (SBox& box : stage.Boxes)
        {
            box.InTray = false;
            box.OverlayAmount = 0;
            box.Flying.Start(box.GetPosition(), box.Solution, FlightRate, Path::Eased, SkipHop);
        }
    }
}

void CLevel_20_MG::Reset()
{
    if (!Won && !Skipping)
    {
        Play(L"B20MG_Reset");
        ResetBoxes();
    }
}

// ---- A frame

void CLevel_20_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (Skipping)
    {
        UpdateSkip(dt);
    }
    else if (!Won)
    {
        Step(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_20_MG::Step(float dt, const Pointer& pointer)
{
    if (Hand.Holds())
    {
        UpdateCarry(pointer);
    }
    else if (Carried)
    {
        UpdateBoxMove(dt);
    }
    else
    {
        HandlePick(pointer);
    }
    UpdateGlow(dt);
}

void CLevel_20_MG::HandlePick(const Pointer& pointer)
{
    Hovered = nullptr;
    for (SBox& box : Stages[Stage].Boxes)
    {
        if (!Hovered && pointer.Over(box.HitMesh))
        {
            Hovered = &box;
        }
        box.Raised = Hovered == &box && !pointer.Finger;
    }
    if (Hovered && pointer.OfferPress(L"cur_click"))
    {
        Take(*std::exchange(Hovered, nullptr), pointer);
    }
}

// It grows about the point where it was gripped, so that this stays under the pointer.
void CLevel_20_MG::Take(SBox& box, const Pointer& pointer)
{
    Play(L"B20MG_Yaschik_berem");
    Vec3 place = box.GetPosition();
    place.x = pointer.At.x + (place.x - pointer.At.x) / box.Scale;
    place.z = pointer.At.z + (place.z - pointer.At.z) / box.Scale;
    Carried = &box;
    box.InTray = false;
    box.Raised = true;
    box.OverlayAmount = Glow.Cap;
    box.SetScale(1);
    Stages[Stage].Room.Release(box.Cells);
    Hand.Take(place, pointer);
    if (!pointer.Finger)
    {
        box.SetPosition(place);
    }
}

void CLevel_20_MG::UpdateCarry(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    if (pointer)
    {
        const bool waitsForTap = pointer.Finger && !Hand.Dragged();
        Carried->SetPosition(waitsForTap ? Carried->Rest : Hand.Place());
    }
    if (event == CarryEvent::Drop)
    {
        Drop(pointer);
    }
    else if (event == CarryEvent::Cancel)
    {
        Play(L"B20MG_Yaschik_otpuskaem");
        FlyToRest();
    }
}

void CLevel_20_MG::Drop(const Pointer& pointer)
{
    const bool tapped = pointer.Finger && !Hand.Dragged();
    const bool placed = TryPlaceBox(tapped ? FindCellUnder(pointer) : FindCellNear(Carried->GetPosition()));
    const bool clicked = !tapped && !Hand.Dragged(); // sounds the same whether it fits or not
    Play(placed || clicked ? L"B20MG_Yaschik_vstavlyaem" : L"B20MG_Yaschik_otpuskaem");

    Detour = tapped && !placed;
    if (Detour)
    {
        Carried->Flying.Start(Carried->GetPosition(), pointer.At, FlightRate, Path::Eased);
    }
    else
    {
        FlyToRest();
    }
}

const CLevel_20_MG::SCell* CLevel_20_MG::FindCellNear(const Vec3& place) const
{
    const SCell* nearest = nullptr;
    float least = Reach;
    for (const SCell& cell : Stages[Stage].Grid)
    {
        if (cell.HitMesh && kvtmath::Distance2D(cell.HitMesh->GetPosition3D(), place) <= least)
        {
            nearest = &cell;
            least = kvtmath::Distance2D(cell.HitMesh->GetPosition3D(), place);
        }
    }
    return nearest;
}

const CLevel_20_MG::SCell* CLevel_20_MG::FindCellUnder(const Pointer& pointer) const
{
    const std::vector<SCell>& grid = Stages[Stage].Grid;
    const int cell = PickFirst(grid, pointer);
    return cell == kvt::None ? nullptr : &grid[cell];
}

// Settles where the carried box will rest: there, if it fits; where it came from, if something is in its way; on the
// cart, if it would stick out.
bool CLevel_20_MG::TryPlaceBox(const SCell* cell)
{
    const std::optional<Cupboard::Cells> cells = cell ? Cupboard::Cover(cell->Place, Carried->Size) : std::nullopt;
    if (!cells)
    {
        Carried->Rest = Carried->Tray;
        Carried->Cells.reset();
        return false;
    }
    if (!Stages[Stage].Room.HasRoomFor(*cells))
    {
        return false;
    }
    Carried->Rest = cell->HitMesh->GetPosition3D();
    Carried->Cells = *cells;
    return true;
}

void CLevel_20_MG::FlyToRest()
{
    Stages[Stage].Room.Occupy(Carried->Cells);
    Carried->InTray = Carried->Cells.none();
    Carried->Raised = false;
    Carried->Flying.Start(Carried->GetPosition(), Carried->Rest, FlightRate, Path::Eased);
}

void CLevel_20_MG::UpdateBoxMove(float dt)
{
    const bool arrives = Carried->Flying.Step(dt);
    Carried->SetPosition(Carried->Flying.Place());
    if (!arrives)
    {
        return;
    }
    if (std::exchange(Detour, false))
    {
        return FlyToRest();
    }
    Carried = nullptr;
    if (!Stages[Stage].Room.IsFull())
    {
        return;
    }
    if (Stage == LastStage)
    {
        return Win();
    }
    Stage++;
    RunAction(L"a_change_level_B20_MG");
}

void CLevel_20_MG::UpdateGlow(float dt)
{
    for (SBox& box : Stages[Stage].Boxes)
    {
        StepGlow(box.OverlayAmount, box.Raised, dt, Glow);
        float scale = box.Scale;
        Approach(scale, box.InTray && !box.Raised ? SBox::TrayScale : 1, GrowRate * dt);
        const bool onCart = box.InTray && Carried != &box;
        onCart ? box.SetScaleOnCart(scale) : box.SetScale(scale);
    }
}

void CLevel_20_MG::UpdateSkip(float dt)
{
    bool arrived = false; // all at once
    for (SStage& stage : Stages)
    {
        for (SBox& box : stage.Boxes)
        {
            arrived = box.Flying.Step(dt);
            box.SetPosition(box.Flying.Place());
            box.SetScale(std::max(box.Scale, std::lerp(SBox::TrayScale, 1.f, box.Flying.T())));
        }
    }
    if (arrived)
    {
        Skipping = false;
        Win();
    }
}

void CLevel_20_MG::Win()
{
    Won = true;
    Complete(Id);
    RunAction(L"a_win_minigame_B20MG");
}

// ---- Its picture. After the win only the cart is left: the script shows the rest.

void CLevel_20_MG::RenderEntry(SBackObject& entry)
{
    for (int stage = 0; stage < std::ssize(Stages); stage++)
    {
        if (kvt::EqualNoCase(entry.NameModel, Stages[stage].Anchor))
        {
            return Won ? void() : RenderCupboard(entry, stage);
        }
    }
    CBaseLevel::RenderEntry(entry);
    if (!Won && kvt::EqualNoCase(entry.NameModel, Cart))
    {
        RenderCart();
    }
}

void CLevel_20_MG::RenderCupboard(SBackObject& entry, int stage)
{
    if (stage == Stage)
    {
        CBaseLevel::RenderEntry(entry);
    }
    for (const SBox& box : Stages[stage].Boxes)
    {
        if (!box.InTray && &box != Hovered && &box != Carried)
        {
            box.Render();
        }
    }
}

void CLevel_20_MG::RenderCart() const
{
    for (const SBox& box : Stages[Stage].Boxes)
    {
        if (box.InTray && &box != Hovered && &box != Carried)
        {
            box.Render();
        }
    }
    if (const SBox* lifted = Carried ? Carried : Hovered)
    {
        lifted->Render();
    }
}
