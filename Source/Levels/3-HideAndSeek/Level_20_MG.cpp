#include "Levels/3-HideAndSeek/Level_20_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvtmath::Vec3;

// ---- The rules

Cupboard::Cupboard(std::span<const SShelf> shelves)
{
    for (int row = 0; row < std::ssize(shelves); row++)
    {
        for (int column = shelves[row].First; column <= shelves[row].Last; column++)
        {
            Free.set(row * Columns + column);
        }
    }
}

std::optional<Cupboard::Cells> Cupboard::Cover(SPlace place, SSize size)
{
    const int lowestRow = place.Row - size.Height + 1;
    if (lowestRow < 0 || place.Column + size.Width > Columns)
    {
        return {};
    }
    Cells cells;
    for (int row = lowestRow; row <= place.Row; row++)
    {
        for (int column = place.Column; column < place.Column + size.Width; column++)
        {
            cells.set(row * Columns + column);
        }
    }
    return cells;
}

// ---- The scene

namespace {

const SceneClass<CLevel_20_MG> Joins{L"Back_20_MG.xml"};

constexpr auto Id = L"B20_MG";
constexpr auto Cart = L"S_Telega";

struct SLoad // a box, and its place on the cart
{
    float X, Z;
    Cupboard::SSize Size;
};

constexpr SLoad Crates[] = {
    {-300, 14, {2, 1}},  {-390, -140, {5, 2}}, {-390, 15, {3, 5}},  {-300, -15, {2, 4}},
    {-270, 224, {1, 5}}, {-330, 134, {2, 2}},  {-390, 164, {2, 3}}, {-390, 224, {4, 1}},
    {-330, 254, {3, 1}}, {-390, 254, {1, 1}},  {-390, 74, {1, 2}},  {-390, 194, {2, 1}},
    {-390, 284, {3, 1}}, {-360, 253, {1, 1}},  {-330, 194, {2, 2}}, {-360, 74, {4, 2}},
};
constexpr SLoad Parcels[] = {
    {-390, -50, {2, 4}}, {-270, -110, {1, 2}}, {-330, -110, {2, 2}}, {-270, -170, {1, 1}}, {-390, -170, {4, 1}},
    {-330, -80, {3, 1}}, {-330, -20, {2, 1}},  {-390, 10, {2, 2}},   {-330, -50, {2, 1}},
};
constexpr Cupboard::SShelf TallCupboard[] = {{0, 9}, {0, 9}, {0, 9}, {0, 9}, {0, 9}, {0, 9}, {2, 9}, {4, 9}, {6, 9}};
constexpr Cupboard::SShelf LowCupboard[] = {{0, 9}, {0, 7}, {0, 5}, {0, 3}, {0, 1}};

constexpr struct
{
    int Number; // in the names of its objects
    const wchar_t* Anchor;
    std::span<const Cupboard::SShelf> Shelves;
    std::span<const SLoad> Loads;
} Plans[] = {{2, L"S_Setka2", TallCupboard, Crates}, {1, L"S_Setka1", LowCupboard, Parcels}};

constexpr int LastStage = 1;
constexpr float TrayY = 50, TrayScale = 0.5f;
constexpr float Reach = 35;                   // of a cell, for a box that is dropped
constexpr float FlightRate = 2, GrowRate = 2; // in a second
constexpr float SkipHop = 1.1f;
constexpr GlowRule Glow{2, 2, 0.7f};

}

Vec3 CLevel_20_MG::SBox::GetPosition() const
{
    return HitMesh ? HitMesh->GetPosition3D() : Vec3{};
}

void CLevel_20_MG::SBox::SetPosition(const Vec3& place) const
{
    if (Object && HitMesh)
    {
        PlaceAll(place, Object, HitMesh, Shadow);
    }
}

void CLevel_20_MG::SBox::SetScale(float scale)
{
    Scale = scale;
    ScaleAll(scale, Object, HitMesh, Shadow);
}

void CLevel_20_MG::SBox::Render() const
{
    if (HitMesh)
    {
        SOverlayPiece::Render();
    }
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
    TapCamera(*this, 800);
    BuildBoxesAndGrids();
    ResetBoxes();
    Won = FindValue(L"complite_minigame_B20MG") == ZoneActive;
    for (const auto& plan : Plans)
    {
        SetCustomRender(plan.Anchor, 1);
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

// The drawing has the boxes in their solved places.
void CLevel_20_MG::BuildBoxesAndGrids()
{
    for (int i = 0; i < std::ssize(Stages); i++)
    {
        const auto& plan = Plans[i];
        SStage& stage = Stages[i] = SStage();
        for (const SLoad& load : plan.Loads)
        {
            SBox& box = stage.Boxes.emplace_back();
            const int number = int(stage.Boxes.size());
            box.Object = Model(*this, L"S_Box_%d_%d", plan.Number, number);
            box.Shadow = Model(*this, L"S_Shadow_%d_%d", plan.Number, number);
            box.HitMesh = Mesh(*this, L"TM_B20MG_Box_%d_%d", plan.Number, number);
            box.Size = load.Size;
            box.Tray = {load.X, TrayY, load.Z};
            box.Solution = box.GetPosition();
        }
        for (int row = 0; row < std::ssize(plan.Shelves); row++)
        {
            for (int column = plan.Shelves[row].First; column <= plan.Shelves[row].Last; column++)
            {
                const int number = int(stage.Grid.size()) + 1;
                stage.Grid.push_back({{row, column}, Mesh(*this, L"TM_B20MG_Setka%d_%.2d", plan.Number, number)});
            }
        }
    }
}

void CLevel_20_MG::ResetBoxes()
{
    Stage = 0;
    Hand.Reset();
    Carried = Hovered = nullptr;
    Detour = Skipping = false;
    for (int i = 0; i < std::ssize(Stages); i++)
    {
        Stages[i].Room = Cupboard(Plans[i].Shelves);
        for (SBox& box : Stages[i].Boxes)
        {
            box.Rest = box.Tray;
            box.Cells.reset();
            box.InTray = true;
            box.Raised = false;
            box.OverlayAmount = 0;
            box.SetPosition(box.Tray);
            box.SetScale(TrayScale);
        }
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
    if (!Hovered)
    {
        return;
    }
    pointer.Look(L"cur_click");
    if (pointer.Pressed)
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
    const auto cell = std::ranges::find_if(grid, [&](const SCell& one) { return pointer.Over(one.HitMesh); });
    return cell == grid.end() ? nullptr : &*cell;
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
        Approach(scale, box.InTray && !box.Raised ? TrayScale : 1, GrowRate * dt);
        box.SetScale(scale);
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
            box.SetScale(std::max(box.Scale, std::lerp(TrayScale, 1.f, box.Flying.T())));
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
        if (kvt::EqualNoCase(entry.NameModel, Plans[stage].Anchor))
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
