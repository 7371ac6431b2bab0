/*
 * Swaps the panes of a disc between eight slots and turns them there. Choose, Reset and Skip
 * change only where a pane is bound for; Move turns the panes after it as time passes and lets the
 * choice go when all stand. Step belongs to the time when Move returns false, since a press during
 * a swap would replace Second. IsSolved looks at the slots, so it can be true while panes still
 * turn.
 */
#include "Levels/5-FarLight/LensPanes.h"

#include "Helpers/source/Motion.h"
#include "Levels/SceneKit/Scene.h"
#include "Tavo/Math/Angles.h"

#include <algorithm>
#include <cmath>

using kvtmath::FullTurn;

namespace {

constexpr int StartSlots[] = {2, 5, 7, 4, 1, 6, 0, 3}; // of each pane: one cycle, so it takes seven swaps

constexpr float TurnRate = 8; // slots a second
constexpr float GlowRate = 5; // in a second
constexpr float HomeGlow = 0.5f;

// These are multiplied into the panes, whose ribbons are told apart by their colours: a full green or yellow would
// leave none.
constexpr kvtmath::Vec3 HomeTint{0.82f, 1, 0.76f}, ChosenTint{1, 0.98f, 0.7f};

}

// ---- A pane

bool LensPanes::SPane::Turn(float dt)
{
    // Adding Count keeps the result from going negative: a pane of slot 3 bound for slot 1 gets 6,
    // and from 0 the shorter way is then -2.
    const float target = float((Slot - OwnSlot + Count) % Count);
    const float left = std::remainder(target - Turned, float(Count)); // the shorter way, half round not past its own
    const bool arrives = std::abs(left) <= TurnRate * dt;
    Turned = arrives ? target : Turned + std::copysign(TurnRate * dt, left);
    SetAngleAxisY(Turned * FullTurn / Count);
    return !arrives;
}

void LensPanes::SPane::Render() const
{
    SPiece::Render();
    if (Glow > 0)
    {
        RenderTinted(Green ? HomeTint : ChosenTint, Glow);
    }
}

// ---- Start, reset and skip

void LensPanes::Start(const CBaseBack& scene, bool mixed)
{
    First = Second = nullptr;
    for (int i = 0; i < Count; i++)
    {
        Panes[i] = {{Model(scene, L"S_B42MGSector%02i", i + 1)}, i, i};
        SlotMeshes[i] = Mesh(scene, L"TM_B42MGSector%02i", i + 1);
    }
    if (mixed)
    {
        SendToStart();
    }
    // At 8 slots a second this covers more than the 4 slots of the longest way, so every pane
    // stands at once.
    Move(1); // all the way
}

void LensPanes::SendToStart()
{
    for (SPane& pane : Panes)
    {
        pane.Slot = StartSlots[pane.OwnSlot];
    }
}

void LensPanes::Reset()
{
    PlaySound(L"B42MG_Reset_1");
    DropChoice();
    SendToStart();
}

void LensPanes::Skip()
{
    PlaySound(L"B42MG_Skip_1");
    DropChoice();
    for (SPane& pane : Panes)
    {
        pane.Slot = pane.OwnSlot;
    }
}

// ---- Playing

bool LensPanes::Move(float dt)
{
    bool turns = false;
    for (SPane& pane : Panes)
    {
        // Written with |= so that each pane is turned even after another has reported true.
        turns |= pane.Turn(dt);
    }
    if (!turns && Second)
    {
        DropChoice();
    }
    return turns;
}

bool LensPanes::IsSolved() const
{
    return std::ranges::all_of(Panes, &SPane::IsHome);
}

void LensPanes::Step(const Pointer& pointer)
{
    // The mesh belongs to the slot, so the pane is found by where it lies now.
    const int slot = kvt::IndexIf(SlotMeshes, [&](const auto* mesh) { return pointer.Over(mesh); });
    SPane* pane = kvt::Find(Panes, slot, &SPane::Slot);
    if (pane && !pane->IsHome() && pointer.OfferPress(L"cur_click"))
    {
        Choose(*pane);
    }
}

void LensPanes::Choose(SPane& pane)
{
    if (&pane == First)
    {
        return DropChoice();
    }
    PlaySound(L"B42MG_Vydelyaem_sektor");
    (First ? Second : First) = &pane;
    if (Second)
    {
        std::swap(First->Slot, Second->Slot);
        PlaySound(L"B42MG_Menyaem_mestami");
    }
}

void LensPanes::DropChoice()
{
    if (First)
    {
        PlaySound(L"B42MG_Snimaem_vyderenie");
    }
    First = Second = nullptr;
}

// ---- Drawing

void LensPanes::StepGlow(float dt, bool played)
{
    for (SPane& pane : Panes)
    {
        const bool chosen = IsChosen(pane);
        // A pane that comes home first loses its yellow: Green waits for Glow to reach 0, which
        // takes 0.2 seconds from 1, and then holds while the pane is home and not chosen.
        pane.Green = !chosen && pane.IsHome() && (pane.Green || pane.Glow == 0);
        const float glow = !played ? 0 : chosen ? 1 : pane.Green ? HomeGlow : 0;
        Approach(pane.Glow, glow, GlowRate * dt);
    }
}

void LensPanes::Render() const
{
    std::ranges::for_each(Panes, &SPane::Render);
    for (const SPane* chosen : {Second, First}) // they turn above the others
    {
        if (chosen)
        {
            chosen->Render();
        }
    }
}
