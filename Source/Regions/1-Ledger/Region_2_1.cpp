#include "Regions/1-Ledger/Region_2_1.h"

#include "Tavo/Core/Find.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_2_1> Joins{L"Back_2_reg_1.xml"};

constexpr float Speed = 1500; // units a second

enum ELetter
{
    L,
    E,
    P,
    S,
    A
};

// The tray from left to right.
constexpr struct
{
    int Model, Value;
} Letters[] = {{4, L}, {2, E}, {1, P}, {5, S}, {6, A}, {3, E}};
constexpr int SolvedWord[] = {2, 1, 5, 0, 3, 4}; // tiles

// All words that these letters make, as they look on paper.
constexpr int Asleep[] = {A, S, L, E, E, P}, Please[] = {P, L, E, A, S, E}, Elapse[] = {E, L, A, P, S, E};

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
    : CRegionPuzzle({{L"A_Tag"}},
                    {.SkipSound = L"B2_Skip", .WinLists = {L"B2_R1_MG_complete"}, .SkipName = L"B2_R1_MG_skip"})
{}

void CRegion_2_1::Start()
{
    for (int tile = 0; tile < TileCount; tile++)
    {
        Tiles[tile].Init(Model(*this, L"S_B2Bukva_%i", Letters[tile].Model), Letters[tile].Value);
        Tiles[tile].SetPosition3D(CellToPoint(tile, TrayRow));
        Stamps[tile].Object = Model(*this, L"S_B2Print_%i", Letters[tile].Model);
    }
    Paper.Object = Model(*this, L"S_B2Paper");
    Word.clear();
    Playing = false;
    Ink = 0;
    StepAlways(0);
}

void CRegion_2_1::Event(Str name)
{
    Playing |= kvt::EqualNoCase(name, L"B2_R1_MG_acn_play");
}

void CRegion_2_1::Reset()
{
    if (!Word.empty())
    {
        PlaySound(L"B2_Reset");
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
        PlaySound(L"B2_Bukva_ostanovilas");
    }
}

// A tile that glides is deaf, but she may send the others meanwhile.
void CRegion_2_1::Step(float, const Pointer& pointer)
{
    const int touched =
        kvt::IndexIf(Tiles, [&](const SLetterTile& tile) { return tile.IsAtRest() && pointer.Inside(tile.Object); });
    if (touched != None && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B2_Nazhimaem_knopku");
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

void CRegion_2_1::Glide(float dt)
{
    bool landed = false;
    for (SLetterTile& tile : Tiles)
    {
        if (tile.Update(dt))
        {
            PlaySound(L"B2_Bukva_ostanovilas");
            landed = true;
        }
    }
    if (landed && IsPrinted())
    {
        PlaySound(L"B2_Prints");
        if (!IsSolved())
        {
            RunAction(AnswerToWord());
        }
    }
}

bool CRegion_2_1::IsAtRest() const
{
    return std::ranges::all_of(Tiles, &SLetterTile::IsAtRest);
}

bool CRegion_2_1::IsPrinted() const
{
    return std::ssize(Word) == TileCount && IsAtRest();
}

void CRegion_2_1::StepAlways(float dt)
{
    Glide(dt);
    const bool printed = IsPrinted();
    for (int slot = 0; printed && slot < TileCount; slot++)
    {
        Stamps[Word[slot]].SetPosition3D(CellToPoint(TileCount - 1 - slot, PassageRow));
    }
    StepGlow(Ink, printed, dt, {.Up = 4, .Down = 10, .Cap = 1});
    Paper.SetAlpha(Ink);
    for (const SPiece& stamp : Stamps)
    {
        stamp.SetAlpha(Ink);
    }
}

// The scene would let it fade in and out with the close-up.
void CRegion_2_1::DrawPieces(const Anchor&)
{
    if (Ink > 0)
    {
        Paper.Render();
        std::ranges::for_each(Stamps, &SPiece::Render);
    }
}

const wchar_t* CRegion_2_1::AnswerToWord() const
{
    if (Prints(Please))
    {
        return L"B2_R1_MG_please";
    }
    if (Prints(Elapse))
    {
        return L"B2_R1_MG_elapse";
    }
    return Shows(Asleep) || Shows(Please) || Shows(Elapse) ? L"B2_R1_MG_backwards" : L"B2_R1_MG_wrong_word";
}

bool CRegion_2_1::IsSolved() const
{
    return IsAtRest() && Prints(Asleep);
}

bool CRegion_2_1::Shows(std::span<const int> word) const
{
    return std::ranges::equal(Word, word, {}, [this](int tile) { return Tiles[tile].Value; });
}

bool CRegion_2_1::Prints(std::span<const int> word) const
{
    return Shows(std::vector<int>(word.rbegin(), word.rend()));
}
