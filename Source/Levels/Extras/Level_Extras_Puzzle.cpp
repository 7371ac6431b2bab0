#include "Levels/Extras/Level_Extras_Puzzle.h"

#include "Interface/Windows/ExtrasMenuExt.h"
#include "Levels/Extras/BonusRecord.h"
#include "Levels/SceneKit/Scene.h"

#include <numeric>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_Extras_Puzzle> Joins{L"Back_Extras_Puzzle.xml"};

// What lies is drawn after the one, what is lifted after the other.
constexpr auto Board = L"S_Window", Pins = L"S_Poziciya";
constexpr int Posters = 7, Merit = 21;

// The pieces that begin in each other's places, from 1 as in the drawing.
constexpr std::pair<int, int> Swapped[] = {{1, 4},   {2, 5},   {3, 6},   {7, 10},  {8, 11},  {9, 12},  {13, 16},
                                           {14, 17}, {15, 18}, {19, 20}, {21, 23}, {22, 24}, {25, 26}, {27, 28},
                                           {29, 32}, {30, 33}, {31, 34}, {35, 36}, {37, 39}, {38, 40}};

constexpr float FlightRate = 3.5f; // in a second
constexpr float ArcHeight = 0.3f;  // of the distance
constexpr float HoverGlow = 0.45f, SkipGlow = 0.3f;
constexpr Vec3 PlacedTint{0.88f, 1, 0.82f}; // light: a shade would make the poster gloomier with each piece

int GetPoster()
{
    return g_pExtrasMenuExt ? g_pExtrasMenuExt->GetPuzzleNumber() : 1;
}

}

CLevel_Extras_Puzzle::CLevel_Extras_Puzzle()
    : CLevelPuzzle({{Board}, {Pins}}, {.ResetSound = L"Extras_P_Reset",
                                       .SkipSound = L"Extras_P_SKIP",
                                       .WinLists = {L"a_final_effect_b15mg3"},
                                       .WinsAfterSkip = true})
{}

void CLevel_Extras_Puzzle::Start()
{
    const int poster = GetPoster();
    for (int i = 0; i < PieceCount; i++)
    {
        Pieces[i] = {CFlyingPiece(Model(*this, L"Puzzle_%d_%.2d", poster, i + 1),
                                  Mesh(*this, L"Puzzle_%d_%.2d_T", poster, i + 1))};
    }
    std::iota(DrawOrder.begin(), DrawOrder.end(), 0);
    Frame = {Model(*this, L"Puzzle_sel")};
    Started = false;
    Reset();
}

void CLevel_Extras_Puzzle::Event(Str name)
{
    Started |= kvt::EqualNoCase(name, L"a_start_minigame_b15mg3");
}

void CLevel_Extras_Puzzle::Skip()
{
    Selected = None;
    for (int i = 0; i < PieceCount; i++)
    {
        SendTo(i, i);
        Pieces[i].OverlayAmount = SkipGlow;
    }
}

void CLevel_Extras_Puzzle::Reset()
{
    for (const auto& [one, other] : Swapped)
    {
        Pieces[one - 1].Slot = other - 1;
        Pieces[other - 1].Slot = one - 1;
    }
    for (SJigsawPiece& piece : Pieces)
    {
        piece.Put(Pieces[piece.Slot].GetHome());
        piece.Arc = {};
        piece.OverlayAmount = 0;
        piece.Placed = false;
    }
    Selected = None;
}

void CLevel_Extras_Puzzle::Step(float, const Pointer& pointer)
{
    const int hovered = PickFirst(Pieces, pointer, [this](int piece) { return !Pieces[piece].Arc.Running(); });
    if (hovered != None && !Pieces[hovered].Placed)
    {
        Pieces[hovered].OverlayAmount = HoverGlow;
        if (pointer.Released)
        {
            ClickPiece(hovered);
        }
    }
    if (pointer.RightReleased)
    {
        Selected = None;
    }
}

void CLevel_Extras_Puzzle::ClickPiece(int piece)
{
    PlaySound(L"Extras_P_Klikaem_po_pazlu");
    if (Selected == None)
    {
        Selected = piece;
        return;
    }
    const int other = std::exchange(Selected, None);
    if (other != piece)
    {
        PlaySound(L"Extras_P_Dva_pazla_mennyayutsya");
        const int slot = Pieces[piece].Slot;
        SendTo(piece, Pieces[other].Slot);
        SendTo(other, slot);
        BringToFront(piece);
        BringToFront(other);
    }
}

// Each bulges to its own left, so two that change places pass each other.
void CLevel_Extras_Puzzle::SendTo(int piece, int slot)
{
    SJigsawPiece& sent = Pieces[piece];
    const Vec3 target = Pieces[slot].GetHome(), way = target - sent.GetPlace();
    sent.Slot = slot;
    sent.Bulge = Vec3{-way.z, 0, way.x} * ArcHeight;
    sent.Arc.Start(sent.GetPlace(), target, FlightRate);
}

void CLevel_Extras_Puzzle::BringToFront(int piece)
{
    const auto place = std::ranges::find(DrawOrder, piece);
    std::rotate(place, place + 1, DrawOrder.end());
}

// She may click the others while two change places. Only a skip is waited for.
bool CLevel_Extras_Puzzle::Move(float dt)
{
    for (int i = 0; i < PieceCount; i++)
    {
        if (Pieces[i].Arc.Running())
        {
            MovePiece(i, dt);
        }
    }
    return IsOver() && std::ranges::any_of(Pieces, [](const SJigsawPiece& piece) { return piece.Arc.Running(); });
}

void CLevel_Extras_Puzzle::MovePiece(int index, float dt)
{
    SJigsawPiece& piece = Pieces[index];
    const bool arrives = piece.Arc.Step(dt);
    const float t = piece.Arc.T();
    piece.Put(piece.Arc.Place() + piece.Bulge * (4 * t * (1 - t)));
    piece.Placed = arrives && piece.Slot == index;
    if (piece.Placed && !IsOver())
    {
        PlaySound(L"Extras_P_Pazl_popal");
    }
}

bool CLevel_Extras_Puzzle::IsSolved() const
{
    return std::ranges::all_of(Pieces, &SJigsawPiece::Placed);
}

void CLevel_Extras_Puzzle::OnWin()
{
    RecordBonus(TempPlayer.BonusPuzzlesDone, GetPosterRecord(GetPoster()), Posters, Merit);
}

void CLevel_Extras_Puzzle::StepAlways(float dt)
{
    for (int i = 0; i < PieceCount; i++)
    {
        if (i != Selected)
        {
            Approach(Pieces[i].OverlayAmount, 0, dt);
        }
    }
}

void CLevel_Extras_Puzzle::DrawPieces(const Anchor& anchor)
{
    anchor.Is(Board) ? DrawLying() : DrawLifted();
}

void CLevel_Extras_Puzzle::DrawLying() const
{
    for (const int index : DrawOrder)
    {
        const SJigsawPiece& piece = Pieces[index];
        if (piece.Arc.Running())
        {
            continue;
        }
        piece.Render();
        if (piece.Placed && !IsOver()) // the tint tells what is left to do; the finished poster has none
        {
            piece.RenderTinted(PlacedTint);
        }
    }
}

void CLevel_Extras_Puzzle::DrawLifted() const
{
    if (Selected != None)
    {
        const SJigsawPiece& piece = Pieces[Selected];
        if (piece.Object)
        {
            piece.Object->RenderAsOverlay(piece.OverlayAmount);
        }
        Frame.SetPosition3D(piece.GetPlace());
        Frame.Render();
    }
    for (const int index : DrawOrder)
    {
        if (Pieces[index].Arc.Running())
        {
            Pieces[index].SPiece::Render();
        }
    }
}
