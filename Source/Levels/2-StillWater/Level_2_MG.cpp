#include "Levels/2-StillWater/Level_2_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Objects/source/ROLuchi.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_2_MG> Joins{L"Back_2_MG.xml"};

constexpr float LiftedGrowth = 0.05f, LiftedShadowDrop = 50;

}

// ---- A figurine's look

void CLevel_2_MG::SLook::Follow(const RoundDance::SFigurine& figurine) const
{
    const Vec3 hand = figurine.Position + figurine.GetHand(true);
    PlaceAll(figurine.Position, Object, HitMesh);
    PlaceAll(figurine.Position - Vec3{0, 0, LiftedShadowDrop * figurine.Lift}, Shadow);
    PlaceAll(hand, Effect);
    for (const CROLuchi* light : {LightNorm, LightOver}) // they are drawn on hand B, and have the figurine's pivot
    {
        PlaceAll(hand - figurine.HandB, light ? light->GetModel() : nullptr);
    }
    for (kvtgame::CStaticObject3D* model : {Object, Shadow})
    {
        SPiece{model}.SetAngleAxisY(figurine.GetLean());
    }
    ScaleAll(1 + LiftedGrowth * figurine.Lift, Object, Shadow);
}

void CLevel_2_MG::SLook::Update(float dt, bool highlighted)
{
    StepFlare(Pulse, highlighted, dt);
    UpdateAll(dt, LightNorm, LightOver, Effect);
}

void CLevel_2_MG::SLook::Render(const RoundDance::SFigurine& figurine) const
{
    SPiece{Shadow}.Render();
    if (figurine.LeadsSomebody())
    {
        RenderAll(LightNorm, LightOver, Effect);
    }
    DrawGlowing(Object, Pulse);
}

// ---- The scene

CLevel_2_MG::CLevel_2_MG()
    : CLevelPuzzle({{L"S_Centr"}}, {.Id = L"B2_MG",
                                    .Active = L"active_mg_B2",
                                    .WinLists = {L"B2_MG_complete"},
                                    .WinsAfterSkip = true,
                                    .SkipName = L"B2_MG_skip"})
{}

// The drawing has each model in its place in the ring, and its mesh on the shelf.
void CLevel_2_MG::Start()
{
    EndCarry();
    Playing = CLevelPuzzle::IsActive();
    for (int i = 0; i < RoundDance::Count; i++)
    {
        const int number = i + 1, shine = RoundDance::Count - i;
        const SLook& look = Looks[i] = {
            .Object = Model(*this, L"S_Figurka%d_01", number),
            .Shadow = Model(*this, L"S_Figurka%d_ten_01", number),
            .HitMesh = Mesh(*this, L"T_Figurka%d", number),
            .LightNorm = Effect<CROLuchi>(*this, L"A_ZasvetRukaNorm_%.2d", shine),
            .LightOver = Effect<CROLuchi>(*this, L"A_ZasvetRukaOver_%.2d", shine),
            .Effect = Effect<ParticleEngine::CParticleEffect>(*this, L"A_EffectPaksha_%.2d", shine),
        };
        if (look.Effect)
        {
            look.Effect->Start(true);
        }
        const Vec3 solved = SPiece{look.Object}.GetPositionXZ();
        Dance.InitFigurine(i, solved, look.HitMesh ? look.HitMesh->GetPosition3D() : solved);
        look.Follow(Dance[i]);
        DrawList[i] = i;
    }
}

void CLevel_2_MG::Reset()
{
    EndCarry();
    if (Dance.SendAllHome())
    {
        PlaySound(L"B2MG_Reset");
    }
}

void CLevel_2_MG::Skip()
{
    EndCarry();
    Dance.SendAllToTheirPlaces();
}

void CLevel_2_MG::Event(Str name)
{
    Playing |= kvt::EqualNoCase(name, L"B2_MG_start");
}

// She may take any of them while others, or she herself, are on their way. Only a skip is waited for.
bool CLevel_2_MG::Move(float dt)
{
    if (Dance.Step(dt) > 0)
    {
        PlaySound(L"B2MG_Fiksiruetsa");
    }
    return IsOver() && Dance.IsMoving();
}

void CLevel_2_MG::Step(float, const Pointer& pointer)
{
    Hand.Holds() ? CarryFigurine(pointer) : TakeFigurine(pointer);
}

void CLevel_2_MG::StepAlways(float dt)
{
    for (int i = 0; i < RoundDance::Count; i++)
    {
        Looks[i].Follow(Dance[i]);
        Looks[i].Update(dt, Highlighted && i == Carried);
    }
    SortDrawList();
}

void CLevel_2_MG::TakeFigurine(const Pointer& pointer)
{
    const int hovered = PickFirst(Looks, pointer);
    if (hovered != None && pointer.OfferPress(L"cur_vzat"))
    {
        Carried = hovered;
        Dance.UnlinkFigurine(Carried);
        Hand.Take(Dance[Carried].Position, pointer);
    }
}

void CLevel_2_MG::CarryFigurine(const Pointer& pointer)
{
    const bool wasDragged = Hand.Dragged();
    const CarryEvent event = Hand.Step(pointer);
    if (event == CarryEvent::Clicked || Hand.Dragged() != wasDragged)
    {
        PlaySound(L"B2MG_Berem");
    }
    Highlighted = Hand.Hangs() && pointer.Finger;
    if (!Highlighted)
    {
        Dance.SetFigurinePosition(Carried, Hand.Place());
    }
    if (event == CarryEvent::Drop)
    {
        PlaySound(L"B2MG_Otpuskaem");
        Dance.PlaceFigurine(Carried, Hand.Place());
        if (Dance[Carried].Refusal.Running())
        {
            Comment(*this, L"wrong");
        }
        else if (Dance[Carried].Flipped)
        {
            Comment(*this, L"across"); // where no stud is under a hand
        }
        EndCarry();
    }
}

void CLevel_2_MG::EndCarry()
{
    Hand.Reset();
    Carried = RoundDance::Nobody;
    Highlighted = false;
}

// Those that rest from the top down, and over them those in the air.
void CLevel_2_MG::SortDrawList()
{
    std::ranges::stable_sort(DrawList, {}, [this](int i) {
        return Dance[i].Rests() ? -Dance[i].Position.z : std::numeric_limits<float>::max();
    });
}

void CLevel_2_MG::DrawPieces(const Anchor&)
{
    for (const int i : DrawList)
    {
        if (Playing)
        {
            Looks[i].Render(Dance[i]);
        }
    }
}
