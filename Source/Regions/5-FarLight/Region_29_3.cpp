#include "Regions/5-FarLight/Region_29_3.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_29_3> Joins{L"Back_29_Hog_reg_3.xml"};

constexpr std::array Shuffled{7, 5, 6, 3, 1, 9, 2, 4, 8}, InOrder{1, 2, 3, 4, 5, 6, 7, 8, 9};
constexpr float SwapSeconds = 1.5f; // a third each to come out, to travel and to go in
constexpr float Growth = 0.1f, Hop = 1.2f;
constexpr GlowRule Glow{4, 4, 0.4f};

void Show(const SPiece& book, const Vec3& place, float scale)
{
    book.SetPosition3D(place);
    ScaleAll(scale, book.Object);
}

}

CRegion_29_3::CRegion_29_3()
    : CRegionPuzzle({{L"Reg_____1"}}, {.Active = L"active_minigame_h29_r3_mg",
                                       .ResetSound = L"B29Hog_Knigi_reset",
                                       .WinLists = {L"a_final_minigame_h29_r3_mg"}})
{}

void CRegion_29_3::Start()
{
    for (int i = 0; i < Count; i++)
    {
        Books[i] = {{Model(*this, L"S_Kniga_%.2d", i + 1)}};
        Places[i] = Mesh(*this, L"T_Kniga_%.2d", i + 1);
    }
    ClothCorner = {Model(*this, L"S_ClothCorner")};
    Arrange(Shuffled);
}

// The script runs the win list.
void CRegion_29_3::Skip()
{
    Arrange(InOrder);
}

// Ends whatever was picked or on its way.
void CRegion_29_3::Arrange(const Order& order)
{
    Shelf = order;
    Picked = None;
    Swap = {};
    for (int place = 0; place < Count; place++)
    {
        BookAt(place).OverlayAmount = 0;
        Show(BookAt(place), GetPlacePosition(place), 1);
    }
}

Vec3 CRegion_29_3::GetPlacePosition(int place) const
{
    return Places[place] ? Places[place]->GetPosition3D() : Vec3{};
}

bool CRegion_29_3::IsSolved() const
{
    return Shelf == InOrder;
}

void CRegion_29_3::Step(float dt, const Pointer& pointer)
{
    for (int place = 0; place < Count; place++)
    {
        const bool hovered = pointer.Over(Places[place]);
        StepGlow(BookAt(place).OverlayAmount, hovered || place == Picked, dt, Glow);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            return Pick(place);
        }
    }
}

// A second click on the same book lets it go.
void CRegion_29_3::Pick(int place)
{
    const int other = std::exchange(Picked, None);
    if (other == None)
    {
        Picked = place;
    }
    else if (other != place)
    {
        PlaySound(L"B29Hog_Knigi_menyayutsya");
        std::swap(Shelf[other], Shelf[place]);
        Swapped = {other, place};
        Swap.Start(1 / SwapSeconds);
    }
}

bool CRegion_29_3::Move(float dt)
{
    if (!Swap.Running())
    {
        return false;
    }
    if (Swap.Step(dt))
    {
        Arrange(Shelf);
        return false;
    }
    ShowOnItsWay(Swapped[0], Swapped[1]);
    ShowOnItsWay(Swapped[1], Swapped[0]);
    return true;
}

// The two pass each other: one rises late on its way, the other early.
void CRegion_29_3::ShowOnItsWay(int from, int to)
{
    const float thirds = 3 * Swap.T(), way = std::clamp(thirds - 1, 0.f, 1.f);
    const Vec3 start = GetPlacePosition(from), end = GetPlacePosition(to);
    const float late = from == Swapped[0] ? way : 1 - way;
    Vec3 place = kvtmath::Lerp(start, end, way);
    place.z += (way - way * way) * late * kvtmath::Distance2D(start, end) * Hop;
    Show(BookAt(to), place, 1 + Growth * std::min({thirds, 1.f, 3 - thirds}));
}

void CRegion_29_3::DrawPieces(const Anchor&)
{
    if (!IsActive())
    {
        return;
    }
    ClothCorner.Render();                  // peeps out behind them
    for (const bool moves : {false, true}) // the two on their way lie over the others
    {
        for (int place = 0; place < Count; place++)
        {
            if ((Swap.Running() && (place == Swapped[0] || place == Swapped[1])) == moves)
            {
                BookAt(place).Render();
            }
        }
    }
}
