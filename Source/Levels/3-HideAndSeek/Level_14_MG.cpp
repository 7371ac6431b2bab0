#include "Levels/3-HideAndSeek/Level_14_MG.h"

#include "Levels/SceneKit/Scene.h"

#include <algorithm>
#include <ranges>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_14_MG> Joins{L"Back_14_MG.xml"};

constexpr auto Active = L"start_b14_mg";
constexpr auto FrameIsDrawn = L"wait_lever_b14_mg";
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

constexpr float ViewHeight = 800;
constexpr Vec3 BenchShift{40, 0, 0};                          // of the free parts, from where they are drawn
constexpr float InsertRate = 3, ReturnRate = 2, SkipRate = 2; // in a second
constexpr float ReturnHop = 1.1f, SkipHop = 1.4f;
constexpr GlowRule Glow{2, 2, 0.7f};

void PutOnBench(kvtgame::CBaseGeometryObject* object)
{
    if (object)
    {
        object->LoadPos();
        object->SetPosition3D(object->GetPosition3D() + BenchShift);
    }
}

Vec3 PlaceOf(const kvtgame::CTriangleObject3D* mesh)
{
    return mesh ? mesh->GetPosition3D() : Vec3{};
}

}

void CLevel_14_MG::SPart::SetPosition(const Vec3& place)
{
    Place = place;
    PlaceAll(place, Fitted.Object, StartMesh);
}

void CLevel_14_MG::SPart::FlyTo(const Vec3& to, float rate, float hop)
{
    Flying.Start(Place, to, rate, Path::Straight, hop);
}

bool CLevel_14_MG::SPart::Fly(float dt)
{
    const bool arrives = Flying.Step(dt);
    SetPosition(Flying.Place());
    return arrives;
}

int CLevel_14_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_skip", [this] { Skip(); }},
                     {L"a_reload_minigame", [this] { ResetWanted = true; }}});
}

void CLevel_14_MG::Start()
{
    TapCamera(*this, ViewHeight);
    BuildParts();
    ReloadParts();
    if (FindValue(Active) == ZoneDone)
    {
        return Win();
    }
    SetCustomRender(FrameAnchor, 1);
    SetCustomRender(BenchAnchor, 1);
}

void CLevel_14_MG::Skip()
{
    if (State == EState::Skipping || State == EState::Won)
    {
        return;
    }
    State = EState::Skipping;
    for (SPart& part : Parts)
    {
        part.Held = !part.Placed;
        part.Glow = 0;
        part.FlyTo(part.Target, SkipRate, SkipHop);
    }
}

void CLevel_14_MG::BuildParts()
{
    const auto optional = [this](const wchar_t* name) { return SPiece{name ? Model(*this, name) : nullptr}; };
    for (const auto& plan : Plans)
    {
        const int number = plan.Number;
        SPart& part = GetPart(number);
        part.FreeShadow = {Model(*this, L"S_B14MG_Detal%d_ten", number)};
        part.Free = {Model(*this, L"SF_B14MG_Detal%d", number)};
        part.Mark = {Model(*this, L"S_B14MG_Detal%d_sel", number)};
        part.Fitted = {Model(*this, plan.Fitted)};
        part.Shadow = optional(plan.Shadow);
        part.Front = optional(plan.Front);
        part.StartMesh = Mesh(*this, L"TSF_B14MG_Detal%d", number);
        part.TargetMesh = Mesh(*this, L"TSP_B14MG_Detal%d", number);
        part.Base = plan.SitsOn == Nothing ? nullptr : &GetPart(plan.SitsOn);

        PutOnBench(part.FreeShadow.Object);
        PutOnBench(part.Free.Object);
        PutOnBench(part.StartMesh);
        part.Home = PlaceOf(part.StartMesh);
        part.Target = PlaceOf(part.TargetMesh);
    }
}

void CLevel_14_MG::ReloadParts()
{
    State = EState::Idle;
    Current = nullptr;
    ResetWanted = Blinking = false;
    DrawOrder.clear();
    for (SPart& part : Parts | std::views::reverse)
    {
        DrawOrder.push_back(&part);
        part.Held = part.Placed = false;
        part.Glow = 0;
        part.SetPosition(part.Home);
    }
}

CLevel_14_MG::SPart& CLevel_14_MG::GetPart(int number)
{
    return Parts[number - BedPlate];
}

// ---- A frame

void CLevel_14_MG::UpdateLogic(float dt, Cursor cursor)
{
    if (State == EState::Skipping)
    {
        UpdateSkip(dt);
    }
    else if (State != EState::Won && FindValue(Active) == ZoneActive)
    {
        Step(dt, Pointer(*this, cursor));
    }
    CBaseLevel::UpdateLogic(dt, cursor);
}

void CLevel_14_MG::Step(float dt, const Pointer& pointer)
{
    if (ResetWanted)
    {
        ReloadParts();
    }
    if (State == EState::Idle)
    {
        UpdateHover(pointer);
    }
    else if (State == EState::Carrying)
    {
        UpdateCarry(pointer);
    }
    else if (Current->Fly(dt))
    {
        Arrive();
    }
    UpdateGlow(dt);
}

void CLevel_14_MG::UpdateHover(const Pointer& pointer)
{
    const auto fromTop = DrawOrder | std::views::reverse;
    const auto hovered = std::ranges::find_if(
        fromTop, [&](const SPart* part) { return part->IsAvailable() && pointer.Over(part->StartMesh); });
    Current = hovered == fromTop.end() ? nullptr : *hovered;
    if (Current && pointer.OfferPress(L"cur_click"))
    {
        Play(L"B14MG_Berem_lyubuyu_detal");
        State = EState::Carrying;
        Current->Held = true;
        Hand.Take(Current->Place, pointer);
        std::erase(DrawOrder, Current);
        DrawOrder.push_back(Current);
    }
}

void CLevel_14_MG::UpdateCarry(const Pointer& pointer)
{
    if (!pointer)
    {
        return;
    }
    const CarryEvent event = Hand.Step(pointer);
    const bool tapped = pointer.Finger && !Hand.Dragged();
    Current->SetPosition(tapped ? Current->Home : Hand.Place());
    Blinking = tapped && Hand.Hangs();
    if (event == CarryEvent::Drop)
    {
        Drop(pointer);
    }
    else if (event == CarryEvent::Cancel)
    {
        Play(L"B14MG_Brosaem_lyubuyu_detal");
        FlyHome();
    }
}

void CLevel_14_MG::Drop(const Pointer& pointer)
{
    const bool fits = pointer.Over(Current->TargetMesh);
    Play(fits ? L"B14MG_Vstavlyaem_lyubuyu_detal" : L"B14MG_Brosaem_lyubuyu_detal");
    if (fits)
    {
        State = EState::Inserting;
        Current->FlyTo(Current->Target, InsertRate);
    }
    else if (pointer.Finger && !Hand.Dragged())
    {
        State = EState::Detour;
        Current->FlyTo(pointer.At, ReturnRate);
    }
    else
    {
        FlyHome();
    }
}

void CLevel_14_MG::FlyHome()
{
    State = EState::Returning;
    Current->FlyTo(Current->Home, ReturnRate, ReturnHop);
}

void CLevel_14_MG::Arrive()
{
    if (State == EState::Detour)
    {
        return FlyHome();
    }
    Current->Held = false;
    Current->Placed = State == EState::Inserting;
    Current = nullptr;
    State = EState::Idle;
    if (std::ranges::all_of(Parts, &SPart::Placed))
    {
        Win();
    }
}

void CLevel_14_MG::UpdateGlow(float dt)
{
    GlowRises = !Blinking || Current->Glow <= 0 || (GlowRises && Current->Glow < Glow.Cap);
    for (SPart& part : Parts)
    {
        StepGlow(part.Glow, &part == Current && GlowRises, dt, Glow);
    }
}

void CLevel_14_MG::UpdateSkip(float dt)
{
    bool arrived = false; // all at once
    for (SPart& part : Parts)
    {
        arrived = part.Fly(dt);
    }
    if (arrived)
    {
        Win();
    }
}

void CLevel_14_MG::Win()
{
    State = EState::Won;
    RunAction(L"a_win_minigame_B14_MG");
}

// ---- Its picture. After the win the script shows the whole winch.

void CLevel_14_MG::RenderEntry(SBackObject& entry)
{
    if (State == EState::Won)
    {
        return;
    }
    CBaseLevel::RenderEntry(entry);
    if (kvt::EqualNoCase(entry.NameModel, FrameAnchor) && FindValue(FrameIsDrawn) == ZoneActive)
    {
        RenderFrame();
    }
    else if (kvt::EqualNoCase(entry.NameModel, BenchAnchor))
    {
        RenderBench();
    }
}

void CLevel_14_MG::RenderFrame()
{
    for (const EPart number : Layers)
    {
        if (const SPart& part = GetPart(number); part.Placed)
        {
            part.Shadow.Render();
            part.Fitted.Render();
            part.Front.Render();
        }
    }
}

void CLevel_14_MG::RenderBench() const
{
    const bool active = FindValue(Active) == ZoneActive;
    for (const SPart* part : DrawOrder)
    {
        if (part->Held || part->Placed)
        {
            continue;
        }
        DrawGlowing(part->FreeShadow.Object, part->Glow);
        DrawGlowing(part->Free.Object, part->Glow);
        if (active && part->IsAvailable())
        {
            part->Mark.Render();
        }
    }
    for (const SPart* part : DrawOrder)
    {
        if (part->Held)
        {
            part->Mark.Render();
            DrawGlowing(part->Fitted.Object, part->Glow);
        }
    }
}
