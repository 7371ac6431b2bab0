#include "Levels/3-HideAndSeek/Level_18_MG.h"

#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"

#include <algorithm>

using kvt::None;

namespace {

const SceneClass<CLevel_18_MG> Joins{L"Back_18_MG.xml"};

constexpr auto Id = L"B18_MG";
constexpr auto Active = L"active_mg_b18_mg";
constexpr auto Anchor = L"S_MebelShesterenki_02";

constexpr int Hollow = 7;        // the chip with the slip in it
constexpr float Cupboard = -617; // x at which a board is out of sight
constexpr float Rate = 2;        // moves in a second
constexpr float HopHeight = 1.5f;
constexpr GlowRule Glow{2, 2, 0.5f};

}

int CLevel_18_MG::OnActionEvent(Str name, int type)
{
    const auto askForReset = [this] {
        Play(L"B18MG_Reset");
        ResetWanted = true;
    };
    return RunEvent(
        name, type,
        {{L"a_back_start", [this] { Start(); }}, {L"a_skip", [this] { Skip(); }}, {L"a_reload_minigame", askForReset}});
}

void CLevel_18_MG::Start()
{
    TapCamera(*this);
    BuildBoard();
    ResetBoard();
    SetCustomRender(Anchor, 1);
    State = FindValue(Active) == ZoneActive ? EState::Playing : EState::Waiting;
}

// The script runs the win list when the slip has landed.
void CLevel_18_MG::Skip()
{
    if (State == EState::Finished)
    {
        return;
    }
    Land();
    Play(L"B18MG_Skip");
    ClaimSolution();
    Finish();
}

void CLevel_18_MG::BuildBoard()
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
}

void CLevel_18_MG::ResetBoard()
{
    Rack = {};
    Selected = None;
    ResetWanted = false;
    State = EState::Playing;
    ShowShadows(1);
    for (CFlyingPiece& plank : Planks)
    {
        plank.Put(plank.GetHome());
    }
    for (CFlyingPiece& chip : Chips)
    {
        chip.Put(chip.GetHome());
    }
}

// What moves goes on without a pointer: that is gone whenever the mouse is over the panel.
void CLevel_18_MG::UpdateLogic(float dt, Cursor cursor)
{
    const Pointer pointer(*this, cursor);
    if (pointer.Pressed) // who clicks on need not wait for the last chip
    {
        Land();
    }
    if (State == EState::Waiting)
    {
        State = FindValue(Active) == ZoneActive ? EState::Playing : EState::Waiting;
    }
    else if (State == EState::Playing || State == EState::Solved)
    {
        ResetWanted ? ResetBoard() : HandleInput(dt, pointer);
    }
    else if (StepFlights(dt))
    {
        Arrive();
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_18_MG::Land()
{
    while (State == EState::Hopping || State == EState::Settling || State == EState::Gathering)
    {
        StepFlights(1 / Rate);
        Arrive();
    }
}

void CLevel_18_MG::HandleInput(float dt, const Pointer& pointer)
{
    Selected = LightNearest(Chips, pointer, dt, Glow, [this](int chip) { return Rack.CanMove(chip); });
    if (Selected == None || !pointer.OfferPress(L"cur_click"))
    {
        return;
    }
    Play(L"B18MG_Klik_po_fishke");
    if (State == EState::Playing)
    {
        Hop(Selected);
    }
    else if (Selected == Hollow)
    {
        Finish();
        RunAction(L"a_final_b18_mg");
    }
}

void CLevel_18_MG::Hop(int chip)
{
    Rack.Move(chip);
    Settle();
    const int top = Rack.PlaceOf(chip) / TallyRack::PerBoard * TallyRack::PerBoard;
    Chips[chip].FlyTo(Places[top], Rate, HopHeight);
    State = EState::Hopping;
}

void CLevel_18_MG::Settle()
{
    for (int chip = 0; chip < TallyRack::ChipCount; chip++)
    {
        if (const kvtmath::Vec3& place = Places[Rack.PlaceOf(chip)];
            kvtmath::Distance2D(place, Chips[chip].GetPlace()) > 0)
        {
            Chips[chip].FlyTo(place, Rate);
        }
    }
    State = EState::Settling;
}

void CLevel_18_MG::Gather()
{
    ClaimSolution();
    for (int board = 0; board < TallyRack::BoardCount; board++)
    {
        SlideBoard(board, board == TallyRack::Tray ? Slip.GetHome().x : Cupboard);
    }
    State = EState::Gathering;
}

void CLevel_18_MG::Finish()
{
    Slip.Put(Chips[Hollow].GetPlace());
    Slip.FlyTo(Slip.GetHome(), Rate, HopHeight);
    for (int board = 0; board < TallyRack::BoardCount; board++)
    {
        SlideBoard(board, Cupboard);
    }
    State = EState::Finished;
}

void CLevel_18_MG::ClaimSolution()
{
    ShowShadows(0, L"1.0");
    Complete(Id);
}

// The shadows of the boards cannot slide with them.
void CLevel_18_MG::ShowShadows(int visible, Str fade)
{
    SetObjectVisible(L"S_TenPlanki_01_Sglaj", visible, fade);
    SetObjectVisible(L"S_TenPlanki_02_Sglaj", visible, fade);
}

void CLevel_18_MG::SlideBoard(int board, float x)
{
    const auto slide = [x](CFlyingPiece& piece) { piece.FlyTo({x, 0, piece.GetPlace().z}, Rate); };
    slide(Planks[board]);
    for (int chip = 0; chip < TallyRack::ChipCount; chip++)
    {
        if (Rack.PlaceOf(chip) / TallyRack::PerBoard == board)
        {
            slide(Chips[chip]);
        }
    }
}

bool CLevel_18_MG::StepFlights(float dt)
{
    bool flying = false;
    const auto step = [&](CFlyingPiece& piece) {
        piece.Step(dt);
        flying |= piece.IsFlying();
    };
    std::ranges::for_each(Planks, step);
    std::ranges::for_each(Chips, step);
    step(Slip);
    return !flying;
}

void CLevel_18_MG::Arrive()
{
    if (State == EState::Hopping)
    {
        Rack.IsSolved() ? Gather() : Settle();
    }
    else if (State == EState::Settling)
    {
        State = EState::Playing;
    }
    else if (State == EState::Gathering)
    {
        State = EState::Solved;
    }
}

void CLevel_18_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        RenderPieces();
    }
}

void CLevel_18_MG::RenderPieces() const
{
    std::ranges::for_each(Planks, &CFlyingPiece::Render);
    if (State == EState::Waiting)
    {
        return;
    }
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
    if (State == EState::Finished)
    {
        Slip.Render();
    }
}
