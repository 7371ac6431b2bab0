#include "Regions/2-StillWater/Region_2_1.h"

#include <algorithm>

using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_2_1> Joins{L"Back_2_reg_1.xml"};

constexpr const wchar_t* LandingSound = L"B2_Bukva_ostanovilas";
constexpr float Speed = 1500; // units a second

// The tray from left to right: K O B E D O.
constexpr struct
{
    int Model, Value;
} Letters[CRegion_2_1::TileCount] = {{4, 0}, {2, 1}, {1, 2}, {5, 3}, {6, 4}, {3, 1}};
constexpr int SolvedWord[CRegion_2_1::TileCount] = {2, 1, 5, 0, 3, 4}; // tiles

// The board: its rows from below, and its cells. It sits a little askew in the drawer.
constexpr int TrayRow = 0, PassageRow = 1, WordRow = 2;
constexpr float CellSize = 83;
constexpr Vec3 FirstCell{-202, 0, -38};
const kvtmath::Mat4 Board = kvtmath::RotationYMatrix4x4(0.009f);

struct SCell
{
    int Column, Row;
};

Vec3 CellToPoint(int column, int row)
{
    return kvtmath::Transform(FirstCell + Vec3{float(column) * CellSize, 0, float(row) * CellSize}, Board);
}

// For a point that CellToPoint has made: the slack only takes up rounding.
SCell PointToCell(const Vec3& point)
{
    constexpr float slack = 0.1f;
    const Vec3 onBoard = kvtmath::Transform(point, kvtmath::InverseMatrix4x4(Board)) - FirstCell;
    return {int(onBoard.x / CellSize + slack), int(onBoard.z / CellSize + slack)};
}

}

void SLetterTile::Init(kvtgame::CStaticObject3D* object, int value)
{
    Object = object;
    Value = value;
    ClearPath();
}

void SLetterTile::AddWaypoint(const Vec3& point)
{
    if (IsAtRest())
    {
        if (kvtmath::Distance2D(GetPositionXZ(), point) == 0)
        {
            return;
        }
        StartLeg(GetPositionXZ(), point);
    }
    Waypoints.push_back(point);
}

void SLetterTile::ClearPath()
{
    Waypoints.clear();
}

void SLetterTile::StartLeg(const Vec3& from, const Vec3& to)
{
    Leg.StartSpeed(from, to, Speed);
}

bool SLetterTile::Update(float dt)
{
    if (IsAtRest())
    {
        return false;
    }
    while (Leg.Step(dt))
    {
        dt = Leg.Over();
        Waypoints.pop_front();
        if (!IsAtRest())
        {
            StartLeg(Leg.Place(), Waypoints.front());
        }
    }
    SetPosition3D(Leg.Place());
    return IsAtRest();
}

void CRegion_2_1::Start()
{
    for (int tile = 0; tile < TileCount; tile++)
    {
        Tiles[tile].Init(Model(*this, L"S_B2Bukva_%i", Letters[tile].Model), Letters[tile].Value);
    }
    ResetTiles(false);
    State = EState::Waiting;
}

void CRegion_2_1::Reset()
{
    if (State != EState::Over)
    {
        ResetTiles(true);
    }
}

void CRegion_2_1::Event(Str name)
{
    if (!IsOpened() || State == EState::Over)
    {
        return;
    }
    if (kvt::EqualNoCase(name, L"B2_R1_MG_acn_play"))
    {
        State = EState::Playing;
    }
    else if (kvt::EqualNoCase(name, L"B2_R1_MG_skip")) // the script that skips also runs the win
    {
        Play(L"B2_Skip");
        State = EState::Over;
        ShowSolution();
    }
}

void CRegion_2_1::Step(float dt, const Pointer& pointer)
{
    if (State != EState::Playing)
    {
        return;
    }
    UpdateTiles(dt, pointer);
    if (CheckWord())
    {
        State = EState::Over;
        RunAction(L"B2_R1_MG_complete");
    }
}

void CRegion_2_1::UpdateTiles(float dt, const Pointer& pointer)
{
    for (SLetterTile& tile : Tiles)
    {
        if (tile.Update(dt))
        {
            Play(LandingSound);
        }
    }
    const auto touched = std::ranges::find_if(Tiles, [&](const SLetterTile& tile) { return tile.HitTest(pointer); });
    if (touched == Tiles.end() || !IsSceneFree())
    {
        return;
    }
    if (pointer.OfferPress(L"cur_click"))
    {
        Play(L"B2_Nazhimaem_knopku");
        Send(int(touched - Tiles.begin()));
    }
}

void CRegion_2_1::Send(int tile)
{
    const auto [column, row] = PointToCell(Tiles[tile].GetPositionXZ());
    if (row == TrayRow)
    {
        Slide(tile, column, int(Word.size()), WordRow);
        Word.push_back(tile);
    }
    else if (row == WordRow && column >= 0 && column < std::ssize(Word))
    {
        Word.erase(Word.begin() + column);
        for (int slot = column; slot < std::ssize(Word); slot++)
        {
            Tiles[Word[slot]].AddWaypoint(CellToPoint(slot, WordRow));
        }
        Slide(tile, column, tile, TrayRow);
    }
}

void CRegion_2_1::Slide(int tile, int fromColumn, int toColumn, int toRow)
{
    Tiles[tile].AddWaypoint(CellToPoint(fromColumn, PassageRow));
    Tiles[tile].AddWaypoint(CellToPoint(toColumn, PassageRow));
    Tiles[tile].AddWaypoint(CellToPoint(toColumn, toRow));
}

bool CRegion_2_1::CheckWord() const
{
    const auto letter = [this](int tile) { return Tiles[tile].Value; };
    return std::ranges::all_of(Tiles, &SLetterTile::IsAtRest) &&
           std::ranges::equal(Word, SolvedWord, {}, letter, letter);
}

void CRegion_2_1::ResetTiles(bool aloud)
{
    for (int tile = 0; tile < TileCount; tile++)
    {
        Jump(tile, tile, TrayRow, aloud);
    }
    if (aloud && !Word.empty())
    {
        Play(L"B2_Reset");
    }
    Word.clear();
}

void CRegion_2_1::ShowSolution()
{
    Word.assign(std::begin(SolvedWord), std::end(SolvedWord));
    for (int slot = 0; slot < TileCount; slot++)
    {
        Tiles[Word[slot]].ClearPath();
        Jump(Word[slot], slot, WordRow, true);
    }
}

void CRegion_2_1::Jump(int tile, int column, int row, bool aloud)
{
    constexpr float longerThanAnyPath = 100; // seconds
    Tiles[tile].AddWaypoint(CellToPoint(column, row));
    if (Tiles[tile].Update(longerThanAnyPath) && aloud)
    {
        Play(LandingSound);
    }
}
