#include "Regions/5-FarLight/Region_42_6.h"

#include "Tavo/Render/MaskedPass.h"

#include <algorithm>
#include <cmath>
#include <optional>

namespace {

const SceneClass<CRegion_42_6> Joins{L"Back_42_Hog_reg_6.xml"};

constexpr auto Completed = L"a_complite_minigame_Back_42_Hog_reg_6";

constexpr kvtmath::Vec3 Scattered[] = {
    {-231, 0, 160}, {202, 0, 142}, {230, 0, -180}, {-260, 0, -170}}; // from the second
constexpr float JoinReach = 6.708f;                                  // from its place
constexpr float HalfWidth = 428, HalfHeight = 268;                   // of what the frame leaves of the picture
constexpr float FlightRate = 5, LiftRate = 3.33f, FadeRate = 3.33f;  // in a second
constexpr GlowRule Glow{1, 3, 0.67f};
constexpr CarryRule Carrying{.Threshold = 2.236f, .Latched = false, .DropPhase = Mouse::Pressed, .Shift = {50, 0, 50}};
// What is in its place is dull until all is. Of mother-of-pearl: a black shade would make what is right look wrong.
constexpr kvtmath::Vec3 JoinedShade{0.85f, 0.62f, 0.78f};

}

CRegion_42_6::CRegion_42_6()
    : CRegionPuzzle({{L"S_H42R5"}}, {.Active = L"active_minigame_Back_42_Hog_reg_6",
                                     .ResetSound = L"B42Hog_Reset",
                                     .SkipSound = L"B42Hog_Skip",
                                     .WinLists = {Completed, L"a_final_minigame_Back_42_Hog_reg_6"}}),
      Hand(Carrying)
{}

void CRegion_42_6::Start()
{
    const bool scattered = IsActive() || IsOpen(L"H42Key02");
    Mask = scattered ? GetStaticObject(L"ALPHA") : nullptr;
    Hand.Reset();
    Held = nullptr;
    FadeIn = {};
    Feather = Mesh(*this, L"T_Feather");
    Layers.clear();
    for (int i = 0; i < RibCount; i++)
    {
        Ribs[i] = {CFlyingPiece(Model(*this, L"S_H42Shell%.2d", i + 1), Mesh(*this, L"T_H42Shell%.2d", i + 1))};
        Layers.push_back(&Ribs[i]);
    }
    if (scattered)
    {
        for (size_t i = 0; i < std::size(Scattered); i++)
        {
            Ribs[i + 1].Put(Scattered[i]);
        }
        Ribs.back().State = SRib::Joined;
    }
    if (scattered || IsOpen(L"hpush", L"H42Shell"))
    {
        Ribs.front().State = SRib::Missing;
    }
}

void CRegion_42_6::Skip()
{
    Hand.Reset();
    Held = nullptr;
    for (SRib& rib : Ribs)
    {
        rib.FlyTo(rib.GetHome(), FlightRate, 0, Path::Arc);
    }
    RunAction(Completed);
    RunAction(L"a_final_minigame_Back_42_Hog_reg_6_skip");
}

void CRegion_42_6::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"a_hpush_H42Shell_Back_42_Hog_reg_6"))
    {
        FadeIn.Start(FadeRate);
    }
}

// ---- Playing

bool CRegion_42_6::Move(float dt)
{
    return FlyAll(Ribs, dt, [this](const SRib& rib) {
        if (!IsOver())
        {
            PlaySound(L"B42Hog_Otpuskaem_kusochek");
        }
        else if (&rib == &Ribs.back())
        {
            RunAction(Completed); // the skip has told it already
        }
    });
}

bool CRegion_42_6::IsSolved() const
{
    return !Held && std::ranges::none_of(Ribs, [](const SRib& rib) { return rib.State == SRib::Loose; });
}

void CRegion_42_6::Step(float dt, const Pointer& pointer)
{
    if (Held)
    {
        return MoveHeld(pointer);
    }
    SRib* hovered = nullptr;
    for (SRib* rib : Layers)
    {
        if (rib->State == SRib::Loose && pointer.Over(rib->HitMesh))
        {
            hovered = rib;
        }
    }
    for (SRib& rib : Ribs)
    {
        StepGlow(rib.OverlayAmount, &rib == hovered && !pointer.Down, dt, Glow);
    }
    if (hovered && pointer.OfferPress(L"cur_vzat"))
    {
        Take(*hovered, pointer);
    }
    else if (!hovered && pointer.Over(Feather) && pointer.OfferPress(L"cur_click"))
    {
        RunAction(L"a_feather_B42R6");
    }
}

void CRegion_42_6::Take(SRib& rib, const Pointer& pointer)
{
    PlaySound(L"B42Hog_Berem_kusochek");
    rib.OverlayAmount = 0;
    Held = &rib;
    Hand.Take(rib.GetPlace(), pointer);
    const auto layer = std::ranges::find(Layers, &rib);
    std::rotate(layer, layer + 1, Layers.end());
}

void CRegion_42_6::MoveHeld(const Pointer& pointer)
{
    pointer.Look(L"cur_vzat"); // also above what can be looked at
    SRib& rib = *Held;
    const CarryEvent event = Hand.Step(pointer);
    rib.Put(Hand.Place());
    if (Hand.Holds())
    {
        return;
    }
    Held = nullptr;
    const kvtmath::Vec3 place = rib.GetPlace();
    const bool outside = std::abs(place.x) > HalfWidth || std::abs(place.z) > HalfHeight;
    event == CarryEvent::Cancel || outside ? rib.FlyTo(Hand.Home(), FlightRate, 0, Path::Arc) : LetGo(rib);
}

void CRegion_42_6::LetGo(SRib& rib)
{
    PlaySound(L"B42Hog_Otpuskaem_kusochek");
    if (kvtmath::Distance2D(rib.GetPlace(), rib.GetHome()) < JoinReach)
    {
        PlaySound(L"B42Hog_Soedinyayutsya");
        rib.Put(rib.GetHome());
        rib.State = SRib::Joined;
    }
}

void CRegion_42_6::StepAlways(float dt)
{
    for (SRib& rib : Ribs)
    {
        Approach(rib.Lift, IsLifted(rib) ? 1 : 0, LiftRate * dt);
    }
    if (FadeIn.Running() && FadeIn.Step(dt))
    {
        Ribs.front().State = SRib::Joined;
    }
}

// ---- Drawing

void CRegion_42_6::Draw(const SRib& rib) const
{
    const bool missing = rib.State == SRib::Missing;
    if (missing && !FadeIn.Running())
    {
        return;
    }
    const float alpha = GetOpenAlpha() * (missing ? FadeIn.T() : 1);
    rib.SetAlpha(alpha);
    rib.RenderShadow(std::lerp(1.f, 6.f, rib.Lift), std::lerp(-2.f, -10.f, rib.Lift), 0.47f * alpha);
    rib.Render();
    if (rib.State == SRib::Joined && IsActive())
    {
        rib.RenderShadow(0, 0, 0.33f * alpha, JoinedShade);
    }
}

// The mask cuts off what hangs over the edge of the picture.
void CRegion_42_6::DrawPieces(const Anchor&)
{
    std::optional<kvtcore::CMaskedPass> pass;
    if (Mask)
    {
        pass.emplace();
        Mask->RenderTruncateTexture();
    }
    for (const SRib* rib : Layers)
    {
        if (!IsLifted(*rib))
        {
            Draw(*rib);
        }
    }
}

// What is lifted passes above the frame.
int CRegion_42_6::RenderOverlay()
{
    for (const SRib* rib : Layers)
    {
        if (IsOpened() && IsLifted(*rib))
        {
            Draw(*rib);
        }
    }
    return CRegionPuzzle::RenderOverlay();
}
