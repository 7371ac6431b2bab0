#include "Levels/3-HideAndSeek/Level_20_MG.h"

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_20_MG> Joins{L"Back_20_MG.xml"};

constexpr auto Won = L"complite_minigame_B20MG";
constexpr const wchar_t* CupboardAnchors[] = {L"S_Setka2", L"S_Setka1"};
constexpr auto CartAnchor = L"S_Telega";

constexpr int LastStage = 1;
constexpr float Reachable = 35;               // of a cell, for a box that is dropped
constexpr float FlightRate = 2, GrowRate = 2; // in a second
constexpr float SkipHop = 1.1f;
constexpr GlowRule Glow{2, 2, 0.7f};

}

CLevel_20_MG::CLevel_20_MG()
    : CLevelPuzzle({{CupboardAnchors[0], Anchor::Alone}, {CupboardAnchors[1], Anchor::Alone}, {CartAnchor}},
                   {.Id = L"B20_MG",
                    .ResetSound = L"B20MG_Reset",
                    .SkipSound = L"B20MG_Skip",
                    .WinLists = {L"a_win_minigame_B20MG"},
                    .WinsAfterSkip = true,
                    .ViewHeight = 800})
{}

void CLevel_20_MG::Start()
{
    for (int stage = 0; stage <= LastStage; stage++)
    {
        BuildStage(stage);
        Stages[stage].Lines = {GetStaticObject(CupboardAnchors[stage])};
    }
    Stage = 0;
    Current = nullptr;
    Hand.Reset();
}

bool CLevel_20_MG::IsActive() const
{
    return !IsOpen(Won);
}

void CLevel_20_MG::Skip()
{
    Hand.Reset();
    Current = nullptr;
    for (SStage& stage : Stages)
    {
        for (SBox& box : stage.Boxes)
        {
            box.Cells.set(); // none is left on the cart
            box.Rest = box.GetHome();
            box.FlyTo(box.Rest, FlightRate, SkipHop, Path::Eased);
        }
    }
}

// ---- A frame

// One that a finger's tap has sent where it does not fit comes back from there.
bool CLevel_20_MG::Move(float dt)
{
    bool fly = false;
    for (SStage& stage : Stages)
    {
        fly |= FlyAll(stage.Boxes, dt, [](SBox& box) {
            if (kvtmath::Distance2D(box.GetPlace(), box.Rest) > 0)
            {
                box.FlyTo(box.Rest, FlightRate, 0, Path::Eased);
            }
        });
    }
    if (!fly && !IsOver() && Stage != LastStage && Stages[Stage].Room.IsFull())
    {
        Stage++;
        RunAction(L"a_change_level_B20_MG");
    }
    return fly;
}

bool CLevel_20_MG::IsSolved() const
{
    return Stage == LastStage && Stages[Stage].Room.IsFull();
}

void CLevel_20_MG::StepAlways(float dt)
{
    for (SStage& stage : Stages)
    {
        for (SBox& box : stage.Boxes)
        {
            StepGlow(box.OverlayAmount, &box == Current, dt, Glow);
            float scale = box.Scale;
            Approach(scale, box.Cells.none() && &box != Current ? SBox::CartScale : 1, GrowRate * dt);
            const bool onCart = box.Cells.none() && !box.IsFlying() && !(&box == Current && Hand.Holds());
            onCart ? box.SetScaleOnCart(scale) : box.SetScale(scale);
        }
    }
}

void CLevel_20_MG::Step(float /*dt*/, const Pointer& pointer)
{
    Hand.Holds() ? UpdateCarry(pointer) : Reach(pointer);
}

void CLevel_20_MG::Reach(const Pointer& pointer)
{
    std::vector<SBox>& boxes = Stages[Stage].Boxes;
    const int hovered = PickFirst(boxes, pointer);
    Current = hovered == kvt::None ? nullptr : &boxes[hovered];
    if (Current && pointer.OfferPress(L"cur_click"))
    {
        Take(pointer);
    }
    else if (pointer.Finger)
    {
        Current = nullptr;
    }
}

// It grows about the point where it was gripped, so that this stays under the pointer.
void CLevel_20_MG::Take(const Pointer& pointer)
{
    PlaySound(L"B20MG_Yaschik_berem");
    if (Current->Voice)
    {
        PlaySound(Current->Voice);
    }
    Vec3 place = Current->GetPlace();
    place.x = pointer.At.x + (place.x - pointer.At.x) / Current->Scale;
    place.z = pointer.At.z + (place.z - pointer.At.z) / Current->Scale;
    Current->OverlayAmount = Glow.Cap;
    Current->SetScale(1);
    Current->Put(pointer.Finger ? Current->GetPlace() : place);
    Stages[Stage].Room.Release(Current->Cells);
    Hand.Take(place, pointer);
}

void CLevel_20_MG::UpdateCarry(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    const bool tapped = pointer.Finger && !Hand.Dragged();
    Current->Put(tapped ? Current->Rest : Hand.Place());
    if (event == CarryEvent::Drop)
    {
        Drop(pointer);
    }
    else if (event == CarryEvent::Cancel)
    {
        PlaySound(L"B20MG_Yaschik_otpuskaem");
        Stages[Stage].Room.Occupy(Current->Cells);
        Current->FlyTo(Current->Rest, FlightRate, 0, Path::Eased);
        Current = nullptr;
    }
}

void CLevel_20_MG::Drop(const Pointer& pointer)
{
    SBox& box = *std::exchange(Current, nullptr);
    const bool tapped = pointer.Finger && !Hand.Dragged();
    const bool fits = FindRoom(box, tapped ? FindCellUnder(pointer) : FindCellNear(box.GetPlace()));
    const bool clicked = !tapped && !Hand.Dragged(); // sounds the same whether it fits or not
    PlaySound(fits || clicked ? L"B20MG_Yaschik_vstavlyaem" : L"B20MG_Yaschik_otpuskaem");
    Stages[Stage].Room.Occupy(box.Cells);
    box.FlyTo(tapped && !fits ? pointer.At : box.Rest, FlightRate, 0, Path::Eased);
}

const CLevel_20_MG::SCell* CLevel_20_MG::FindCellNear(const Vec3& place) const
{
    const SCell* nearest = nullptr;
    float least = Reachable;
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

// Settles where the box will rest: there, if it fits; where it came from, if something is in its way; on the cart, if
// it would stick out.
bool CLevel_20_MG::FindRoom(SBox& box, const SCell* cell) const
{
    const std::optional<Cupboard::Cells> cells = cell ? Cupboard::Cover(cell->Place, box.Size) : std::nullopt;
    if (!cells)
    {
        box.Rest = box.OnCart;
        box.Cells.reset();
        return false;
    }
    if (!Stages[Stage].Room.HasRoomFor(*cells))
    {
        return false;
    }
    box.Rest = cell->HitMesh->GetPosition3D();
    box.Cells = *cells;
    return true;
}

// ---- Its picture. After the win only the cart is left: the script shows the rest.

void CLevel_20_MG::DrawPieces(const Anchor& anchor)
{
    if (!IsActive())
    {
        return;
    }
    if (anchor.Is(CartAnchor))
    {
        return DrawCart();
    }
    DrawCupboard(anchor.Is(CupboardAnchors[0]) ? 0 : 1);
}

void CLevel_20_MG::DrawCupboard(int stage) const
{
    if (stage == Stage)
    {
        Stages[stage].Lines.Render();
    }
    for (const SBox& box : Stages[stage].Boxes)
    {
        if (box.Cells.any() && !IsInTheAir(box))
        {
            box.Render();
        }
    }
}

void CLevel_20_MG::DrawCart() const
{
    const std::vector<SBox>& boxes = Stages[Stage].Boxes;
    for (const SBox& box : boxes)
    {
        if (box.Cells.none() && !IsInTheAir(box))
        {
            box.Render();
        }
    }
    for (const SBox& box : boxes)
    {
        if (IsInTheAir(box) && &box != Current)
        {
            box.Render();
        }
    }
    if (Current)
    {
        Current->Render();
    }
}
