#include "Levels/3-HideAndSeek/Level_14_MG.h"

#include <algorithm>
#include <ranges>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_14_MG> Joins{L"Back_14_MG.xml"};

constexpr auto FrameIsDrawn = L"wait_lever_b14_mg";
constexpr auto TooEarly = L"a_early_detal_B14_MG"; // she reaches for a part that has nothing to sit on yet
constexpr auto FrameAnchor = L"S_MebOsDetal4", BenchAnchor = L"A_PuhLetaet_02";

enum EPart // as in the names of their objects
{
    Nothing = 0,
    BedPlate = 2,
    Drum,
    Post,
    Pawl,
    Cog,
    BigAxle,
    SmallAxle,
    Lever
};

constexpr struct
{
    EPart Number, SitsOn;
    const wchar_t *Fitted, *Shadow, *Front;
} Plans[] = {
    {BedPlate, Nothing, L"S_Detal2", L"S_Detal2_ten", nullptr},
    {Drum, BigAxle, L"S_Detal3_01", L"S_Detal3_ten", nullptr},
    {Post, Nothing, L"S_Detal4", L"S_Detal4_ten", nullptr},
    {Pawl, SmallAxle, L"S_Detal5_start", L"S_Detal5_ten", L"S_Detal5_meb"},
    {Cog, SmallAxle, L"S_Detal6_01", L"S_Detal6_ten", nullptr},
    {BigAxle, Nothing, L"S_Detal7", L"S_Detal7_ten", L"S_MebDetal7"},
    {SmallAxle, Nothing, L"S_Detal8", nullptr, nullptr},
    {Lever, Post, L"S_Detal9_100", nullptr, nullptr},
};
constexpr EPart Layers[] = {BedPlate, BigAxle, Drum, SmallAxle, Cog, Pawl, Post, Lever}; // from back to front

constexpr Vec3 BenchShift{40, 0, 0};                          // of the free parts, from where they are drawn
constexpr float InsertRate = 3, ReturnRate = 2, SkipRate = 2; // in a second
constexpr float ReturnHop = 1.1f, SkipHop = 1.4f;
constexpr GlowRule Glow{2, 2, 0.7f};

}

CLevel_14_MG::CLevel_14_MG()
    : CLevelPuzzle(
          {{FrameAnchor}, {BenchAnchor}},
          {.Active = L"start_b14_mg", .WinLists = {L"a_win_minigame_B14_MG"}, .WinsAfterSkip = true, .ViewHeight = 800})
{}

void CLevel_14_MG::Start()
{
    BuildParts();
    DrawOrder.clear();
    for (SPart& part : Parts | std::views::reverse)
    {
        DrawOrder.push_back(&part);
    }
    Hand.Reset();
    Current = nullptr;
    if (IsDone())
    {
        Win();
    }
}

void CLevel_14_MG::BuildParts()
{
    const auto optional = [this](const wchar_t* name) { return SPiece{name ? Model(*this, name) : nullptr}; };
    for (const auto& plan : Plans)
    {
        const int number = plan.Number;
        SPart& part = GetPart(number);
        part = {CFlyingPiece(Model(*this, plan.Fitted), Mesh(*this, L"TSF_B14MG_Detal%d", number))};
        part.FreeShadow = {Model(*this, L"S_B14MG_Detal%d_ten", number)};
        part.Free = {Model(*this, L"SF_B14MG_Detal%d", number)};
        part.Mark = {Model(*this, L"S_B14MG_Detal%d_sel", number)};
        part.Shadow = optional(plan.Shadow);
        part.Front = optional(plan.Front);
        part.TargetMesh = Mesh(*this, L"TSP_B14MG_Detal%d", number);
        part.Base = plan.SitsOn == Nothing ? nullptr : &GetPart(plan.SitsOn);
        part.OnBench = part.GetHome() + BenchShift;

        part.Put(part.OnBench);
        ShiftAll(BenchShift, part.FreeShadow.Object, part.Free.Object);
    }
}

CLevel_14_MG::SPart& CLevel_14_MG::GetPart(int number)
{
    return Parts[number - BedPlate];
}

void CLevel_14_MG::Skip()
{
    Hand.Reset();
    for (SPart& part : Parts)
    {
        part.OverlayAmount = 0;
        if (!std::exchange(part.Placed, true))
        {
            part.FlyTo(PlaceOf(part.TargetMesh), SkipRate, SkipHop);
        }
    }
}

// A part that was not put in goes home, also from where a finger has tapped in vain.
bool CLevel_14_MG::Move(float dt)
{
    return FlyAll(Parts, dt, [](SPart& part) {
        if (!part.Placed && kvtmath::Distance2D(part.GetPlace(), part.OnBench) > 0)
        {
            part.FlyTo(part.OnBench, ReturnRate, ReturnHop);
        }
    });
}

bool CLevel_14_MG::IsSolved() const
{
    return std::ranges::all_of(Parts, &SPart::Placed);
}

void CLevel_14_MG::Step(float dt, const Pointer& pointer)
{
    Hand.Holds() ? UpdateCarry(pointer) : Reach(pointer);
    for (SPart& part : Parts)
    {
        StepGlow(part.OverlayAmount, &part == Current, dt, Glow);
    }
    TappedFor = Hand.Hangs() && pointer.Finger ? TappedFor + dt : 0;
    if (TappedFor > 0)
    {
        Current->OverlayAmount = PulseGlow(TappedFor, Glow.Cap);
    }
}

void CLevel_14_MG::Reach(const Pointer& pointer)
{
    const auto isTouched = [&](const SPart* part) { return !part->Placed && pointer.Over(part->HitMesh); };
    const auto fromTop = DrawOrder | std::views::reverse;
    const auto free =
        std::ranges::find_if(fromTop, [&](const SPart* part) { return part->HasBase() && isTouched(part); });
    Current = free == fromTop.end() ? nullptr : *free;
    if (Current && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B14MG_Berem_lyubuyu_detal");
        Hand.Take(Current->GetPlace(), pointer);
        std::erase(DrawOrder, Current);
        DrawOrder.push_back(Current);
    }
    else if (!Current && pointer.Pressed && std::ranges::any_of(DrawOrder, isTouched))
    {
        RunAction(TooEarly);
    }
}

void CLevel_14_MG::UpdateCarry(const Pointer& pointer)
{
    const CarryEvent event = Hand.Step(pointer);
    const bool tapped = pointer.Finger && !Hand.Dragged();
    Current->Put(tapped ? Current->OnBench : Hand.Place());
    if (event == CarryEvent::Drop)
    {
        Drop(pointer);
    }
    else if (event == CarryEvent::Cancel)
    {
        PlaySound(L"B14MG_Brosaem_lyubuyu_detal");
        Current->FlyTo(Current->OnBench, ReturnRate, ReturnHop);
    }
}

void CLevel_14_MG::Drop(const Pointer& pointer)
{
    Current->Placed = pointer.Over(Current->TargetMesh);
    PlaySound(Current->Placed ? L"B14MG_Vstavlyaem_lyubuyu_detal" : L"B14MG_Brosaem_lyubuyu_detal");
    if (Current->Placed)
    {
        Current->FlyTo(PlaceOf(Current->TargetMesh), InsertRate);
        return;
    }
    const SPart& post = GetPart(Post);
    if (Current == &GetPart(BedPlate) && !post.Placed && pointer.Over(post.TargetMesh))
    {
        Comment(*this, L"screws"); // there are holes, but too few
    }
    else if (std::ranges::any_of(Parts, [&](const SPart& part) { return pointer.Over(part.TargetMesh); }))
    {
        Comment(*this, L"misfit"); // where another part belongs
    }
    if (pointer.Finger && !Hand.Dragged())
    {
        Current->FlyTo(pointer.At, ReturnRate);
    }
    else
    {
        Current->FlyTo(Current->OnBench, ReturnRate, ReturnHop);
    }
}

// ---- Its picture. After the win the script shows the whole winch.

void CLevel_14_MG::DrawPieces(const Anchor& anchor)
{
    if (anchor.Is(BenchAnchor) && IsActive())
    {
        DrawBench();
    }
    else if (anchor.Is(FrameAnchor) && IsOpen(FrameIsDrawn))
    {
        DrawFrame();
    }
}

void CLevel_14_MG::DrawFrame()
{
    for (const EPart number : Layers)
    {
        if (const SPart& part = GetPart(number); part.Placed && !part.IsFlying())
        {
            part.Shadow.Render();
            part.SPiece::Render();
            part.Front.Render();
        }
    }
}

void CLevel_14_MG::DrawBench() const
{
    for (const SPart* part : DrawOrder)
    {
        if (part->Placed || IsInTheAir(*part))
        {
            continue;
        }
        DrawGlowing(part->FreeShadow.Object, part->OverlayAmount);
        DrawGlowing(part->Free.Object, part->OverlayAmount);
        if (part->HasBase())
        {
            part->Mark.Render();
        }
    }
    for (const SPart* part : DrawOrder)
    {
        if (IsInTheAir(*part))
        {
            part->Mark.Render();
            part->Render();
        }
    }
}
