#include "Regions/3-HideAndSeek/Region_10_5.h"

#include "Logic/BaseEpisod.h"
#include "Tavo/Core/Find.h"

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_10_5> Joins{L"Back_10_Hog_reg_5.xml"};

constexpr Vec3 ParkingPlace{181, 0, -193};   // the last place, on which no tile is at home
constexpr float SlideRate = 4, SkipRate = 2; // in a second
constexpr float SkipHop = 1.5f;
constexpr GlowRule Glow{2, 2, 0.5f};
constexpr float SeamGlow = 1;

}

// The story has one list for both, and that is the skip's.
CRegion_10_5::CRegion_10_5()
    : CRegionPuzzle({{L"S_Osnova"}}, {.Active = L"active_minigame_Back_10_Hog_reg_5",
                                      .ResetSound = L"B10Hog_Reset",
                                      .SkipSound = L"B10Hog_Skip",
                                      .ResetWaits = true,
                                      .WinLists = {L"a_complite_minigame_Back_10_Hog_reg_5",
                                                   L"a_final_minigame_Back_10_Hog_reg_5_skip"}})
{}

bool CRegion_10_5::IsActive() const
{
    return CRegionPuzzle::IsActive() && !IsOpen(L"mouse", L"H10Reg");
}

void CRegion_10_5::Start()
{
    Lid = {};
    Seams = 0;
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        Tiles[i] = CFlyingPiece(Model(*this, L"S_Patnashka_%.2d", i + 1), Mesh(*this, L"TM_H10Patnashka_%.2d", i + 1));
    }
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        Tiles[i].Put(PointOf(Lid.PlaceOf(i)));
    }
}

Vec3 CRegion_10_5::PointOf(int place) const
{
    return place < std::ssize(Tiles) ? Tiles[place].GetHome() : ParkingPlace;
}

// The story goes on at once, while the tiles are still in the air.
void CRegion_10_5::Skip()
{
    Lid.Solve();
    for (int i = 0; i < std::ssize(Tiles); i++)
    {
        if (const Vec3 place = PointOf(Lid.PlaceOf(i)); place != Tiles[i].GetPlace())
        {
            Tiles[i].FlyTo(place, SkipRate, SkipHop);
        }
    }
    ShowCatch();
    Win();
}

void CRegion_10_5::Step(float dt, const Pointer& pointer)
{
    const int picked = LightNearest(Tiles, pointer, dt, Glow, [this](int tile) { return Lid.CanSlide(tile); });
    if (picked != None && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B10Hog_Dvigaem_plitku");
        Tiles[picked].FlyTo(PointOf(Lid.GetGap()), SlideRate);
        Lid.Slide(picked);
    }
}

bool CRegion_10_5::Move(float dt)
{
    return FlyAll(Tiles, dt, [this](CFlyingPiece& tile) {
        if (!IsOver())
        {
            Hum(tile);
        }
    });
}

// The more of the whale is together, the higher he hums.
void CRegion_10_5::Hum(CFlyingPiece& landed)
{
    if (const int before = std::exchange(Seams, Lid.CountSeams()); Seams > before)
    {
        PlaySound(kvt::Format(L"B10Hog_Hum_%d", Seams).c_str());
        landed.OverlayAmount = SeamGlow;
    }
}

// The felt in the gap goes.
void CRegion_10_5::ShowCatch()
{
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
