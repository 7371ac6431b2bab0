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
constexpr kvtmath::Vec3 Clasp{0, 0, -90};                            // where all tips meet
constexpr float FanRadius = 230, GapReach = 0.227f;                  // half of a gap, seen from the clasp
constexpr float FlightRate = 5;                                      // in a second
constexpr float LiftRate = 3.33f, FadeRate = 3.33f;
constexpr GlowRule Glow{1, 3, 0.67f};
// Her hand has it by the middle, wherever she took it: while it swings, she sees her hand, and aims with that.
constexpr CarryRule Carrying{
    .Threshold = 2.24f, .Latched = false, .DropPhase = Mouse::Pressed, .Grip = false, .Shift = {50, 0, 50}};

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
    for (int i = 0; i < std::ssize(Ribs); i++)
    {
        Ribs[i] = {CFlyingPiece(Model(*this, L"S_H42Shell%.2d", i + 1), Mesh(*this, L"T_H42Shell%.2d", i + 1))};
        Ribs[i].OnFelt = Ribs[i].GetHome();
        Ribs[i].State = i < RibCount ? SRib::Loose : SRib::Stray;
        Layers.push_back(&Ribs[i]);
    }
    if (scattered)
    {
        for (size_t i = 0; i < std::size(Scattered); i++)
        {
            Ribs[i + 1].OnFelt = Scattered[i];
            Ribs[i + 1].Put(Scattered[i]);
        }
        Ribs[RibCount - 1].State = SRib::Joined;
    }
    if (scattered || IsOpen(L"hpush", L"H42Shell"))
    {
        Ribs.front().State = SRib::Missing;
    }
    std::ranges::for_each(Ribs, PointAtClasp);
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
    return !Held &&
           std::ranges::all_of(Ribs, [](const SRib& rib) { return rib.State != SRib::Loose || rib.Gap == &rib; });
}

void CRegion_42_6::OnWin()
{
    PlaySound(L"B42Hog_Soedinyayutsya");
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
        if (rib->CanBeTaken() && pointer.Over(rib->HitMesh))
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
    rib.Put(Hand.Place());
    const auto layer = std::ranges::find(Layers, &rib);
    std::rotate(layer, layer + 1, Layers.end());
}

void CRegion_42_6::MoveHeld(const Pointer& pointer)
{
    SRib& rib = *Held;
    const CarryEvent event = Hand.Step(pointer);
    rib.Put(Hand.Place());
    if (Hand.Holds())
    {
        return;
    }
    Held = nullptr;
    if (event == CarryEvent::Cancel)
    {
        SendHome(rib);
    }
    else
    {
        LetGo(rib);
    }
}

void CRegion_42_6::LetGo(SRib& rib)
{
    const SRib* gap = GapBelow(rib);
    if (gap && gap->State == SRib::Missing)
    {
        SendHome(rib);
        RunAction(L"a_feather_B42R6");
    }
    else if (gap)
    {
        LayIntoGap(rib, *gap);
    }
    else
    {
        rib.Gap = nullptr;
        SendHome(rib);
    }
}

// What lies there changes places with it.
void CRegion_42_6::LayIntoGap(SRib& rib, const SRib& gap)
{
    for (SRib& other : Ribs)
    {
        if (&other != &rib && other.Gap == &gap)
        {
            other.Gap = rib.Gap;
            SendHome(other);
        }
    }
    rib.Gap = &gap;
    rib.Put(gap.GetHome());
    PlaySound(L"B42Hog_Otpuskaem_kusochek");
    const auto laid = std::ranges::count_if(Ribs, [](const SRib& other) { return other.Gap != nullptr; });
    if (!IsSolved() && laid == std::ssize(Scattered))
    {
        Comment(*this, L"wrong");
    }
}

// She may let go anywhere over a gap, also at its wide end.
const CRegion_42_6::SRib* CRegion_42_6::GapBelow(const SRib& rib) const
{
    const kvtmath::Vec3 way = rib.GetPlace() - Clasp;
    const auto gap = std::ranges::find_if(Ribs, [&way](const SRib& other) {
        return (other.State == SRib::Loose || other.State == SRib::Missing) &&
               std::abs(SignedAngle2D(other.GetHome() - Clasp, way)) < GapReach;
    });
    return gap != Ribs.end() && Distance2D(rib.GetPlace(), Clasp) < FanRadius ? &*gap : nullptr;
}

void CRegion_42_6::SendHome(SRib& rib)
{
    rib.FlyTo(rib.Gap ? rib.Gap->GetHome() : rib.OnFelt, FlightRate, 0, Path::Arc);
}

void CRegion_42_6::PointAtClasp(const SRib& rib)
{
    const float angle = SignedAngle2D(rib.GetHome() - Clasp, rib.GetPlace() - Clasp);
    rib.SetAngleAxisY(angle);
    if (rib.HitMesh)
    {
        rib.HitMesh->SetAngleAxisY(angle);
    }
}

void CRegion_42_6::StepAlways(float dt)
{
    for (SRib& rib : Ribs)
    {
        Approach(rib.Lift, IsLifted(rib) ? 1 : 0, LiftRate * dt);
        PointAtClasp(rib);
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
