#include "Regions/1-Ledger/Region_2_1.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_2_1> Joins{L"Back_2_reg_1.xml"};

constexpr float Speed = 1500; // units a second

// The tray from left to right: P O L E D O.
constexpr struct
{
    int Model, Value;
} Letters[] = {{4, 0}, {2, 1}, {1, 2}, {5, 3}, {6, 4}, {3, 1}};
constexpr int SolvedWord[] = {2, 1, 5, 0, 3, 4}; // tiles

// The words that can be laid, by the values of their letters.
constexpr int Looped[] = {2, 1, 1, 0, 3, 4}, Poodle[] = {0, 1, 1, 4, 2, 3}, Pooled[] = {0, 1, 1, 2, 3, 4};

// The board: its rows from below, and its cells. It sits a little askew in the drawer.
constexpr int TrayRow = 0, PassageRow = 1, WordRow = 2;
constexpr float CellSize = 83;
constexpr Vec3 FirstCell{-202, 0, -38};
const kvtmath::Mat4 Board = kvtmath::RotationYMatrix4x4(0.009f);

Vec3 CellToPoint(int column, int row)
{
    return kvtmath::Transform(FirstCell + Vec3{float(column) * CellSize, 0, float(row) * CellSize}, Board);
}

}

// ---- A tile

void SLetterTile::Init(kvtgame::CStaticObject3D* object, int value)
{
    *this = {};
    Object = object;
    Value = value;
}

void SLetterTile::AddWaypoint(const Vec3& point)
{
    if (IsAtRest())
    {
        if (kvtmath::Distance2D(GetPositionXZ(), point) == 0)
        {
            return;
        }
        Leg.StartSpeed(GetPositionXZ(), point, Speed);
    }
    Waypoints.push_back(point);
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
            Leg.StartSpeed(Leg.Place(), Waypoints.front(), Speed);
        }
    }
    SetPosition3D(Leg.Place());
    return IsAtRest();
}

// ---- The lock

CRegion_2_1::CRegion_2_1() // the scene draws the tiles, and the script that skips also runs the win
    : CRegionPuzzle({}, {.SkipSound = L"B2_Skip", .WinLists = {L"B2_R1_MG_complete"}, .SkipName = L"B2_R1_MG_skip"})
{}

void CRegion_2_1::Start()
{
    for (int tile = 0; tile < TileCount; tile++)
    {
        Tiles[tile].Init(Model(*this, L"S_B2Bukva_%i", Letters[tile].Model), Letters[tile].Value);
        Tiles[tile].SetPosition3D(CellToPoint(tile, TrayRow));
    }
    Word.clear();
    Playing = false;
}

void CRegion_2_1::Event(Str name)
{
    Playing |= kvt::EqualNoCase(name, L"B2_R1_MG_acn_play");
}

void CRegion_2_1::Reset()
{
    if (!Word.empty())
    {
        Play(L"B2_Reset");
    }
    Word.clear();
    for (int tile = 0; tile < TileCount; tile++)
    {
        Jump(tile, tile, TrayRow);
    }
}

void CRegion_2_1::Skip()
{
    Word.assign(std::begin(SolvedWord), std::end(SolvedWord));
    for (int slot = 0; slot < TileCount; slot++)
    {
        Jump(Word[slot], slot, WordRow);
    }
}

void CRegion_2_1::Jump(int tile, int column, int row)
{
    constexpr float longerThanAnyPath = 100; // seconds
    Tiles[tile].AddWaypoint(CellToPoint(column, row));
    if (Tiles[tile].Update(longerThanAnyPath))
    {
        Play(L"B2_Bukva_ostanovilas");
    }
}

void CRegion_2_1::Step(float, const Pointer& pointer)
{
    const int touched = kvt::IndexIf(Tiles, [&](const SLetterTile& tile) { return pointer.Inside(tile.Object); });
    if (touched != None && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B2_Nazhimaem_knopku");
        Send(touched);
    }
}

void CRegion_2_1::Send(int tile)
{
    const int slot = kvt::IndexOf(Word, tile);
    if (slot == None)
    {
        Slide(tile, tile, int(Word.size()), WordRow);
        Word.push_back(tile);
        return;
    }
    Slide(tile, slot, tile, TrayRow);
    Word.erase(Word.begin() + slot);
    for (int next = slot; next < std::ssize(Word); next++) // they close the gap
    {
        Tiles[Word[next]].AddWaypoint(CellToPoint(next, WordRow));
    }
}

void CRegion_2_1::Slide(int tile, int fromColumn, int toColumn, int toRow)
{
    Tiles[tile].AddWaypoint(CellToPoint(fromColumn, PassageRow));
    Tiles[tile].AddWaypoint(CellToPoint(toColumn, PassageRow));
    Tiles[tile].AddWaypoint(CellToPoint(toColumn, toRow));
}

bool CRegion_2_1::Move(float dt)
{
    bool landed = false;
    for (SLetterTile& tile : Tiles)
    {
        if (tile.Update(dt))
        {
            Play(L"B2_Bukva_ostanovilas");
            landed = true;
        }
    }
    const bool rest = std::ranges::all_of(Tiles, &SLetterTile::IsAtRest);
    if (landed && rest && std::ssize(Word) == TileCount && !IsSolved())
    {
        RunAction(Reads(Poodle) ? L"B2_R1_MG_poodle" : Reads(Pooled) ? L"B2_R1_MG_pooled" : L"B2_R1_MG_wrong_word");
    }
    return !rest;
}

bool CRegion_2_1::IsSolved() const
{
    return Reads(Looped);
}

bool CRegion_2_1::Reads(std::span<const int> values) const
{
    return std::ranges::equal(Word, values, {}, [this](int tile) { return Tiles[tile].Value; });
}
