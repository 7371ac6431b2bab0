#include "Levels/2-StillWater/Level_5_MG.h"

#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <utility>

using kvtmath::Vec3;

namespace {

const SceneClass<CLevel_5_MG> Joins{L"Back_5_MG.xml"};

constexpr auto Id = L"B5_MG";
constexpr auto HeapRim = L"S_Green05_05m", Jib = L"D_Green01_01";

constexpr Vec3 StartPlace{-5, 0, 93}, FinalPlace{24, 0, -9}; // of the magnet
// It can be taken everywhere over the heap, but not behind the panel or the mast, nor off its chain.
constexpr Vec3 ReachLow{-450, 0, -165}, ReachHigh{330, 0, 190};
constexpr float GlideSpeed = 1500; // units a second
constexpr float SwellRate = 2;     // in a second

}

CLevel_5_MG::CLevel_5_MG()
    : CLevelPuzzle(
          {{HeapRim, Anchor::Before}, {Jib, Anchor::Before}},
          {.Id = Id, .Active = L"B5_MG_is_active", .WinLists = {L"B5_MG_add_predm"}, .SkipName = L"B5_MG_skip"})
{}

void CLevel_5_MG::Start()
{
    for (int i = 0; i < std::ssize(Items); i++)
    {
        Items[i] = {};
        Items[i].Object = i == 0 ? Model(*this, L"F_B5DvernoiMolotochek") : Model(*this, L"A_B5mgGarbage%02i", i);
    }
    Magnet = {};
    Magnet.Object = Model(*this, L"A_B5Magnet");
    Magnet.Knocker = &Knocker();
    Magnet.Nails.Object = Model(*this, L"A_B5Bristles");
    Magnet.SetPosition(StartPlace);
    Dragging = Started = Caught = false;
    Swelling = {};
    Glide = {};
    MagnetShown = IsActive();
}

void CLevel_5_MG::Event(Str name)
{
    if (kvt::EqualNoCase(name, L"B5_MG_start"))
    {
        Started = MagnetShown = true;
    }
    else if (kvt::EqualNoCase(name, L"B5_MG_stop_render"))
    {
        MagnetShown = false;
    }
}

void CLevel_5_MG::Reset()
{
    if (!Caught)
    {
        LetFall();
        Dragging = false;
        Glide.StartSpeed(Magnet.GetPositionXZ(), StartPlace, GlideSpeed); // or it would catch again what falls
    }
}

// All but a caught knocker go home.
void CLevel_5_MG::LetFall()
{
    Magnet.Attachments.clear();
    for (SItem& item : Items)
    {
        if (!Caught || &item != &Knocker())
        {
            item.ReturnHome();
        }
    }
}

void CLevel_5_MG::Skip()
{
    LetFall();
    Dragging = false;
    Glide = {};
    Magnet.SetPosition(FinalPlace);
    Magnet.Attach(Knocker());
    constexpr float longerThanAnyFlight = 10;
    for (SItem& item : Items) // nothing shall hang in the air
    {
        item.Update(longerThanAnyFlight, false);
    }
}

// A caught knocker swells once, then the magnet leaves her hand for the middle.
bool CLevel_5_MG::Move(float dt)
{
    if (Swelling.Running())
    {
        const bool ends = Swelling.Step(dt);
        Knocker().Swell(Swelling.T());
        if (ends)
        {
            Glide.StartSpeed(Magnet.GetPositionXZ(), FinalPlace, GlideSpeed);
        }
    }
    else if (Glide.Running())
    {
        const bool ends = Glide.Step(dt);
        Magnet.SetPosition(Glide.Place());
        if (ends && Caught)
        {
            Glitter();
        }
    }
    return Swelling.Running() || Glide.Running();
}

void CLevel_5_MG::Step(float, const Pointer& pointer)
{
    Caught ? OfferKnocker(pointer) : DragMagnet(pointer);
}

void CLevel_5_MG::DragMagnet(const Pointer& pointer)
{
    if (!Dragging)
    {
        Dragging = pointer.Inside(Magnet.Object) && pointer.OfferPress(L"cur_click");
        GrabOffset = Magnet.GetPositionXZ() - pointer.At;
        if (!Dragging && pointer.Pressed && std::ranges::any_of(Items, [&](const SItem& item) {
                return item.State == SItem::EState::Resting && pointer.Inside(item.Object);
            }))
        {
            Comment(*this, L"grab");
        }
        return;
    }
    Dragging = !pointer.DragEnds;
    if (Dragging)
    {
        const Vec3 place = pointer.At + GrabOffset;
        Magnet.SetPosition(
            {std::clamp(place.x, ReachLow.x, ReachHigh.x), 0, std::clamp(place.z, ReachLow.z, ReachHigh.z)});
    }
}

// It comes off by a click anywhere, also after a skip. What junk the magnet holds goes back into the heap.
void CLevel_5_MG::OfferKnocker(const Pointer& pointer)
{
    if (!Magnet.Attachments.empty())
    {
        pointer.Look(L"cur_click");
        if (pointer.PressedAnywhere)
        {
            LetFall();
            Win();
        }
    }
}

void CLevel_5_MG::StepAlways(float dt)
{
    const bool pulls = IsActive() && (!Caught || IsMoving()); // until the knocker has been shown
    for (SItem& item : Items)
    {
        if (item.Update(dt, pulls && item.Object && Magnet.IsInCatchArea(item.GetPositionXZ())))
        {
            Magnet.Attach(item);
        }
    }
    if (!Caught && Knocker().State == SItem::EState::Stuck)
    {
        Catch();
    }
}

// A magnet that she has let go already stays where it is.
void CLevel_5_MG::Catch()
{
    Caught = true;
    Complete(Id); // even if she leaves it hanging
    PlaySound(L"B5MG_Mini_igra_proidena");
    RunAction(L"B5_MG_comdlete");
    if (std::exchange(Dragging, false))
    {
        Swelling.Start(SwellRate);
    }
    else if (!IsOver())
    {
        Glitter();
    }
}

void CLevel_5_MG::Glitter()
{
    if (auto* const glints = Effect<ParticleEngine::CParticleEffect>(*this, L"A_effectFin"))
    {
        glints->SetPosition3D(Knocker().GetPositionXZ());
        glints->Start(true);
    }
}

void CLevel_5_MG::DrawPieces(const Anchor& anchor)
{
    const bool inHeap = anchor.Is(HeapRim);
    if (!inHeap && MagnetShown)
    {
        Magnet.Render();
    }
    for (const SItem& item : Items)
    {
        if (inHeap && item.State == SItem::EState::Resting)
        {
            item.RenderShadow(-5, -5, 0.5f);
            item.Render();
        }
        else if (!inHeap && item.State == SItem::EState::Falling)
        {
            item.Render();
        }
    }
}
