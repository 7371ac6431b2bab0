#include "Regions/5-FarLight/Region_29_3.h"

#include "Levels/SceneKit/Hurry.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CRegion_29_3> Joins{L"Back_29_Hog_reg_3.xml"};

constexpr auto Active = L"active_minigame_h29_r3_mg";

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

CRegion_29_3::CRegion_29_3() : CRegionPuzzle({{L"Reg_____1"}}) {}

void CRegion_29_3::Start()
{
    for (int i = 0; i < Count; i++)
    {
        Books[i] = {{Model(*this, L"S_Kniga_%.2d", i + 1)}};
        Places[i] = Mesh(*this, L"T_Kniga_%.2d", i + 1);
    }
    Arrange(Shuffled);
}

// The script runs the win list.
void CRegion_29_3::Skip()
{
    Arrange(InOrder);
}

void CRegion_29_3::Reset()
{
    Play(L"B29Hog_Knigi_reset");
    Arrange(Shuffled);
}

// Ends whatever was picked or on its way.
void CRegion_29_3::Arrange(const Order& order)
{
    Shelf = order;
    First = Second = None;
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

void CRegion_29_3::Step(float dt, const Pointer& pointer)
{
    if (Swap.Running())
    {
        UpdateSwap(Hurry(dt, pointer));
    }
    if (!Swap.Running() && FindValue(Active) == ZoneActive && Shelf != InOrder)
    {
        UpdateInput(dt, pointer);
    }
}

void CRegion_29_3::UpdateInput(float dt, const Pointer& pointer)
{
    for (int place = 0; place < Count; place++)
    {
        const bool hovered = pointer.Over(Places[place]);
        StepGlow(BookAt(place).OverlayAmount, hovered || place == First, dt, Glow);
        if (hovered && pointer.OfferPress(L"cur_click"))
        {
            return Pick(place);
        }
    }
}

void CRegion_29_3::Pick(int place)
{
    if (First == None || First == place)
    {
        First = First == None ? place : None;
        return;
    }
    Play(L"B29Hog_Knigi_menyayutsya");
    Second = place;
    Swap.Start({}, {}, 1 / SwapSeconds);
}

void CRegion_29_3::UpdateSwap(float dt)
{
    if (Swap.Step(dt))
    {
        std::swap(Shelf[First], Shelf[Second]);
        Arrange(Shelf);
        if (Shelf == InOrder)
        {
            RunAction(L"a_final_minigame_h29_r3_mg");
        }
        return;
    }
    const float thirds = 3 * Swap.T(), way = std::clamp(thirds - 1, 0.f, 1.f);
    const float scale = 1 + Growth * std::min({thirds, 1.f, 3 - thirds});
    const Vec3 origin = GetPlacePosition(First);
    for (const auto& [from, to] : {std::pair{First, Second}, {Second, First}})
    {
        // Each rises with its distance from the first place, so their arcs differ.
        Vec3 place = kvtmath::Lerp(GetPlacePosition(from), GetPlacePosition(to), way);
        place.z += (way - way * way) * kvtmath::Distance2D(BookAt(from).GetPositionXZ(), origin) * Hop;
        Show(BookAt(from), place, scale);
    }
}

void CRegion_29_3::DrawPieces(const Anchor&)
{
    if (FindValue(Active) != ZoneActive)
    {
        return;
    }
    for (int place = 0; place < Count; place++)
    {
        if (!Swap.Running() || (place != First && place != Second))
        {
            BookAt(place).Render();
        }
    }
    if (Swap.Running())
    {
        BookAt(First).Render();
        BookAt(Second).Render();
    }
}
