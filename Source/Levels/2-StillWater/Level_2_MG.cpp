#include "Levels/2-StillWater/Level_2_MG.h"

#include "Levels/SceneKit/Effects.h"
#include "Levels/SceneKit/Pieces.h"
#include "Levels/SceneKit/Scene.h"
#include "Objects/source/ROLuchi.h"
#include "Tavo/Core/Find.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>

using kvt::None;
using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_2_MG> Joins{L"Back_2_MG.xml"};

constexpr auto Id = L"B2_MG";
constexpr auto Anchor = L"S_Centr";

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

int CLevel_2_MG::OnActionEvent(Str name, int type)
{
    return RunEvent(name, type,
                    {{L"a_back_start", [this] { Start(); }},
                     {L"a_reload_minigame", [this] { ResetBoard(); }},
                     {L"B2_MG_start", [this] { Playing = FiguresShown = true; }},
                     {L"B2_MG_skip", [this] { Skip(); }}});
}

void CLevel_2_MG::Start()
{
    TapCamera(*this);
    SetCustomRender(Anchor, 1);
    BuildFigurines();
    EndCarry();
    TakeAllowed = true;
    Playing = FiguresShown = FindValue(L"active_mg_B2") == ZoneActive;
}

// They fly to their places, and that is a win like any other.
void CLevel_2_MG::Skip()
{
    if (std::exchange(TakeAllowed, false))
    {
        EndCarry();
        Dance.SendAllToTheirPlaces();
        Complete(Id);
    }
}

void CLevel_2_MG::ResetBoard()
{
    if (!TakeAllowed)
    {
        return;
    }
    EndCarry();
    if (Dance.SendAllHome())
    {
        Play(L"B2MG_Reset");
    }
}

// The drawing has each model in its place in the ring, and its mesh on the shelf.
void CLevel_2_MG::BuildFigurines()
{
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

// Flights and the win need no pointer: after a skip the mouse is still over the panel.
void CLevel_2_MG::UpdateLogic(float dt, Cursor cursor)
{
    cursor = FreeCursor(*this, cursor);
    if (Dance.Step(dt) > 0)
    {
        Play(L"B2MG_Fiksiruetsa");
    }
    if (const Pointer pointer(*this, cursor); pointer && Playing && TakeAllowed)
    {
        Hand.Holds() ? CarryFigurine(pointer) : TakeFigurine(pointer);
    }
    for (int i = 0; i < RoundDance::Count; i++)
    {
        Looks[i].Follow(Dance[i]);
        Looks[i].Update(dt, Highlighted && i == Carried);
    }
    SortDrawList();

    if (Playing && Dance.IsSolved())
    {
        Playing = TakeAllowed = false;
        Complete(Id);
        RunAction(L"B2_MG_complete");
    }
    CBaseLevel::UpdateLogic(dt, cursor);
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
        Play(L"B2MG_Berem");
    }
    Highlighted = Hand.Hangs() && pointer.Finger;
    if (!Highlighted)
    {
        Dance.SetFigurinePosition(Carried, Hand.Place());
    }
    if (event == CarryEvent::Drop)
    {
        Play(L"B2MG_Otpuskaem");
        Dance.PlaceFigurine(Carried, Hand.Place());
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

void CLevel_2_MG::RenderEntry(SBackObject& entry)
{
    CBaseLevel::RenderEntry(entry);
    if (FiguresShown && kvt::EqualNoCase(entry.NameModel, Anchor))
    {
        for (const int i : DrawList)
        {
            Looks[i].Render(Dance[i]);
        }
    }
}
