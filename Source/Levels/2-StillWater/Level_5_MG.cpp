#include "Levels/2-StillWater/Level_5_MG.h"

#include "Tavo/Math/Angles.h"
#include "Tavo/Particles/ParticleEffect.h"

#include <algorithm>
#include <cmath>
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
constexpr float CrankRate = 2;     // turns a second
constexpr float LookTime = 0.9f;   // seconds in which she sees the knocker before it can jump
constexpr float VainTime = 0.8f;   // seconds after which she notices that the magnet is full

constexpr Vec3 Balance{0, 0, 112};                           // from the magnet to its needle
constexpr float NeedleStart = -2.094f, NeedleSweep = 1.047f; // radians, and for each thing
constexpr float NeedleRate = 12;                             // things a second

constexpr Vec3 NailEnds[]{{-392, 0, -212}, {-204, 0, -216}}; // where nails look out from under the pans

constexpr float SamePlace = 60; // units: a load that falls within them has come down where it was

// What she has something to say about when it is lifted, and when she reaches for it herself.
constexpr std::pair<int, const wchar_t*> Finds[]{{1, L"B5_MG_knight"}, {2, L"B5_MG_bell"}};
constexpr std::pair<int, const wchar_t*> Reached[]{{0, L"B5_MG_bare_hands"}, {2, L"B5_MG_bare_bell"}};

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
        Items[i].Rest = Items[i].GetPositionXZ();
    }
    NailBed = {};
    NailBed.Object = Model(*this, L"S_Nails");
    NailBed.Rest = NailBed.GetPositionXZ();
    PileUp();
    Magnet = {};
    Magnet.Object = Model(*this, L"A_B5Magnet");
    Magnet.Knocker = &Knocker();
    Magnet.Nails.Object = Model(*this, L"A_B5Bristles");
    Magnet.SetPosition(StartPlace);
    Needle = {Model(*this, L"A_B5Needle")};
    Load = 0;
    Crank = {Model(*this, L"S_Crank")};
    CrankMesh = Mesh(*this, L"T_Crank");
    Cranking = {};
    Dragging = Started = Caught = false;
    Swelling = {};
    Glide = {};
    BareFor = FullFor = 0;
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

void CLevel_5_MG::PileUp()
{
    Heap = {};
    for (int i = 0; i < std::ssize(Items); i++)
    {
        Heap.Put(i, Items[i].Rest);
    }
}

void CLevel_5_MG::Reset()
{
    if (!Caught)
    {
        Magnet.Attachments.clear();
        for (SItem& item : Items)
        {
            item.FallTo(item.Object ? item.Object->GetSavePos() : Vec3{});
        }
        PileUp();
        WindUp(StartPlace);
    }
}

// She turns the crank. All that hangs there falls straight down, and lies on whatever is below.
void CLevel_5_MG::LetGo()
{
    const Vec3 place = Magnet.GetPositionXZ();
    const auto load = std::exchange(Magnet.Attachments, {});
    float way = 0; // of all together, to the right
    for (const auto& [item, offset] : load)
    {
        const Vec3 landing = ScrapHeap::GetLanding(place + offset, item->Rest.z);
        way += landing.x - item->Rest.x;
        item->FallTo(landing);
        Heap.Put(static_cast<int>(item - Items.data()), landing);
    }
    if (!load.empty() && std::abs(way) < SamePlace * load.size())
    {
        RunAction(L"B5_MG_same_place");
    }
    WindUp({place.x, 0, std::max(place.z, StartPlace.z)});
}

// Or it would catch again what falls below it.
void CLevel_5_MG::WindUp(const Vec3& place)
{
    Dragging = false;
    Glide.StartSpeed(Magnet.GetPositionXZ(), place, GlideSpeed);
    Cranking.Start(CrankRate);
}

void CLevel_5_MG::Skip()
{
    Dragging = false;
    Glide = {};
    Magnet.SetPosition(FinalPlace);
    Magnet.Attach(Knocker());
    constexpr float longerThanAnyFlight = 10;
    for (SItem& item : Items) // nothing shall hang in the air
    {
        item.Update(longerThanAnyFlight, SItem::EPull::None);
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
    if (Caught)
    {
        OfferKnocker(pointer);
    }
    else if (!Dragging && pointer.Over(CrankMesh) && pointer.OfferPress(L"cur_click"))
    {
        PlaySound(L"B5_Ratchet");
        LetGo();
    }
    else
    {
        DragMagnet(pointer);
    }
}

void CLevel_5_MG::DragMagnet(const Pointer& pointer)
{
    if (!Dragging)
    {
        Dragging = pointer.Inside(Magnet.Object) && pointer.OfferPress(L"cur_click");
        GrabOffset = Magnet.GetPositionXZ() - pointer.At;
        if (!Dragging)
        {
            ReachIntoHeap(pointer);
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

void CLevel_5_MG::ReachIntoHeap(const Pointer& pointer)
{
    for (const auto& [number, list] : Reached)
    {
        if (Heap.LiesFree(number) && pointer.Inside(Items[number].Object) && pointer.OfferPress(L"cur_click"))
        {
            RunAction(list);
        }
    }
}

// It comes off by a click anywhere, also after a skip.
void CLevel_5_MG::OfferKnocker(const Pointer& pointer)
{
    if (Magnet.Holds(Knocker()))
    {
        pointer.Look(L"cur_click");
    }
    if (pointer.PressedAnywhere && Magnet.TakeOff(Knocker()))
    {
        Win();
    }
}

void CLevel_5_MG::StepAlways(float dt)
{
    BareFor = Heap.LiesFree(0) ? BareFor + dt : 0;
    bool pullsInVain = false;
    for (int i = 0; i < std::ssize(Items); i++)
    {
        const SItem::EPull pull = GetPull(i);
        pullsInVain |= pull == SItem::EPull::InVain;
        if (Items[i].Update(dt, pull))
        {
            Lift(i);
        }
    }
    FullFor = Magnet.IsFull() && pullsInVain ? FullFor + dt : 0;
    if (FullFor >= VainTime && FullFor - dt < VainTime)
    {
        RunAction(L"B5_MG_full");
    }
    StirNails(dt);
    StepBalance(dt);
    StepCrank(dt);
    if (!Caught && Knocker().State == SItem::EState::Stuck)
    {
        Catch();
    }
}

CLevel_5_MG::SItem::EPull CLevel_5_MG::GetPull(int number) const
{
    const SItem& item = Items[number];
    const bool lies = item.Object && item.State == SItem::EState::Resting;
    if (!lies || Caught || !IsActive() || !Magnet.IsInCatchArea(item.Rest))
    {
        return SItem::EPull::None;
    }
    const bool seen = number > 0 || BareFor > LookTime;
    return Heap.LiesFree(number) && !Magnet.IsFull() && seen ? SItem::EPull::Free : SItem::EPull::InVain;
}

void CLevel_5_MG::Lift(int number)
{
    Heap.Lift(number);
    Magnet.Attach(Items[number]);
    if (const auto* find = kvt::Find(Finds, number, &std::pair<int, const wchar_t*>::first))
    {
        RunAction(find->second);
    }
}

// They would come, but for what lies on them.
void CLevel_5_MG::StirNails(float dt)
{
    const bool held = IsActive() && !Caught && !Magnet.IsFull() && !Heap.LiesFree(0);
    const bool pulled =
        held && std::ranges::any_of(NailEnds, [this](const Vec3& end) { return Magnet.IsInCatchArea(end); });
    NailBed.Update(dt, pulled ? SItem::EPull::InVain : SItem::EPull::None);
    if (NailBed.Stirring >= VainTime && NailBed.Stirring - dt < VainTime)
    {
        RunAction(L"B5_MG_nails_held");
    }
}

void CLevel_5_MG::StepBalance(float dt)
{
    Approach(Load, static_cast<float>(Magnet.Attachments.size()), NeedleRate * dt);
    Needle.SetPosition3D(Magnet.GetPositionXZ() + Balance);
    Needle.SetAngleAxisY(-NeedleStart - Load * NeedleSweep);
}

void CLevel_5_MG::StepCrank(float dt)
{
    if (Cranking.Running())
    {
        Cranking.Step(dt);
        Crank.SetAngleAxisY(-kvtmath::FullTurn * Cranking.T());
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
    if (anchor.Is(HeapRim))
    {
        for (const int number : Heap.GetFromBelow())
        {
            if (Items[number].State == SItem::EState::Resting)
            {
                Items[number].RenderShadow(-5, -5, 0.5f);
                Items[number].Render();
            }
        }
    }
    else if (MagnetShown)
    {
        Magnet.Render();
        Needle.Render();
        for (const SItem& item : Items)
        {
            if (item.State == SItem::EState::Falling)
            {
                item.Render();
            }
        }
    }
}
