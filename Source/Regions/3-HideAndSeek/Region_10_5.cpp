#include "Regions/3-HideAndSeek/Region_10_5.h"

#include "Levels/SceneKit/Hurry.h"
#include "Levels/SceneKit/Pieces.h"
#include "Logic/BaseEpisod.h"
#include "Logic/Logic.h"
#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_10_5> Joins{L"Back_10_Hog_reg_5.xml"};

constexpr auto Active = L"active_minigame_Back_10_Hog_reg_5";
constexpr auto Rim = L"S_Osnova";

constexpr Vec3 ParkingPlace{181, 0, -193};   // the last place, on which no tile is at home
constexpr float SlideRate = 4, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;
constexpr GlowRule Glow{2, 2, 0.5f};

bool IsReleased()
{
    return FindValue(Active) == ZoneActive && CurrentLogic().GetLogicValue(L"mouse", L"H10Reg") != ZoneActive;
}

}

CRegion_10_5::CRegion_10_5() : CRegionPuzzle({{Rim}}) {}

void CRegion_10_5::Start()
{
    BuildTiles();
    Lid = {};
    PutTiles();
    State = EState::Waiting;
    ResetWanted = false;
}

void CRegion_10_5::BuildTiles()
{
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        Tiles[i] = CFlyingPiece(Model(*this, L"S_Patnashka_%.2d", i + 1), Mesh(*this, L"TM_H10Patnashka_%.2d", i + 1));
    }
}

void CRegion_10_5::PutTiles()
{
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        Tiles[i].Put(PointOf(Lid.PlaceOf(i)));
    }
}

Vec3 CRegion_10_5::PointOf(int place) const
{
    return place < std::ssize(Tiles) ? Tiles[place].GetHome() : ParkingPlace;
}

bool CRegion_10_5::IsMoving() const
{
    return std::ranges::any_of(Tiles, &CFlyingPiece::IsFlying);
}

void CRegion_10_5::Skip()
{
    if (State == EState::Skipping || State == EState::Finished)
    {
        return;
    }
    State = EState::Skipping;
    PutTiles(); // one may be half way
    const SlidingLid before = Lid;
    Lid.Solve();
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        Tiles[i].OverlayAmount = 0;
        if (const int place = Lid.PlaceOf(i); place != before.PlaceOf(i))
        {
            Tiles[i].FlyTo(PointOf(place), SkipRate, SkipHop);
        }
    }
    Play(L"B10Hog_Skip");
    RunWinActions();
}

void CRegion_10_5::Reset()
{
    Play(L"B10Hog_Reset");
    ResetWanted = true;
}

void CRegion_10_5::Step(float dt, const Pointer& pointer)
{
    if (State == EState::Waiting && IsReleased())
    {
        State = EState::Playing;
    }
    if (IsMoving() || State == EState::Skipping)
    {
        for (CFlyingPiece& tile : Tiles)
        {
            tile.Step(Hurry(dt, pointer));
        }
        if (!IsMoving())
        {
            Arrive();
        }
    }
    else if (State == EState::Playing && std::exchange(ResetWanted, false))
    {
        Lid = {};
        PutTiles();
    }
    if (State == EState::Playing && !IsMoving())
    {
        HandleInput(dt, pointer);
    }
}

void CRegion_10_5::HandleInput(float dt, const Pointer& pointer)
{
    const int picked = LightNearest(Tiles, pointer, dt, Glow, [this](int tile) { return Lid.CanSlide(tile); });
    if (picked != None && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B10Hog_Dvigaem_plitku");
        Tiles[picked].FlyTo(PointOf(Lid.GetGap()), SlideRate);
        Lid.Slide(picked);
    }
}

void CRegion_10_5::Arrive()
{
    if (!Lid.IsSolved())
    {
        return;
    }
    const bool played = State == EState::Playing; // a skip has told the story already
    Finish();
    if (played)
    {
        RunWinActions();
    }
}

// The story has one list for both, and that is the skip's.
void CRegion_10_5::RunWinActions()
{
    RunAction(L"a_complite_minigame_Back_10_Hog_reg_5");
    RunAction(L"a_final_minigame_Back_10_Hog_reg_5_skip");
}

// The felt in the gap goes, and shows the catch.
void CRegion_10_5::Finish()
{
    State = EState::Finished;
    for (CFlyingPiece& tile : Tiles)
    {
        tile.OverlayAmount = 0;
    }
    const int square = Lid.GetGap() + 1;
    SetObjectVisible(kvt::Format(L"S_5Patnashka_%.2d", square), 0, L"0.0");
    if (CBaseEpisod* episode = GetEpisod())
    {
        episode->SetObjectVisibleIn(L"Back_10_Hog.xml", {}, kvt::Format(L"S_MG2_%d", square), 0, L"0.0");
    }
}

void CRegion_10_5::DrawPieces(const Anchor&)
{
    for (const bool flying : {false, true}) // what moves passes over the rest
    {
        for (const CFlyingPiece& tile : Tiles)
        {
            if (tile.IsFlying() == flying)
            {
                tile.Render();
            }
        }
    }
}
