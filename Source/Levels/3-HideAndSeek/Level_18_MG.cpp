#include "Levels/3-HideAndSeek/Level_18_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CLevel_18_MG> Joins{L"Back_18_MG.xml"};

constexpr auto Id = L"B18_MG";
constexpr auto DoesNotFit = L"a_does_not_fit_b18_mg"; // though the tray is full
constexpr auto Fits = L"a_fits_b18_mg", FirstRules = L"a_panel_B14Tally";

constexpr int Hollow = 7;        // the chip with the slip in it
constexpr float Cupboard = -617; // x at which a board is out of sight
constexpr float Rate = 2;        // moves in a second
constexpr float HopHeight = 1.5f;
constexpr float UnrollRate = 3; // of the slip, in a second
constexpr GlowRule Glow{2, 2, 0.5f};

}

// The script runs the win list after a skip, when the slip has landed.
CLevel_18_MG::CLevel_18_MG()
    : CLevelPuzzle({{L"S_MebelShesterenki_02"}}, {.Id = Id,
                                                  .Active = L"active_mg_b18_mg",
                                                  .ResetSound = L"B18MG_Reset",
                                                  .SkipSound = L"B18MG_Skip",
                                                  .ResetWaits = true,
                                                  .WinLists = {L"a_final_b18_mg"}})
{}

void CLevel_18_MG::Start()
{
    for (int board = 0; board < TallyRack::BoardCount; board++)
    {
        Planks[board] = CFlyingPiece(Model(*this, L"S_Planka_%.2d", board + 1));
        for (int slot = 0; slot < TallyRack::PerBoard; slot++)
        {
            const int number = board * TallyRack::PerBoard + slot;
            const bool isChip = board != TallyRack::Tray; // the tray's meshes only mark its places
            const CFlyingPiece piece(isChip ? Model(*this, L"S_Fishka%d_%.2d", board + 1, slot + 1) : nullptr,
                                     Mesh(*this, L"TM_B18Fishka%d_%.2d", board + 1, slot + 1));
            Places[number] = piece.GetHome();
            if (isChip)
            {
                Chips[number] = piece;
            }
        }
    }
    Slip = CFlyingPiece(Model(*this, L"A_OkoshkoFinal"));
    Rack = {};
    Selected = None;
    Cleared = Rattles = false;
    ShowShadows(1);
}

void CLevel_18_MG::Reset()
{
    if (Rattles) // Ibby and the panel speak of the solved boards
    {
        ClearTips(true);
        RunAction(FirstRules);
    }
    Start();
}

bool CLevel_18_MG::Move(float dt)
{
    Slip.Step(dt);
    Approach(Unrolled, IsOver() ? 1.f : 0.f, UnrollRate * dt);
    const bool boards = FlyAll(Planks, dt);
    const bool chips = FlyAll(Chips, dt, [this](const CFlyingPiece& chip) { SendToPlace(int(&chip - Chips.data())); });
    if (boards || chips)
    {
        return true;
    }
    if (!Cleared && Rack.IsSolved())
    {
        Clear();
    }
    return Planks[TallyRack::Tray].IsFlying();
}

void CLevel_18_MG::Step(float dt, const Pointer& pointer)
{
    if (Cleared && !IsOver() && !std::exchange(Rattles, true))
    {
        RunAction(Fits);
    }
    Selected = LightNearest(Chips, pointer, dt, Glow, [this](int chip) { return Rack.CanMove(chip); });
    if (Selected == None)
    {
        RefusePress(pointer);
        return;
    }
    if (!pointer.OfferPress(L"cur_click"))
    {
        return;
    }
    PlaySound(L"B18MG_Klik_po_fishke");
    if (!Cleared)
    {
        MoveTally(Selected);
    }
    else if (Selected == Hollow)
    {
        LetSlipOut();
        Win();
    }
}

// Over a chip that cannot move: its board has lent another.
void CLevel_18_MG::RefusePress(const Pointer& pointer)
{
    if (!Cleared && PickNearest(Chips, pointer) != None && pointer.OfferPress(L"cur_click"))
    {
        Comment(*this, L"lent");
    }
}

// It hops to the top of its new board and sinks as far as it can, while the others make room or close up.
void CLevel_18_MG::MoveTally(int chip)
{
    Rack.Move(chip);
    for (int other = 0; other < TallyRack::ChipCount; other++)
    {
        SendToPlace(other);
    }
    const int top = Rack.PlaceOf(chip) / TallyRack::PerBoard * TallyRack::PerBoard;
    Chips[chip].FlyTo(Places[top], Rate, HopHeight);
    if (Rack.IsFull() && !Rack.IsSolved())
    {
        RunAction(DoesNotFit);
    }
}

void CLevel_18_MG::SendToPlace(int chip)
{
    const kvtmath::Vec3& place = Places[Rack.PlaceOf(chip)];
    if (!Cleared && kvtmath::Distance2D(place, Chips[chip].GetPlace()) > 0)
    {
        Chips[chip].FlyTo(place, Rate);
    }
}

// The tray comes to the middle, and the other boards go.
void CLevel_18_MG::Clear()
{
    Complete(Id);
    Cleared = true;
    ShowShadows(0, L"1.0");
    for (int board = 0; board < TallyRack::BoardCount; board++)
    {
        SlideBoard(board, board == TallyRack::Tray ? Slip.GetHome().x : Cupboard);
    }
}

void CLevel_18_MG::LetSlipOut()
{
    Cleared = true;
    ShowShadows(0, L"1.0");
    Slip.Put(Chips[Hollow].GetPlace());
    Slip.FlyTo(Slip.GetHome(), Rate, HopHeight);
    for (int board = 0; board < TallyRack::BoardCount; board++)
    {
        SlideBoard(board, Cupboard);
    }
}

void CLevel_18_MG::SlideBoard(int board, float x)
{
    const auto slide = [x](CFlyingPiece& piece, const kvtmath::Vec3& place) { piece.FlyTo({x, 0, place.z}, Rate); };
    slide(Planks[board], Planks[board].GetHome());
    for (int chip = 0; chip < TallyRack::ChipCount; chip++)
    {
        if (const int place = Rack.PlaceOf(chip); place / TallyRack::PerBoard == board)
        {
            slide(Chips[chip], Places[place]);
        }
    }
}

// The shadows of the boards cannot slide with them.
void CLevel_18_MG::ShowShadows(int visible, Str fade)
{
    SetObjectVisible(L"S_TenPlanki_01_Sglaj", visible, fade);
    SetObjectVisible(L"S_TenPlanki_02_Sglaj", visible, fade);
}

void CLevel_18_MG::DrawPieces(const Anchor&)
{
    std::ranges::for_each(Planks, &CFlyingPiece::Render);
    for (int chip = 0; chip < TallyRack::ChipCount; chip++)
    {
        if (chip != Selected)
        {
            Chips[chip].Render();
        }
    }
    if (Selected != None)
    {
        Chips[Selected].Render();
    }
    if (IsOver())
    {
        ScaleAll(Unrolled, Slip.Object);
        Slip.SetAlpha(Unrolled);
        Slip.Render();
    }
}
